/** Which places fit what was typed, and in which order. */
import type { ReactNode } from 'react';
import { foldForSearch } from '../../../domain/fold.ts';
import type { ChannelKind } from '../../../domain/records.ts';
import { TR_COLLATOR } from '../../core/store/index.ts';
import { splitLeadingEmoji } from '../../core/text.ts';
import { translate } from '../../core/translate.ts';

type PlaceKind = ChannelKind | 'server' | 'dm' | 'friend';

export interface SwitcherItem {
  /** "s:", "c:", "d:" or "f:" and the id of the server, channel, conversation or friend. */
  key: string;
  kind: PlaceKind;
  label: string;
  /** A second name, which counts half. */
  sub?: string;
  icon(): ReactNode;
  unread: boolean;
  mentions: number;
  run(): void;
}

/** The first character may say what is looked for. */
export const SWITCHER_PREFIXES: Readonly<
  Partial<Record<string, { kinds: readonly PlaceKind[]; hint: string }>>
> = {
  '#': { kinds: ['text'], hint: translate('metin kanalı') },
  '!': { kinds: ['voice'], hint: translate('ses kanalı') },
  '@': { kinds: ['dm', 'friend'], hint: translate('kişi') },
  '*': { kinds: ['server'], hint: translate('sunucu') },
};

const MAX_SHOWN = 50;
const UNREAD_BONUS = 4;
const RECENT_BONUS = 3;

/** `recent`: keys of the places visited last, the latest first. Without a name these and unread ones are offered. */
export function findPlaces(
  items: readonly SwitcherItem[],
  typed: string,
  recent: readonly string[],
): SwitcherItem[] {
  const prefix = SWITCHER_PREFIXES[typed.charAt(0)];
  const query = foldForSearch((prefix ? typed.slice(1) : typed).trim());
  const candidates = prefix ? items.filter(({ kind }) => prefix.kinds.includes(kind)) : items;
  const found = query ? byScore(candidates, query, recent) : byVisit(candidates, recent, Boolean(prefix));
  return found.slice(0, MAX_SHOWN);
}

function byVisit(items: readonly SwitcherItem[], recent: readonly string[], withRest: boolean) {
  const visited = recent.flatMap((key) => items.find((item) => item.key === key) ?? []);
  const others = items.filter((item) => !visited.includes(item));
  return [
    ...visited,
    ...others.filter(({ unread }) => unread),
    ...(withRest ? others.filter(({ unread }) => !unread) : []),
  ];
}

const byScore = (items: readonly SwitcherItem[], query: string, recent: readonly string[]) =>
  items
    .flatMap((item) => {
      const { label, sub, unread, key } = item;
      const score = Math.max(switcherScore(label, query), sub ? switcherScore(sub, query) / 2 : 0);
      if (!score) return [];
      const bonus = (unread ? UNREAD_BONUS : 0) + (recent.includes(key) ? RECENT_BONUS : 0);
      return [{ item, score: score + bonus }];
    })
    .toSorted((a, b) => b.score - a.score || TR_COLLATOR.compare(a.item.label, b.item.label))
    .map(({ item }) => item);

/** From 0, no match, to 100, the whole name. `query` is folded, `name` isn't; its leading emoji may be left out. */
export function switcherScore(name: string, query: string): number {
  const score = scoreOf(name, query);
  // Taking a name apart is slow, and most begin with a letter.
  if (/^\p{L}/u.test(name)) return score;
  const { emoji, rest } = splitLeadingEmoji(name);
  return emoji ? Math.max(score, scoreOf(rest, query)) : score;
}

const BETWEEN_WORDS = /[\s\-_.,|・┃│•·]+/;

function scoreOf(name: string, query: string): number {
  const text = foldForSearch(name);
  if (text === query) return 100;
  if (text.startsWith(query)) return 80;
  if (text.split(BETWEEN_WORDS).some((word) => word.startsWith(query))) return 60;
  if (text.includes(query)) return 40;
  return hasInOrder(text, query) ? 10 : 0;
}

/** "gnl" is in "genel". */
function hasInOrder(text: string, query: string): boolean {
  let place = 0;
  for (const character of text) if (query.startsWith(character, place)) place += character.length;
  return place === query.length;
}
