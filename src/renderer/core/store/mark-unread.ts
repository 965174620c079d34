/*
 * Asks the server to mark a channel unread at a message, and passes its answer to the handler that
 * also takes the frames of the connection. Frames are recorded while the request runs, so an
 * answer that the connection has already told isn't applied again.
 */
import { apiErrorText, restApi } from '../api/index.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import { ClientStore } from './client-store.ts';
import { recordFrames } from './frame-recorder.ts';
import { openChannelId } from './open-channel.ts';
import { cancelAck, isHeldUnread, setHeldUnread } from './reading.ts';
import type { ClientActions } from './types.ts';

export const markUnread: ClientActions['markUnread'] = async ({ id, channel_id }) => {
  cancelAck(channel_id);
  // Held before the request, or a message arriving meanwhile would read the open channel again.
  if (openChannelId() === channel_id) setHeldUnread(channel_id);
  const meanwhile = recordFrames();
  try {
    const read = await restApi.markUnread(channel_id, id);
    // The connection tells it too, and it may have been read again since.
    const isTold = meanwhile.frames.some(
      ({ t, d }) => t === 'read_state' && d.channel_id === channel_id && d.unread,
    );
    if (!isTold) ClientStore.getState().handle({ t: 'read_state', d: { ...read, unread: true } });
  } catch (error) {
    // Another channel may be held by now, and null would release that one.
    if (isHeldUnread(channel_id)) setHeldUnread(null);
    toast.error(apiErrorText(error, translate('Okunmadı olarak işaretlenemedi.')));
  } finally {
    meanwhile.stop();
  }
};
