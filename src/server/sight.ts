/**
 * Tells people which channels they gained or lost sight of. Rights often change in a series (a channel is hidden
 * from everybody, then opened for some), so the news waits for a moment and arrives as one.
 */
import type { Id } from '../domain/records.ts';
import type { Area } from './area.ts';
import { getChannel } from './channels.ts';
import { attempt } from './clock.ts';
import { inMemory } from './in-memory.ts';
import type { Korva } from './korva.ts';
import { listMemberIds } from './members.ts';
import { startReadingChannel } from './read-states.ts';
import { refreshVoiceRights, sendVoiceStatesOf } from './voice-states.ts';

const HELD_MS = 1000;

interface Series {
  /** Who saw which channel before the series; undefined for those whose picture is newer than that. */
  saw: Map<Id, Map<Id, boolean | undefined>>;
  timer?: NodeJS.Timeout;
}

/** The running series of each server. */
const seriesOf = inMemory(() => new Map<Id, Series>());

export const sight: Area = {
  name: 'sight',
  connected(korva, { userId }) {
    for (const { saw } of seriesOf(korva).values()) {
      for (const people of saw.values()) if (people.has(userId)) people.set(userId, undefined);
    }
  },
  start: (korva) => () => {
    for (const { timer } of seriesOf(korva).values()) clearTimeout(timer);
  },
};

/** To be called before a change of rights, with the channels and the people that it may concern. */
export function beforeRightsChange(
  korva: Korva,
  serverId: Id,
  channelIds: readonly Id[],
  userIds: readonly Id[] = listMemberIds(korva, serverId),
): void {
  const all = seriesOf(korva);
  const series: Series = all.get(serverId) ?? { saw: new Map() };
  for (const channelId of channelIds) {
    const people = series.saw.get(channelId) ?? new Map<Id, boolean | undefined>();
    series.saw.set(channelId, people);
    for (const id of userIds) if (!people.has(id)) people.set(id, korva.rights.canView(channelId, id));
  }
  all.set(serverId, series);
  clearTimeout(series.timer);
  series.timer = setTimeout(() => {
    all.delete(serverId);
    attempt('sight', korva, () => tell(korva, serverId, series));
  }, HELD_MS);
}

/** Who sees the channel and knows of it already; the others are about to hear of it whole. */
export function knowingViewers(korva: Korva, serverId: Id, channelId: Id): Id[] {
  const saw = seriesOf(korva).get(serverId)?.saw.get(channelId);
  return korva.rights.viewers(channelId).filter((userId) => saw?.get(userId) !== false);
}

function tell(korva: Korva, serverId: Id, { saw }: Series): void {
  const { hub, rights } = korva;
  for (const [channelId, people] of saw) {
    const changed = [...people.keys()].filter(
      (userId) =>
        rights.isMember(serverId, userId) && rights.canView(channelId, userId) !== people.get(userId),
    );
    const gained = changed.filter((userId) => rights.canView(channelId, userId));
    const lost = changed.filter((userId) => !rights.canView(channelId, userId));
    hub.send(lost, 'channel_delete', { server_id: serverId, id: channelId });
    if (!gained.length) continue;
    for (const userId of gained) startReadingChannel(korva, userId, channelId);
    hub.send(gained, 'channel_create', getChannel(korva, channelId));
    sendVoiceStatesOf(korva, channelId, gained);
  }
  refreshVoiceRights(korva, serverId);
}
