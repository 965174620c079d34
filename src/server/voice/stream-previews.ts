/** Small pictures of running streams, for those who aren't watching yet. */
import { STREAM_PREVIEW_MAX_BYTES } from '../../domain/limits.ts';
import { rawRoute, route, type Area, type RawCall } from '../area.ts';
import { readBytes } from '../core/body.ts';
import { steadyClock } from '../core/steady-clock.ts';
import { forbidden, invalid, notFound } from '../core/errors.ts';
import { mediaInfo } from '../files/media-type.ts';
import { voiceStateOf } from './voice-states.ts';

const MOST_PIXELS = 1920;

/**
 * The table comes from the migrations of voice-states, where a picture is tied to its user's voice
 * state and declared to be deleted with it.
 */
export const streamPreviews: Area = {
  name: 'stream-previews',
  routes: [
    rawRoute('POST /api/voice/preview', takePreview),
    route('GET /api/voice/preview/:user', ({ korva, user, params, reply }) => {
      const state = voiceStateOf(korva, params.user);
      const row = korva.db.get<{ picture: Uint8Array }>(
        'SELECT picture FROM stream_previews WHERE user_id = ?',
        params.user,
      );
      // No picture, no voice state and no sight of the channel give the same answer, so nobody
      // learns of a stream they may not see.
      if (!row || !state || !korva.rights.canView(state.channel_id, user.id)) throw notFound();
      // The next picture comes under the same address.
      return reply.type('image/jpeg').header('cache-control', 'no-store').send(Buffer.from(row.picture));
    }),
  ],
};

/**
 * The body is read before `korva.change`, and the state is looked up inside it: the stream may
 * have ended while the picture was arriving.
 */
async function takePreview({ korva, user, stream }: RawCall<'POST /api/voice/preview'>): Promise<void> {
  const picture = await readBytes(stream, STREAM_PREVIEW_MAX_BYTES, 'Yayın görseli çok büyük.');
  const { type, width, height } = mediaInfo(picture) ?? {};
  // A picture of 320 by 180 gives 320; unknown sizes give 0 and are refused. A side of 1920 still
  // passes, 1921 doesn't.
  const side = Math.max(width ?? 0, height ?? 0);
  if (type !== 'image/jpeg' || !side || side > MOST_PIXELS) throw invalid('Bu görsel türü desteklenmiyor.');
  korva.change(() => {
    const state = voiceStateOf(korva, user.id);
    if (!state?.server_id || !state.streaming) throw forbidden('Önce bir ses kanalında yayın aç.');
    // Pages fetch only what is newer than what they have, also from an earlier stream.
    const v = steadyClock.now();
    korva.db.run('INSERT OR REPLACE INTO stream_previews VALUES (?, ?)', user.id, picture);
    korva.hub.send(korva.rights.viewers(state.channel_id), 'stream_preview', { user_id: user.id, v });
  });
}
