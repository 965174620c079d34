/** The line under a voice channel that tells what is going on there. */
import { VOICE_STATUS_MAX } from '../../domain/limits.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id, VoiceChannelStatus } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { columnsOf } from '../core/database.ts';
import { forbidden, invalid } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { cleanName, visibleLength } from '../core/names.ts';
import { readEmoji } from '../files/emojis.ts';

/**
 * A channel has one status at most. It goes by request, or through clearVoiceStatus when
 * voice-states finds the channel empty.
 */
export const voiceStatus: Area = {
  name: 'voice-status',
  migrations: [
    `CREATE TABLE voice_statuses (
       channel_id TEXT PRIMARY KEY REFERENCES channels ON DELETE CASCADE,
       server_id TEXT NOT NULL,
       text TEXT NOT NULL,
       emoji TEXT
     );`,
  ],
  routes: [
    route('PUT /api/channels/:channel/voice-status', (call) => {
      const { korva, user, params, body } = call;
      const serverId = requireInside(call);
      // The raw text may be eight times the limit, 480 for the 60 of the message. What counts is
      // the visible length of the cleaned text, tested below.
      const text = cleanName(body.text('text', { max: VOICE_STATUS_MAX * 8 }));
      const emoji = readEmoji(korva, user.id, body, 'emoji');
      if (visibleLength(text) > VOICE_STATUS_MAX)
        throw invalid('Kanal durumu en fazla 60 karakter olabilir.');
      // Tested after cleaning, so text of which nothing remains counts as empty. An emoji alone is
      // enough; the text is then stored as an empty string.
      if (!text && !emoji) throw invalid('Kanal durumu boş olamaz.');
      const status = { channel_id: params.channel, server_id: serverId, text, emoji };
      // The channel is the primary key: without this the second status of a channel would fail to
      // insert.
      korva.db.run('DELETE FROM voice_statuses WHERE channel_id = ?', status.channel_id);
      korva.db.insert('voice_statuses', status);
      send(korva, status.channel_id, status);
    }),
    route('DELETE /api/channels/:channel/voice-status', (call) => {
      requireInside(call);
      clearVoiceStatus(call.korva, call.params.channel);
    }),
  ],
};

/** Only who is in the channel says what happens there. Gives the channel's server. */
function requireInside({ korva, user, params }: Call<'DELETE /api/channels/:channel/voice-status'>): Id {
  const held = korva.rights.requireInChannel(params.channel, user.id);
  const state = korva.db.get<{ server_id: Id | null }>(
    'SELECT server_id FROM voice_states WHERE user_id = ? AND channel_id = ?',
    user.id,
    params.channel,
  );
  // Either right is enough: the result is 0 only for somebody who holds neither.
  const mayTell = held & (PERMISSIONS.SPEAK | PERMISSIONS.MANAGE_CHANNELS);
  // In a call the state has no server, so a call can't get a status either.
  if (!state?.server_id || !mayTell) throw forbidden('Kanal durumunu yalnızca kanaldakiler değiştirebilir.');
  return state.server_id;
}

export const listVoiceStatuses = ({ db, rights }: Korva, serverId: Id, userId: Id): VoiceChannelStatus[] =>
  db
    .all<VoiceChannelStatus>(
      `SELECT ${columnsOf<VoiceChannelStatus>({
        channel_id: true,
        server_id: true,
        text: true,
        emoji: true,
      })} FROM voice_statuses WHERE server_id = ?`,
      serverId,
    )
    .filter((status) => rights.canView(status.channel_id, userId));

/**
 * The frame goes out only if a row was deleted, so callers may clear a channel without checking
 * whether it has a status.
 */
export function clearVoiceStatus(korva: Korva, channelId: Id): void {
  if (korva.db.run('DELETE FROM voice_statuses WHERE channel_id = ?', channelId))
    send(korva, channelId, null);
}

/**
 * Goes to all who see the channel, not just those in it. A null status takes the line away.
 */
const send = (korva: Korva, channelId: Id, status: VoiceChannelStatus | null): void =>
  korva.hub.send(korva.rights.viewers(channelId), 'voice_channel_status', { channel_id: channelId, status });
