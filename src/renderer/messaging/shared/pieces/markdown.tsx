/** Stands in for `messaging/markdown/`. */
import { displayText } from '../../../core/store/index.ts';
import type {
  EmojiGlyphProps,
  MessageBodyProps,
  MessageLinkTarget,
  PreviewTextProps,
} from '../../contract.ts';
import { jumpToMessage } from '../jump-to-message.ts';

export const MessageBody = ({ text }: MessageBodyProps) => (
  <span className="whitespace-pre-wrap">{displayText(text)}</span>
);

export const PreviewText = ({ text }: PreviewTextProps) => text.replace(/\s+/g, ' ');

export const EmojiGlyph = ({ value }: EmojiGlyphProps) => value;

export const openMessageLink = ({ channelId, messageId }: MessageLinkTarget): Promise<void> =>
  jumpToMessage(channelId, messageId);
