/** How much calls the user, for every place that shows it: the rail, channels, the inbox, the badge of the app. */
import type { DmChannel, Id } from '../../../domain/records.ts';
import { valuesOf } from '../store/client-store.ts';
import { serverMemberCount } from '../store/lookups.ts';
import type { ClientState } from '../store/types.ts';
import { isMuteActive, isPlaceMuted, type NotifySettings, placeNotifyLevel } from './notify-store.ts';

type Notify = Pick<NotifySettings, 'servers' | 'channels' | 'channelLevels'>;
export type ChannelMarks = Pick<
  ClientState,
  'unread' | 'unreadCount' | 'mentions' | 'knownChannels' | 'details' | 'servers'
>;

/** How often I was mentioned in a channel, the posts of a forum included. */
export function mentionCountWithPosts(
  { mentions, knownChannels }: Pick<ClientState, 'mentions' | 'knownChannels'>,
  channelId: Id,
): number {
  // From the mentions: they are few, the known channels many.
  return Object.entries(mentions).reduce(
    (sum, [id, count = 0]) =>
      id === channelId || knownChannels[id]?.forum === channelId ? sum + count : sum,
    0,
  );
}

/** The number on each server: mentions, and every message of channels that tell about all of them. */
export function serverBadgeCounts(state: ChannelMarks, notify: Notify): Record<Id, number> {
  const counts: Record<Id, number> = {};
  for (const channelId of new Set([...Object.keys(state.mentions), ...Object.keys(state.unreadCount)])) {
    const serverId = state.knownChannels[channelId]?.server_id;
    const count = serverId ? channelBadgeCount(state, notify, channelId) : 0;
    if (serverId && count) counts[serverId] = (counts[serverId] ?? 0) + count;
  }
  return counts;
}

/** One channel's share of its server's number. */
function channelBadgeCount(state: ChannelMarks, notify: Notify, channelId: Id): number {
  const mentions = state.mentions[channelId] ?? 0;
  const unread = state.unread[channelId] ? (state.unreadCount[channelId] ?? 0) : 0;
  const known = state.knownChannels[channelId];
  if (unread <= mentions || !known || isPlaceMuted(channelId, known, notify)) return mentions;
  const level = placeNotifyLevel(channelId, known, serverMemberCount(known.server_id, state), notify);
  return level === 'all' ? unread : mentions;
}

export const isWaitingDm = (dm: DmChannel, notify: Pick<Notify, 'channels'>): boolean =>
  dm.unread > 0 && !dm.request && !isMuteActive(notify.channels[dm.id]);

/** Friend requests to answer, and unread messages of conversations. */
export function homeBadgeCount(
  { friends, dms }: Pick<ClientState, 'friends' | 'dms'>,
  notify: Pick<Notify, 'channels'>,
): number {
  const requests = valuesOf(friends).filter(({ status }) => status === 'incoming').length;
  return valuesOf(dms).reduce((sum, dm) => (isWaitingDm(dm, notify) ? sum + dm.unread : sum), requests);
}
