/** Messages pinned to their channel. */
import type { Id, Message } from '../../domain/records.ts';
import { route, type Area } from '../area.ts';
import { conflict } from '../core/errors.ts';
import { now } from '../core/times.ts';
import { requireManaging, requireMessage } from './message-places.ts';
import { getMessage, sendMessageUpdate } from './messages.ts';
import { requireTakingPart } from './writing.ts';

/**
 * Lists, sets and clears pins, which are nothing but a time in the message's own pinned_at column.
 * Pinning and unpinning both look the message up, ask for the right to manage it, and change the
 * row only if it isn't in the wanted state yet. When a row changed, the whole message goes out
 * again to the channel's viewers.
 */
const MOST_PINS = 50;

export const pins: Area = {
  name: 'pins',
  routes: [
    route('GET /api/channels/:channel/pins', ({ korva, user, params }): Message[] => {
      korva.rights.requireInChannel(params.channel, user.id);
      return korva.db
        .all<{ id: Id }>(
          'SELECT id FROM messages WHERE channel_id = ? AND pinned_at IS NOT NULL ORDER BY pinned_at DESC, id DESC',
          params.channel,
        )
        .map(({ id }) => getMessage(korva, id, user.id));
    }),
    route('PUT /api/messages/:message/pin', ({ korva, user, params }) => {
      const place = requireMessage(korva, params.message, user.id);
      requireManaging(place);
      requireTakingPart(korva, place, user.id);
      // The message itself is left out of the count. Pinning one of 50 pinned messages again thus
      // counts 49 and passes, while a 51st message counts 50 and is refused.
      const { pinned } = korva.db.get<{ pinned: number }>(
        'SELECT count(*) AS pinned FROM messages WHERE channel_id = ? AND pinned_at IS NOT NULL AND id <> ?',
        place.channel_id,
        place.id,
      )!;
      if (pinned >= MOST_PINS)
        throw conflict('Bir kanalda en çok 50 mesaj sabitlenebilir. Önce birini kaldır.');
      // Pinning again keeps the first time, and with it the message's place in the list.
      const isNew = korva.db.run(
        'UPDATE messages SET pinned_at = ? WHERE id = ? AND pinned_at IS NULL',
        now(),
        place.id,
      );
      if (isNew) sendMessageUpdate(korva, place.id);
    }),
    route('DELETE /api/messages/:message/pin', ({ korva, user, params }) => {
      const place = requireMessage(korva, params.message, user.id);
      requireManaging(place);
      const wasPinned = korva.db.run(
        'UPDATE messages SET pinned_at = NULL WHERE id = ? AND pinned_at IS NOT NULL',
        place.id,
      );
      if (wasPinned) sendMessageUpdate(korva, place.id);
    }),
  ],
};
