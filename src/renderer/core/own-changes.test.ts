/*
 * Plays the server by hand to check the order in which changes, answers and news may meet.
 * `choose` makes a change and parks its request in `requests`, where a test takes or refuses it;
 * `tell` passes on news, and `shown` is the page. `settle` has to come between the steps, because
 * a request goes out only after the change has shown.
 */
import { beforeEach, expect, test } from 'vitest';
import { beginSession } from './api/account-session.ts';
import { changeAtOnce, underOwnChanges, withOwnChange } from './own-changes.ts';
import { emptyAccountData } from './stores/sign-out.ts';

let shown: string;
let requests: { value: string; take: () => void; refuse: () => void }[];

beforeEach(() => {
  shown = 'a';
  requests = [];
});

const choose = (value: string) =>
  changeAtOnce({
    subject: 'saved letter',
    before: shown,
    value,
    show: (letter) => (shown = letter),
    send: (letter) =>
      new Promise<void>((resolve, reject) => {
        requests.push({ value: letter, take: resolve, refuse: () => reject(new Error('no')) });
      }),
  });
/** What the server says of it. */
const tell = (letter: string) => (shown = withOwnChange('saved letter', letter));
/** Whatever can go on without an answer has done so. */
const settle = () => new Promise((resolve) => setTimeout(resolve));

test('of several changes the newest shows, and what waits is sent once the last answer is here', async () => {
  // Both come before the first request goes out, so only 'c' is sent. 'd' and 'e' then wait for
  // its answer, and 'e' alone follows.
  const outcomes = [choose('b'), choose('c')];
  await settle();
  outcomes.push(choose('d'), choose('e'));
  expect(shown).toBe('e');
  requests[0]!.take();
  await settle();
  expect(tell('c')).toBe('e');
  requests[1]!.take();
  // All four wait for the same promise, and only the newest change gets true from it.
  expect(await Promise.all(outcomes)).toEqual([false, false, false, true]);
  expect(requests.map(({ value }) => value)).toEqual(['c', 'e']);
  expect([shown, tell('f')]).toEqual(['e', 'f']);
});

test('what follows the news of my own change is newer, and shows before the answer is here', async () => {
  const outcomes = [choose('b')];
  await settle();
  outcomes.push(choose('c'));
  requests[0]!.take();
  await settle();
  outcomes.push(choose('b'));
  requests[1]!.take();
  await settle();
  // Three echoes are due: b, c, b. The first 'b' leaves c and b to come, so the news is still old
  // and the newest value stays. Only after the third is the list empty, and 'x' counts.
  expect(['b', 'c', 'b', 'x'].map(tell)).toEqual(['b', 'b', 'b', 'x']);
  requests[2]!.take();
  await Promise.all(outcomes);
  expect(shown).toBe('x');
});

test.each([
  ['nothing new', () => {}, 'a'],
  ['what somebody else has made of it', () => tell('x'), 'x'],
])('a refusal leaves what the server has: %s', async (_, meanwhile, left) => {
  const outcome = choose('b');
  await settle();
  meanwhile();
  // News that is no echo is kept as the server's value but not shown while my change is on its
  // way.
  expect(shown).toBe('b');
  requests[0]!.refuse();
  await expect(outcome).rejects.toThrow('no');
  expect(shown).toBe(left);
});

test('a refused change that was followed by another one says nothing', async () => {
  const first = choose('b');
  await settle();
  const second = choose('c');
  requests[0]!.refuse();
  await settle();
  requests[1]!.take();
  // The refusal of 'b' is forgotten when 'c' is sent, so the shared promise doesn't fail.
  expect(await Promise.all([first, second])).toEqual([false, true]);
  expect(shown).toBe('c');
});

test('what a load brings comes under my change, and what it repeats of that isn’t the server’s word', async () => {
  const outcome = choose('b');
  await settle();
  // Inside the load nothing is noted as told. If the last 'b' were, the refusal would leave 'b' on
  // the page instead of 'a'.
  underOwnChanges(() => {
    tell('b');
    tell('a');
    tell('b');
    shown = 'a';
  });
  expect(shown).toBe('b');
  requests[0]!.refuse();
  await expect(outcome).rejects.toThrow('no');
  expect(shown).toBe('a');
});

test('nothing of a change outlives the sign-out', async () => {
  void choose('b');
  await settle();
  beginSession();
  emptyAccountData();
  shown = 'mine';
  // An answer that comes after the sign-out must not put 'a' over what the next account sees.
  requests[0]!.refuse();
  await settle();
  expect([shown, tell('z')]).toEqual(['mine', 'z']);
});
