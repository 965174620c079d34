/** The emoji used last, on this computer. */
import { createStore } from '../../core/create-store.ts';
import { readLocal, writeLocal } from '../../core/stores/local-data.ts';

const KEY = 'korva.emoji.recent';
const MOST = 24;

/** The newest first; standard emoji and tokens of custom ones. */
export const recentEmojiStore = createStore<{ list: string[] }>(() => {
  const stored = readLocal(KEY);
  return { list: Array.isArray(stored) ? stored.filter((value) => typeof value === 'string') : [] };
});

export function pushRecentEmoji(emoji: string): void {
  const others = recentEmojiStore.getState().list.filter((other) => other !== emoji);
  const list = [emoji, ...others].slice(0, MOST);
  recentEmojiStore.setState({ list });
  writeLocal(KEY, list);
}
