/** Reading and writing messages, for the rest of the page. */
import { gateway } from '../core/gateway/index.ts';
import { registerStoreHooks } from '../core/store/index.ts';
import { registerSlots } from '../shell/slots.tsx';
import { keepWhatWasWritten } from './composer/keep-deleted.ts';
import { refuseFileDrops } from './composer/use-file-drop.ts';
import './emoji/gif-offer.ts';
import { EmojiPicker } from './late.ts';
import { MessageBody } from './markdown/MessageBody.tsx';
import { openMessageLink } from './markdown/message-links.ts';
import { PreviewText } from './markdown/PreviewText.tsx';
import { fireReminder } from './reminders/fire-reminder.ts';
import { leaveDeleted } from './shared/leave-deleted.ts';

export { ChatDialogs } from './ChatDialogs.tsx';
export { HomeMain, HomeSidebar } from './home/index.ts';
export { ForumPostView, ForumView, SearchResultsPanel } from './late.ts';
export { MessageSkeleton } from './list/placeholders.tsx';
export { TextChannelView } from './list/TextChannelView.tsx';
export { openMessageLinkWhenReady, parseMessageLink } from './markdown/message-links.ts';
export { useOpenSearch } from './search/requests.ts';

/**
 * Connects messaging with the shell, the store and the gateway, which get its components and
 * functions handed to them here. The shell and the store can thus use them without importing this
 * module, which itself imports from both.
 */
export function setupMessaging(): void {
  refuseFileDrops();
  keepWhatWasWritten();
  registerSlots({ messageBody: MessageBody, previewText: PreviewText, emojiPicker: EmojiPicker });
  // The store's hook expects no result, so the promise is dropped with void.
  registerStoreHooks({ openMessageLinkLater: (link) => void openMessageLink(link) });
  gateway.onFrame('reminder_due', fireReminder);
  // A single deletion and a bulk one end in the same function, which gets one message id at a
  // time. For a bulk frame with three ids it runs three times.
  gateway.onFrame('message_delete', ({ id }) => leaveDeleted(id));
  gateway.onFrame('message_delete_bulk', ({ ids }) => ids.forEach(leaveDeleted));
}
