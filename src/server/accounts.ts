/** Accounts, signing in, sessions and their tokens. */
import type { Me, Session, SignInAnswer, User } from '../domain/records.ts';
import { openRoute, route, type Area, type OpenCall } from './area.ts';
import { conflict, unauthorized } from './errors.ts';
import { inSeconds, newId, now } from './ids.ts';
import type { Korva } from './korva.ts';
import { colorFor, findUser, getUser, userColumns, toUser, type UserRow } from './people.ts';
import { hashPassword, hashToken, newToken, passwordMatches } from './secrets.ts';
import { joinReadyMadeCommunity } from './community.ts';
import { serversOf } from './servers.ts';

/**
 * Capitals are refused rather than turned into small letters, so "Ayse" can't be registered;
 * signing in relies on stored names being in small letters.
 */
export const USERNAME_RULES = {
  min: 2,
  max: 32,
  pattern: /^[a-z0-9._]+$/,
  message: 'Kullanıcı adı 2–32 karakter olmalı: küçük harf, rakam, nokta ve alt çizgi.',
};
/**
 * Signing in applies the same maximum but not the minimum, so a short password there is simply a
 * wrong one.
 */
export const PASSWORD_RULES = { min: 8, max: 256, message: 'Şifre 8–256 karakter olmalı.' };
export const DISPLAY_NAME_RULES = { min: 1, max: 32, message: 'Görünen ad 1–32 karakter olmalı.' };

/**
 * The tables carry rules the functions below lean on. A username is unique over all rows, bots and
 * deleted accounts included, and so is a display name together with its tag. A password may be
 * null. A session holds hashes of tokens, the present one and the one before it with its end; both
 * are indexed, as each request may be looked up by either.
 */
export const accounts: Area = {
  name: 'accounts',
  migrations: [
    `CREATE TABLE users (
       id TEXT PRIMARY KEY,
       username TEXT NOT NULL UNIQUE,
       tag TEXT NOT NULL,
       display_name TEXT NOT NULL,
       password TEXT,
       avatar TEXT,
       avatar_animated TEXT,
       avatar_color TEXT NOT NULL,
       bot INTEGER NOT NULL DEFAULT 0,
       bio TEXT NOT NULL DEFAULT '',
       pronouns TEXT,
       banner TEXT,
       banner_color TEXT,
       theme_colors TEXT,
       connections TEXT NOT NULL DEFAULT '[]',
       dm_privacy TEXT NOT NULL DEFAULT 'servers',
       lang TEXT NOT NULL DEFAULT 'tr',
       tz_offset INTEGER NOT NULL DEFAULT 0,
       status TEXT NOT NULL DEFAULT 'online',
       custom_status TEXT,
       created_at TEXT NOT NULL,
       deleted_at TEXT,
       UNIQUE (display_name, tag)
     );
     CREATE TABLE sessions (
       id TEXT PRIMARY KEY,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       token_hash TEXT NOT NULL UNIQUE,
       old_token_hash TEXT,
       old_token_until TEXT,
       device TEXT,
       created_at TEXT NOT NULL
     );
     CREATE INDEX sessions_by_user ON sessions (user_id);
     CREATE INDEX sessions_by_old_token ON sessions (old_token_hash);`,
  ],
  routes: [
    openRoute('POST /api/auth/register', register),
    openRoute('POST /api/auth/login', login),
    route('GET /api/me', ({ korva, user }): Me => {
      const row = korva.db.get<Pick<Me, 'dm_privacy' | 'lang'>>(
        'SELECT dm_privacy, lang FROM users WHERE id = ?',
        user.id,
      );
      // The row is there because the route already has its user. It adds just the two private
      // settings that a User doesn't carry.
      return { user, servers: serversOf(korva, user.id), ...row! };
    }),
  ],
};

/**
 * Reads the input, takes from the limit, hashes, and only then changes anything. The hash has to
 * be awaited and the function given to "change" runs without a pause, so hashing can't move inside
 * it.
 */
async function register({ korva, body, address }: OpenCall): Promise<SignInAnswer> {
  const username = body.text('username', USERNAME_RULES);
  const password = body.text('password', PASSWORD_RULES);
  const displayName = body.optionalText('display_name', DISPLAY_NAME_RULES) ?? username;
  // Anything but "en", a missing value too, becomes "tr" instead of an error.
  const lang = body.raw('lang') === 'en' ? 'en' : 'tr';
  korva.limits.take(`register ${address}`, 30, 600);
  const hash = await hashPassword(password);
  return korva.change(() => {
    // Asked inside the change because two requests for one name may both have got past the
    // hashing. The unique column would refuse the second as well, but without this message.
    if (korva.db.get('SELECT 1 FROM users WHERE username = ?', username)) {
      throw conflict('Bu kullanıcı adı alınmış. Başka bir tane dene.');
    }
    // Made before the row, since the colour is derived from it.
    const id = newId();
    korva.db.insert('users', {
      id,
      username,
      display_name: displayName,
      tag: freeTag(korva, displayName),
      password: hash,
      avatar_color: colorFor(id),
      lang,
      tz_offset: body.has('tz_offset') ? body.integer('tz_offset', { min: -1440, max: 1440 }) : 0,
      created_at: now(),
    });
    // Part of the same change as the account, and after the row it refers to.
    const session = startSession(korva, getUser(korva.db, id), deviceOf(body.raw('device')));
    joinReadyMadeCommunity(korva, session.user);
    return session;
  });
}

async function login({ korva, body, address }: OpenCall): Promise<SignInAnswer> {
  // Stored names have small letters only, so "Ayse" typed here finds "ayse".
  const username = body.text('username', { max: 64 }).toLowerCase();
  const password = body.text('password', { max: 256 });
  // Two counts run side by side: a narrow one for a name from one address, and a wider one for the
  // address whatever name is tried. Both are taken before the password is looked at, so right and
  // wrong attempts count alike.
  korva.limits.take(`login ${username} ${address}`, 10, 600);
  korva.limits.take(`login ${address}`, 100, 600);
  const row = korva.db.get<UserRow & { password: string | null }>(
    `SELECT ${userColumns()}, password FROM users WHERE username = ? AND bot = 0 AND deleted_at IS NULL`,
    username,
  );
  // The password is checked even when no account was found, and both cases end in the same answer,
  // which doesn't tell whether the name exists. The test for the row also stands for the compiler,
  // as the row is used below.
  if (!(await passwordMatches(password, row?.password)) || !row) {
    throw unauthorized('Kullanıcı adı ya da şifre yanlış.');
  }
  // Only the count for this name is cleared; the one for the address goes on.
  korva.limits.forget(`login ${username} ${address}`);
  // The row holds the password's hash, so it is turned into a User before it goes into the answer.
  return startSession(korva, toUser(row), deviceOf(body.raw('device')));
}

/** Makes a session; its token is known to nobody but the one who signs in. */
export function startSession(korva: Korva, user: User, device: string | null): Session {
  const token = newToken();
  // The table gets the hash alone. The token itself leaves with the return below and can't be read
  // from the database later.
  korva.db.insert('sessions', {
    id: newId(),
    user_id: user.id,
    token_hash: hashToken(token),
    device,
    created_at: now(),
  });
  return { token, user };
}

/** Gives a session another token. The old one is good for another minute, for requests under way. */
export function renewToken(korva: Korva, sessionId: string): string {
  const token = newToken();
  // In an UPDATE the right-hand sides see the row as it was, so the old hash is saved although
  // token_hash is replaced in the same statement. There is room for one old token: renewing twice
  // within the minute ends the first at once.
  korva.db.run(
    `UPDATE sessions SET old_token_hash = token_hash, old_token_until = ?, token_hash = ? WHERE id = ?`,
    inSeconds(60),
    hashToken(token),
    sessionId,
  );
  return token;
}

/** Ends the user's sessions but the one to keep: their tokens are refused and their pages sign out. */
export function endSessions(korva: Korva, userId: string, keep?: string): void {
  // IS NOT treats null as a value: without a session to keep, each id differs from null and all
  // rows go. With != the comparison would yield null and delete none.
  korva.db.run('DELETE FROM sessions WHERE user_id = ? AND id IS NOT ?', userId, keep ?? null);
  // After the deletion, so that a page which connects again at once finds its token refused.
  korva.hub.close((c) => c.userId === userId && c.sessionId !== keep, 4001);
}

/** The session that a user's bearer token belongs to. */
export function findSession(korva: Korva, token: string): { id: string; user: User } | undefined {
  const hash = hashToken(token);
  // The hash is bound once and used twice. A session that was never renewed has no old hash or
  // end, and comparing with null doesn't match. The times are compared as text, so inSeconds and
  // now must write them in the same sortable form.
  const row = korva.db.get<{ id: string; user_id: string }>(
    `SELECT id, user_id FROM sessions WHERE token_hash = ?1
       OR (old_token_hash = ?1 AND old_token_until > ?2)`,
    hash,
    now(),
  );
  // A session whose user isn't found counts as no session.
  const user = row && findUser(korva.db, row.user_id);
  return user && { id: row.id, user };
}

/** A tag that nobody with this display name has. */
export function freeTag(korva: Korva, displayName: string, wanted?: string): string {
  // Reads the tags of deleted accounts and bots too, as the unique rule covers them as well.
  // Nothing is reserved: the row must be written in the same change, as register does, or another
  // could take the tag first.
  const rows = korva.db.all<{ tag: string }>('SELECT tag FROM users WHERE display_name = ?', displayName);
  const taken = new Set(rows.map((row) => row.tag));
  // A wanted tag that is taken is no error; the search below finds another.
  if (wanted && !taken.has(wanted)) return wanted;
  // From 0 to 9998, a random place to start, so that tags don't simply count up.
  const start = Math.floor(Math.random() * 9999);
  for (let step = 0; step < 9999; step++) {
    // Walks through 0001 to 9999 once and never gives 0000. From a start of 9998 the first step
    // gives 9999, and the next wraps round to 0001.
    const tag = String(((start + step) % 9999) + 1).padStart(4, '0');
    if (!taken.has(tag)) return tag;
  }
  // Reached when all 9999 tags of this name are taken.
  throw conflict('Bu görünen adı çok kişi kullanıyor. Başka bir ad seç.');
}

/**
 * A device id is optional: one that is too short, too long or holds other characters becomes null,
 * and signing in goes on without it. Seven letters give null, eight are kept.
 */
export const deviceOf = (value: unknown): string | null =>
  typeof value === 'string' && /^[a-zA-Z0-9-]{8,64}$/.test(value) ? value : null;
