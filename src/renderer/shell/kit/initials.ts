import { uiLocale } from '../../core/translate.ts';

/** The first two characters of a single word, or the first of each of the first two words. */
export function initials(name: string, locale = uiLocale): string {
  const words = name.trim().split(/\s+/).filter(Boolean);
  const [first, second] = words.map((word) => [...word]);
  if (!first) return '?';
  const letters = second ? [first[0], second[0]] : first.slice(0, 2);
  return letters.join('').toLocaleUpperCase(locale);
}
