/** Categories, and the order of everything in the channel list. */
import type { LayoutChange } from '../../domain/frames.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Category, Id } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { someAtOnce } from '../core/clock.ts';
import { invalid } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { readName } from '../core/names.ts';
import { createCategory, getCategory } from './channels.ts';
import { holdBack, knowingCategoryViewers, renewSight } from './sight.ts';

/** Each private channel's place goes to other people. */
const SENT_AT_ONCE = 10;
const NAME_MESSAGE = 'Kategori adı 1–32 karakter olmalı.';

export const categories: Area = {
  name: 'categories',
  routes: [
    route('POST /api/servers/:server/categories', ({ korva, user, params, body }) => {
      korva.rights.requireInServer(params.server!, user.id, PERMISSIONS.MANAGE_CHANNELS);
      const category = createCategory(korva, params.server!, readName(body, 'name', 32, NAME_MESSAGE));
      holdBack(korva, category);
      korva.hub.send([user.id], 'category_update', category);
      renewSight(korva, user.id);
      return category;
    }),
    route('PATCH /api/categories/:category', ({ korva, user, params, body }) => {
      const category = requireCategory(korva, params.category!, user.id);
      korva.db.update('categories', category.id, { name: readName(body, 'name', 32, NAME_MESSAGE) });
      return sendCategory(korva, category.id);
    }),
    route('DELETE /api/categories/:category', ({ korva, user, params }) => {
      const { id, server_id } = requireCategory(korva, params.category!, user.id);
      korva.db.run('DELETE FROM overwrites WHERE holder_id = ?', id);
      korva.db.run('DELETE FROM categories WHERE id = ?', id);
      korva.hub.send(korva.rights.members(server_id), 'category_delete', { server_id, id });
    }),
    route('PATCH /api/servers/:server/layout', changeLayout),
  ],
};

function requireCategory(korva: Korva, categoryId: Id, userId: Id): Category {
  const category = getCategory(korva, categoryId);
  korva.rights.requireInServer(category.server_id, userId, PERMISSIONS.MANAGE_CHANNELS);
  return category;
}

/** Shows a changed category to everybody who sees it. */
export function sendCategory(korva: Korva, categoryId: Id): Category {
  const category = getCategory(korva, categoryId);
  korva.hub.send(knowingCategoryViewers(korva, category), 'category_update', category);
  return category;
}

function changeLayout({ korva, user, params, body }: Call): void {
  const { db, hub, rights } = korva;
  const serverId = params.server!;
  rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_CHANNELS);
  const position = { min: 0, max: 10_000 };
  const layout: LayoutChange = {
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
  const categories = db.all<{ id: Id }>('SELECT id FROM categories WHERE server_id = ?', serverId);
  const ownCategories = new Set<Id | null>([null, ...categories.map(({ id }) => id)]);
  const channels = db.all<LayoutChange['channels'][number]>(
    'SELECT id, category_id, position FROM channels WHERE server_id = ? AND +parent_id IS NULL',
    serverId,
  );
  const stored = new Map(channels.map((channel) => [channel.id, channel]));
  const isCurrent =
    new Set(layout.channels.map(({ id }) => id)).size === layout.channels.length &&
    layout.categories.every(({ id }) => ownCategories.has(id)) &&
    layout.channels.every(({ id, category_id }) => stored.has(id) && ownCategories.has(category_id));
  if (!isCurrent) throw invalid('Kanal listesi bu arada değişti. Yeniden dene.');
  const moved = layout.channels.filter(({ id, category_id }) => stored.get(id)!.category_id !== category_id);
  const changed = new Set(moved.flatMap(({ id, category_id }) => [stored.get(id)!.category_id, category_id]));
  const seen = [...changed].flatMap((id) =>
    id ? [{ id, before: new Set(rights.categoryViewers(serverId, id)) }] : [],
  );
  const store = (table: string, column: string, changes: readonly { id: Id }[]) =>
    changes.length &&
    db.run(
      `UPDATE ${table} SET ${column} = change.value ->> '${column}' FROM json_each(?) AS change
       WHERE ${table}.id = change.value ->> 'id'`,
      JSON.stringify(changes),
    );
  store('categories', 'position', layout.categories);
  store('channels', 'position', layout.channels);
  // Only this concerns who sees what.
  store('channels', 'category_id', moved);
  for (const { id, before } of seen) {
    // Who sees a channel sees the category that it now stands in.
    const gained = rights.categoryViewers(serverId, id).filter((userId) => !before.has(userId));
    const lost = [...before].filter((userId) => !rights.canViewCategory(serverId, id, userId));
    if (gained.length) hub.send(gained, 'category_update', getCategory(korva, id));
    for (const userId of gained) renewSight(korva, userId);
    hub.send(lost, 'category_delete', { server_id: serverId, id });
  }
  sendLayout(korva, serverId, layout);
}

/** Shows everybody what has moved among what they see. */
function sendLayout(korva: Korva, serverId: Id, { categories, channels }: LayoutChange): void {
  const { hub, rights } = korva;
  const send = (userIds: readonly Id[], layout: LayoutChange) =>
    hub.send(userIds, 'layout_update', { server_id: serverId, ...layout });
  const isOpen = ({ id }: { id: Id }) => !rights.overwritesOf(serverId, id).length;
  // Without any overwrites, channels are seen by the same people.
  const open = channels.filter(isOpen);
  const members = rights.members(serverId);
  const seesOpen = (userId: Id) => open.length > 0 && rights.canView(open[0]!.id, userId);
  send(members.filter(seesOpen), { categories, channels: open });
  send(
    members.filter((userId) => !seesOpen(userId)),
    { categories, channels: [] },
  );
  const closed = channels.filter((channel) => !isOpen(channel));
  const sendOne = ({ id }: { id: Id }) => {
    // Of those that are told later, it may have changed again.
    const sql = 'SELECT id, category_id, position FROM channels WHERE id = ? AND server_id = ?';
    const channel = korva.db.get<LayoutChange['channels'][number]>(sql, id, serverId);
    if (channel) send(rights.viewers(id), { categories: [], channels: [channel] });
  };
  someAtOnce('layout', korva, closed, sendOne, SENT_AT_ONCE);
}
