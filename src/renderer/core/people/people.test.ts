/*
 * Checks the people stores and some neighbouring ones: notes, blocked people, conversations,
 * typing and recent places. The notes test talks to a test server and holds back an answer to
 * force the order in which loads end. The others drive the stores directly, with fake timers where
 * time matters. Two new accounts are signed up before each test, and the app's own requests go out
 * as `me`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { as, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { BlockedEntry, DmChannel, Session } from '../../../domain/records.ts';
import { apiConfig } from '../api/index.ts';
import { ClientStore } from '../store/index.ts';
import {
  addRecentPlace,
  audioStore,
  composerStore,
  emptyAccountData,
  readRecentPlaces,
} from '../stores/index.ts';
import {
  blockedStore,
  isLocallyMuted,
  loadNotes,
  notesStore,
  saveNote,
  setBlockedList,
  takeConversation,
} from './index.ts';

apiConfig.baseUrl = serverUrl;

let me: Session;
let friend: Session;

beforeEach(async () => {
  [me, friend] = [await signUp(), await signUp()];
  apiConfig.token = me.token;
});

const notes = () => Object.values(notesStore.getState().notes).map(({ note }) => note);

test('the last asked notes win; an account’s notes go with it', async () => {
  const NOTE = `PUT /api/users/@me/notes/${friend.user.id}`;
  await as(me.token, NOTE, { note: 'eski' });
  // Holds the first load's answer, so that a second load can start and end before it.
  const answer = await makeTrouble(me, { on: 'GET /api/users/@me/notes', hold: true, times: 1 });
  const late = loadNotes();
  // The first request must have reached the server before the note changes; otherwise it wouldn't
  // be the older one.
  await answer.met();
  await as(me.token, NOTE, { note: 'yeni' });
  await loadNotes();
  // The held answer comes in now, but its load has number n while `lastLoad` is n + 1, so
  // `loadNotes` drops it.
  await answer.end();
  await late;
  expect(notes()).toEqual(['yeni']);

  // With neither text nor nickname the record leaves the store altogether, so the list is empty
  // and not [''].
  await saveNote(friend.user.id, { note: '' });
  expect(notes()).toEqual([]);
  await saveNote(friend.user.id, { note: 'gizli' });
  // This load is still under way when the account's data is emptied. Clearing raises `lastLoad`,
  // so the answer can't bring 'gizli' back.
  const overtaken = loadNotes();
  emptyAccountData();
  await overtaken;
  expect(notes()).toEqual([]);
});

test('the same blocked people again change nothing; they are muted for me', () => {
  const entries = [me, friend].map(({ user }): BlockedEntry => ({ user, since: '2025-01-31T09:05:00.000Z' }));
  setBlockedList(entries);
  const { blocked } = blockedStore.getState();
  // Same people in another order: `toBe` asks for the identical object, so subscribers see no
  // change.
  setBlockedList(entries.toReversed());
  expect(blockedStore.getState().blocked).toBe(blocked);
  expect(isLocallyMuted(friend.user.id)).toBe(true);
  audioStore.getState().set({ muteBlocked: false });
  expect(isLocallyMuted(friend.user.id)).toBe(false);
});

test('a conversation whose renaming is answered late keeps the mark of a message that came since', () => {
  const group = {
    id: 'd1',
    kind: 'group',
    recipients: [],
    last_message_at: null,
    unread: 0,
  } as never as DmChannel;
  const news = { last_message_id: '2', last_message_at: '2025-01-31T09:05:00.000Z', unread: 1 };
  // The store already has the newer message, while the answer carries `last_message_at: null`.
  // That counts as '' and sorts before the stored time, so the name is taken and the three marks
  // stay.
  ClientStore.setState({ dms: { d1: { ...group, ...news } } });
  takeConversation({ ...group, name: 'Cuma' });
  expect(ClientStore.getState().dms.d1).toMatchObject({ name: 'Cuma', ...news });
});

test('who stops typing without saying so is forgotten', () => {
  vi.useFakeTimers();
  const { typingStart, typingStop } = composerStore.getState();
  const typing = () => Object.keys(composerStore.getState().typing.c ?? {});
  typingStart('c', 'ali');
  vi.advanceTimersByTime(5000);
  typingStart('c', 'veli');
  typingStart('c', 'ayse');
  typingStop('c', 'ayse');
  // 9000 ms after 'ali' began and 4000 ms after 'veli' did: the first has run out, the second
  // hasn't. At 14000 ms 'veli' is gone too, and no timer is left.
  vi.advanceTimersByTime(4000);
  expect(typing()).toEqual(['veli']);
  vi.advanceTimersByTime(5000);
  expect([typing(), vi.getTimerCount()]).toEqual([[], 0]);
  vi.useRealTimers();
});

test('the twelve places visited last, each once', () => {
  // Thirteen places are one too many, so 'c:1' falls out. Visiting 'c:5' again moves it to the
  // front and doesn't add a second entry.
  for (let n = 1; n <= 13; n++) addRecentPlace(`c:${n}`);
  addRecentPlace('c:5');
  expect(readRecentPlaces()).toHaveLength(12);
  expect(readRecentPlaces().slice(0, 3)).toEqual(['c:5', 'c:13', 'c:12']);
});
