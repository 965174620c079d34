/*
 * Runs automatic do-not-disturb against a test server, with one account signed in for the whole
 * run. The tests change the detected game, the user's own choice or the account from another
 * session, then wait for the status that the store shows. Since session and subscriptions are
 * shared, each test starts from no game, no change under way and the status online. The last test
 * signs out, so no test that needs the session can come after it.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { as, makeTrouble, serverUrl, signUp, slowDownGateway } from '../../../../tests/pages.ts';
import type { Session, Status, UserProfile } from '../../../domain/records.ts';
import { apiConfig, restApi } from '../api/index.ts';
import { gateway } from '../gateway/index.ts';
import { focusStore, notifyStore, setDetectedGame } from '../notices/index.ts';
import { ClientStore, registerStoreHooks } from '../store/index.ts';
import { endAutoDndForSignOut, setMyStatus, setupPresenceAuto } from './index.ts';

apiConfig.baseUrl = serverUrl;

const status = () => ClientStore.getState().myPresence.status;
const settles = (expected: Status) => vi.waitFor(() => expect(status()).toBe(expected));

/**
 * Only records: the calls still reach the server. `calm` reads the list, which also holds the
 * changes that do-not-disturb makes by itself.
 */
const changes = vi.spyOn(restApi, 'setStatus');
/** Waits until no change is on its way, all that the server told of them is here, and nothing follows from it. */
async function calm(): Promise<void> {
  let sent: number;
  do {
    // Counted before the waiting, because a settled change may start another one. If the list has
    // grown from 2 to 3 meanwhile, the round is repeated.
    sent = changes.mock.results.length;
    // A refused change is at rest too, so rejections must not end the wait.
    await Promise.allSettled(changes.mock.results.map(({ value }) => value as Promise<unknown>));
    await gateway.caughtUp();
    // A full turn of the event loop lets the callbacks of settled changes run first. It needs real
    // timers; with faked ones this would never resolve.
    await new Promise((resolve) => setTimeout(resolve));
  } while (changes.mock.results.length > sent);
}

let me: Session;
let end: () => void;

beforeAll(async () => {
  me = await signUp();
  // Comes before signing in: nothing is evaluated until a `ready` frame has been heard, and one
  // sent before the subscription would be missed.
  end = setupPresenceAuto();
  notifyStore.getState().set({ gameMode: 'dnd' });
  await ClientStore.getState().signIn(me.token, me.user);
  await vi.waitFor(() => expect(ClientStore.getState().readStatesLoaded).toBe(true));
});

beforeEach(async () => {
  // Ending the game may bring back an older status. That has to be over before online is chosen,
  // or it could land on top of it.
  setDetectedGame(null);
  await calm();
  await setMyStatus({ status: 'online' });
});

afterEach(() => void vi.useRealTimers());

afterAll(() => {
  end();
  ClientStore.getState().signOut();
});

test('a game brings do-not-disturb, and its end the status from before', async () => {
  await setMyStatus({ status: 'idle' });
  setDetectedGame('Satranç');
  await settles('dnd');
  expect(focusStore.getState().autoFrom).toBe('idle');
  setDetectedGame(null);
  await settles('idle');
  expect(focusStore.getState().autoFrom).toBeNull();
});

test('quiet hours that began on another device end on this one', async () => {
  await as(me.token, 'PATCH /api/me/status', { status: 'dnd' });
  // Has to be seen here first. Were `quietFrom` set while the status is still online, it would
  // pass for a change by hand and there would be nothing left to end.
  await settles('dnd');
  notifyStore.setState({ quietFrom: 'idle' });
  await settles('idle');
  expect(notifyStore.getState().quietFrom).toBe('');
});

test('what the user chose is left alone', async () => {
  setDetectedGame('Satranç');
  await settles('dnd');
  await setMyStatus({ status: 'invisible' });
  setDetectedGame(null);
  // Nothing is expected to change, so `settles` would pass at once and prove nothing.
  await calm();
  expect(status()).toBe('invisible');
  // Invisible is neither online nor idle, so a new game doesn't begin anything either.
  setDetectedGame('Satranç');
  await calm();
  expect(status()).toBe('invisible');
});

test('a late answer takes nothing back that was chosen on another device since', async () => {
  // `times: 1` holds only the first change; the one from the other device goes through while it
  // waits.
  const answer = await makeTrouble(me, { on: 'PATCH /api/me/status', hold: true, times: 1 });
  const mine = setMyStatus({ status: 'idle' });
  await answer.met();
  await as(me.token, 'PATCH /api/me/status', { status: 'invisible' });
  await settles('invisible');
  await answer.end();
  await mine;
  expect(status()).toBe('invisible');
});

test('a refusal is not argued with', async () => {
  await makeTrouble(me, { on: 'PATCH /api/me/status', status: 500, times: 1 });
  setDetectedGame('Satranç');
  // Shown at once, before the server has refused it; the refusal then brings online back.
  await settles('dnd');
  await settles('online');
  await calm();
  expect([status(), focusStore.getState().autoFrom]).toEqual(['online', null]);
  // Both calls are evaluated one after the other: without a game the refusal is forgotten, so the
  // next game may try again.
  setDetectedGame(null);
  setDetectedGame('Tavla');
  await settles('dnd');
});

test('the status comes back although the first try fails', async () => {
  setDetectedGame('Satranç');
  await settles('dnd');
  // The status shows before its request is answered. Without this wait, the 503 could hit the
  // switch to do-not-disturb instead of the way back.
  await calm();
  await makeTrouble(me, { on: 'PATCH /api/me/status', status: 503, times: 1 });
  // Faked before the game ends, so that the timer for the next try is a fake one too.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  setDetectedGame(null);
  await settles('online');
  // The failed try puts do-not-disturb back, and `endLater` remembers `online` for 15 seconds from
  // now.
  await settles('dnd');
  vi.advanceTimersByTime(15_000);
  await settles('online');
  vi.useRealTimers();
  await calm();
  expect([status(), focusStore.getState().autoFrom]).toEqual(['online', null]);
});

test('news of an older choice that comes late is not taken for a newer one', async () => {
  await slowDownGateway(me, 100);
  // Keeps each status where it first appeared: idle, dnd, idle gives `['idle', 'dnd']`. An
  // `online` in it would be old news taken for new.
  const seen = new Set<Status>();
  const stop = ClientStore.subscribe(({ myPresence }) => seen.add(myPresence.status));
  // Not awaited: the game has to begin while this choice is still on its way, and remember idle
  // all the same.
  void setMyStatus({ status: 'idle' });
  setDetectedGame('Satranç');
  await settles('dnd');
  await calm();
  setDetectedGame(null);
  await settles('idle');
  await calm();
  stop();
  expect([[...seen], status(), focusStore.getState().autoFrom]).toEqual([['idle', 'dnd'], 'idle', null]);
});

test('who signs out in a game isn’t left in do-not-disturb', async () => {
  registerStoreHooks({ signedOut: endAutoDndForSignOut });
  // Asks the server, since what counts is the status that stays there when this page has signed
  // out.
  const othersSee = (expected: Status) =>
    vi.waitFor(async () => {
      const { presence } = (await as(me.token, `GET /api/users/${me.user.id}/profile`)) as UserProfile;
      expect(presence.status).toBe(expected);
    });
  setDetectedGame('Satranç');
  await othersSee('dnd');
  ClientStore.getState().signOut();
  await othersSee('online');
});
