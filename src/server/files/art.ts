/** Pictures of people, servers, events, games and music: each is known by its content, and shown to anybody. */
import { createHash } from 'node:crypto';
import type { Id } from '../../domain/records.ts';
import { seenPresence } from '../accounts/presence.ts';
import { openRoute, route, type Area } from '../area.ts';
import { everyPiece } from '../core/clock.ts';
import { notFound } from '../core/errors.ts';
import { inSeconds, now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { sendFile } from './files.ts';
import { bodyFor, readPicture, type Picture } from './uploads.ts';

const MOST_BYTES = 64 * 1024;
const MOST_PIXELS = 2048;
/** Pages upload each picture of a game or an album once a day, and name it again until the next. */
const KEPT_SECONDS = 7 * 86_400;

export const TOO_MANY_PICTURES = 'Çok fazla görsel yüklendi. Biraz sonra tekrar dene.';

export const art: Area = {
  name: 'art',
  migrations: [
    `CREATE TABLE art (
       id TEXT PRIMARY KEY,
       type TEXT NOT NULL,
       data BLOB NOT NULL,
       used_at TEXT NOT NULL
     );`,
  ],
  routes: [
    openRoute('GET /api/art/:art', (call) => {
      const row = call.korva.db.get<{ type: string; data: Uint8Array }>(
        'SELECT type, data FROM art WHERE id = ?',
        call.params.art,
      );
      if (!row) throw notFound();
      return sendFile(call, { content: row.data, size: row.data.length, type: row.type });
    }),
    route(
      'POST /api/presence/art',
      ({ korva, user, body }) => {
        korva.limits.take(`art ${user.id}`, 100, 600, TOO_MANY_PICTURES);
        const picture = readPicture(body, {
          types: ['image/png', 'image/jpeg', 'image/webp'],
          mostBytes: MOST_BYTES,
          mostPixels: MOST_PIXELS,
          tooLarge: 'Görsel en fazla 64 KB olabilir.',
        });
        return { id: storeArt(korva, picture) };
      },
      { limit: bodyFor(4 * MOST_BYTES) },
    ),
  ],
  start: (korva) =>
    everyPiece(
      3600,
      'art',
      korva,
      () => oldPictures(korva),
      (picture) => keepOrForget(korva, picture),
    ),
};

/** The same picture has the same id: it is stored once. */
export function storeArt({ db }: Korva, { data, type }: Pick<Picture, 'data' | 'type'>): Id {
  const id = createHash('sha256').update(data).digest('hex').slice(0, 32);
  db.run(
    'INSERT INTO art VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET used_at = excluded.used_at',
    id,
    type,
    data,
    now(),
  );
  return id;
}

/** Every column that names a picture. */
const USED = [
  'SELECT avatar FROM users',
  'SELECT avatar_animated FROM users',
  'SELECT banner FROM users',
  'SELECT avatar FROM members',
  'SELECT avatar_animated FROM members',
  'SELECT icon FROM servers',
  'SELECT banner FROM servers',
  'SELECT cover FROM events',
  "SELECT crosspost ->> 'server_icon' FROM messages WHERE crosspost IS NOT NULL",
].join(' UNION ALL ');

interface OldPicture {
  id: Id;
  is_shown: number;
}

/** The pictures of which nothing has been noted for a day. */
async function oldPictures(korva: Korva): Promise<OldPicture[]> {
  const yesterday = inSeconds(-86_400);
  if (!korva.db.get('SELECT 1 FROM art WHERE used_at < ?', yesterday)) return [];
  return korva.db.read<OldPicture>(
    'art',
    `SELECT id, id IN (${USED}) OR id IN (SELECT value FROM json_each(?)) AS is_shown FROM art WHERE used_at < ?`,
    JSON.stringify(shownActivities(korva)),
    yesterday,
  );
}

/** A picture that nobody has shown for a week goes. */
function keepOrForget({ db }: Korva, { id, is_shown }: OldPicture): void {
  if (is_shown) db.run('UPDATE art SET used_at = ? WHERE id = ?', now(), id);
  else db.run('DELETE FROM art WHERE id = ? AND used_at < ?', id, inSeconds(-KEPT_SECONDS));
}

/** The pictures of the games and the music of those who are there. */
const shownActivities = (korva: Korva): (Id | null | undefined)[] =>
  [...korva.hub.connectedUsers()].flatMap((userId) => {
    const { activity, listening } = seenPresence(korva, userId);
    return [activity?.icon, listening?.art];
  });
