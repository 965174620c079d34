/*
 * Announces a due reminder. The toast comes in every case, the sound only if it is switched on and
 * not quieted, and the desktop notice only while the window isn't active. Toast and notice share
 * one text and one way to the message.
 */
import type { SavedEntry } from '../../../domain/records.ts';
import {
  messagePreviewText,
  notifyStore,
  playNoticeSound,
  quietState,
  showDesktopNotice,
} from '../../core/notices/index.ts';
import { displayText, DM_SCOPE, isWindowActive } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import { openMessageLink } from '../markdown/message-links.ts';

const SHOWN_MS = 10_000;

/** Tells that a reminder's time has come. */
export function fireReminder({ message, server_id }: SavedEntry): void {
  const { id, channel_id, author, content } = message;
  const text = messagePreviewText(message, displayText(content, channel_id));
  // An entry without a server gets DM_SCOPE in place of the server's id.
  const go = () =>
    void openMessageLink({ serverId: server_id ?? DM_SCOPE, channelId: channel_id, messageId: id });
  toast(translate('Hatırlatıcı: {name}', { name: author.display_name }), {
    description: text,
    duration: SHOWN_MS,
    action: { label: translate('Mesaja git'), onClick: go },
  });

  const { messageSound, desktop } = notifyStore.getState();
  const quiet = quietState();
  if (messageSound && !quiet.sound) playNoticeSound('message');
  if (isWindowActive() || !desktop || quiet.desktop) return;
  showDesktopNotice({
    key: `reminder:${id}`,
    title: translate('Hatırlatıcı'),
    author,
    showAuthor: true,
    text,
    onClick: go,
    // Asks quietState() again instead of using quiet from above, so a quiet time that began since
    // then counts too.
    stillWanted: () => !quietState().desktop,
  });
}
