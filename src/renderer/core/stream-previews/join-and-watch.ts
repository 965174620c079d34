import type { Id } from '../../../domain/records.ts';
import { goToPlace } from '../store/index.ts';
import { voiceFacade } from '../voice/voice-facade.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';

/** Takes the user to a stream: to its channel, into voice there, and in front of the picture. */
export async function joinAndWatch(serverId: Id, channelId: Id, streamerId: Id): Promise<void> {
  goToPlace(serverId, channelId);
  if (!isIn(channelId)) await voiceFacade.join(serverId, channelId).catch(() => {});
  else await joinSettled();
  if (isIn(channelId)) voiceFacade.watch(streamerId);
}

function isIn(channelId: Id): boolean {
  const session = voiceSessionStore.getState();
  return session.channelId === channelId && session.status !== 'idle';
}

/** Resolves when a join that is under way has ended, well or not. */
const joinSettled = (): Promise<void> =>
  new Promise((resolve) => {
    if (voiceSessionStore.getState().status !== 'connecting') return resolve();
    const end = voiceSessionStore.subscribe(({ status }) => {
      if (status === 'connecting') return;
      end();
      resolve();
    });
  });
