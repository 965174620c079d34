export { EmojiGlyph, emojiLabel } from './emoji.tsx';
export { messageLink, openMessageLink, openMessageLinkWhenReady, parseMessageLink } from './message-links.ts';
export { MessageBody } from './MessageBody.tsx';
export { openExternalUrl } from './open-external-url.ts';
export { PreviewText } from './PreviewText.tsx';
