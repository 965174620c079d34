/** Brings any message into view, wherever it stands. */
import type { Id } from '../../../domain/records.ts';
import { ClientStore, isVoiceChannel, serverOfChannel, serverOfPost } from '../../core/store/index.ts';
import { composerStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import { findRow, flashRow } from './find-row.ts';
import { glide } from './glide.ts';
import { markUserScroll } from './user-scroll.ts';

/** Opens the channel or conversation; its list then centres the message. */
export async function jumpToMessage(channelId: Id, messageId: Id): Promise<void> {
  const isLoaded = () => ClientStore.getState().messages[channelId]?.items.some(({ id }) => id === messageId);
  if (!isLoaded()) {
    if (!(await ClientStore.getState().loadAround(channelId, messageId))) {
      toast.error(translate('Bu mesaj artık yok ya da göremiyorsun.'));
      return;
    }
    // Somewhere else is wanted by now.
    if (!isLoaded()) return;
  }
  composerStore.getState().setFocus({ channelId, messageId });
  await openChat(channelId);
}

/** The same for a message that is probably on the screen already. */
export function scrollToMessage(messageId: Id, channelId: Id): void {
  const row = findRow(messageId);
  const list = row?.closest('[data-chat-log]');
  if (!row || !list) {
    void jumpToMessage(channelId, messageId);
    return;
  }
  markUserScroll();
  glide(list, (behavior) => row.scrollIntoView({ block: 'center', behavior }));
  flashRow(row);
}

async function openChat(channelId: Id): Promise<void> {
  const { currentServerId, dms, selectChannel, selectDm, selectServer, openVoiceChat } =
    ClientStore.getState();
  const serverId = serverOfChannel(channelId) ?? serverOfPost(channelId);
  if (!serverId) {
    if (dms[channelId]) selectDm(channelId);
  } else if (isVoiceChannel(channelId, serverId)) {
    openVoiceChat(serverId, channelId);
  } else {
    selectChannel(serverId, channelId);
    if (serverId !== currentServerId) await selectServer(serverId);
  }
}
