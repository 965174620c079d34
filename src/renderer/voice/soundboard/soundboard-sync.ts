import type { GatewayFrame, ServerFrames } from '../../../domain/frames.ts';
import { gateway } from '../../core/gateway/index.ts';
import { isLocallyMuted } from '../../core/people/index.ts';
import {
  playSoundboardSound,
  soundFileCache,
  stopSoundboard,
  updateServerSounds,
} from '../../core/sounds/index.ts';
import { isEffectivelyDeafened, voiceSessionStore } from '../../core/voice/index.ts';

/** Keeps the sounds of servers as they have them, and plays what somebody plays to my voice channel while I am there. */
export function setupSoundboardSync(): () => void {
  const stopFrames = gateway.on(takeSoundFrame);
  const stopSession = voiceSessionStore.subscribe((now, before) => {
    // Only the step into deafness counts; hearing again, or any other change of the session,
    // leaves running sounds alone.
    if (now.channelId !== before.channelId || (isEffectivelyDeafened(now) && !isEffectivelyDeafened(before)))
      stopSoundboard();
  });
  return () => {
    stopFrames();
    stopSession();
  };
}

export function takeSoundFrame({ t, d }: GatewayFrame): void {
  switch (t) {
    case 'sound_create':
      // A known id gives back the same array, so a repeated frame adds no duplicate.
      return updateServerSounds(d.server_id, (sounds) =>
        sounds.some(({ id }) => id === d.id) ? sounds : [...sounds, d],
      );
    case 'sound_update':
      // An id that isn't in the list changes no entry and adds none.
      return updateServerSounds(d.server_id, (sounds) =>
        sounds.map((sound) => (sound.id === d.id ? d : sound)),
      );
    case 'sound_delete':
      soundFileCache.delete(d.id);
      return updateServerSounds(d.server_id, (sounds) => sounds.filter(({ id }) => id !== d.id));
    case 'sound_play':
      return hear(d);
  }
}

function hear({ sound_id, url, volume, user_id, channel_id }: ServerFrames['sound_play']): void {
  const session = voiceSessionStore.getState();
  if (session.channelId !== channel_id || isEffectivelyDeafened(session) || isLocallyMuted(user_id)) return;
  // A sound that fails to play is passed over in silence instead of becoming an unhandled
  // rejection.
  playSoundboardSound(sound_id, url, volume).catch(() => {});
}
