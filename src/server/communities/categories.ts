/** Categories, and the order of everything in the channel list. */
import type { LayoutChange } from '../../domain/frames.ts';
import { CHANNEL_NAME_MAX } from '../../domain/limits.ts';
import { PERMISSIONS, isPrivateChannel } from '../../domain/permissions.ts';
import type { Category, Id } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { someAtOnce } from '../core/clock.ts';
import { conflict, invalid, notFound } from '../core/errors.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { readName } from '../core/names.ts';
import { audit, showEntriesOf } from './audit-log.ts';
import { sendChannel } from './channel-settings.ts';
import {
  createCategory,
  getCategory,
  getChannel,
  isChannel,
  listCategoryIds,
  takeCategorysOverwrites,
} from './channels.ts';
import { isLetIn, requireLetIn, seesCategory } from './finishing.ts';
import { beforeRightsChange, holdBack, knowingCategoryViewers, renewSight } from './sight.ts';

type PlacedChannel = LayoutChange['channels'][number];

/**
 * The limit is for one server. The message below repeats the number in its text, so both have to
 * change together.
 */
const MOST_CATEGORIES = 250;
/** What is private goes to other people each time. */
const SENT_AT_ONCE = 3;
const NAME_MESSAGE = 'Kategori adı 1–32 karakter olmalı.';

export const categories: Area = {
  name: 'categories',
  routes: [
    route('POST /api/servers/:server/categories', ({ korva, user, params, body }) => {
      korva.rights.requireInServer(params.server, user.id, PERMISSIONS.MANAGE_CHANNELS);
      // Counts what is there before the new one: with 249 categories one more is made, with 250 it
      // is refused.
      if (listCategoryIds(korva, params.server).length >= MOST_CATEGORIES) {
        throw conflict('Bir sunucuda en çok 250 kategori olabilir.');
      }
      const category = createCategory(
        korva,
        params.server,
        readName(body, 'name', CHANNEL_NAME_MAX, NAME_MESSAGE),
      );
      holdBack(korva, category);
      // Only the person who made the category is told here, before their sight is renewed.
      korva.hub.send([user.id], 'category_update', category);
      renewSight(korva, user.id);
      return category;
    }),
    route('PATCH /api/categories/:category', ({ korva, user, params, body }) => {
      const category = requireCategory(korva, params.category, user.id);
      korva.db.update('categories', category.id, {
        name: readName(body, 'name', CHANNEL_NAME_MAX, NAME_MESSAGE),
      });
      return sendCategory(korva, category.id);
    }),
    route('DELETE /api/categories/:category', ({ korva, user, params }) => {
      const category = requireCategory(korva, params.category, user.id);
      const { id, server_id } = category;
      // The viewers have to be asked before the category and its overwrites are deleted, since
      // afterwards nothing tells any more who saw it.
      korva.hub.send(korva.rights.categoryViewers(server_id, id), 'category_delete', { server_id, id });
      korva.db.run('DELETE FROM overwrites WHERE holder_id = ?', id);
      korva.db.run('DELETE FROM categories WHERE id = ?', id);
      // `category` was read before the deletion, so it still has the overwrites that tell whether
      // it was private. Entries about a private one keep its id and stay hidden from those who
      // couldn't see it.
      if (!isPrivateChannel(category)) showEntriesOf(korva, category);
    }),
    route('PATCH /api/servers/:server/layout', changeLayout),
  ],
};

/**
 * The right is checked before the sight. Somebody who manages channels but doesn't see the
 * category gets "not found", so the answer doesn't give away that it exists.
 */
function requireCategory(korva: Korva, categoryId: Id, userId: Id): Category {
  const category = getCategory(korva, categoryId);
  korva.rights.requireInServer(category.server_id, userId, PERMISSIONS.MANAGE_CHANNELS);
  if (!seesCategory(korva, category, userId)) throw notFound('Kategori bulunamadı.');
  return category;
}

/** Shows a changed category to everybody who sees it. */
export function sendCategory(korva: Korva, categoryId: Id): Category {
  // The category is read anew, so callers have to store their change before they call this.
  const category = getCategory(korva, categoryId);
  korva.hub.send(knowingCategoryViewers(korva, category), 'category_update', category);
  return category;
}

/** Shows channels and categories whose overwrites have changed: the first ones now, the others in a moment. */
export function sendPlaces(korva: Korva, serverId: Id, placeIds: readonly Id[]): void {
  // An id may come up only after a while, and the place may be gone by then. If it is neither a
  // channel nor a category of this server any more, it is passed over.
  const send = (id: Id) => {
    if (isChannel(korva, id)) sendChannel(korva, id);
    else if (listCategoryIds(korva, serverId).includes(id)) sendCategory(korva, id);
  };
  someAtOnce('changed places', korva, placeIds, send, SENT_AT_ONCE);
}

/**
 * All checks come before the first write, so a refused layout changes nothing. `findClosing` has
 * to run while the old state is stored, and `closeChannels` after the new categories are. The new
 * order is sent last, when sight and overwrites are settled.
 */
function changeLayout({ korva, user, params, body }: Call<'PATCH /api/servers/:server/layout'>): void {
  const serverId = params.server;
  korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_CHANNELS);
  const layout = readLayout(body);
  const categoryOf = requireCurrent(korva, serverId, user.id, layout);
  // A channel listed with the category it already has is only reordered. If it is in X and the
  // list says null or Y, it counts as moved, and only then can sight change.
  const moved = layout.channels.filter(({ id, category_id }) => categoryOf.get(id) !== category_id);
  const closing = findClosing(korva, serverId, user.id, moved);
  if (closing.length) beforeRightsChange(korva, serverId, closing);
  // Both ends of a move matter: the category left may lose viewers and the one entered may gain
  // some. Null, for channels outside any category, gets in too and is skipped later.
  const changed = new Set(moved.flatMap(({ id, category_id }) => [categoryOf.get(id)!, category_id]));
  tellWhoseSightChanges(korva, serverId, changed, () => {
    storeLayout(korva, layout, moved);
    closeChannels(korva, serverId, user.id, closing);
  });
  sendLayout(korva, serverId, layout);
}

function readLayout(body: Fields): LayoutChange {
  const position = { min: 0, max: 10_000 };
  return {
    categories: body.list('categories', (item) => ({
      id: item.id('id'),
      position: item.integer('position', position),
    })),
    channels: body.list('channels', (item) => ({
      id: item.id('id'),
      category_id: item.idOrNull('category_id'),
      position: item.integer('position', position),
    })),
  };
}

/** Gives the category that each channel is in. What somebody doesn't see isn't there for them. */
function requireCurrent(
  korva: Korva,
  serverId: Id,
  userId: Id,
  { categories, channels }: LayoutChange,
): ReadonlyMap<Id, Id | null> {
  // Categories that the user doesn't see are left out, so naming one fails just as an unknown id
  // does.
  const seen = listCategoryIds(korva, serverId).filter((id) =>
    seesCategory(korva, { id, server_id: serverId }, userId),
  );
  // Null is a valid place as well: it puts a channel outside any category.
  const places = new Set<Id | null>([null, ...seen]);
  // Forum posts have a parent and are left out, so a layout can't move them. The plus sign before
  // `parent_id` keeps SQLite from using an index for that condition.
  const stored = korva.db
    .all<Pick<PlacedChannel, 'id' | 'category_id'>>(
      'SELECT id, category_id FROM channels WHERE server_id = ? AND +parent_id IS NULL',
      serverId,
    )
    .filter(({ id }) => isLetIn(korva, { id, server_id: serverId }, userId));
  const categoryOf = new Map(stored.map(({ id, category_id }) => [id, category_id]));
  // A channel listed twice is refused: the ids [a, a] make a set of 1 against a length of 2. The
  // lists needn't be complete, as nothing here asks whether something is missing from them.
  const isCurrent =
    new Set(channels.map(({ id }) => id)).size === channels.length &&
    categories.every(({ id }) => places.has(id)) &&
    channels.every(({ id, category_id }) => categoryOf.has(id) && places.has(category_id));
  if (!isCurrent) throw invalid('Kanal listesi bu arada değişti. Yeniden dene.');
  return categoryOf;
}

/** A private category promises that all in it is private: which of the channels that come there aren't yet. */
function findClosing(korva: Korva, serverId: Id, userId: Id, moved: readonly PlacedChannel[]): Id[] {
  const overwritesOf = (id: Id) => korva.rights.overwritesOf(serverId, id);
  const isPrivate = (id: Id) => isPrivateChannel({ server_id: serverId, overwrites: overwritesOf(id) });
  // Nothing is to be closed if a channel goes outside any category, if its new category isn't
  // private, or if it has overwrites of its own, which then stay as they are. For the rest the
  // user must be let into the category, or else the whole layout is refused.
  return moved.flatMap(({ id, category_id }) => {
    if (!category_id || !isPrivate(category_id) || overwritesOf(id).length) return [];
    requireLetIn(korva, { id: category_id, server_id: serverId }, userId);
    return [id];
  });
}

function storeLayout(
  { db }: Korva,
  { categories, channels }: LayoutChange,
  moved: readonly PlacedChannel[],
): void {
  // One statement stores all changes of a column by reading them from a JSON list. `column` is
  // both the name in the table and the key in the list, so the two must agree. Table and column
  // become part of the SQL text and must be fixed words, as in the calls below. A JSON null
  // becomes NULL, which takes a channel out of its category.
  const store = (table: string, column: string, changes: readonly { id: Id }[]) =>
    changes.length &&
    db.run(
      `UPDATE ${table} SET ${column} = change.value ->> '${column}' FROM json_each(?) AS change
       WHERE ${table}.id = change.value ->> 'id'`,
      JSON.stringify(changes),
    );
  store('categories', 'position', categories);
  store('channels', 'position', channels);
  // Only this concerns who sees what.
  store('channels', 'category_id', moved);
}

/** Who sees a channel sees the category that it stands in. */
function tellWhoseSightChanges(
  korva: Korva,
  serverId: Id,
  categoryIds: Iterable<Id | null>,
  change: () => void,
): void {
  const { hub, rights } = korva;
  // The viewers are kept as a set before `change` runs, because the old state can't be asked for
  // afterwards.
  const seen = [...categoryIds].flatMap((id) =>
    id ? [{ id, before: new Set(rights.categoryViewers(serverId, id)) }] : [],
  );
  change();
  for (const { id, before } of seen) {
    // If a and b saw the category before and b and c do now, c has gained it and a has lost it. c
    // is sent the category, a is told that it is deleted, and b hears nothing here.
    const gained = rights.categoryViewers(serverId, id).filter((userId) => !before.has(userId));
    const lost = [...before].filter((userId) => !rights.canViewCategory(serverId, id, userId));
    if (gained.length) hub.send(gained, 'category_update', getCategory(korva, id));
    for (const userId of gained) renewSight(korva, userId);
    hub.send(lost, 'category_delete', { server_id: serverId, id });
  }
}

/** Gives channels without any overwrites those of the private category that they have come into. */
function closeChannels(korva: Korva, serverId: Id, userId: Id, channelIds: readonly Id[]): void {
  // Only the channels' ids are passed on, so they must already be stored in their new category.
  takeCategorysOverwrites(korva, channelIds);
  for (const id of channelIds) {
    const { name, overwrites } = getChannel(korva, id);
    const deny = overwrites.find(({ target_id }) => target_id === serverId)?.deny;
    const details = { target_name: '@everyone', deny: [0, deny] };
    audit(korva, serverId, userId, 'channel_permissions', { target: name, channelId: id, details });
  }
  sendPlaces(korva, serverId, channelIds);
}

/** Shows everybody what has moved among what they see. */
function sendLayout(korva: Korva, serverId: Id, { categories, channels }: LayoutChange): void {
  const { db, hub, rights } = korva;
  const send = (userIds: readonly Id[], layout: Partial<LayoutChange>) =>
    hub.send(userIds, 'layout_update', { server_id: serverId, categories: [], channels: [], ...layout });
  const isOpen = ({ id }: { id: Id }) => !rights.overwritesOf(serverId, id).length;
  // Without any overwrites, places let the same people in.
  const open = { categories: categories.filter(isOpen), channels: channels.filter(isOpen) };
  // One open place answers for all of them, so each member is asked about once and not once for
  // every place.
  const first = open.categories[0] ?? open.channels[0];
  const members = rights.members(serverId);
  const told = first ? members.filter((userId) => rights.letsIn(serverId, first.id, userId)) : [];
  if (told.length) send(told, open);

  // A channel may show an open category to those whom it doesn't let in.
  const otherCategories = categories.filter((one) => !isOpen(one) || told.length < members.length);
  const otherChannels = channels.filter((one) => !isOpen(one));
  // Of those that are told later, it may have changed again.
  const news = [
    ...otherCategories.map(({ id }) => () => {
      const sql = 'SELECT id, position FROM categories WHERE id = ? AND server_id = ?';
      const category = db.get<LayoutChange['categories'][number]>(sql, id, serverId);
      if (category) send(rights.categoryViewers(serverId, id), { categories: [category] });
    }),
    ...otherChannels.map(({ id }) => () => {
      const sql = 'SELECT id, category_id, position FROM channels WHERE id = ? AND server_id = ?';
      const channel = db.get<LayoutChange['channels'][number]>(sql, id, serverId);
      if (channel) send(rights.viewers(id), { channels: [channel] });
    }),
  ];
  someAtOnce('layout', korva, news, (tell) => tell(), SENT_AT_ONCE);
}
