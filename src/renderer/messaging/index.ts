/** Reading and writing messages, for the rest of the page. */
import { registerSlots } from '../shell/slots.tsx';
import { MessageBody } from './markdown/MessageBody.tsx';
import { PreviewText } from './markdown/PreviewText.tsx';

registerSlots({ messageBody: MessageBody, previewText: PreviewText });

export { TextChannelView } from './list/TextChannelView.tsx';
export { openMessageLinkWhenReady, parseMessageLink } from './markdown/message-links.ts';
