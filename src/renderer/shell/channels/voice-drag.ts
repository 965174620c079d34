/** Dragging a person from one voice channel to another, with the platform's own drag and drop. */
import type { DragEvent } from 'react';
import type { Channel, Id, User, VoiceState } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { createStore } from '../../core/create-store.ts';
import { ClientStore, voiceStateKey } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade } from '../../core/voice/index.ts';
import { toast } from '../kit/index.ts';
import { dragGhost } from './drag-ghost.ts';

export interface VoiceDragItem {
  user: User;
  /** The channel they are in. */
  from: Id;
}

interface VoiceDragState {
  moving: VoiceDragItem | null;
  /** The channel under the pointer, where they may go. */
  over: Id | null;
  /** Just dropped. */
  landed: Id | null;
}

const LANDED_MS = 1200;
const CHECK_MS = 6000;

export const voiceDragStore = createStore<VoiceDragState>(() => ({ moving: null, over: null, landed: null }));

export const endVoiceDrag = (): void => voiceDragStore.setState({ moving: null, over: null });

export function startVoiceDrag(event: DragEvent<HTMLElement>, item: VoiceDragItem): void {
  event.dataTransfer.effectAllowed = 'move';
  event.dataTransfer.setData('text/plain', item.user.id);
  setVoiceDragImage(event);
  voiceDragStore.setState({ moving: item });
}

function setVoiceDragImage(event: DragEvent<HTMLElement>): void {
  const box = event.currentTarget.getBoundingClientRect();
  const image = dragGhost(event.currentTarget);
  image.classList.add('off-screen');
  event.dataTransfer.setDragImage(image, Math.min(200, event.clientX - box.left), event.clientY - box.top);
  // The browser has taken its picture when this event is over.
  setTimeout(() => image.remove());
}

export async function moveVoiceUser({ user, from }: VoiceDragItem, channel: Channel): Promise<void> {
  markLanded(user.id);
  const { me, lastChannel, selectChannel } = ClientStore.getState();
  const { id: channelId, server_id: serverId } = channel;
  if (user.id !== me?.id) return moveMember(user, serverId, channelId);
  if (lastChannel[serverId] === from) selectChannel(serverId, channelId);
  // The voice engine says itself what went wrong.
  await voiceFacade.join(serverId, channelId).catch(() => {});
}

function markLanded(userId: Id): void {
  voiceDragStore.setState({ landed: userId });
  setTimeout(() => {
    if (voiceDragStore.getState().landed === userId) voiceDragStore.setState({ landed: null });
  }, LANDED_MS);
}

/** For each person who was moved: the wait for the server to tell of it. */
const voiceMoveChecks = new Map<string, ReturnType<typeof setTimeout>>();
/** For each state that only this page shows: what the server told last. */
const toldStates = new WeakMap<VoiceState, VoiceState>();

async function moveMember(user: User, serverId: Id, channelId: Id): Promise<void> {
  const key = voiceStateKey({ server_id: serverId, user_id: user.id });
  const voiceStateNow = () => ClientStore.getState().voiceStates[key];
  const show = (state: VoiceState) => ClientStore.getState().handle({ t: 'voice_state_update', d: state });

  const shown = voiceStateNow();
  if (!shown) return;
  const before = toldStates.get(shown) ?? shown;
  show({ ...before, channel_id: channelId, streaming: false, video: false });
  const expected = voiceStateNow();
  if (expected) toldStates.set(expected, before);
  /** Only while nothing newer came: what the server tells always wins. */
  const rollBack = (): boolean => {
    if (!expected || voiceStateNow() !== expected) return false;
    show(before);
    return true;
  };

  clearTimeout(voiceMoveChecks.get(key));
  try {
    await restApi.moveMember(serverId, user.id, channelId);
  } catch (error) {
    rollBack();
    toast.error(translate('Taşınamadı'), { description: apiErrorText(error, '') });
    return;
  }
  const check = setTimeout(() => {
    voiceMoveChecks.delete(key);
    if (!rollBack()) return;
    const member = ClientStore.getState().details[serverId]?.members.find(
      (other) => other.user.id === user.id,
    );
    toast(translate('{name} taşınamadı', { name: member?.nick ?? user.display_name }), {
      description: translate('Uygulaması güncel olmayabilir. KORVA’i güncelleyince taşınabilir.'),
    });
  }, CHECK_MS);
  voiceMoveChecks.set(key, check);
}
