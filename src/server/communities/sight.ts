/**
 * Tells people which channels they gained or lost sight of. Rights often change in a series (a channel is hidden
 * from everybody, then opened for some), so the news waits for a moment and arrives as one.
 */
import type { Id } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { every } from '../core/clock.ts';
import { inMemory } from '../core/in-memory.ts';
import type { Korva } from '../core/korva.ts';
import { startReadingChannel } from '../messages/read-states.ts';
import { refreshFriendsIn, refreshVoiceRights, sendVoiceStatesOf } from '../voice/voice-states.ts';
import { getChannel } from './channels.ts';
import { listMemberIds } from './members.ts';

const HELD_MS = 1000;

interface Series {
  /** By channel and person: whether they saw it before the series. */
  saw: Map<Id, Map<Id, boolean>>;
  /** Those whose page has learned since what they saw in the middle of it. */
  renewed: Set<Id>;
  /** When its news goes out, unless rights change again before. */
  until: number;
}

/** The running series of each server. */
const seriesOf = inMemory(() => new Map<Id, Series>());

export const sight: Area = {
  name: 'sight',
  connected: (korva, { userId }) => renewSight(korva, userId),
  start: (korva) =>
    every(0.25, 'sight', korva, () => {
      for (const [serverId, series] of seriesOf(korva)) {
        if (series.until > Date.now()) continue;
        seriesOf(korva).delete(serverId);
        tell(korva, serverId, series);
      }
    }),
};

/** To be called when a page gets the channels that this person sees right now. */
export function renewSight(korva: Korva, userId: Id): void {
  for (const { renewed } of seriesOf(korva).values()) renewed.add(userId);
}

/** To be called before a change of rights, with the channels and the people that it may concern. */
export function beforeRightsChange(
  korva: Korva,
  serverId: Id,
  channelIds: readonly Id[],
  userIds: readonly Id[] = listMemberIds(korva, serverId),
): void {
  const all = seriesOf(korva);
  const series: Series = all.get(serverId) ?? { saw: new Map(), renewed: new Set(), until: 0 };
  series.until = Date.now() + HELD_MS;
  all.set(serverId, series);
  for (const channelId of channelIds) {
    const people = series.saw.get(channelId) ?? new Map<Id, boolean>();
    series.saw.set(channelId, people);
    for (const id of userIds) if (!people.has(id)) people.set(id, korva.rights.canView(channelId, id));
  }
}

/** Who sees the channel and knows of it already; the others are about to hear of it whole. */
export function knowingViewers(korva: Korva, serverId: Id, channelId: Id): Id[] {
  const { saw, renewed } = seriesOf(korva).get(serverId) ?? {};
  const isNews = (userId: Id) => saw?.get(channelId)?.get(userId) === false && !renewed?.has(userId);
  return korva.rights.viewers(channelId).filter((userId) => !isNews(userId));
}

function tell(korva: Korva, serverId: Id, { saw, renewed }: Series): void {
  const { hub, rights } = korva;
  for (const [channelId, people] of saw) {
    const gained: Id[] = [];
    const lost: Id[] = [];
    for (const [userId, sawIt] of people) {
      const seesIt = rights.canView(channelId, userId);
      if (!rights.isMember(serverId, userId) || (seesIt === sawIt && !renewed.has(userId))) continue;
      (seesIt ? gained : lost).push(userId);
      if (seesIt && !sawIt) startReadingChannel(korva, userId, channelId);
    }
    hub.send(lost, 'channel_delete', { server_id: serverId, id: channelId });
    refreshFriendsIn(korva, channelId, [...gained, ...lost]);
    if (!gained.length) continue;
    hub.send(gained, 'channel_create', getChannel(korva, channelId));
    sendVoiceStatesOf(korva, channelId, gained);
  }
  refreshVoiceRights(korva, serverId);
}
