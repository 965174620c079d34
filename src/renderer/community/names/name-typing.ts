/** The name of a channel or category while it is being typed. */
import { isHashKind, slugifyChannelName } from '../../core/tokens/index.ts';
import { clampGraphemes } from '../../core/text.ts';
import type { ChannelKind } from '../../../domain/records.ts';

export type NamedKind = ChannelKind | 'category';

/** As the name is going to look, but with room at its end to go on typing. */
export function normalizeChannelNameInput(text: string, kind: NamedKind): string {
  return clampGraphemes(
    isHashKind(kind) ? slugifyChannelName(text, true) : text.trimStart().replace(/\s{2,}/g, ' '),
  );
}

export interface TypedText {
  text: string;
  caret: number;
}

/** The caret stays behind what it stood behind, although the text changes under it. */
export function typeName({ text: raw, caret }: TypedText, kind: NamedKind): TypedText {
  const text = normalizeChannelNameInput(raw, kind);
  const before = normalizeChannelNameInput(raw.slice(0, caret), kind);
  let same = 0;
  while (same < before.length && before[same] === text[same]) same += 1;
  return { text, caret: same };
}

/** Puts an emoji in place of what stands between two offsets. At the front it gets a blank after it. */
export function insertEmoji(name: string, emoji: string, start: number, end: number): TypedText {
  const [before, after] = [name.slice(0, start), name.slice(end)];
  const gap = before.trim() === '' && !/^\s/.test(after) ? ' ' : '';
  const inserted = before + emoji + gap;
  return { text: inserted + after, caret: inserted.length };
}

interface ShortcodeQuery {
  /** Where the colon stands. */
  start: number;
  typed: string;
}

/** The shortcode that ends at the caret: ":kal". */
export function findShortcode(name: string, caret: number): ShortcodeQuery | undefined {
  const typed = /(?<![\p{L}\d_]):([\p{L}\d_+]{2,32})$/u.exec(name.slice(0, caret))?.[1];
  return typed === undefined ? undefined : { start: caret - typed.length - 1, typed };
}
