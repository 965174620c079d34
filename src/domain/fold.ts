/**
 * How names and words are compared wherever something is looked for, on the page as on the server: without case and
 * accents, and with letters that are written for each other as one. Both sides are folded.
 */
export const foldForSearch = (text: string): string =>
  text
    .toLocaleLowerCase('tr')
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .replace(/[ıəßىيك]/g, (letter) => SAME[letter]!);

const SAME: Record<string, string> = { ı: 'i', ə: 'e', ß: 'ss', ى: 'ی', ي: 'ی', ك: 'ک' };

/** Where no blanks stand between words, each letter is one. */
const ALONE =
  '[\\p{Script=Han}\\p{Script=Hiragana}\\p{Script=Katakana}ー\\p{Script=Thai}\\p{Script=Lao}\\p{Script=Khmer}\\p{Script=Myanmar}]';
const WORD = `${ALONE}\\p{M}*|(?:(?!${ALONE})[\\p{L}\\p{M}\\p{N}_])+`;

export const WORDS = new RegExp(WORD, 'gu');
/** For `split`: every other piece is a word. */
export const BETWEEN_WORDS = new RegExp(`(${WORD})`, 'u');
