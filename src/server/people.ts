/** Accounts as others see them. */
import type { Id, User } from '../domain/records.ts';
import type { Database } from './database.ts';
import { notFound } from './errors.ts';

export interface UserRow extends Omit<User, 'bot'> {
  bot: number;
}

/** The columns of a `User`, for queries that join the table `users` under this name. */
export const userColumns = (table = 'users'): string =>
  ['id', 'username', 'tag', 'display_name', 'avatar', 'avatar_animated', 'avatar_color', 'bot']
    .map((column) => `${table}.${column}`)
    .join(', ');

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

const COLORS = ['#8e4a2f', '#2f6db0', '#1f8a70', '#7a4fb0', '#a8476f', '#4d5fb8', '#b0762f', '#3c7d3f'];

/** The background of a new account's or server's initials. */
export const colorFor = (id: Id): string => COLORS[parseInt(id.slice(-4), 16) % COLORS.length]!;
