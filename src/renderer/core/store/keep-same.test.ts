/*
 * Checks that `keepSame` reuses old objects wherever an answer says nothing new.
 */
import { expect, test } from 'vitest';
import { keepSame } from './keep-same.ts';
import { member, message } from './records-for-tests.ts';

test('an answer that brings one new thing leaves all else the same objects', () => {
  const read = () => ({
    members: [member('ali'), member('veli')],
    items: [message('1'), message('2')],
    error: null,
  });
  const before = read();
  expect(keepSame(before, read())).toBe(before);

  const answer = read();
  // Reversed, no member stands where it was, so each has to be found by its user's id.
  answer.members.reverse();
  answer.items.push(message('3'));
  answer.items[0]!.pinned = !answer.items[0]!.pinned;
  const after = keepSame(before, answer);
  expect(after).toEqual(answer);
  expect(after.members[0]).toBe(before.members[1]);
  // Message 1 differs in `pinned`, 2 is unchanged, and 3 has no forerunner.
  expect(after.items.map((item, place) => item === before.items[place])).toEqual([false, true, false]);
  // A field that is missing by now is a difference too.
  expect(keepSame({ id: 'a', nick: 'A' }, { id: 'a' })).toEqual({ id: 'a' });
});
