/*
 * Runs the rail's layout store on a fake clock against a mocked `putServerLayout`, to pin down
 * when a local change is sent and whether it or the server's layout wins. `setRailItems` makes the
 * local changes, while `applyServerLayout` and `applyServerLayoutUpdate` bring in the server's.
 * Tests then compare `shown`, the order in the store, with `sent`, the orders requested so far.
 * Timers move only through `pass`, and 350 ms is enough for a waiting change to go out.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Id, RailLayoutItem, Server } from '../../../domain/records.ts';
import { beginSession } from '../../core/api/account-session.ts';
import { ApiError, restApi } from '../../core/api/index.ts';
import { emptyAccountData } from '../../core/stores/index.ts';
import { editFolder, removeFromFolder } from './folders.ts';
import {
  applyServerLayout,
  applyServerLayoutUpdate,
  railLayoutStore,
  setRailItems,
} from './rail-layout-store.ts';

const order = (...ids: Id[]): RailLayoutItem[] => ids.map((id) => ({ kind: 'server', id }));
const shown = () =>
  railLayoutStore
    .getState()
    .items.map(({ id }) => id)
    .join(' ');
const put = vi.spyOn(restApi, 'putServerLayout');
/**
 * One string per request, so a single comparison checks how many there were, their order and their
 * content.
 */
const sent = () => put.mock.calls.map(([items]) => items.map(({ id }) => id).join(' '));
/**
 * The async variant also lets promise callbacks run, so `pass(0)` handles an answer that has just
 * settled.
 */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  vi.useFakeTimers();
  localStorage.clear();
  put.mockReset().mockImplementation(async (items) => ({ items, rev: 7 }));
  applyServerLayout({ items: order('a', 'b'), rev: 1 }, 'ali');
});
afterEach(() => {
  emptyAccountData();
  vi.useRealTimers();
});

test('a burst of changes is one request; a change during it follows with a second one', async () => {
  // Does nothing until the request is made; then it holds that request's `resolve`, and the test
  // chooses when the answer arrives.
  let answer = () => {};
  put.mockImplementationOnce(
    (items) => new Promise((resolve) => (answer = () => resolve({ items, rev: 7 }))),
  );
  setRailItems(order('b'));
  setRailItems(order('b', 'a'));
  await pass(350);
  expect(sent()).toEqual(['b a']);

  setRailItems(order('a'));
  // Rev 9 is above the answer's rev 7, yet neither may replace the unsent "a".
  applyServerLayoutUpdate({ items: order('x'), rev: 9 });
  answer();
  await pass(0);
  expect(shown()).toBe('a');
  await pass(350);
  expect(sent()).toEqual(['b a', 'a']);
});

test('an answer that outlives the sign-out touches nothing of the next one', async () => {
  let fail: (reason: unknown) => void = () => {};
  put.mockImplementationOnce(() => new Promise((_, reject) => (fail = reject)));
  setRailItems(order('b', 'a'));
  await pass(350);
  // The order matters: the old request is still open when the next account's layout arrives, and
  // only then does it fail.
  beginSession();
  emptyAccountData();
  applyServerLayout({ items: order('c', 'd'), rev: 3 }, 'veli');
  fail(new ApiError('internal', 'x', 500));
  await pass(0);
  expect(shown()).toBe('c d');
  expect(document.body.textContent).not.toContain('Sunucu düzeni kaydedilemedi');

  setRailItems(order('d', 'c'));
  await pass(350);
  expect(sent()).toEqual(['b a', 'd c']);
});

// Each row gives a title, the refusal, the extra wait and the requests expected by then. With 429,
// 350 + 20,000 ms yields two; with 405, even 60,350 ms yields one.
test.each([
  ['asks for patience: sent again after 20 s', new ApiError('slow', 'x', 429), 20_000, 2],
  ['keeps no layouts: never asked again', new ApiError('method', 'x', 405), 60_000, 1],
])('a server that %s', async (_, refusal, wait, requests) => {
  put.mockRejectedValueOnce(refusal);
  setRailItems(order('b', 'a'));
  await pass(350 + wait);
  expect(put).toHaveBeenCalledTimes(requests);
  expect(shown()).toBe('b a');
});

test('a folder made while the server is away is still there when it comes back', async () => {
  put.mockRejectedValueOnce(new ApiError('network', 'x', 0));
  const folder: RailLayoutItem = { kind: 'folder', id: 'f', name: '', color: null, servers: ['a', 'b'] };
  setRailItems([folder]);
  await pass(350);
  // The server's layout still lacks the folder. The unsent folder must survive it and be sent
  // again, hence "f" twice.
  applyServerLayout({ items: order('a', 'b'), rev: 1 }, 'ali');
  await pass(350);
  expect([shown(), sent()]).toEqual(['f', ['f', 'f']]);
});

test('a change made while the server asks for patience doesn’t wait for the older one', async () => {
  put.mockRejectedValueOnce(new ApiError('slow', 'x', 429));
  setRailItems(order('b', 'a'));
  await pass(1000);
  setRailItems(order('b'));
  await pass(350);
  expect(sent()).toEqual(['b a', 'b']);
  // Runs well past the 20 s retry of the refused request: the newer change has replaced it, so no
  // third request follows.
  await pass(60_000);
  expect(put).toHaveBeenCalledTimes(2);
});

test('without a layout from the server the order of this device holds', () => {
  setRailItems(order('b', 'a'));
  emptyAccountData();
  expect(shown()).toBe('');
  applyServerLayout(null, 'ali');
  expect(shown()).toBe('b a');
});

test('what was arranged while the server kept no layouts stays when it begins to', async () => {
  applyServerLayout(null, 'ali');
  setRailItems(order('b', 'a'));
  await pass(350);
  applyServerLayout({ items: order('a', 'b'), rev: 2 }, 'ali');
  applyServerLayoutUpdate({ items: order('a', 'b'), rev: 3 });
  await pass(350);
  expect([shown(), sent()]).toEqual(['b a', ['b a']]);
  // Nothing is unsent by now and rev 8 is above the answered 7, so the server's order is taken.
  applyServerLayoutUpdate({ items: order('c'), rev: 8 });
  expect(shown()).toBe('c');
});

test('folders: a name of blanks and the default colour are none, and who leaves one stands behind it', () => {
  const servers = ['a', 'b', 'c'].map((id) => ({ id }) as Server);
  setRailItems([
    { kind: 'folder', id: 'f', name: 'x', color: '#5fb3ff', servers: ['a', 'b'] },
    ...order('c'),
  ]);
  editFolder(servers, 'f', { name: '   ', color: '#8a91a3' });
  expect(railLayoutStore.getState().items[0]).toMatchObject({ name: null, color: null });
  editFolder(servers, 'f', { name: 'ğ'.repeat(40), color: null });
  expect(railLayoutStore.getState().items[0]).toMatchObject({ name: 'ğ'.repeat(32) });

  removeFromFolder(servers, 'a');
  expect(shown()).toBe('f a c');
  // The folder loses its last server and goes; "b" takes its place, ahead of the "a" that left
  // earlier.
  removeFromFolder(servers, 'b');
  expect(shown()).toBe('b a c');
});
