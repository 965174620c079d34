/*
 * Feeds diffDmSlots a row of one-letter tiles and a new list of ids, then writes the result back
 * in the same notation, so each case compares two short strings.
 */
import { expect, test } from 'vitest';
import { diffDmSlots } from './dm-slots.ts';

/** "a b- c=": b is leaving, c appears without animation. */
const slots = (text: string) =>
  text
    .split(' ')
    .flatMap((word) => (word ? [{ id: word[0]!, leaving: word[1] === '-', static: word[1] === '=' }] : []));
const text = (list: ReturnType<typeof slots>) =>
  list.map(({ id, leaving, static: isStatic }) => id + (leaving ? '-' : isStatic ? '=' : '')).join(' ');

test.each([
  ['the first load', '', 'a b', true, 'a= b='],
  ['a new conversation on top; the others keep their order', 'a b', 'c a b', false, 'c a b'],
  ['what was read leaves from its place', 'a b c', 'a c', false, 'a b- c'],
  ['the first one leaves from the top', 'a b', 'b', false, 'a- b'],
  ['a swap slides', 'a b', 'b a', false, 'b= a='],
  ['who comes back while leaving comes in anew', 'a- b', 'a b', false, 'a b'],
])('%s', (_, before, ids, isStatic, expected) => {
  // Splitting '' gives one empty word, which slots drops, so the first load really starts from no
  // tiles.
  expect(text(diffDmSlots(slots(before), ids.split(' '), isStatic))).toBe(expected);
});
