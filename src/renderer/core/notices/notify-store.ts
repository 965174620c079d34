/** How the user wants to be told about messages: sounds, notices, levels and mutes. */
import type { Id } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { isPlainObject, readLocal, writeLocal } from '../stores/local-data.ts';
import {
  type FieldReaders,
  groupLike,
  isNumber,
  isText,
  listOf,
  mapOf,
  storedOver,
  within,
} from '../stores/stored-fields.ts';
import { daysAgo, formatClock } from '../tokens/index.ts';
import { translate } from '../translate.ts';
import { serverNow } from '../server-time.ts';

export type NotifyLevel = 'all' | 'mentions' | 'none';
/** When a mute ends, in milliseconds; null: not muted. */
type MuteEnd = number | null;

interface ServerNotify {
  /** Missing: by the size of the server. */
  level?: NotifyLevel;
  mutedUntil: MuteEnd;
}

export interface QuietHours {
  enabled: boolean;
  /** Minutes after midnight. */
  start: number;
  end: number;
  /** The days on which they begin; 0 is Sunday. */
  days: number[];
  /** Sets the status to do-not-disturb meanwhile. */
  dnd: boolean;
}

export interface NotifySettings {
  messageSound: boolean;
  /** Notices outside the window. */
  desktop: boolean;
  servers: Record<Id, ServerNotify>;
  /** Muted channels only. */
  channels: Record<Id, number>;
  /** Percent. */
  volume: number;
  /** What a notice shows: name and message, only the name, or neither. */
  content: 'full' | 'name' | 'none';
  hideWhileSharing: boolean;
  /** While a game runs: no sound, or neither sound nor notice. */
  gameMode: 'off' | 'quiet' | 'dnd';
  quiet: QuietHours;
  /** The status that quiet hours have replaced, for whichever device is there when they end. Empty: none. */
  quietFrom: string;
  keywords: string[];
  channelLevels: Record<Id, NotifyLevel>;
}

export interface NotifyState extends NotifySettings {
  /** Rises whenever a mute ends. Not kept. */
  tick: number;
  set(change: Partial<NotifySettings>): void;
  setLevel(serverId: Id, level: NotifyLevel): void;
  /** Null: as the server. */
  setChannelLevel(channelId: Id, level: NotifyLevel | null): void;
  /** 0 ends the mute, null mutes until it is ended. */
  muteServer(serverId: Id, minutes: number | null): void;
  muteChannel(channelId: Id, minutes: number | null): void;
}

export const NOTIFY_KEY = 'korva.notify';
export const MUTE_FOREVER = Number.MAX_SAFE_INTEGER;
/** Larger servers tell only about mentions, unless the user wants it otherwise. */
export const BIG_SERVER_MEMBERS = 100;
const NO_SERVER_NOTIFY: Readonly<ServerNotify> = { mutedUntil: null };

export const DEFAULT_QUIET_HOURS: Readonly<QuietHours> = {
  enabled: false,
  start: 23 * 60,
  end: 8 * 60,
  days: [0, 1, 2, 3, 4, 5, 6],
  dnd: false,
};

export const DEFAULT_NOTIFY: Readonly<NotifySettings> = {
  messageSound: true,
  desktop: true,
  servers: {},
  channels: {},
  volume: 100,
  content: 'full',
  hideWhileSharing: true,
  gameMode: 'off',
  quiet: DEFAULT_QUIET_HOURS,
  quietFrom: '',
  keywords: [],
  channelLevels: {},
};

export const NOTIFY_READERS: FieldReaders<NotifySettings> = {
  servers: mapOf(isPlainObject),
  channels: mapOf(isNumber),
  volume: within(0, 100),
  quiet: groupLike(DEFAULT_QUIET_HOURS),
  keywords: listOf(isText),
  channelLevels: mapOf(isText),
};

export const notifyStore = createStore<NotifyState>((setState, getState) => {
  const change = (next: Partial<NotifySettings> | ((state: NotifyState) => Partial<NotifySettings>)) => {
    const fields = typeof next === 'function' ? next(getState()) : next;
    setState(fields);
    saveNotifySettings(fields);
  };
  const changeServer = (serverId: Id, fields: Partial<ServerNotify>) =>
    change(({ servers }) => ({
      servers: { ...servers, [serverId]: { ...NO_SERVER_NOTIFY, ...servers[serverId], ...fields } },
    }));
  return {
    ...loadNotifySettings(),
    tick: 0,
    set: change,
    setLevel: (serverId, level) => changeServer(serverId, { level }),
    setChannelLevel: (channelId, level) =>
      change(({ channelLevels }) => ({ channelLevels: withEntry(channelLevels, channelId, level) })),
    muteServer: (serverId, minutes) => changeServer(serverId, { mutedUntil: muteUntil(minutes) }),
    muteChannel: (channelId, minutes) =>
      change(({ channels }) => ({ channels: withEntry(channels, channelId, muteUntil(minutes)) })),
  };
});

export function loadNotifySettings(): NotifySettings {
  const stored = readLocal(NOTIFY_KEY);
  return isPlainObject(stored) ? storedOver(DEFAULT_NOTIFY, stored, NOTIFY_READERS) : DEFAULT_NOTIFY;
}

/** Another window may have changed something else since. */
const saveNotifySettings = (change: Partial<NotifySettings>): void =>
  writeLocal(NOTIFY_KEY, { ...loadNotifySettings(), ...change });

const muteUntil = (minutes: number | null): MuteEnd =>
  minutes === null ? MUTE_FOREVER : minutes === 0 ? null : serverNow() + minutes * 60_000;

export const defaultNotifyLevel = (memberCount: number | undefined): NotifyLevel =>
  memberCount !== undefined && memberCount <= BIG_SERVER_MEMBERS ? 'all' : 'mentions';

export const serverNotifyLevel = (
  serverId: Id,
  memberCount: number | undefined,
  servers = notifyStore.getState().servers,
): NotifyLevel => servers[serverId]?.level ?? defaultNotifyLevel(memberCount);

export const channelNotifyLevel = (
  serverId: Id,
  channelId: Id,
  memberCount: number | undefined,
  state: Pick<NotifySettings, 'servers' | 'channelLevels'> = notifyStore.getState(),
): NotifyLevel => state.channelLevels[channelId] ?? serverNotifyLevel(serverId, memberCount, state.servers);

export const isMuteActive = (end: MuteEnd | undefined): boolean => Boolean(end) && end! > serverNow();

/** Where a channel stands: a post has a forum. */
interface Place {
  server_id: Id;
  forum?: Id;
}

/** Muted itself, or with its server or its forum. */
export const isPlaceMuted = (
  channelId: Id,
  { server_id, forum }: Place,
  { servers, channels }: Pick<NotifySettings, 'servers' | 'channels'>,
): boolean =>
  isMuteActive(servers[server_id]?.mutedUntil) ||
  isMuteActive(channels[channelId]) ||
  (forum !== undefined && isMuteActive(channels[forum]));

/** A post without a level of its own goes by its forum. */
export const placeNotifyLevel = (
  channelId: Id,
  { server_id, forum }: Place,
  memberCount: number | undefined,
  state: Pick<NotifySettings, 'servers' | 'channelLevels'>,
): NotifyLevel =>
  channelNotifyLevel(
    server_id,
    forum && !state.channelLevels[channelId] ? forum : channelId,
    memberCount,
    state,
  );

// Reading `tick` makes the hooks look at the clock again when a mute ends.
export const useServerMuted = (serverId: Id): boolean =>
  notifyStore(({ tick, servers }) => tick >= 0 && isMuteActive(servers[serverId]?.mutedUntil));

export const useChannelMuted = (channelId: Id): boolean =>
  notifyStore(({ tick, channels }) => tick >= 0 && isMuteActive(channels[channelId]));

export function mutedUntilText(end: number): string {
  if (end >= MUTE_FOREVER) return translate('Sen açana kadar sessizde');
  const time = formatClock(end);
  return daysAgo(end) === 0
    ? translate('Sessizde · bitiş {time}', { time })
    : translate('Sessizde · bitiş yarın {time}', { time });
}

let expiryTimer: ReturnType<typeof setTimeout> | undefined;
const LONGEST_WAIT_MS = 24 * 3_600_000;

/** Raises `tick` when the next mute ends, so that views show it without asking the clock. */
function scheduleMuteExpiry(): void {
  clearTimeout(expiryTimer);
  const { servers, channels } = notifyStore.getState();
  const now = serverNow();
  const ends = [
    ...Object.values(servers).map(({ mutedUntil }) => mutedUntil ?? 0),
    ...Object.values(channels),
  ];
  const next = Math.min(...ends.filter((end) => end > now && end < MUTE_FOREVER));
  if (next === Infinity) return;
  expiryTimer = setTimeout(
    () => {
      notifyStore.setState(({ tick }) => ({ tick: tick + 1 }));
      scheduleMuteExpiry();
    },
    Math.min(next - now + 50, LONGEST_WAIT_MS),
  );
}

// Mutes from before the start and from other devices end on time too.
scheduleMuteExpiry();
notifyStore.subscribe((now, before) => {
  if (now.servers !== before.servers || now.channels !== before.channels) scheduleMuteExpiry();
});

/** A copy with the entry set, or without it for null. */
function withEntry<Value>(map: Record<Id, Value>, id: Id, value: Value | null): Record<Id, Value> {
  const { [id]: _, ...others } = map;
  return value === null ? others : { ...others, [id]: value };
}
