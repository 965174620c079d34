/*
 * Checks which rows a message list shows, and in what order, by comparing short strings.
 * `messages` turns brief lines into a list, `shown` runs it through `findBlockedGroups` and then
 * `listEntries`, and writes one word for each entry. The ids are places in the list, so the
 * numbers in an expected string point back to its input.
 */
import { expect, test } from 'vitest';
import type { Message } from '../../../domain/records.ts';
import { findBlockedGroups, type ListedMessage, listEntries } from './entries.ts';

/**
 * Built from local time, so 719 minutes later is 23:59 of the same local day, and two more minutes
 * cross midnight.
 */
const NOON = new Date(2025, 0, 31, 12).getTime();
const MINUTE = 60_000;

/** "ali" at noon, "veli+7" seven minutes later; the place is the id. */
const messages = (...lines: (string | Partial<Message>)[]): ListedMessage[] => {
  // Runs on from line to line: a "+" counts from the message before, not from noon.
  let time = NOON;
  return lines.map((line, place) => {
    // A line given as an object is written by "ali" with no delay, unless its own fields say
    // otherwise.
    const [name, later = '0'] = typeof line === 'string' ? line.split('+') : ['ali'];
    time += Number(later) * MINUTE;
    const created_at = new Date(time).toISOString();
    const message = {
      id: String(place),
      author: { id: name },
      created_at,
      reply_to_id: null,
      kind: 'default',
    };
    // The line's own fields come last, so that they replace the defaults.
    return { message: { ...message, ...(typeof line === 'object' && line) } as Message };
  });
};

/** Each entry as a word: a capital letter has a header. */
function shown(list: ListedMessage[], firstUnreadId: string | null = null, open: string[] = []): string {
  const groups = findBlockedGroups(list, (id) => id === 'kem');
  // A group goes by the id of its first message, so '1' opens the run that begins at place 1.
  const isOpen = (group: { id: string }) => open.includes(group.id);
  return listEntries(list, { firstUnreadId, groups, isOpen })
    .map((entry) =>
      entry.kind === 'message'
        ? entry.isGrouped
          ? entry.key
          : `[${entry.key}]`
        : entry.kind === 'blocked'
          ? `${entry.isOpen ? 'open' : 'folded'}:${entry.group.messageIds.length}`
          : entry.kind,
    )
    .join(' ');
}

// The window is exclusive: 6.99 minutes still share a header, exactly 7 don't.
test.each([
  ['messages of one person share a header', ['ali', 'ali+6.99', 'veli', 'veli'], 'day [0] 1 [2] 3'],
  ['but not after seven minutes', ['ali', 'ali+7'], 'day [0] [1]'],
  ['an answer has its own', ['ali', { reply_to_id: 'x' }, 'ali'], 'day [0] [1] 2'],
  ['so have a welcome and what follows it', ['ali', { kind: 'join' as const }, 'ali'], 'day [0] [1] [2]'],
  ['and the first of a day', ['ali+719', 'ali+2'], 'day [0] day [1]'],
  ['what blocked people write is folded', ['ali', 'kem', 'kem', 'ali'], 'day [0] folded:2 [3]'],
  ['apart for each day', ['kem+719', 'kem+2', 'kem'], 'day folded:1 day folded:2'],
])('%s', (_, lines, expected) => {
  expect(shown(messages(...lines))).toBe(expected);
});

test('the line of new messages begins a group, and stands above a folded run that it falls into', () => {
  expect(shown(messages('ali', 'ali'), '1')).toBe('day [0] new [1]');
  expect(shown(messages('ali', 'kem', 'kem'), '2')).toBe('day [0] new folded:2');
  // Once the run is open, message 2 has a row of its own, so the line moves down to it and it gets
  // a header, though the same person wrote message 1.
  expect(shown(messages('ali', 'kem', 'kem'), '2', ['1'])).toBe('day [0] open:2 [1] new [2]');
});
