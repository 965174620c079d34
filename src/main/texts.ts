/** The language of what the host itself shows: tray, menus, notices and dialogs. */
import type { Language } from '../domain/records.ts';
import { EN } from './english.ts';
import { onIpc } from './guard.ts';
import { news } from './host.ts';
import { appPrefs, setPrefs } from './prefs.ts';

type HostText = keyof typeof EN;

export const lang = (): Language => appPrefs().language;

export const locale = (): string => (lang() === 'en' ? 'en-US' : 'tr-TR');

/** The text to show for a Turkish original, with its `{word}` places filled in. */
export function t(source: HostText, values: Record<string, string | number> = {}): string {
  const english: Partial<Record<string, string>> = EN;
  const text = (lang() === 'en' && english[source]) || source;
  return text.replace(/\{(\w+)\}/g, (place, word: string) =>
    Object.hasOwn(values, word) ? String(values[word]) : place,
  );
}

export const setupLanguage = (): void =>
  onIpc('lang:set', (next) => {
    if (setLang(next)) news.emit('language');
  });

/** Takes what the page sends. Returns whether the language changed. */
export function setLang(next: unknown): boolean {
  if ((next !== 'tr' && next !== 'en') || next === lang()) return false;
  setPrefs({ language: next });
  return true;
}
