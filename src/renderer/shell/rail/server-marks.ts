/** What the rail tells about servers and conversations: which have something new, and how much of it calls me. */
import { useShallow } from 'zustand/react/shallow';
import type { Id } from '../../../domain/records.ts';
import {
  type ChannelMarks as Marks,
  homeBadgeCount,
  isMuteActive,
  isWaitingDm,
  type NotifySettings,
  notifyStore,
  serverBadgeCounts,
} from '../../core/notices/index.ts';
import { ClientStore, valuesOf } from '../../core/store/index.ts';
import { compareTexts } from '../../core/text.ts';

type Notify = Pick<NotifySettings, 'servers' | 'channels' | 'channelLevels'>;

/** The servers with an unread channel that isn't muted. */
function unreadServers({ unread, knownChannels }: Marks, notify: Notify): Record<Id, true> {
  const found: Record<Id, true> = {};
  for (const channelId of Object.keys(unread)) {
    const serverId = knownChannels[channelId]?.server_id;
    if (!serverId || found[serverId] || isMuteActive(notify.channels[channelId])) continue;
    if (!isMuteActive(notify.servers[serverId]?.mutedUntil)) found[serverId] = true;
  }
  return found;
}

export const useUnreadServers = (): Record<Id, true> => useMarks(unreadServers);

/** The servers where somebody calls me. */
const callingServers = ({ mentions, knownChannels }: Marks): Record<Id, true> => {
  const found: Record<Id, true> = {};
  for (const [channelId, count] of Object.entries(mentions)) {
    const serverId = knownChannels[channelId]?.server_id;
    if (serverId && count) found[serverId] = true;
  }
  return found;
};

export const useCallingServers = (): Record<Id, true> => useMarks(callingServers);
export const useServerBadgeCounts = (): Record<Id, number> => useMarks(serverBadgeCounts);

export function useHomeBadgeCount(): number {
  const notify = useNotify();
  return ClientStore((state) => homeBadgeCount(state, notify));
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

/** `tick` is there so that an ended mute is noticed. */
const useNotify = (): Notify =>
  notifyStore(
    useShallow(({ servers, channels, channelLevels, tick }) => ({ servers, channels, channelLevels, tick })),
  );

/** What `work` makes of the state: the same object until its content changes. */
function useMarks<Result extends object>(work: (state: Marks, notify: Notify) => Result): Result {
  const notify = useNotify();
  return ClientStore(useShallow((state) => work(state, notify)));
}
