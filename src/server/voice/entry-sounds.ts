/** The sound that plays for the others when a member comes into a voice channel. */
import type { Id } from '../../domain/records.ts';
import { route, type Area } from '../area.ts';
import { notFound } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { getSound } from './sounds.ts';
import { isReturning, peopleInVoice } from './voice-states.ts';

export const entrySounds: Area = {
  name: 'entry-sounds',
  routes: [
    route('PUT /api/servers/:server/entry-sound', ({ korva, user, params, body }) => {
      const serverId = params.server;
      korva.rights.requireInServer(serverId, user.id);
      const sound_id = body.idOrNull('sound_id');
      if (sound_id && getSound(korva, sound_id).server_id !== serverId)
        throw notFound('Ses efekti bulunamadı.');
      korva.db.run(
        'UPDATE members SET entry_sound_id = ? WHERE server_id = ? AND user_id = ?',
        sound_id,
        serverId,
        user.id,
      );
      return { sound_id };
    }),
  ],
};

/** The member's choice, as long as the sound is there. */
export const entrySoundOf = ({ db }: Korva, serverId: Id, userId: Id): Id | null =>
  db.get<{ id: Id }>(
    'SELECT sounds.id FROM members JOIN sounds ON sounds.id = entry_sound_id WHERE members.server_id = ? AND user_id = ?',
    serverId,
    userId,
  )?.id ?? null;

/** Plays the newcomer's sound to everybody else in the channel. */
export function playEntrySound(korva: Korva, serverId: Id, channelId: Id, userId: Id): void {
  const soundId = entrySoundOf(korva, serverId, userId);
  if (!soundId || !korva.db.get('SELECT 1 FROM servers WHERE id = ? AND entry_sounds = 1', serverId)) return;
  if (isReturning(korva, channelId, userId)) return;
  // Whoever goes in and out again and again is heard once.
  if (!korva.limits.allows(`entry sound ${userId}`, 1, 20)) return;
  const { url, volume } = getSound(korva, soundId);
  const others = peopleInVoice(korva, channelId).filter((id) => id !== userId);
  const played = { sound_id: soundId, url, volume, user_id: userId, channel_id: channelId };
  korva.hub.send(others, 'entry_sound', played);
}
