/** Words that the user wants to hear about, found however they are written. */
import { foldForSearch } from '../../../domain/fold.ts';
import { useMemo } from 'react';
import { escapeRegex } from '../tokens/names-in-text.ts';
import { notifyStore } from './notify-store.ts';

export const MAX_KEYWORDS = 25;
const KEYWORD_MAX = 48;

/** As it is kept; null when it is no keyword. */
export function normalizeKeyword(text: string): string | null {
  const keyword = text.replace(/\s+/g, ' ').trim();
  return keyword && keyword.length <= KEYWORD_MAX ? keyword : null;
}

/** Keywords are found as names are in a search. */
export const foldForKeywords = foldForSearch;

/** Finds whole words in folded text; null when there are none to find. */
function keywordPattern(keywords: readonly string[]): RegExp | null {
  const words = new Set(keywords.map((keyword) => foldForKeywords(keyword.trim())).filter(Boolean));
  if (!words.size) return null;
  // The longest first: the first that fits is taken.
  const any = [...words].toSorted((a, b) => b.length - a.length).map(escapeRegex);
  return new RegExp(`(?<![\\p{L}\\p{N}_])(?:${any.join('|')})(?![\\p{L}\\p{N}_])`, 'u');
}

let last: { keywords: readonly string[]; pattern: RegExp | null } | undefined;

export function matchesKeyword(
  text: string,
  keywords: readonly string[] = notifyStore.getState().keywords,
): boolean {
  if (!text || !keywords.length) return false;
  if (last?.keywords !== keywords) last = { keywords, pattern: keywordPattern(keywords) };
  return last.pattern?.test(foldForKeywords(text)) ?? false;
}

export function useKeywordPattern(): RegExp | null {
  const keywords = notifyStore((state) => state.keywords);
  return useMemo(() => keywordPattern(keywords), [keywords]);
}
