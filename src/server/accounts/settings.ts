/** Settings that follow the account from device to device, and the order of its servers on the rail. */
import { FOLDER_NAME_MAX } from '../../domain/limits.ts';
import type { Id, RailLayout, RailLayoutItem, SettingsCopy, SettingsValues } from '../../domain/records.ts';
import { route, type Area } from '../area.ts';
import { invalid, tooLarge } from '../core/errors.ts';
import { now } from '../core/times.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { requirePerson } from './people.ts';

/**
 * Keeps two things for each account, a set of settings groups and the layout of the rail, both as
 * JSON text with a revision number. A save reads the stored revision, writes the next one and
 * sends the change to the user through the hub. Settings are merged group by group, whereas a
 * layout is replaced as a whole. Only the layout is part of the ready data; settings are fetched
 * by their own route.
 */
const MOST_BYTES = 64 * 1024;
/** Pages need a few; thousands can't be written as JSON again. */
const MOST_LEVELS = 32;

export const settings: Area = {
  name: 'settings',
  migrations: [
    `CREATE TABLE settings (
       user_id TEXT PRIMARY KEY REFERENCES users ON DELETE CASCADE,
       setting_values TEXT NOT NULL,
       rev INTEGER NOT NULL,
       updated_at TEXT NOT NULL
     );
     CREATE TABLE rail_layouts (
       user_id TEXT PRIMARY KEY REFERENCES users ON DELETE CASCADE,
       items TEXT NOT NULL,
       rev INTEGER NOT NULL
     );`,
  ],
  routes: [
    route('GET /api/users/@me/settings', ({ korva, user }) => {
      requirePerson(user);
      return settingsOf(korva, user.id);
    }),
    route('PUT /api/users/@me/settings', ({ korva, user, body }) => {
      requirePerson(user);
      const changed = readGroups(body);
      const stored = settingsOf(korva, user.id);
      // Merges whole groups, not the values in them: with {a: {x: 1, y: 2}, b: {z: 3}} stored,
      // sending {a: {x: 5}} leaves {a: {x: 5}, b: {z: 3}}. A group that isn't sent stays as it
      // was.
      const text = JSON.stringify({ ...stored.values, ...changed });
      // Measures the merged text in bytes, not characters, so a small change can be refused when
      // much is stored already.
      if (Buffer.byteLength(text) > MOST_BYTES) throw tooLarge('Ayarlar en fazla 64 KB olabilir.');
      // Nothing is awaited between reading the old revision and writing the new one, so two saves
      // in this process can't get the same number.
      const copy = { rev: stored.rev + 1, updated_at: now() };
      korva.db.run(
        'INSERT OR REPLACE INTO settings VALUES (?, ?, ?, ?)',
        user.id,
        text,
        copy.rev,
        copy.updated_at,
      );
      // Carries only the groups that were sent, so a receiver has to merge them into what it has.
      korva.hub.send([user.id], 'user_settings_update', { values: changed, ...copy });
      return copy;
    }),
    route('GET /api/users/@me/settings/server-layout', ({ korva, user }) => layoutOf(korva, user.id)),
    route('PUT /api/users/@me/settings/server-layout', ({ korva, user, body }) => {
      const layout = { items: body.list('items', readItem), rev: layoutOf(korva, user.id).rev + 1 };
      const text = JSON.stringify(layout.items);
      korva.db.run('INSERT OR REPLACE INTO rail_layouts VALUES (?, ?, ?)', user.id, text, layout.rev);
      korva.hub.send([user.id], 'server_layout_update', layout);
      return layout;
    }),
  ],
  ready: (korva, user) => ({ server_layout: layoutOf(korva, user.id) }),
};

function settingsOf({ db }: Korva, userId: Id): SettingsCopy {
  const row = db.get<{ setting_values: string; rev: number; updated_at: string }>(
    'SELECT setting_values, rev, updated_at FROM settings WHERE user_id = ?',
    userId,
  );
  // Revision 0 stands for never saved, which makes the first save number 1.
  return row
    ? { values: JSON.parse(row.setting_values) as SettingsValues, rev: row.rev, updated_at: row.updated_at }
    : { values: {}, rev: 0, updated_at: null };
}

/** Each group is an object that only the page understands. */
function readGroups(body: Fields): SettingsValues {
  const values = body.raw('values');
  const isObject = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value);
  // The order matters: Object.values would throw on null, so values itself is checked first.
  if (!isObject(values) || !Object.values(values as object).every(isObject) || isDeep(values)) {
    throw invalid('İstek eksik ya da hatalı.');
  }
  return values as SettingsValues;
}

/**
 * Arrays count as levels too. The outermost object starts with 32 left, so 32 nested ones pass and
 * a 33rd, even an empty one, is too deep. The search stops there, which also bounds its own
 * recursion.
 */
const isDeep = (value: unknown, levels = MOST_LEVELS): boolean =>
  typeof value === 'object' &&
  value !== null &&
  (levels === 0 || Object.values(value).some((inner) => isDeep(inner, levels - 1)));

function layoutOf({ db }: Korva, userId: Id): RailLayout {
  const row = db.get<{ items: string; rev: number }>(
    'SELECT items, rev FROM rail_layouts WHERE user_id = ?',
    userId,
  );
  return row ? { items: JSON.parse(row.items) as RailLayoutItem[], rev: row.rev } : { items: [], rev: 0 };
}

/**
 * A folder holds ids of servers only, so folders can't be nested.
 */
const readItem = (item: Fields): RailLayoutItem =>
  item.oneOf('kind', ['server', 'folder']) === 'server'
    ? { kind: 'server', id: item.id('id') }
    : {
        kind: 'folder',
        id: item.text('id', { min: 1, max: 16 }),
        name: item.textOrNull('name', { max: FOLDER_NAME_MAX }),
        color: item.textOrNull('color', { max: 32 }),
        servers: item.ids('servers'),
      };
