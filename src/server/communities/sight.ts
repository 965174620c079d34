/**
 * Tells people which channels and categories they gained or lost sight of. Rights often change in a series (a channel is
 * hidden from everybody, then opened for some), so the news waits for a moment and arrives as one.
 */
import type { Category, Channel, Id } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { every, inPieces, portionsOf } from '../core/clock.ts';
import { now } from '../core/ids.ts';
import { inMemory } from '../core/in-memory.ts';
import type { Korva } from '../core/korva.ts';
import type { Membership, ServerRights } from '../core/server-rights.ts';
import { startReadingChannel } from '../messages/read-states.ts';
import { refreshFriendsIn, refreshVoiceRights, sendVoiceStatesOf } from '../voice/voice-states.ts';
import { getCategory, getChannel } from './channels.ts';
import { listMemberIds } from './members.ts';

const HELD_MS = 1000;
/** So many people hear of a change at once; others have their turn in between. */
const PORTION = 200;

type Kind = 'channels' | 'categories';

/** What somebody's page shows, where that isn't what they saw before a place changed. */
interface Picture {
  rights: ServerRights;
  member: Membership;
}

interface Series {
  /** By each place that it may concern, what decided before; nothing for a category that nobody knew. */
  channels: Map<Id, ServerRights>;
  categories: Map<Id, ServerRights | undefined>;
  /** Whom it may concern. */
  people: Set<Id> | 'everybody';
  pictures: Map<Id, Picture>;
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
        const people = peopleOf(korva, serverId, series);
        const news = newsOf(korva, serverId, series, people);
        const isLarge = people.length * series.channels.size > PORTION;
        if (isLarge) void inPieces('sight', korva, news, (tell) => tell());
        else for (const tell of news) tell();
      }
    }),
};

/** To be called when a page gets the channels that this person sees right now. */
export function renewSight(korva: Korva, userId: Id): void {
  for (const [serverId, { pictures }] of seriesOf(korva)) {
    const picture = pictureFor(korva, serverId, userId);
    if (picture) pictures.set(userId, picture);
  }
}

function pictureFor({ rights }: Korva, serverId: Id, userId: Id): Picture | undefined {
  const member = rights.membership(serverId, userId);
  const current = rights.of(serverId);
  return member && current && { rights: current, member };
}

/** To be called before a change of rights, with the channels and the people that it may concern. */
export function beforeRightsChange(
  korva: Korva,
  serverId: Id,
  channelIds: readonly Id[],
  userIds?: readonly Id[],
): void {
  const series = extendSeries(korva, serverId, userIds);
  const current = korva.rights.of(serverId)!;
  for (const id of channelIds) if (!series.channels.has(id)) series.channels.set(id, current);
  const categories = korva.db.all<{ id: Id }>(
    `SELECT DISTINCT category_id AS id FROM channels
     WHERE category_id IS NOT NULL AND id IN (SELECT value FROM json_each(?))`,
    JSON.stringify(channelIds),
  );
  noteCategories(korva, serverId, series, categories);
}

/** To be called before these members get other roles. */
export function beforeRolesChange(
  korva: Korva,
  serverId: Id,
  channelIds: readonly Id[],
  userIds: readonly Id[],
): void {
  beforeRightsChange(korva, serverId, channelIds, userIds);
  const { pictures } = seriesOf(korva).get(serverId)!;
  for (const id of userIds) {
    const picture = pictures.has(id) ? undefined : pictureFor(korva, serverId, id);
    if (picture) pictures.set(id, picture);
  }
}

/** To be called before a change that may show or hide the names of categories. */
export function beforeCategoryChange(korva: Korva, serverId: Id, categoryIds: readonly Id[]): void {
  const series = extendSeries(korva, serverId);
  noteCategories(
    korva,
    serverId,
    series,
    categoryIds.map((id) => ({ id })),
  );
}

function noteCategories(
  { rights }: Korva,
  serverId: Id,
  { categories }: Series,
  places: readonly { id: Id }[],
): void {
  for (const { id } of places) if (!categories.has(id)) categories.set(id, rights.of(serverId));
}

/** A new category may become private in a moment: until then only its maker knows of it. */
export const holdBack = (korva: Korva, { id, server_id }: Category): void =>
  void extendSeries(korva, server_id).categories.set(id, undefined);

/** Without people it is everybody whom it may concern. */
function extendSeries(korva: Korva, serverId: Id, userIds?: readonly Id[]): Series {
  const all = seriesOf(korva);
  const series: Series = all.get(serverId) ?? {
    channels: new Map(),
    categories: new Map(),
    people: new Set(),
    pictures: new Map(),
    until: 0,
  };
  all.set(serverId, series);
  series.until = Date.now() + HELD_MS;
  if (!userIds) series.people = 'everybody';
  else if (series.people !== 'everybody') for (const id of userIds) series.people.add(id);
  return series;
}

/** Whether somebody saw a place before the series or, with the default, whether their page knows it. */
function knows(
  { rights }: Korva,
  serverId: Id,
  series: Series,
  kind: Kind,
  id: Id,
  userId: Id,
  isOfPage = true,
): boolean {
  const before = series[kind].get(id);
  const picture = series.pictures.get(userId);
  const member = picture?.member ?? rights.membership(serverId, userId);
  const isRenewed = isOfPage && picture && (!before || picture.rights.number > before.number);
  const decided = isRenewed ? picture.rights : before;
  if (!member || !decided) return false;
  return kind === 'channels'
    ? decided.canView(id, userId, member)
    : decided.canViewCategory(id, userId, member);
}

/** Who sees the channel and knows of it already; the others are about to hear of it whole. */
export const knowingViewers = (korva: Korva, { id, server_id }: Channel): Id[] =>
  knowing(korva, server_id, 'channels', id, korva.rights.viewers(id));

export const knowingCategoryViewers = (korva: Korva, { id, server_id }: Category): Id[] =>
  knowing(korva, server_id, 'categories', id, korva.rights.categoryViewers(server_id, id));

function knowing(korva: Korva, serverId: Id, kind: Kind, id: Id, viewers: Id[]): Id[] {
  const series = seriesOf(korva).get(serverId);
  if (!series?.[kind].has(id)) return viewers;
  return viewers.filter((userId) => knows(korva, serverId, series, kind, id, userId));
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
          const news = members.filter(
            (userId) => sees(id, userId) !== knows(korva, serverId, series, kind, id, userId),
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
      const isNew = (userId: Id) => !knows(korva, serverId, series, 'channels', id, userId, false);
      startReadingChannel(korva, gained.filter(isNew), id, since);
      hub.send(lost, 'channel_delete', { server_id: serverId, id });
      refreshFriendsIn(korva, id, [...gained, ...lost]);
      if (!gained.length) return;
      hub.send(gained, 'channel_create', getChannel(korva, id));
      sendVoiceStatesOf(korva, id, gained);
    },
  );
  yield () => refreshVoiceRights(korva, serverId);
}
