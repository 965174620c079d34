export { ComposerGate } from './ComposerGate.tsx';
export { EMOJI_SHORTCODES, type EmojiShortcode, searchEmojiByName } from './emoji-shortcodes.ts';
export { GrowingTextArea } from './GrowingTextArea.tsx';
export { resolveEmojiShortcodes } from './resolve-emoji-shortcodes.ts';
export { insideCodeBlock, isSendKey, sendKeyLabel } from './send-key.ts';
export * from './slow-mode.ts';
