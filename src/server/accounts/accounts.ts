/** Accounts: registering and signing in. */
import { PASSWORD_MAX, USERNAME_MAX } from '../../domain/limits.ts';
import type { Me, SignInAnswer, User } from '../../domain/records.ts';
import { openRoute, route, type Area, type OpenCall } from '../area.ts';
import { joinReadyMadeCommunity } from '../communities/community.ts';
import { serversOf } from '../communities/servers.ts';
import { isFromHouse, isOwnComputer } from '../core/addresses.ts';
import { conflict, unauthorized } from '../core/errors.ts';
import { newId } from '../core/ids.ts';
import { now } from '../core/times.ts';
import { oneAtATime } from '../core/one-at-a-time.ts';
import { hashPassword } from '../core/secrets.ts';
import { askToVerify, pendingVerification, readAddress, requireFeature, resendLink } from './email.ts';
import { isPasswordOf, PASSWORD_RULES } from './passwords.ts';
import {
  colorFor,
  freeTag,
  getUser,
  isTaken,
  readDisplayName,
  readTimeZone,
  toUser,
  userColumns,
  type UserRow,
} from './people.ts';
import { deviceOf, startSession } from './sessions.ts';
import { admit } from './two-step.ts';

/**
 * Names registered here are lower-case ASCII letters, digits, dots and underscores, so each has a
 * single spelling. That lets sign-in lower-case what was typed and then compare with plain
 * equality.
 */
const USERNAME_RULES = {
  min: 2,
  max: USERNAME_MAX,
  pattern: /^[a-z0-9._]+$/,
  message:
    'Kullanıcı adı 2–32 karakter olmalı: küçük harf (ç, ğ, ı, ö, ş, ü olmaz), rakam, nokta ve alt çizgi.',
};

/**
 * A username is unique over all rows, deleted ones included, whereas the pair of display name and
 * tag is unique only among rows without deleted_at, so the pair of a deleted account can be given
 * out again. password may be NULL, since not every row needs one.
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
       deleted_at TEXT
     );
     CREATE UNIQUE INDEX users_by_tag ON users (display_name, tag) WHERE deleted_at IS NULL;`,
  ],
  routes: [
    openRoute('POST /api/auth/register', register),
    openRoute('POST /api/auth/login', login),
    openRoute('POST /api/auth/verify-resend', resendVerification),
    route('GET /api/me', ({ korva, user }): Me => {
      const row = korva.db.get<Pick<Me, 'dm_privacy' | 'lang'>>(
        'SELECT dm_privacy, lang FROM users WHERE id = ?',
        user.id,
      );
      // The two settings end up beside user and servers, not inside user. The exclamation mark
      // speaks to the type checker alone and checks nothing at run time.
      return { user, servers: serversOf(korva, user.id), ...row! };
    }),
  ],
};

/**
 * Everything slow or refusable by form comes first: the fields, the limit, the hash. The callback
 * of korva.change is synchronous, so the hash has to be ready before it starts.
 */
async function register({
  korva,
  body,
  address: home,
  reply: { request },
}: OpenCall<'POST /api/auth/register'>): Promise<SignInAnswer> {
  const username = body.text('username', USERNAME_RULES);
  const password = body.text('password', PASSWORD_RULES);
  // A missing, null or blank display name falls back to the username: null becomes '' and two
  // spaces hold no visible character, so neither passes the test. Anything else goes to
  // readDisplayName to be judged.
  const hasName = /\S/.test(String(body.raw('display_name') ?? ''));
  const displayName = hasName ? readDisplayName(body) : username;
  // With an outbox an address is demanded here; without one this stays undefined and an email
  // field in the body is ignored.
  const address = korva.outbox && readAddress(body);
  // The fields are read above, so a request that is refused for its form does not use up one of
  // the 30.
  if (!isOwnComputer(request.ip)) korva.limits.take(`register ${home}`, 30, 3600);
  // Anybody may register, and hashing takes long: whoever does it all the time waits for themselves.
  const hash = await oneAtATime(`register ${home}`, () => hashPassword(password));
  // The name is looked up after the wait for the hash, because another request may have taken it
  // meanwhile.
  return korva.change(() => {
    if (isTaken(korva, username)) throw conflict('Bu kullanıcı adı alınmış. Başka bir tane dene.');
    const id = newId();
    // The id is made beforehand because the colour is derived from it. Columns left out take the
    // table's defaults, such as bot 0 and status 'online'; a lang other than 'en' is stored as
    // 'tr'.
    korva.db.insert('users', {
      id,
      username,
      display_name: displayName,
      tag: freeTag(korva, displayName),
      password: hash,
      avatar_color: colorFor(id),
      lang: body.raw('lang') === 'en' ? 'en' : 'tr',
      tz_offset: body.has('tz_offset') ? readTimeZone(body) : 0,
      created_at: now(),
    });
    // This must precede pendingVerification below. The true marks the address as required, so the
    // lookup finds it and the answer is a request to verify instead of a session.
    if (address) askToVerify(korva, id, address, true);
    const user = getUser(korva.db, id);
    joinReadyMadeCommunity(korva, user, isFromHouse(request, korva.name));
    return pendingVerification(korva, id) ?? startSession(korva, user, deviceOf(body.raw('device')));
  });
}

/**
 * The waiting address is reported only after the password was right, so nobody else learns of it.
 * An account that waits does not get as far as admit.
 */
async function login(call: OpenCall<'POST /api/auth/login'>): Promise<SignInAnswer> {
  const user = await checkPassword(call);
  return (
    pendingVerification(call.korva, user.id) ?? admit(call.korva, user, deviceOf(call.body.raw('device')))
  );
}

/** Sends the link again, to another address when the first one was mistyped. */
async function resendVerification(
  call: OpenCall<'POST /api/auth/verify-resend'>,
): Promise<{ email: string }> {
  const { korva, body } = call;
  requireFeature(korva);
  const user = await checkPassword(call);
  // Others sign in and say so in the settings, where the second factor is asked for.
  if (!pendingVerification(korva, user.id)) throw conflict('Doğrulama bekleyen bir adresin yok.');
  // Without an email field undefined is passed on, and resendLink then uses the address that is
  // already waiting.
  return korva.change(() => resendLink(korva, user.id, body.has('email') ? readAddress(body) : undefined));
}

/** The account that the user name and password belong to. */
async function checkPassword({
  korva,
  body,
  address,
}: OpenCall<'POST /api/auth/login' | 'POST /api/auth/verify-resend'>): Promise<User> {
  // Length is the only thing checked here. A name that USERNAME_RULES would refuse just finds no
  // row and gets the same answer as a wrong password.
  const username = body.text('username', { max: 64 }).toLowerCase();
  const password = body.text('password', { max: PASSWORD_MAX });
  // The address first: who is refused by it can't fill the memory with names.
  korva.limits.take(`login ${address}`, 100, 600);
  // The second count belongs to a name at one address, so failures from elsewhere don't use up the
  // owner's ten tries. An address may make 100 tries over all names.
  korva.limits.take(`login ${username} ${address}`, 10, 600);
  const row = korva.db.get<UserRow>(
    `SELECT ${userColumns()} FROM users WHERE username = ? AND bot = 0`,
    username,
  );
  // Who guesses all the time waits for themselves.
  const isRight = await oneAtATime(`login ${address}`, () => isPasswordOf(korva, row?.id, password));
  // An unknown name also goes through isPasswordOf, with undefined as its id, and ends in the same
  // message, so the reply does not tell which names exist.
  if (!row || !isRight) throw unauthorized('Kullanıcı adı ya da şifre yanlış.');
  // Success clears the count for this name, but the one for the whole address stays. Otherwise
  // signing in to an own account would renew the allowance for guessing at others.
  korva.limits.forget(`login ${username} ${address}`);
  return toUser(row);
}
