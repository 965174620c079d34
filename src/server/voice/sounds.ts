/** Sounds that the members of a server play to each other in voice channels. */
import { SOUNDBOARD_MAX_SOUNDS, SOUNDBOARD_UPLOAD_MAX_BYTES, SOUND_NAME_MAX } from '../../domain/limits.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id, Sound } from '../../domain/records.ts';
import { openRoute, route, type Area } from '../area.ts';
import { columnsOf } from '../core/database.ts';
import { conflict, invalid, notFound } from '../core/errors.ts';
import { newId } from '../core/ids.ts';
import { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { readName } from '../core/names.ts';
import { readEmoji } from '../files/emojis.ts';
import { sendFile } from '../files/files.ts';
import { mediaInfo } from '../files/media-type.ts';
import { bodyFor, readData } from '../files/uploads.ts';
import { peopleInVoice, voiceStateOf } from './voice-states.ts';

/**
 * Used for creating and for renaming, so both refuse a bad name in the same words. The range
 * stands in the text itself: a change of SOUND_NAME_MAX has to be carried over here by hand.
 */
const NAME_MESSAGE = 'Sesin adı 1–32 karakter olmalı.';

/**
 * Changes are written first, read back through getSound and then sent to the server's members, so
 * the reply and the frame carry the same object. Playing is a frame instead of a request and
 * leaves nothing in the database.
 */
export const sounds: Area = {
  name: 'sounds',
  migrations: [
    `CREATE TABLE sounds (
       id TEXT PRIMARY KEY,
       server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
       name TEXT NOT NULL,
       emoji TEXT,
       volume REAL NOT NULL,
       type TEXT NOT NULL,
       data BLOB NOT NULL
     );
     CREATE INDEX sounds_by_server ON sounds (server_id);`,
  ],
  routes: [
    route('GET /api/servers/:server/sounds', ({ korva, user, params }) => {
      korva.rights.requireInServer(params.server, user.id);
      return korva.db
        .all<SoundRow>(`${selectSound} WHERE server_id = ? ORDER BY id`, params.server)
        .map(toSound);
    }),
    openRoute('GET /api/sounds/:sound/audio', (call) => {
      // The bytes are loaded in this query alone; selectSound leaves `type` and `data` out, so
      // lists and frames carry just the address.
      const row = call.korva.db.get<{ type: string; data: Uint8Array }>(
        'SELECT type, data FROM sounds WHERE id = ?',
        call.params.sound,
      );
      if (!row) throw notFound();
      return sendFile(call, { content: row.data, size: row.data.length, type: row.type });
    }),
    route(
      'POST /api/servers/:server/sounds',
      ({ korva, user, params, body }): Sound => {
        const serverId = params.server;
        korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_SERVER);
        const { count } = korva.db.get<{ count: number }>(
          'SELECT count(*) AS count FROM sounds WHERE server_id = ?',
          serverId,
        )!;
        // With the 48 of the message, a server holding 47 may add one more, and the next upload is
        // a conflict.
        if (count >= SOUNDBOARD_MAX_SOUNDS) throw conflict('Bir sunucuda en çok 48 ses efekti olabilir.');
        const data = readData(body, SOUNDBOARD_UPLOAD_MAX_BYTES, 'Ses efekti en çok 3 MB olabilir.');
        // The containers of sounds alone are those of videos too.
        const type = mediaInfo(data)?.type.replace('video/', 'audio/');
        // The type comes from the bytes. A `video/mp4` has become `audio/mp4` by now and passes,
        // an `image/png` is refused, and so is data that mediaInfo doesn't recognise, for which
        // `type` is undefined.
        if (!type?.startsWith('audio/')) throw invalid('Bu dosya çalınamaz. MP3, OGG, WAV ya da M4A dene.');
        const id = newId();
        // Name, emoji and volume are read while the row is being built, so an input that throws
        // leaves nothing behind. A volume left out means 1.
        korva.db.insert('sounds', {
          id,
          server_id: serverId,
          name: readName(body, 'name', SOUND_NAME_MAX, NAME_MESSAGE),
          emoji: readEmoji(korva, user.id, body, 'emoji'),
          volume: body.has('volume') ? body.number('volume', { min: 0, max: 1 }) : 1,
          type,
          data,
        });
        const sound = getSound(korva, id);
        korva.hub.send(korva.rights.members(serverId), 'sound_create', sound);
        return sound;
      },
      { limit: bodyFor(SOUNDBOARD_UPLOAD_MAX_BYTES) },
    ),
    route('PATCH /api/sounds/:sound', ({ korva, user, params, body }): Sound => {
      const { id, server_id, emoji } = requireManagedSound(korva, params.sound, user.id);
      // Spreading `false` adds no key, so a field missing from the body keeps its column: a body
      // with just `volume: 0.5` touches neither name nor emoji.
      korva.db.update('sounds', id, {
        ...(body.has('name') && { name: readName(body, 'name', SOUND_NAME_MAX, NAME_MESSAGE) }),
        ...(body.has('emoji') && { emoji: readEmoji(korva, user.id, body, 'emoji', emoji) }),
        ...(body.has('volume') && { volume: body.number('volume', { min: 0, max: 1 }) }),
      });
      const sound = getSound(korva, id);
      korva.hub.send(korva.rights.members(server_id), 'sound_update', sound);
      return sound;
    }),
    route('DELETE /api/sounds/:sound', ({ korva, user, params }) => {
      // The server has to be known before the row goes: afterwards nothing tells whose members
      // should hear of it.
      const { id, server_id } = requireManagedSound(korva, params.sound, user.id);
      korva.db.run('DELETE FROM sounds WHERE id = ?', id);
      korva.hub.send(korva.rights.members(server_id), 'sound_delete', { id, server_id });
    }),
  ],
  frames: {
    sound_play(korva, { userId }, data) {
      const sound_id = new Fields(data).id('sound_id');
      const { server_id, url, volume } = getSound(korva, sound_id);
      const place = voiceStateOf(korva, userId);
      // Who isn't in voice has no `place`, and in a call `server_id` is null; neither equals the
      // sound's server, so the frame is dropped without an answer.
      if (place?.server_id !== server_id || !place.can_speak || place.server_muted) return;
      // Taken after the checks, so a play that is dropped doesn't use up the allowance.
      korva.limits.take(`sound ${userId}`, 1, 1);
      const { channel_id } = place;
      const played = { sound_id, url, volume, user_id: userId, channel_id };
      korva.hub.send(peopleInVoice(korva, channel_id), 'sound_play', played);
    },
  },
};

type SoundRow = Omit<Sound, 'url'>;

/**
 * The area above uses these constants inside its handlers alone, which run once the module has
 * loaded.
 */
const columns = columnsOf<SoundRow>({ id: true, server_id: true, name: true, emoji: true, volume: true });
const selectSound = `SELECT ${columns} FROM sounds`;
const toSound = (row: SoundRow): Sound => ({ ...row, url: `/api/sounds/${row.id}/audio` });

export function getSound({ db }: Korva, soundId: Id): Sound {
  const row = db.get<SoundRow>(`${selectSound} WHERE id = ?`, soundId);
  if (!row) throw notFound('Ses efekti bulunamadı.');
  return toSound(row);
}

/**
 * The sound is looked up first because its row names the server whose rights count. What comes
 * back is the sound as it was before the change.
 */
function requireManagedSound(korva: Korva, soundId: Id, userId: Id): Sound {
  const sound = getSound(korva, soundId);
  korva.rights.requireInServer(sound.server_id, userId, PERMISSIONS.MANAGE_SERVER);
  return sound;
}
