/** Dragging a person from one voice channel to another, with the platform's own drag and drop. */
import type { DragEvent } from 'react';
import type { Channel, Id, User, VoiceState } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { createStore } from '../../core/create-store.ts';
import { gateway } from '../../core/gateway/index.ts';
import { changeAtOnce } from '../../core/own-changes.ts';
import { ClientStore, voiceStateKey } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade } from '../../core/voice/index.ts';
import { toast } from '../kit/index.ts';
import { dragGhost } from './drag-ghost.ts';

interface VoiceDragItem {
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

/**
 * Leaves `landed` alone, so the mark on a person just dropped outlives the drag.
 */
export const endVoiceDrag = (): void => voiceDragStore.setState({ moving: null, over: null });

export function startVoiceDrag(event: DragEvent<HTMLElement>, item: VoiceDragItem): void {
  event.dataTransfer.effectAllowed = 'move';
  // The platform hides this data from handlers until the drop, so the store also keeps who is
  // being moved.
  event.dataTransfer.setData('text/plain', item.user.id);
  setVoiceDragImage(event);
  voiceDragStore.setState({ moving: item });
}

/**
 * The picture is taken from an element that has to be in the document, so the ghost is put there
 * out of sight and removed afterwards.
 */
function setVoiceDragImage(event: DragEvent<HTMLElement>): void {
  const box = event.currentTarget.getBoundingClientRect();
  const image = dragGhost(event.currentTarget);
  image.classList.add('off-screen');
  // Keeps the pointer where it took hold of the row. The ghost is at most 220 pixels wide, so a
  // grab 300 pixels into a wide row is brought back to 200, still on the picture.
  event.dataTransfer.setDragImage(image, Math.min(200, event.clientX - box.left), event.clientY - box.top);
  // The browser has taken its picture when this event is over.
  setTimeout(() => image.remove());
}

export async function moveVoiceUser({ user, from }: VoiceDragItem, channel: Channel): Promise<void> {
  // Marked at once, before it is known whether the move succeeds.
  markLanded(user.id);
  const { me, lastChannel, selectChannel } = ClientStore.getState();
  const { id: channelId, server_id: serverId } = channel;
  // Others are moved by a request to the server; for oneself it is a join of the other channel.
  if (user.id !== me?.id) return moveMember(user, serverId, channelId);
  // The view follows only if the channel being left was the last one selected on this server.
  if (lastChannel[serverId] === from) selectChannel(serverId, channelId);
  // The voice engine says itself what went wrong.
  await voiceFacade.join(serverId, channelId).catch(() => {});
}

function markLanded(userId: Id): void {
  voiceDragStore.setState({ landed: userId });
  setTimeout(() => {
    // Somebody else may have been dropped meanwhile; their mark must last its own time.
    if (voiceDragStore.getState().landed === userId) voiceDragStore.setState({ landed: null });
  }, LANDED_MS);
}

/** An accepted move that nobody carries out. */
class NotMoved extends Error {}

async function moveMember(user: User, serverId: Id, channelId: Id): Promise<void> {
  const key = voiceStateKey({ server_id: serverId, user_id: user.id });
  const { voiceStates, handle } = ClientStore.getState();
  const before = voiceStates[key];
  // Whoever has left voice since the drag began has no state to move.
  if (!before) return;
  try {
    // Shows the person in the new channel at once, with stream and camera off.
    await changeAtOnce<VoiceState>({
      subject: `voice ${key}`,
      before,
      value: { ...before, channel_id: channelId, streaming: false, video: false },
      show: (state) => handle({ t: 'voice_state_update', d: state }),
      async send(_, told) {
        // They may be gone from there before the answer is here.
        const isGone = leaves(key, told.channel_id);
        await restApi.moveMember(serverId, user.id, channelId);
        // The server's answer only means that the move was accepted. It counts as done when a
        // frame shows the person gone from the channel; if none comes within 6 seconds after the
        // answer, `NotMoved` makes the whole change fail.
        await Promise.race([isGone, deadline()]);
      },
    });
  } catch (error) {
    // A refused or failed request is told with its error text, a move that nobody carried out with
    // a hint to update.
    if (!(error instanceof NotMoved)) {
      toast.error(translate('Taşınamadı'), { description: apiErrorText(error, '') });
      return;
    }
    const member = findMember(ClientStore.getState().details[serverId]?.members, user.id);
    toast(translate('{name} taşınamadı', { name: member?.nick ?? user.display_name }), {
      description: translate('Uygulaması güncel olmayabilir. KORVA’yı güncelleyince taşınabilir.'),
    });
  }
}

/** Fulfilled when the server tells that somebody is no longer in this channel. */
const leaves = (key: string, channelId: Id | null): Promise<void> =>
  new Promise((resolve) => {
    const stop = gateway.onFrame('voice_state_update', (state) => {
      // Frames about other people, or about this one still in the same channel, as after muting,
      // are passed over. Any other channel counts, and so does null.
      if (voiceStateKey(state) !== key || state.channel_id === channelId) return;
      stop();
      resolve();
    });
  });

const deadline = (): Promise<never> =>
  new Promise((_, reject) => {
    // When the race is already won this rejection goes unnoticed, so the timer needs no clearing.
    setTimeout(() => reject(new NotMoved()), CHECK_MS);
  });
