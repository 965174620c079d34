export { useQuickReactions } from './quick-reactions.ts';
export { ReactionBar } from './ReactionBar.tsx';
export { pushRecentEmoji, recentEmojiStore } from './recent-emoji.ts';
export { applySkinTone } from './skin-tone.ts';
