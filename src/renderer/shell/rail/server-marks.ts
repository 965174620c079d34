/** What the rail tells about servers and conversations: which have something new, and how much of it calls me. */
import { useShallow } from 'zustand/react/shallow';
import type { DmChannel, Id } from '../../../domain/records.ts';
import {
  channelNotifyLevel,
  isMuteActive,
  type NotifySettings,
  notifyStore,
} from '../../core/notices/index.ts';
import { type ClientState, ClientStore, valuesOf } from '../../core/store/index.ts';

type Notify = Pick<NotifySettings, 'servers' | 'channels' | 'channelLevels'>;
type Marks = Pick<
  ClientState,
  'unread' | 'unreadCount' | 'mentions' | 'knownChannels' | 'details' | 'servers'
>;

/** The servers with an unread channel that isn't muted. */
export function unreadServers({ unread, knownChannels }: Marks, notify: Notify): Record<Id, true> {
  const found: Record<Id, true> = {};
  for (const channelId of Object.keys(unread)) {
    const serverId = knownChannels[channelId]?.server_id;
    if (!serverId || found[serverId] || isMuteActive(notify.channels[channelId])) continue;
    if (!isMuteActive(notify.servers[serverId]?.mutedUntil)) found[serverId] = true;
  }
  return found;
}

/** The number on each server: mentions, and every message of channels that tell about all of them. */
export function serverBadgeCounts(state: Marks, notify: Notify): Record<Id, number> {
  const counts: Record<Id, number> = {};
  for (const channelId of new Set([...Object.keys(state.mentions), ...Object.keys(state.unreadCount)])) {
    const serverId = state.knownChannels[channelId]?.server_id;
    const count = serverId ? channelBadgeCount(state, notify, channelId) : 0;
    if (serverId && count) counts[serverId] = (counts[serverId] ?? 0) + count;
  }
  return counts;
}

/** One channel's share of its server's number. */
export function channelBadgeCount(state: Marks, notify: Notify, channelId: Id): number {
  const mentions = state.mentions[channelId] ?? 0;
  const unread = state.unread[channelId] ? (state.unreadCount[channelId] ?? 0) : 0;
  const known = state.knownChannels[channelId];
  if (unread <= mentions || !known) return mentions;

  const { server_id: serverId, forum } = known;
  const isMuted =
    isMuteActive(notify.servers[serverId]?.mutedUntil) ||
    isMuteActive(notify.channels[channelId]) ||
    Boolean(forum && isMuteActive(notify.channels[forum]));
  if (isMuted) return mentions;

  // A forum post without a level of its own has that of its forum.
  const speaking = forum && !notify.channelLevels[channelId] ? forum : channelId;
  const members =
    state.details[serverId]?.members.length ?? state.servers.find(({ id }) => id === serverId)?.member_count;
  return channelNotifyLevel(serverId, speaking, members, notify) === 'all' ? unread : mentions;
}

export const isWaitingDm = (dm: DmChannel, notify: Pick<Notify, 'channels'>): boolean =>
  dm.unread > 0 && !dm.request && !isMuteActive(notify.channels[dm.id]);

export const useUnreadServers = (): Record<Id, true> => useMarks(unreadServers);
export const useServerBadgeCounts = (): Record<Id, number> => useMarks(serverBadgeCounts);

/** Friend requests to answer, and unread messages of conversations. */
export function useHomeBadgeCount(): number {
  const notify = useNotify();
  return ClientStore(({ friends, dms }) => {
    const requests = valuesOf(friends).filter(({ status }) => status === 'incoming').length;
    return valuesOf(dms).reduce((sum, dm) => (isWaitingDm(dm, notify) ? sum + dm.unread : sum), requests);
  });
}

/** The newest first. */
export function useUnreadDmIds(): Id[] {
  const notify = useNotify();
  return ClientStore(
    useShallow(({ dms }) =>
      valuesOf(dms)
        .filter((dm) => isWaitingDm(dm, notify))
        .toSorted((a, b) => compareTexts(b.last_message_at ?? '', a.last_message_at ?? ''))
        .map(({ id }) => id),
    ),
  );
}

const compareTexts = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0);

/** `tick` is there so that an ended mute is noticed. */
const useNotify = (): Notify =>
  notifyStore(
    useShallow(({ servers, channels, channelLevels, tick }) => ({ servers, channels, channelLevels, tick })),
  );

/** The same object until its content changes, and worked out only when the marks may have changed. */
function useMarks<Result extends object>(work: (state: Marks, notify: Notify) => Result): Result {
  const notify = useNotify();
  return ClientStore(useShallow((state) => remembered(work, state, notify)));
}

const last = new Map<unknown, { inputs: unknown[]; result: unknown }>();

function remembered<Result>(
  work: (state: Marks, notify: Notify) => Result,
  state: Marks,
  notify: Notify,
): Result {
  const { unread, unreadCount, mentions, knownChannels, details, servers } = state;
  const inputs = [unread, unreadCount, mentions, knownChannels, details, servers, notify];
  const known = last.get(work);
  if (known?.inputs.every((input, place) => input === inputs[place])) return known.result as Result;
  const result = work(state, notify);
  last.set(work, { inputs, result });
  return result;
}
