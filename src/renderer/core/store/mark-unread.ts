import { apiErrorText, restApi } from '../api/index.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import { ClientStore } from './client-store.ts';
import { openChannelId } from './open-channel.ts';
import { cancelAck, isHeldUnread, setHeldUnread } from './reading.ts';
import type { ClientActions } from './types.ts';

export const markUnread: ClientActions['markUnread'] = async ({ id, channel_id }) => {
  cancelAck(channel_id);
  if (openChannelId() === channel_id) setHeldUnread(channel_id);
  try {
    const read = await restApi.markUnread(channel_id, id);
    ClientStore.getState().handle({ t: 'read_state', d: { ...read, unread: true } });
  } catch (error) {
    if (isHeldUnread(channel_id)) setHeldUnread(null);
    toast.error(apiErrorText(error, translate('Okunmadı olarak işaretlenemedi.')));
  }
};
