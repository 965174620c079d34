/** Accounts as others see them. */
import { BIO_MAX, DISPLAY_NAME_MAX } from '../../domain/limits.ts';
import type { Id, User } from '../../domain/records.ts';
import type { Database } from '../core/database.ts';
import { conflict, forbidden, notFound } from '../core/errors.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { readName } from '../core/names.ts';

export interface UserRow extends Omit<User, 'bot'> {
  bot: number;
}

/** The columns of a `User`. */
export const USER_COLUMNS = Object.keys({
  id: true,
  username: true,
  tag: true,
  display_name: true,
  avatar: true,
  avatar_animated: true,
  avatar_color: true,
  bot: true,
} satisfies Record<keyof UserRow, true>);

/** The columns of a `User`, for queries that join the table `users` under this name. */
export const userColumns = (table = 'users'): string =>
  USER_COLUMNS.map((column) => `${table}.${column}`).join(', ');

export const toUser = (row: UserRow): User => ({
  id: row.id,
  username: row.username,
  tag: row.tag,
  display_name: row.display_name,
  avatar: row.avatar,
  avatar_animated: row.avatar_animated,
  avatar_color: row.avatar_color,
  bot: row.bot === 1,
});

export const findUser = (db: Database, id: Id): User | undefined => {
  const row = db.get<UserRow>(`SELECT ${userColumns()} FROM users WHERE id = ?`, id);
  return row && toUser(row);
};

export function getUser(db: Database, id: Id): User {
  const user = findUser(db, id);
  if (!user) throw notFound();
  return user;
}

/** Pages know the makers' own bots by these names: nobody else may pass for one. */
const RESERVED = ['muzik.bot', 'karsilama.bot', 'hatirlatici.bot', 'eglence.bot'];

export const isTaken = ({ db }: Korva, username: string): boolean =>
  RESERVED.includes(username) || db.get('SELECT 1 FROM users WHERE username = ?', username) !== undefined;

/**
 * Bright: pages lay a shade over them, so that white letters read. They are among those that a page offers for a
 * profile, so that everybody finds their own there.
 */
const COLORS = ['#FF7A4D', '#4DA3FF', '#2FC2B0', '#B57CFF', '#FF6FB5', '#7C8CFF', '#F5B83D', '#3DDC84'];

/** The background of a new account's or server's initials. */
export const colorFor = (id: Id): string => COLORS[parseInt(id.slice(-4), 16) % COLORS.length]!;

export const COLOR_RULES = { pattern: /^#[0-9a-f]{6}$/i, message: 'Renk #RRGGBB biçiminde olmalı.' };
export const BIO_RULES = { max: BIO_MAX, message: 'Hakkında yazısı en fazla 190 karakter olabilir.' };

export const readDisplayName = (body: Fields): string =>
  readName(body, 'display_name', DISPLAY_NAME_MAX, 'Görünen ad 1–32 karakter olmalı.');

/** A tag that nobody with this display name has. */
export function freeTag(korva: Korva, displayName: string, wanted?: string): string {
  const rows = korva.db.all<{ tag: string }>('SELECT tag FROM users WHERE display_name = ?', displayName);
  const taken = new Set(rows.map((row) => row.tag));
  if (wanted && !taken.has(wanted)) return wanted;
  const start = Math.floor(Math.random() * 9999);
  for (let step = 0; step < 9999; step++) {
    const tag = String(((start + step) % 9999) + 1).padStart(4, '0');
    if (!taken.has(tag)) return tag;
  }
  throw conflict('Bu görünen adı çok kişi kullanıyor. Başka bir ad seç.');
}

/** Minutes east of UTC. */
export const readTimeZone = (body: Fields): number => body.integer('tz_offset', { min: -1440, max: 1440 });

/** For what only people do. */
export function requirePerson(user: User): void {
  if (user.bot) throw forbidden('Botlar bunu yapamaz.');
}

/** A picture that was uploaded before, or null for none. */
export const readArtId = (fields: Fields, field: string): Id | null =>
  fields.raw(field) === null ? null : fields.text(field, { pattern: /^[\w-]{1,64}$/ });
