/** What people change about their own account. */
import { PASSWORD_MAX, PROFILE_LINK_MAX, PRONOUNS_MAX } from '../../domain/limits.ts';
import type { ProfileConnection, User } from '../../domain/records.ts';
import type { AccountPatch } from '../../domain/operations.ts';
import { route, slowRoute, type Area, type Call } from '../area.ts';
import type { Value } from '../core/database.ts';
import { conflict, invalid } from '../core/errors.ts';
import { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { oneAtATime } from '../core/one-at-a-time.ts';
import { hashPassword } from '../core/secrets.ts';
import { dropRequests } from './email.ts';
import { PASSWORD_RULES, requirePassword } from './passwords.ts';
import {
  BIO_RULES,
  COLOR_RULES,
  freeTag,
  getUser,
  readArtId,
  readDisplayName,
  readTimeZone,
} from './people.ts';
import { readLink } from './profile-links.ts';
import { renewToken } from './sessions.ts';

/**
 * Both routes act on the caller's own row. Profile changes pass from readChanges, which turns the
 * body into columns, to updateAccount, which writes and announces them; the password route does
 * its slow hashing first and writes last.
 */
export const ownAccount: Area = {
  name: 'own-account',
  routes: [
    route('PATCH /api/me', (call) => updateAccount(call.korva, call.user, readChanges(call))),
    slowRoute('POST /api/me/password', async ({ korva, user, sessionId, body }) => {
      const current = body.text('current', { max: PASSWORD_MAX });
      const next = body.text('new', PASSWORD_RULES);
      // Who asks all the time waits for themselves, as those who sign in do.
      const hash = await oneAtATime(`new password ${user.id}`, () => hashPassword(next));
      // Sent again because the answer was lost, the new one is theirs already.
      await requirePassword(korva, user.id, current, next);
      // The hash is ready before the old password is checked, so no hashing of the new one lies
      // between that check and this write.
      return korva.change(() => {
        korva.db.update('users', user.id, { password: hash });
        dropRequests(korva, user.id);
        return { token: renewToken(korva, sessionId) };
      });
    }),
  ],
};

/** Stores the changes, and shows them to everybody around when they touch what others see everywhere. */
export function updateAccount(korva: Korva, user: User, changes: Record<string, Value>): User {
  korva.db.update('users', user.id, changes);
  const changed = getUser(korva.db, user.id);
  // Only the fields of a User count here: a new bio is stored quietly, a new avatar is announced.
  // The strings depend on key order, so `user` needs its keys in the order that getUser gives.
  if (JSON.stringify(changed) !== JSON.stringify(user)) {
    korva.hub.send([user.id, ...korva.rights.contacts(user.id)], 'user_update', changed);
  }
  return changed;
}

/** The columns that the request changes. */
function readChanges({ korva, user, body }: Call<'PATCH /api/me'>): Record<string, Value> {
  // Each key is both the field in the request and the column in users. The readers are functions
  // so that only fields that were sent are checked.
  const readers: { [Name in keyof AccountPatch]: () => Value } = {
    avatar_color: () => body.text('avatar_color', COLOR_RULES),
    bio: () => body.textOrNull('bio', BIO_RULES) ?? '',
    banner: () => readArtId(body, 'banner'),
    banner_color: () => body.textOrNull('banner_color', COLOR_RULES),
    theme_colors: () => readTheme(body),
    pronouns: () =>
      body.textOrNull('pronouns', { max: PRONOUNS_MAX, message: 'Zamirler en çok 40 karakter olabilir.' }),
    connections: () => JSON.stringify(readLinks(body)),
    dm_privacy: () => body.oneOf('dm_privacy', ['everyone', 'servers', 'friends']),
    lang: () => body.oneOf('lang', ['tr', 'en']),
    tz_offset: () => readTimeZone(body),
  };
  const changes: Record<string, Value> = {};
  for (const [name, read] of Object.entries(readers))
    if (body.has(name as keyof AccountPatch)) changes[name] = read();
  // These are read apart because their values depend on each other: one field sent may change two
  // columns.
  return { ...changes, ...readNameAndTag(korva, user, body), ...readAvatar(body) };
}

/** Display name and tag together belong to one person only. */
function readNameAndTag(korva: Korva, user: User, body: Fields): Record<string, Value> {
  if (!body.has('display_name') && !body.has('tag')) return {};
  const name = body.has('display_name') ? readDisplayName(body) : user.display_name;
  const wanted = body.has('tag')
    ? body.text('tag', {
        pattern: /^(?!0000)\d{4}$/,
        message: 'Etiket 0001 ile 9999 arasında 4 rakam olmalı.',
      })
    : user.tag;
  // Somebody who sends their own name and tag again has to stop here, as freeTag would find their
  // own row and count the tag as taken.
  if (name === user.display_name && wanted === user.tag) return {};
  const tag = freeTag(korva, name, wanted);
  // A tag that was asked for is refused on a clash, while one merely kept is exchanged: renaming
  // to 'Deniz' with 0042 gives another tag if a Deniz has 0042.
  if (body.has('tag') && tag !== wanted)
    throw conflict('Bu etiket aynı adı kullanan başka birinde. Başka bir tane dene.');
  return { display_name: name, tag };
}

/** An animated picture comes with its first frame, for where nothing may move. */
export function readAvatar(body: Fields): Record<string, Value> {
  const animated = body.has('avatar_animated') ? readArtId(body, 'avatar_animated') : null;
  const avatar = body.has('avatar') ? readArtId(body, 'avatar') : null;
  // The still picture has to be in the same request; one stored earlier doesn't count.
  if (animated && !avatar) throw invalid('Hareketli avatarla birlikte ilk karesi (avatar) da gönderilmeli.');
  // A new still sent alone also clears the animation, which would otherwise go on showing the old
  // picture.
  if (body.has('avatar')) return { avatar, avatar_animated: animated };
  // What gets this far can only be null: the motion ends and the stored still stays.
  return body.has('avatar_animated') ? { avatar_animated: null } : {};
}

/**
 * Null removes the theme; otherwise two colours are kept as JSON text, in the order sent.
 */
function readTheme(body: Fields): string | null {
  if (body.raw('theme_colors') === null) return null;
  const colors = body.texts('theme_colors', COLOR_RULES);
  if (colors.length !== 2) throw invalid('Profil teması iki renkten oluşmalı.');
  return JSON.stringify(colors);
}

function readLinks(body: Fields): ProfileConnection[] {
  const links = body.list('connections', (link) =>
    readLink(
      link.text('type', { message: 'Bilinmeyen bağlantı türü.' }),
      link.text('value', { max: PROFILE_LINK_MAX, message: 'Bağlantı çok uzun.' }),
    ),
  );
  // Two links of type 'x' make a set of size 1, less than 2, and are refused even when their
  // addresses differ.
  if (new Set(links.map((link) => link.type)).size < links.length) {
    throw invalid('Her servisten yalnızca bir bağlantı ekleyebilirsin.');
  }
  return links;
}
