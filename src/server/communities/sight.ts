/**
 * Tells people which channels and categories they gained or lost sight of. Rights often change in a series (a channel is
 * hidden from everybody, then opened for some), so the news waits for a moment and arrives as one.
 */
import type { Category, Channel, Id, Time } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { every, inPieces, portionsOf } from '../core/clock.ts';
import { steadyClock } from '../core/steady-clock.ts';
import { now } from '../core/times.ts';
import { inMemory } from '../core/in-memory.ts';
import type { Korva } from '../core/korva.ts';
import type { Membership, ServerRights } from '../core/server-rights.ts';
import { startReadingChannel } from '../messages/read-states.ts';
import { refreshFriendsIn, refreshVoiceRights, sendVoiceStatesOf } from '../voice/voice-states.ts';
import { getCategory, getChannel, listCategoryIds, listChannelIds } from './channels.ts';
import { listMemberIds } from './members.ts';

const HELD_MS = 1000;
/** So many people hear of a change at once; others have their turn in between. */
const PORTION = 200;

type Kind = 'channels' | 'categories';

/** What decided at one moment of a series. */
interface Moment {
  /** Counted within the series. */
  at: number;
  rights: ServerRights | undefined;
}

interface Series {
  serverId: Id;
  moments: number;
  /** Each place that it may concern, as it was before; without rights a category that nobody knew. */
  channels: Map<Id, Moment>;
  categories: Map<Id, Moment>;
  /** Whom it may concern. */
  people: Set<Id> | 'everybody';
  /** When pages got what their people saw. Somebody's other pages may still show what was before. */
  renewed: Map<Id, Moment[]>;
  /** The roles that members had up to a moment, in order. */
  former: Map<Id, { until: number; member: Membership }[]>;
  since: Time;
  /** When its news goes out, unless rights change again before. */
  until: number;
}

/** The running series of each server. */
const seriesOf = inMemory(() => new Map<Id, Series>());
/** Ended ones whose news is still going out. */
const toldNow = inMemory(() => new Set<Series>());

export const sight: Area = {
  name: 'sight',
  migrations: [
    // Channels whose news is still to be told. Of a server that ends before, they stay for `beginMissing`.
    'CREATE TABLE untold_channels (channel_id TEXT, since TEXT, PRIMARY KEY (channel_id, since)) WITHOUT ROWID;',
  ],
  connected: (korva, { userId }) => renewSight(korva, userId),
  start: (korva) =>
    every(0.25, 'sight', korva, () => {
      for (const [serverId, series] of seriesOf(korva)) {
        if (series.until > steadyClock.now()) continue;
        seriesOf(korva).delete(serverId);
        const people = peopleOf(korva, serverId, series);
        const news = newsOf(korva, serverId, series, people);
        const isLarge = people.length * series.channels.size > PORTION;
        if (!isLarge) {
          for (const tell of news) tell();
          continue;
        }
        toldNow(korva).add(series);
        void inPieces('sight', korva, news, (tell) => tell()).then(() => toldNow(korva).delete(series));
      }
    }),
};

/** To be called when a page gets the channels that this person sees right now. */
export function renewSight(korva: Korva, userId: Id): void {
  for (const [serverId, series] of seriesOf(korva)) {
    const moment = momentOf(korva, serverId, series);
    const earlier = series.renewed.get(userId) ?? [];
    const isKnown = earlier.at(-1)?.rights === moment.rights && !series.former.has(userId);
    if (!isKnown) series.renewed.set(userId, [...earlier, moment]);
  }
}

const momentOf = ({ rights }: Korva, serverId: Id, series: Series): Moment => ({
  at: ++series.moments,
  rights: rights.of(serverId),
});

/** To be called before a change of rights, with the channels and the people that it may concern. */
export function beforeRightsChange(
  korva: Korva,
  serverId: Id,
  channelIds: readonly Id[],
  userIds?: readonly Id[],
): void {
  const series = extendSeries(korva, serverId, userIds);
  notePlaces(korva, serverId, series, 'channels', channelIds);
  const categories = korva.db.all<{ id: Id }>(
    `SELECT DISTINCT category_id AS id FROM channels
     WHERE category_id IS NOT NULL AND id IN (SELECT value FROM json_each(?))`,
    JSON.stringify(channelIds),
  );
  const categoryIds = categories.map(({ id }) => id);
  notePlaces(korva, serverId, series, 'categories', categoryIds);
}

/** To be called before a change of rights in the whole server, which concerns categories without channels too. */
export function beforeServerRightsChange(korva: Korva, serverId: Id, userIds?: readonly Id[]): void {
  beforeRightsChange(korva, serverId, listChannelIds(korva, serverId), userIds);
  const categoryIds = listCategoryIds(korva, serverId);
  notePlaces(korva, serverId, seriesOf(korva).get(serverId)!, 'categories', categoryIds);
}

/** To be called before this member gets other roles. */
export function beforeRolesChange(korva: Korva, serverId: Id, userId: Id): void {
  beforeServerRightsChange(korva, serverId, [userId]);
  keepFormerRoles(korva, serverId, userId);
}

/** What somebody saw before is told apart by the roles that they had then. */
export function keepFormerRoles(korva: Korva, serverId: Id, userId: Id): void {
  for (const series of [...seriesOf(korva).values(), ...toldNow(korva)]) {
    const member = series.serverId === serverId && korva.rights.membership(serverId, userId);
    if (!member) continue;
    const former = series.former.get(userId) ?? [];
    series.former.set(userId, [...former, { until: ++series.moments, member }]);
  }
}

/** To be called before a change that may show or hide the names of categories. */
export function beforeCategoryChange(korva: Korva, serverId: Id, categoryIds: readonly Id[]): void {
  notePlaces(korva, serverId, extendSeries(korva, serverId), 'categories', categoryIds);
}

function notePlaces(korva: Korva, serverId: Id, series: Series, kind: Kind, placeIds: readonly Id[]): void {
  const moment = momentOf(korva, serverId, series);
  const added = placeIds.filter((id) => !series[kind].has(id));
  for (const id of added) series[kind].set(id, moment);
  if (kind === 'categories' || !added.length) return;
  const sql = 'INSERT OR IGNORE INTO untold_channels SELECT value, ? FROM json_each(?)';
  korva.db.run(sql, series.since, JSON.stringify(added));
}

/** A new category may become private in a moment: until then only its maker knows of it. */
export function holdBack(korva: Korva, { id, server_id }: Category): void {
  const series = extendSeries(korva, server_id);
  series.categories.set(id, { at: ++series.moments, rights: undefined });
}

/** Without people it is everybody whom it may concern. */
function extendSeries(korva: Korva, serverId: Id, userIds?: readonly Id[]): Series {
  const all = seriesOf(korva);
  const series: Series = all.get(serverId) ?? {
    serverId,
    moments: 0,
    channels: new Map(),
    categories: new Map(),
    people: new Set(),
    renewed: new Map(),
    former: new Map(),
    since: now(),
    until: 0,
  };
  all.set(serverId, series);
  series.until = steadyClock.now() + HELD_MS;
  if (!userIds) series.people = 'everybody';
  else if (series.people !== 'everybody') for (const id of userIds) series.people.add(id);
  return series;
}

/** Whether somebody saw a place at a moment of the series. */
function saw(
  { rights }: Korva,
  serverId: Id,
  series: Series,
  kind: Kind,
  id: Id,
  userId: Id,
  moment: Moment,
): boolean {
  const former = series.former.get(userId)?.find(({ until }) => until > moment.at);
  const member = former?.member ?? rights.membership(serverId, userId);
  if (!member || !moment.rights) return false;
  return kind === 'channels'
    ? moment.rights.canView(id, userId, member)
    : moment.rights.canViewCategory(id, userId, member);
}

/** Whether any of somebody's pages shows a place, or doesn't, as `isShown` says. */
function isAnyPage(
  korva: Korva,
  serverId: Id,
  series: Series,
  kind: Kind,
  id: Id,
  userId: Id,
  isShown: boolean,
): boolean {
  const before = series[kind].get(id)!;
  const renewed = series.renewed.get(userId)?.filter(({ at }) => at > before.at) ?? [];
  return [before, ...renewed].some(
    (moment) => saw(korva, serverId, series, kind, id, userId, moment) === isShown,
  );
}

/** Who sees the channel and knows of it already; the others are about to hear of it whole. */
export const knowingViewers = (korva: Korva, { id, server_id }: Channel): Id[] =>
  knowing(korva, server_id, 'channels', id, korva.rights.viewers(id));

export const knowingCategoryViewers = (korva: Korva, { id, server_id }: Category): Id[] =>
  knowing(korva, server_id, 'categories', id, korva.rights.categoryViewers(server_id, id));

function knowing(korva: Korva, serverId: Id, kind: Kind, id: Id, viewers: Id[]): Id[] {
  const series = seriesOf(korva).get(serverId);
  if (!series?.[kind].has(id)) return viewers;
  return viewers.filter((userId) => isAnyPage(korva, serverId, series, kind, id, userId, true));
}

/** Those who are there come first. */
function peopleOf(korva: Korva, serverId: Id, { people }: Series): Id[] {
  const all = people === 'everybody' ? listMemberIds(korva, serverId) : [...people];
  const isThere = (id: Id) => korva.hub.isConnected(id);
  return [...all.filter(isThere), ...all.filter((id) => !isThere(id))];
}

/** All that there is to tell after a series, in portions. */
function* newsOf(
  korva: Korva,
  serverId: Id,
  series: Series,
  people: readonly Id[],
): Generator<() => void, void> {
  const { hub, rights } = korva;
  const since = now();
  /** Tells the people of one portion about one place, each whose sight of it has changed. */
  function* portions(
    kind: Kind,
    among: readonly Id[],
    sees: (placeId: Id, userId: Id) => boolean,
    tell: (placeId: Id, gained: Id[], lost: Id[]) => void,
  ): Generator<() => void, void> {
    for (const portion of portionsOf(among, PORTION)) {
      for (const id of series[kind].keys()) {
        yield () => {
          const members = portion.filter((userId) => rights.isMember(serverId, userId));
          // From here on they know what is now, in the middle of a series that may have begun meanwhile.
          if (seriesOf(korva).get(serverId)?.[kind].has(id)) members.forEach((one) => renewSight(korva, one));
          const news = members.filter((userId) =>
            isAnyPage(korva, serverId, series, kind, id, userId, !sees(id, userId)),
          );
          if (!news.length) return;
          const gained = news.filter((userId) => sees(id, userId));
          const lost = news.filter((userId) => !sees(id, userId));
          tell(id, gained, lost);
        };
      }
    }
  }

  // Channels stand in their category: it comes first. Whoever isn't there loads it anyway.
  yield* portions(
    'categories',
    people.filter((id) => hub.isConnected(id)),
    (id, userId) => rights.canViewCategory(serverId, id, userId),
    (id, gained, lost) => {
      hub.send(lost, 'category_delete', { server_id: serverId, id });
      if (gained.length) hub.send(gained, 'category_update', getCategory(korva, id));
    },
  );
  yield* portions(
    'channels',
    people,
    (id, userId) => rights.canView(id, userId),
    (id, gained, lost) => {
      const before = series.channels.get(id)!;
      const isNew = (userId: Id) => !saw(korva, serverId, series, 'channels', id, userId, before);
      startReadingChannel(korva, gained.filter(isNew), id, since);
      hub.send(lost, 'channel_delete', { server_id: serverId, id });
      refreshFriendsIn(korva, id, [...gained, ...lost]);
      if (!gained.length) return;
      hub.send(gained, 'channel_create', getChannel(korva, id));
      sendVoiceStatesOf(korva, id, gained);
    },
  );
  yield () => refreshVoiceRights(korva, serverId);
  yield () => {
    const sql =
      'DELETE FROM untold_channels WHERE since = ? AND channel_id IN (SELECT value FROM json_each(?))';
    korva.db.run(sql, series.since, JSON.stringify([...series.channels.keys()]));
  };
}
