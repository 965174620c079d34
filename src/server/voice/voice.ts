/** Joining, leaving and changing one's state in voice channels and calls. */
import type { FastifyRequest } from 'fastify';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id } from '../../domain/records.ts';
import { route, slowRoute, type Area } from '../area.ts';
import { requireWelcomeIn } from '../conversations/welcome.ts';
import { notFound } from '../core/errors.ts';
import type { Connection } from '../core/hub.ts';
import { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { answerTable } from '../games/games.ts';
import { playEntrySound } from './entry-sounds.ts';
import { roomToken } from './media.ts';
import {
  clearIfEmpty,
  endVoiceOnPage,
  isAway,
  leaveVoice,
  sendVoiceState,
  voiceRights,
  voiceStateOf,
  type VoiceRow,
} from './voice-states.ts';

/**
 * A person has at most one row in `voice_states`, and its `page` names the browser page that holds
 * the voice connection. The token route writes no row here; `voice_join` does, so the two requests
 * check entry separately. Leaving and state changes count only when they come from the page in
 * that row.
 */
export const voice: Area = {
  name: 'voice',
  routes: [
    slowRoute('POST /api/voice/token', async ({ korva, user, body, reply }) => {
      const channelId = body.id('channel_id');
      // This comes before the rights and the token, because it throws for whoever may not enter
      // and so ends the request without a token.
      requireEntry(korva, channelId, user.id);
      const { speak, stream } = voiceRights(korva, channelId, user.id);
      const { address, isOwn } = korva.rooms;
      // Own rooms are reached where the page reaches the rest.
      const url = isOwn ? addressFor(korva, reply.request) : address;
      return {
        url: url.replace(/^http/, 'ws'),
        token: await roomToken(korva, channelId, user),
        own_room: isOwn,
        afk: isAway(korva, channelId),
        can_speak: speak,
        can_stream: stream,
      };
    }),
    route('POST /api/voice/leave', ({ korva, user, body }) => leave(korva, user.id, body.text('page'))),
  ],
  frames: {
    voice_join(korva, connection, data) {
      const channelId = new Fields(data).id('channel_id');
      join(korva, connection, channelId);
      // After a lost connection it is the only frame that surely comes once the person is there again.
      answerTable(korva, connection, channelId);
    },
    voice_leave: (korva, { userId, page }) => leave(korva, userId, page),
    voice_state(korva, { userId, page }, data) {
      const state = voiceStateOf(korva, userId);
      // A frame from a page that no longer holds the row is dropped silently, as is one from a
      // person with no row.
      if (state?.page === page) changeState(korva, state, new Fields(data));
    },
  },
};

/** Another page of the same person may have taken over. */
function leave(korva: Korva, userId: Id, page: string): void {
  // A late leave from the old page must not end the call on the new one. With no row the
  // comparison is against undefined, so nothing happens.
  if (voiceStateOf(korva, userId)?.page === page) leaveVoice(korva, userId);
}

/** Where whoever asks reaches this server. Behind a proxy that is over https, whatever it speaks here. */
function addressFor(korva: Korva, { protocol, headers }: FastifyRequest): string {
  const secure = `https://${headers.host}`;
  // If a proxy takes https and speaks http here, `protocol` says http, but the page's origin is
  // still https with the same host, so https wins. When neither the origin nor the configured
  // address matches, the protocol of this request is kept.
  return [headers.origin, korva.address()].includes(secure) ? secure : `${protocol}://${headers.host}`;
}

/** Refuses who may not enter this voice channel or call; gives its server. */
function requireEntry(korva: Korva, channelId: Id, userId: Id): Id | null {
  korva.rights.requireInChannel(channelId, userId, PERMISSIONS.CONNECT);
  const { server_id, kind } = korva.db.get<{ server_id: Id | null; kind: string }>(
    'SELECT server_id, kind FROM channels WHERE id = ?',
    channelId,
  )!;
  // A channel without a server is a call in a conversation, which asks for more than the connect
  // right. One with a server must be of the kind `voice`, or the id of another kind of channel
  // would pass on the right alone.
  if (server_id === null) requireWelcomeIn(korva, channelId, userId);
  else if (kind !== 'voice') throw notFound('Ses kanalı bulunamadı.');
  // Null marks a call; `join` stores it as it is and plays no entry sound for it.
  return server_id;
}

function join(korva: Korva, { userId, page }: Connection, channelId: Id): void {
  const { db } = korva;
  const serverId = requireEntry(korva, channelId, userId);
  const previous = voiceStateOf(korva, userId);
  // Done while the old row is still there, and only when another page takes over; rejoining from
  // the same page ends nothing.
  if (previous && previous.page !== page) endVoiceOnPage(korva, previous);
  // Joining the same channel again, as after a lost connection, just binds the row to this page
  // and clears `lost_at`. Mute, stream and the rest stay, and neither a state message nor a sound
  // goes out.
  if (previous?.channel_id === channelId) {
    db.run('UPDATE voice_states SET page = ?, lost_at = NULL WHERE user_id = ?', page, userId);
    return;
  }
  // A change of channel replaces the row instead of updating it, so only `muted` and `deafened`
  // are carried over and streaming, video and watching start afresh.
  db.run('DELETE FROM voice_states WHERE user_id = ?', userId);
  db.insert('voice_states', {
    user_id: userId,
    channel_id: channelId,
    server_id: serverId,
    page,
    muted: previous?.muted ?? 0,
    deafened: previous?.deafened ?? 0,
    can_speak: Number(voiceRights(korva, channelId, userId).speak),
  });
  sendVoiceState(korva, userId, previous);
  // The old channel is checked only after the row has moved, since the person would otherwise
  // still count as being in it.
  if (previous) clearIfEmpty(korva, previous.channel_id);
  if (serverId) playEntrySound(korva, serverId, channelId, userId);
}

function changeState(korva: Korva, previous: VoiceRow, data: Fields): void {
  const { channel_id: channelId, user_id: userId } = previous;
  const mayStream = voiceRights(korva, channelId, userId).stream;
  // Each value takes the form its column has, so that `!==` below compares like with like. The
  // list becomes JSON text because two arrays would differ even with the same ids. A wish to
  // stream without the right becomes 0 rather than an error.
  const next = {
    muted: Number(data.flag('muted')),
    deafened: Number(data.flag('deafened')),
    streaming: Number(data.flag('streaming') && mayStream),
    video: Number(data.flag('video') && mayStream),
    watching: data.idOrNull('watching'),
    watching_also: JSON.stringify(data.ids('watching_also', 50)),
    needs_vp8: Number(data.has('needs_vp8') && data.flag('needs_vp8')),
  };
  // With `muted` going from 0 to 1 and all else equal, this gives `['muted']` and the update sets
  // that one column. The names come from the keys of `next`, not from the frame, so they can stand
  // in the SQL text while the values go as parameters.
  const changed = (Object.keys(next) as (keyof typeof next)[]).filter(
    (field) => next[field] !== previous[field],
  );
  // A repeated state ends here, without a write or a message to others.
  if (!changed.length) return;
  const assignments = changed.map((field) => `${field} = ?`).join(', ');
  korva.db.run(
    `UPDATE voice_states SET ${assignments} WHERE user_id = ?`,
    ...changed.map((field) => next[field]),
    userId,
  );
  // A preview must not outlast its stream. This runs on any change made while not streaming, and
  // then often finds nothing to delete.
  if (!next.streaming) korva.db.run('DELETE FROM stream_previews WHERE user_id = ?', userId);
  sendVoiceState(korva, userId, previous);
}
