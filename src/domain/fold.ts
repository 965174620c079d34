/**
 * How names and words are compared wherever something is looked for, on the page as on the server: without case and
 * accents, and with the dotless ı as i. Both sides are folded.
 */
export const foldForSearch = (text: string): string =>
  text.toLocaleLowerCase('tr').normalize('NFD').replace(/\p{M}/gu, '').replaceAll('ı', 'i');
