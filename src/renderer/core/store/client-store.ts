/**
 * The store itself, without its actions: `index.ts` gives it those, and everybody but the files beside this
 * one imports it from there.
 *
 * Frames come in bursts, and some maps have thousands of entries: copying them for every frame would cost a
 * thousand times what reading the frame does. So `change` works on copies that are its own until somebody looks
 * at the state, and subscribers hear of a burst once.
 */
import type { Id, VoiceState } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { FieldFollowers, useSelected } from '../field-followers.ts';
import { KeyedListeners } from '../keyed-listeners.ts';
import { readLastLocation, readVoiceChatOpen } from '../stores/last-location.ts';
import type { ById, ChangingById, ClientState, ClientStoreState, CopiedById } from './types.ts';

/** What belongs to the account: signing out puts it back to this. */
export const emptyAccount = () =>
  ({
    me: null,
    bootError: null,
    servers: [],
    details: {},
    serverErrors: {},
    knownChannels: {},
    currentServerId: null,
    homeView: null,
    messages: {},
    unread: {},
    unreadCount: {},
    mentions: {},
    readStates: {},
    readAt: {},
    readStatesLoaded: false,
    dms: {},
    friends: {},
    presence: {},
    myPresence: { status: 'online', custom_status: null },
    activities: {},
    listenings: {},
    voiceStates: {},
    incomingCall: null,
    outgoingCall: null,
  }) satisfies Partial<ClientState>;

const initialState = (): ClientState => ({
  ...emptyAccount(),
  booting: true,
  gatewayStatus: 'closed',
  lastChannel: readLastLocation().channels,
  lastText: {},
  voiceChatOpen: readVoiceChatOpen(),
});

/** Newer than what subscribers know. */
let draft: ClientStoreState | undefined;
/** The draft and those of its maps that nobody outside has seen: they may be changed in place. */
const unseen = new Set<object>();
/** The maps that `changeInPlace` has changed since subscribers heard of the state. */
const changedMaps = new Set<unknown>();

const initial = initialState();
const store = createStore<ClientStoreState>(() => initial as ClientStoreState);
/** The library's own: what subscribers know, and how they hear of something newer. */
const { getState: announcedState, setState: announce } = store;

const newest = (): ClientStoreState => draft ?? announcedState();

const followers = new FieldFollowers<ClientState>(Object.keys(initial) as (keyof ClientState)[], () => {
  // Views keep what they select.
  if (unseen.size) unseen.clear();
  return newest();
});

/** The newest state, for a look that keeps nothing of it. */
export const peek = (): ClientStoreState => (followers.noting as ClientStoreState | undefined) ?? newest();

store.getState = () => {
  if (unseen.size) unseen.clear();
  return peek();
};

store.setState = (next: Partial<ClientStoreState> | ((state: ClientStoreState) => object)) => {
  const state = store.getState();
  const difference = typeof next === 'function' ? next(state) : next;
  // Merging in the library takes ten times as long with this many fields.
  if (difference !== state || draft) publish({ ...state, ...difference });
};

/** Makes this the state, and tells everybody. */
function publish(now: ClientStoreState): void {
  const changed = followers.changed(announcedState(), now, changedMaps);
  const people = [...changedPeople];
  draft = undefined;
  unseen.clear();
  changedMaps.clear();
  changedPeople.clear();
  announce(now, true);
  peopleListeners.tell(people);
  followers.tell(changed);
}

/** As a hook it gives what is selected of the state. */
export const ClientStore = Object.assign(
  <Selected>(select: (state: ClientState) => Selected): Selected => useSelected(followers, select),
  store,
);

/** Calls when one of these fields has changed, also those that change in place. Returns what ends it. */
export const followState = (fields: readonly (keyof ClientState)[], listener: () => void): (() => void) =>
  followers.follow(fields, listener);

/** Changes the state, and tells subscribers when the frames that wait already have been applied too. */
export function change(step: (state: ClientState) => Partial<ClientState> | undefined): void {
  const state = peek();
  const difference = step(state);
  for (const key in difference) {
    const field = key as keyof ClientState;
    if (difference[field] !== state[field]) {
      (ownDraft() as object as Record<string, unknown>)[key] = difference[field];
    } else if (!changedMaps.has(difference[field])) continue;
    if (document.hidden && SHOWN_ELSEWHERE.includes(field)) turn.postMessage(null);
  }
}

/** Beside the window itself: in the list over a game, in windows of streams, to who is called. */
const SHOWN_ELSEWHERE: readonly (keyof ClientState)[] = ['voiceStates', 'incomingCall', 'outgoingCall'];

/** The newest state, as a copy that nobody outside has seen. */
function ownDraft(): ClientStoreState {
  if (draft && unseen.has(draft)) return draft;
  if (!draft) announceSoon();
  unseen.add((draft = { ...peek() }));
  return draft;
}

/** Sets or removes an entry of such a map. Views that select from it hear of it, and so does `followState`. */
export function changeInPlace<T>(map: ChangingById<T>, id: Id, value: T | undefined): ChangingById<T> {
  if (value === undefined) delete map[id];
  else map[id] = value;
  changedMaps.add(map);
  ownDraft();
  return map;
}

/** Removes entries of such a map. */
export function removeInPlace<T>(map: ChangingById<T>, ids: readonly Id[]): ChangingById<T> {
  for (const id of ids) if (map[id] !== undefined) changeInPlace(map, id, undefined);
  return map;
}

/** By person, for what `changePerson` changes. */
export const peopleListeners = new KeyedListeners();
const changedPeople = new Set<Id>();

/** `changeInPlace` for what a person does: whoever follows that person by `peopleListeners` hears of it too. */
export function changePerson<T>(map: ChangingById<T>, userId: Id, value: T | undefined): ChangingById<T> {
  changedPeople.add(userId);
  return changeInPlace(map, userId, value);
}

/** Tells subscribers now. */
export function announceChanges(): void {
  if (!draft) return;
  toldAt = performance.now();
  publish(draft);
}

// A hidden window draws no pictures, and its timers may be slow.
const { port1, port2: turn } = new MessageChannel();
port1.onmessage = announceChanges;
document.addEventListener('visibilitychange', announceChanges);

/** How long to wait for a picture that may not be drawn at all. */
const NO_PICTURE_MS = 250;
/** How often views are told in a window that nobody sees. */
const HIDDEN_MS = 1000;
let toldAt = -HIDDEN_MS;
let timer: ReturnType<typeof setTimeout> | undefined;

/** With the next picture that is drawn: nobody sees more of a burst than that. */
function announceSoon(): void {
  if (document.hidden) {
    const wait = toldAt + HIDDEN_MS - performance.now();
    clearTimeout(timer);
    if (wait > 0) timer = announceIn(wait);
    else turn.postMessage(null);
    return;
  }
  requestAnimationFrame(announceChanges);
  // Some systems draw nothing of a window on another desktop, yet don't call it hidden: its badge must go on.
  timer ??= announceIn(NO_PICTURE_MS);
}

const announceIn = (ms: number) =>
  setTimeout(() => {
    timer = undefined;
    announceChanges();
  }, ms);

/** The map with one entry changed. */
export function put<T>(map: CopiedById<T>, id: Id, value: T): ById<T> {
  const copy = ownCopy(map);
  copy[id] = value;
  return copy;
}

/** The map without these entries; the same map when it has none of them. */
export function without<T>(map: CopiedById<T>, ids: readonly Id[]): ById<T> {
  const present = ids.filter((id) => map[id] !== undefined);
  if (!present.length) return map;
  const copy = ownCopy(map);
  for (const id of present) delete copy[id];
  return copy;
}

function ownCopy<T>(map: ById<T>): ById<T> {
  if (unseen.has(map)) return map;
  const copy = Object.assign({}, map);
  unseen.add(copy);
  return copy;
}

export const valuesOf = <T>(map: ById<T>): T[] => Object.values(map) as T[];

/** In a server's channel, or in the call of a conversation. */
export const voiceStateKey = (state: Pick<VoiceState, 'server_id' | 'user_id'>): string =>
  `${state.server_id ?? 'dm'}:${state.user_id}`;
