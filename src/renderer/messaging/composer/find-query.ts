/** The word at the caret that asks for suggestions: "@ali", "#genel", ":kalp". */

type Trigger = '@' | '#' | ':';

export interface SuggestionQuery {
  trigger: Trigger;
  /** Where the trigger stands. */
  start: number;
  /** What follows it up to the caret. */
  q: string;
}

const QUERIES: Record<Trigger, RegExp> = {
  '@': /^[^@]{0,32}$/,
  '#': /^[^#]{0,32}$/,
  ':': /^[\p{L}0-9_+]{2,32}$/u,
};
const MAX_LENGTH = 33;

const isBlank = (character: string | undefined): boolean => !character || /\s/.test(character);

export function findQuery(text: string, caret: number | null): SuggestionQuery | undefined {
  if (caret === null) return undefined;
  let start = caret;
  while (!isBlank(text[start - 1])) {
    start -= 1;
    if (caret - start > MAX_LENGTH) return undefined;
  }
  const trigger = text[start] as Trigger;
  const q = text.slice(start + 1, caret);
  return start < caret && Object.hasOwn(QUERIES, trigger) && QUERIES[trigger].test(q)
    ? { trigger, start, q }
    : undefined;
}
