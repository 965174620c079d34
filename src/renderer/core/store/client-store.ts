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
import { KeyedListeners } from '../keyed-listeners.ts';
import { readLastLocation, readVoiceChatOpen } from '../stores/last-location.ts';
import type { ById, ClientState, ClientStoreState } from './types.ts';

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
/** The newest state, for a look that keeps nothing of it. */
export let peek: () => ClientStoreState;

export const ClientStore = createStore<ClientStoreState>()((_set, _get, api) => {
  const { getState: announcedState, setState: announce } = api;
  peek = () => draft ?? announcedState();
  api.getState = () => {
    unseen.clear();
    return peek();
  };
  api.setState = (
    next: Partial<ClientStoreState> | ((state: ClientStoreState) => object),
    _replace?: boolean,
  ) => {
    const state = api.getState();
    const difference = typeof next === 'function' ? next(state) : next;
    if (difference === state && !draft) return;
    draft = undefined;
    unseen.clear();
    // Merging in the library takes ten times as long with this many fields.
    announce({ ...state, ...difference }, true);
    peopleListeners.tell(changedPeople);
    changedPeople.clear();
  };
  return initialState() as ClientStoreState;
});

/** Changes the state, and tells subscribers when the frames that wait already have been applied too. */
export function change(step: (state: ClientState) => Partial<ClientState> | undefined): void {
  const state = peek();
  const difference = step(state);
  for (const key in difference) {
    const field = key as keyof ClientState;
    // What was changed in place is on its way to the subscribers already.
    if (difference[field] === state[field]) continue;
    (ownDraft() as object as Record<string, unknown>)[key] = difference[field];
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

/** By person, for what `changeInPlace` changes. */
export const peopleListeners = new KeyedListeners();
const changedPeople = new Set<Id>();

/**
 * Sets or removes what a person does in a map that may have thousands of entries, and of which something changes with
 * nearly every picture: it stays the same map. `peopleListeners` hear of it when subscribers do.
 */
export function changeInPlace<T>(map: ById<T>, userId: Id, value: T | undefined): ById<T> {
  if (value === undefined) delete map[userId];
  else map[userId] = value;
  changedPeople.add(userId);
  ownDraft();
  return map;
}

/** Tells subscribers now. */
export function announceChanges(): void {
  clearTimeout(noPictureTimer);
  if (!draft) return;
  toldAt = performance.now();
  ClientStore.setState({});
}

// A hidden window draws no pictures, and its timers may be slow.
const { port1, port2: turn } = new MessageChannel();
port1.onmessage = announceChanges;
document.addEventListener('visibilitychange', announceChanges);

/** How long to wait for a picture that may not be drawn at all. */
const NO_PICTURE_MS = 250;
let noPictureTimer: ReturnType<typeof setTimeout> | undefined;
/** How often views are told in a window that nobody sees. */
const HIDDEN_MS = 1000;
let toldAt = -HIDDEN_MS;

/** With the next picture that is drawn: nobody sees more of a burst than that. */
function announceSoon(): void {
  clearTimeout(noPictureTimer);
  if (document.hidden) {
    const wait = toldAt + HIDDEN_MS - performance.now();
    if (wait > 0) noPictureTimer = setTimeout(announceChanges, wait);
    else turn.postMessage(null);
    return;
  }
  requestAnimationFrame(announceChanges);
  // Some systems draw nothing of a window on another desktop, yet don't call it hidden: its badge must go on.
  noPictureTimer = setTimeout(announceChanges, NO_PICTURE_MS);
}

/** The map with one entry changed. */
export function put<T>(map: ById<T>, id: Id, value: T): ById<T> {
  const copy = ownCopy(map);
  copy[id] = value;
  return copy;
}

/** The map without these entries; the same map when it has none of them. */
export function without<T>(map: ById<T>, ids: readonly Id[]): ById<T> {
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
