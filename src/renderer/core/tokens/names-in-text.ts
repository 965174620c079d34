/** Names that people write into messages: "@ali", "@Moderatör", "#genel". */
import { mentionsIn } from '../../../domain/mentions.ts';
import { outsideCode } from './outside-code.ts';

export const escapeRegex = (text: string): string => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** Whether a text calls me, and not somebody else whose name begins like mine. */
export const mentionsName = (
  text: string,
  name: string | null | undefined,
  isUser: (username: string) => boolean = () => false,
): boolean =>
  Boolean(name) && mentionsIn(text, (username) => username === name || isUser(username)).includes(name!);

interface Named {
  id: string;
  name: string;
}

/** Puts tokens in the places of written names, outside code only. */
export function encodeNames(
  text: string,
  named: readonly Named[],
  sign: '@' | '#',
  tokenOf: (id: string) => string,
  flags = '',
): string {
  if (named.length === 0 || !text.includes(sign)) return text;
  // Regular expressions don't know that "I" is the capital of "ı", and "İ" that of "i".
  const written = (name: string) =>
    flags.includes('i') ? escapeRegex(name).replace(/[iıİ]/gi, '[iıİ]') : escapeRegex(name);
  // Longest first: "@Mod Ekibi" is not "@Mod" with a word behind it.
  const candidates = [...named]
    .sort((a, b) => b.name.length - a.name.length)
    .map(({ id, name }) => ({
      pattern: new RegExp(`(^|\\s)${sign}${written(name)}(?=$|[\\s.,!?;:)'’])`, `gu${flags}`),
      token: tokenOf(id),
    }));
  return outsideCode(text, (stretch) =>
    candidates.reduce(
      (changed, { pattern, token }) => changed.replace(pattern, (_, blank: string) => blank + token),
      stretch,
    ),
  );
}
