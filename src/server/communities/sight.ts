/**
 * Tells people which channels and categories they gained or lost sight of. Rights often change in a series (a channel is
 * hidden from everybody, then opened for some), so the news waits for a moment and arrives as one.
 */
import type { Category, Channel, Id } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { every, inPieces, portionsOf } from '../core/clock.ts';
import { inMemory } from '../core/in-memory.ts';
import type { Korva } from '../core/korva.ts';
import { startReadingChannel } from '../messages/read-states.ts';
import { refreshFriendsIn, refreshVoiceRights, sendVoiceStatesOf } from '../voice/voice-states.ts';
import { getCategory, getChannel } from './channels.ts';
import { listMemberIds } from './members.ts';

const HELD_MS = 1000;
/** So many people hear of a change at once; others have their turn in between. */
const PORTION = 100;

/** Whether people saw a channel or category, by its id and theirs. */
type Sights = Map<Id, Map<Id, boolean>>;

interface Series {
  /** How it was before the series. */
  channels: Sights;
  categories: Sights;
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
        const news = newsOf(korva, serverId, series);
        const concerned = [...series.channels.values(), ...series.categories.values()];
        const isLarge = concerned.reduce((sum, people) => sum + people.size, 0) > PORTION;
        if (isLarge) void inPieces('sight', korva, news, (tell) => tell());
        else for (const tell of news) tell();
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
  const { channels } = extendSeries(korva, serverId);
  for (const id of channelIds) note(channels, id, userIds, (userId) => korva.rights.canView(id, userId));
  const categories = korva.db.all<{ id: Id }>(
    `SELECT DISTINCT category_id AS id FROM channels
     WHERE category_id IS NOT NULL AND id IN (SELECT value FROM json_each(?))`,
    JSON.stringify(channelIds),
  );
  const ids = categories.map((category) => category.id);
  beforeCategoryChange(korva, serverId, ids);
}

/** To be called before a change that may show or hide the names of categories. */
export function beforeCategoryChange(korva: Korva, serverId: Id, categoryIds: readonly Id[]): void {
  const { categories } = extendSeries(korva, serverId);
  // Whoever isn't there loads them anyway.
  const members = categoryIds.length ? korva.rights.members(serverId) : [];
  for (const id of categoryIds) {
    note(categories, id, members, (userId) => korva.rights.canViewCategory(id, userId));
  }
}

/** A new category may become private in a moment: until then only its maker knows of it. */
export function holdBack(korva: Korva, { id, server_id }: Category, makerId: Id): void {
  const { categories } = extendSeries(korva, server_id);
  note(categories, id, korva.rights.members(server_id), (userId) => userId === makerId);
}

function extendSeries(korva: Korva, serverId: Id): Series {
  const all = seriesOf(korva);
  let series = all.get(serverId);
  if (!series) series = { channels: new Map(), categories: new Map(), renewed: new Set(), until: 0 };
  series.until = Date.now() + HELD_MS;
  all.set(serverId, series);
  return series;
}

function note(sights: Sights, placeId: Id, userIds: readonly Id[], sees: (userId: Id) => boolean): void {
  const people = sights.get(placeId) ?? new Map<Id, boolean>();
  sights.set(placeId, people);
  for (const id of userIds) if (!people.has(id)) people.set(id, sees(id));
}

/** Who sees the channel and knows of it already; the others are about to hear of it whole. */
export const knowingViewers = (korva: Korva, { id, server_id }: Channel): Id[] =>
  korva.rights.viewers(id).filter((userId) => knows(korva, server_id, 'channels', id, userId));

export const knowingCategoryViewers = (korva: Korva, { id, server_id }: Category): Id[] =>
  korva.rights.categoryViewers(id).filter((userId) => knows(korva, server_id, 'categories', id, userId));

function knows(korva: Korva, serverId: Id, kind: 'channels' | 'categories', id: Id, userId: Id): boolean {
  const series = seriesOf(korva).get(serverId);
  return series?.[kind].get(id)?.get(userId) !== false || series.renewed.has(userId);
}

/** All that there is to tell after a series, in portions. */
function newsOf(korva: Korva, serverId: Id, { channels, categories, renewed }: Series): (() => void)[] {
  const { hub, rights } = korva;
  /** Tells the people of one portion about one place, each whose sight of it has changed. */
  const portions = (
    sights: Sights,
    sees: (placeId: Id, userId: Id) => boolean,
    tell: (placeId: Id, gained: Id[], lost: Id[]) => void,
  ) =>
    [...sights].flatMap(([placeId, people]) =>
      portionsOf([...people], PORTION).map((portion) => () => {
        const news = portion.filter(
          ([userId, sawIt]) =>
            rights.isMember(serverId, userId) && (sees(placeId, userId) !== sawIt || renewed.has(userId)),
        );
        const ids = news.map(([userId]) => userId);
        const gained = ids.filter((userId) => sees(placeId, userId));
        const lost = ids.filter((userId) => !sees(placeId, userId));
        tell(placeId, gained, lost);
      }),
    );

  return [
    // Channels stand in their category: it comes first.
    ...portions(
      categories,
      (id, userId) => rights.canViewCategory(id, userId),
      (id, gained, lost) => {
        hub.send(lost, 'category_delete', { server_id: serverId, id });
        if (gained.length) hub.send(gained, 'category_update', getCategory(korva, id));
      },
    ),
    ...portions(
      channels,
      (id, userId) => rights.canView(id, userId),
      (id, gained, lost) => {
        const newcomers = gained.filter((userId) => !channels.get(id)!.get(userId));
        startReadingChannel(korva, newcomers, id);
        hub.send(lost, 'channel_delete', { server_id: serverId, id });
        refreshFriendsIn(korva, id, [...gained, ...lost]);
        if (!gained.length) return;
        hub.send(gained, 'channel_create', getChannel(korva, id));
        sendVoiceStatesOf(korva, id, gained);
      },
    ),
    () => refreshVoiceRights(korva, serverId),
  ];
}
