/** Emoji that people add: to a server for its members, or for themselves. */
import { randomBytes } from 'node:crypto';
import {
  ANIMATED_EMOJI_MAX_BYTES,
  EMOJI_MAX_SIZE,
  EMOJI_NAME_MAX,
  PERSONAL_EMOJI_LIMIT,
  SERVER_EMOJI_LIMIT,
  STATIC_EMOJI_MAX_BYTES,
} from '../../domain/limits.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Emoji, Id } from '../../domain/records.ts';
import { openRoute, route, type Area, type Call } from '../area.ts';
import { columnsOf } from '../core/database.ts';
import { conflict, forbidden, invalid, notFound, tooLarge } from '../core/errors.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { sendFile } from './files.ts';
import { bodyFor, readPicture } from './uploads.ts';

/**
 * The pattern takes ASCII alone: `kedi_2` passes, `şeker` does not. Tokens are matched with
 * `\w{2,32}` in requireUsableEmoji, so a name outside these rules would make a token that is
 * refused there.
 */
const NAME_RULES = {
  min: 2,
  max: EMOJI_NAME_MAX,
  pattern: /^\w+$/,
  message: 'Emoji adı 2–32 harf, rakam ya da alt çizgi olmalı.',
};

export const emojis: Area = {
  name: 'emojis',
  migrations: [
    `CREATE TABLE emojis (
       id TEXT PRIMARY KEY,
       name TEXT NOT NULL,
       animated INTEGER NOT NULL,
       server_id TEXT REFERENCES servers ON DELETE CASCADE,
       owner_id TEXT REFERENCES users ON DELETE CASCADE,
       created_by TEXT NOT NULL REFERENCES users,
       type TEXT NOT NULL,
       data BLOB NOT NULL
     );
     CREATE UNIQUE INDEX emojis_of_servers ON emojis (server_id, name COLLATE NOCASE);
     CREATE UNIQUE INDEX emojis_of_people ON emojis (owner_id, name COLLATE NOCASE);`,
  ],
  routes: [
    route('GET /api/emojis', ({ korva, user }) =>
      korva.db.all<EmojiRow>(`${selectEmoji} WHERE ${USABLE} ORDER BY rowid`, user.id).map(toEmoji),
    ),
    openRoute('GET /api/emojis/:emoji', (call) => {
      const row = call.korva.db.get<{ type: string; data: Uint8Array }>(
        'SELECT type, data FROM emojis WHERE id = ?',
        call.params.emoji,
      );
      if (!row) throw notFound();
      // sendFile lets clients cache this for a year as immutable. That holds because an emoji's
      // bytes stay as they were created: PATCH changes the name and nothing else.
      return sendFile(call, { content: row.data, size: row.data.length, type: row.type });
    }),
    route(
      'POST /api/servers/:server/emojis',
      (call) => {
        // createEmoji checks no rights itself, so the right has to be settled before it is called.
        // The personal route needs no such step, since its holder is the caller.
        call.korva.rights.requireInServer(call.params.server, call.user.id, PERMISSIONS.MANAGE_EMOJIS);
        return createEmoji(call, 'server_id', call.params.server, SERVER_EMOJI_LIMIT);
      },
      { limit: bodyFor(ANIMATED_EMOJI_MAX_BYTES) },
    ),
    route(
      'POST /api/users/@me/emojis',
      (call) => createEmoji(call, 'owner_id', call.user.id, PERSONAL_EMOJI_LIMIT),
      { limit: bodyFor(ANIMATED_EMOJI_MAX_BYTES) },
    ),
    route('PATCH /api/emojis/:emoji', ({ korva, user, params, body }): Emoji => {
      const emoji = requireOwnEmoji(korva, params.emoji, user.id);
      // The emoji is passed with its own id, which readName leaves out of its search. So `kedi`
      // can become `Kedi` without clashing with itself.
      const name = readName(korva, body, emoji);
      korva.db.update('emojis', emoji.id, { name });
      korva.hub.send(audience(korva, emoji), 'emoji_update', { ...emoji, name });
      return { ...emoji, name };
    }),
    route('DELETE /api/emojis/:emoji', ({ korva, user, params }) => {
      const emoji = requireOwnEmoji(korva, params.emoji, user.id);
      korva.db.run('DELETE FROM emojis WHERE id = ?', emoji.id);
      // The row is gone by now, but audience needs just the two holder ids, read before the
      // delete.
      korva.hub.send(audience(korva, emoji), 'emoji_delete', { id: emoji.id, server_id: emoji.server_id });
    }),
  ],
};

type EmojiRow = Omit<Emoji, 'animated'> & { animated: number };

/**
 * Leaves out `type` and `data`, so that lists and checks don't load the pictures.
 */
const selectEmoji = `SELECT ${columnsOf<EmojiRow>({
  id: true,
  name: true,
  animated: true,
  server_id: true,
  owner_id: true,
  created_by: true,
})} FROM emojis`;
/**
 * `?1` stands twice for one bound value, the person. requireUsableEmoji adds `?2` for the emoji,
 * so its arguments must come in that order.
 */
const USABLE = '(owner_id = ?1 OR server_id IN (SELECT server_id FROM members WHERE user_id = ?1))';
const toEmoji = (row: EmojiRow): Emoji => ({ ...row, animated: row.animated === 1 });

function createEmoji(
  { korva, user, body }: Call,
  holder: 'server_id' | 'owner_id',
  holderId: Id,
  most: number,
): Emoji {
  // The computed key comes last and replaces one of the two nulls, so exactly one holder is set.
  // readName and audience both count on that.
  const place = { id: '', server_id: null, owner_id: null, [holder]: holderId };
  const name = readName(korva, body, place);
  const { count } = korva.db.get<{ count: number }>(
    `SELECT count(*) AS count FROM emojis WHERE ${holder} = ?`,
    holderId,
  )!;
  if (count >= most) throw conflict('Daha fazla emoji eklenemez. Önce birini sil.');
  // Whether the picture moves is known only after it is read, so the larger limit applies here and
  // stills are held to theirs below.
  const { data, type, animated, width, height } = readPicture(body, {
    types: ['image/png', 'image/jpeg', 'image/webp', 'image/gif'],
    mostBytes: ANIMATED_EMOJI_MAX_BYTES,
    mostPixels: 1024,
    tooLarge: 'Emoji görseli çok büyük.',
  });
  const wrongSize = 'Emoji görseli en çok 128 piksel ve 128 KB olabilir.';
  if (!animated && data.length > STATIC_EMOJI_MAX_BYTES) throw tooLarge(wrongSize);
  if (!animated && Math.max(width!, height!) > EMOJI_MAX_SIZE) throw invalid(wrongSize);
  // Sixteen bytes make 32 hex digits, the form that the token pattern in requireUsableEmoji
  // expects.
  const emoji = { ...place, id: randomBytes(16).toString('hex'), name, animated, created_by: user.id };
  korva.db.insert('emojis', { ...emoji, animated: Number(animated), type, data });
  // Sent only after the insert, which throws if a unique index objects; then nobody hears of an
  // emoji that isn't there.
  korva.hub.send(audience(korva, emoji), 'emoji_create', emoji);
  return emoji;
}

/** A name that no other emoji of the same server or person has. */
function readName({ db }: Korva, body: Fields, { id, server_id, owner_id }: EmojiPlace): string {
  const name = body.text('name', NAME_RULES);
  // One of the holders is null, and `= NULL` is never true in SQL; `IS` matches nulls as well as
  // ids.
  const taken = db.get(
    'SELECT 1 FROM emojis WHERE name = ? COLLATE NOCASE AND id <> ? AND server_id IS ? AND owner_id IS ?',
    name,
    id,
    server_id,
    owner_id,
  );
  if (taken) throw conflict('Bu adda bir emoji zaten var.');
  return name;
}

type EmojiPlace = Pick<Emoji, 'id' | 'server_id' | 'owner_id'>;

const audience = ({ rights }: Korva, { server_id, owner_id }: EmojiPlace): Id[] =>
  server_id ? rights.members(server_id) : [owner_id!];

/** An emoji that this person may rename and delete. */
function requireOwnEmoji({ db, rights }: Korva, emojiId: Id, userId: Id): Emoji {
  const row = db.get<EmojiRow>(`${selectEmoji} WHERE id = ?`, emojiId);
  // Strangers get the same answer as for an unknown id, while a member without the right is
  // refused by the next check.
  if (!row || !(row.owner_id === userId || (row.server_id && rights.isMember(row.server_id, userId)))) {
    throw notFound('Emoji bulunamadı.');
  }
  if (row.server_id) rights.requireInServer(row.server_id, userId, PERMISSIONS.MANAGE_EMOJIS);
  return toEmoji(row);
}

/** One emoji that this person may use, or null for none. What was `stored` stays, whoever chose it. */
export function readEmoji(
  korva: Korva,
  userId: Id,
  fields: Fields,
  field: string,
  stored?: string | null,
): string | null {
  const emoji = fields.has(field) ? fields.textOrNull(field, { max: 100 }) : null;
  if (emoji && emoji !== stored) requireUsableEmoji(korva, userId, emoji);
  return emoji;
}

/** Refuses what is neither a standard emoji nor the token of one that this person may use. */
export function requireUsableEmoji({ db }: Korva, userId: Id, emoji: string): void {
  // The id alone is taken from the token. Its name isn't compared, so tokens written before a
  // rename go on working.
  const id = /^<a?:\w{2,32}:([0-9a-f]{32})>$/.exec(emoji)?.[1];
  if (id && !db.get(`SELECT 1 FROM emojis WHERE id = ?2 AND ${USABLE}`, userId, id)) {
    throw forbidden('Bu emojiyi kullanamazsın.');
  }
  if (!id && !isStandardEmoji(emoji)) throw invalid('Bu bir emoji değil.');
}

const graphemes = new Intl.Segmenter('tr');
/**
 * Digits, `#` and `*` count only with the keycap sign after them, so a bare `1` fails. Only the
 * start is tested here; the count of graphemes rejects a face with text behind it.
 */
const EMOJI_START = /^(?:\p{Extended_Pictographic}|\p{Regional_Indicator}{2}|[0-9#*]\ufe0f?\u20e3)/u;

/** One sign, such as a face, a flag or a keycap, with its skin tone and joined parts. */
const isStandardEmoji = (text: string): boolean =>
  text.length <= 32 && EMOJI_START.test(text) && [...graphemes.segment(text)].length === 1;
