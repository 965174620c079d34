/** The number or dot that the app carries: in the window's title, on taskbar, dock and tray. */
import { type ClientState, ClientStore, serverMemberCount, valuesOf } from '../store/index.ts';
import { translate } from '../translate.ts';
import { drawBadgeOverlay } from './badge-overlay.ts';
import { homeBadgeCount } from './counts.ts';
import { channelNotifyLevel, isMuteActive, type NotifySettings, notifyStore } from './notify-store.ts';

export interface BadgeState {
  count: number;
  /** Something is unread, but nothing calls me. Never with a count. */
  dot: boolean;
}

type Marks = Pick<
  ClientState,
  'mentions' | 'unread' | 'dms' | 'friends' | 'servers' | 'details' | 'knownChannels'
>;

const APP_TITLE = 'KORVA';
const BURST_MS = 60;
const NOTHING: BadgeState = { count: 0, dot: false };
const WATCHED = [
  'mentions',
  'unread',
  'dms',
  'friends',
  'me',
  'servers',
  'details',
  'knownChannels',
] as const;

/** Nothing at first: the host may still show what the page before this one told it. */
let applied: BadgeState | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;

/** Keeps the badge current. Returns what ends that. */
export function installBadgeSync(): () => void {
  const ends = [
    ClientStore.subscribe((now, before) => {
      if (WATCHED.some((field) => now[field] !== before[field])) scheduleBadge();
    }),
    notifyStore.subscribe(scheduleBadge),
  ];
  scheduleBadge();
  return () => {
    ends.forEach((end) => end());
    clearTimeout(timer);
    timer = undefined;
  };
}

/** One refresh for a burst of changes. */
function scheduleBadge(): void {
  timer ??= setTimeout(refreshBadge, BURST_MS);
}

function refreshBadge(): void {
  timer = undefined;
  const state = ClientStore.getState();
  applyAppBadge(state.me ? appBadgeState(state, notifyStore.getState()) : NOTHING);
}

/** What calls me: mentions, conversations, friend requests; else whether a channel that tells everything has news. */
export function appBadgeState(state: Marks, notify: NotifySettings): BadgeState {
  const mentioned = valuesOf(state.mentions).reduce((sum, n) => sum + n, 0);
  const count = mentioned + homeBadgeCount(state, notify);
  return { count, dot: !count && Object.keys(state.unread).some((id) => isLoud(state, notify, id)) };
}

function isLoud(state: Marks, notify: NotifySettings, channelId: string): boolean {
  const serverId = state.knownChannels[channelId]?.server_id;
  if (!serverId || isMuteActive(notify.channels[channelId])) return false;
  if (isMuteActive(notify.servers[serverId]?.mutedUntil)) return false;
  return channelNotifyLevel(serverId, channelId, serverMemberCount(serverId, state), notify) === 'all';
}

export function applyAppBadge(badge: BadgeState): void {
  const { count, dot } = badge;
  if (count === applied?.count && dot === applied.dot) return;
  applied = badge;
  document.title = count
    ? `(${count > 99 ? '99+' : count}) ${APP_TITLE}`
    : dot
      ? `• ${APP_TITLE}`
      : APP_TITLE;
  window.korva?.setBadge({
    count,
    dot,
    overlay: count || dot ? drawBadgeOverlay(badge) : null,
    label: count
      ? translate('{n} okunmamış bildirim', { n: count })
      : dot
        ? translate('Okunmamış mesajlar var')
        : '',
  });
}
