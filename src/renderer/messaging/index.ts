/** Reading and writing messages. What each folder gives is told in `contract.ts`. */
import { registerSlots } from '../shell/slots.tsx';
import { MessageBody, PreviewText } from './shared/pieces/markdown.tsx';

registerSlots({ messageBody: MessageBody, previewText: PreviewText });

export { ackChannelNow } from './list/ack-channel-now.ts';
export { MessageList } from './list/MessageList.tsx';
export { TextChannelView } from './list/TextChannelView.tsx';
export { openMessageLinkWhenReady, parseMessageLink } from './markdown/index.ts';
export { jumpToMessage, scrollToMessage } from './shared/jump-to-message.ts';
