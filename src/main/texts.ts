/** The language of what the host itself shows: tray, menus, notices and dialogs. */
import { ENGLISH } from './english.ts';
import { onIpc } from './guard.ts';
import { news } from './host.ts';
import { appPrefs, setPrefs } from './prefs.ts';

export type HostText = keyof typeof ENGLISH;

const isEnglish = () => appPrefs().language === 'en';

export const locale = (): string => (isEnglish() ? 'en-US' : 'tr-TR');

/** The text to show for a Turkish original, with its `{word}` places filled in. */
export function t(source: HostText, values: Record<string, string | number> = {}): string {
  const text: string = isEnglish() ? ENGLISH[source] : source;
  return text.replace(/\{(\w+)\}/g, (place, word: string) =>
    Object.hasOwn(values, word) ? String(values[word]) : place,
  );
}

export const setupLanguage = (): void =>
  onIpc('lang:set', (next) => {
    if (setLanguage(next)) news.emit('language');
  });

/** Takes what the page sends. Answers whether the language changed. */
export function setLanguage(next: unknown): boolean {
  if ((next !== 'tr' && next !== 'en') || next === appPrefs().language) return false;
  setPrefs({ language: next });
  return true;
}
