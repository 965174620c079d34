/**
 * The people of a server: the list beside a channel, and the page of all members. Below them what every place that
 * shows a person needs: coloured names, emoji, pictures of games and music, the end of a timeout.
 */
export { EmojiGlyph } from './EmojiGlyph.tsx';
export { MediaImage } from './MediaImage.tsx';
export { MemberListPanel } from './MemberListPanel.tsx';
export { nameStyle, roleDisplayColor } from './name-style.ts';
export { RoleDot } from './RoleDot.tsx';
export { timeoutEndsText } from './timeout-text.ts';
export { VirtualRows } from './VirtualRows.tsx';
