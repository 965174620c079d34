/** Ringing in conversations. Who is in a call is told by the voice states. */
import type { Id } from '../../domain/records.ts';
import { getUser } from '../accounts/people.ts';
import type { Area } from '../area.ts';
import { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { peopleInVoice } from '../voice/voice-states.ts';
import { areFriends, hasBlocked } from './relations.ts';
import { requireWelcomeIn, wakeConversation } from './welcome.ts';

export const calls: Area = {
  name: 'calls',
  frames: {
    call_ring(korva, { userId }, data) {
      const id = new Fields(data).id('channel_id');
      const inCall = peopleInVoice(korva, id);
      if (!inCall.includes(userId)) return;
      requireWelcomeIn(korva, id, userId);
      korva.limits.take(`ring ${userId} ${id}`, 5, 60);
      wakeConversation(korva, id, userId);
      const called = othersIn(korva, id, userId).filter(
        (other) =>
          !inCall.includes(other) && !hasBlocked(korva, other, userId) && mayRing(korva, id, userId, other),
      );
      korva.hub.send(called, 'call_ring', { channel_id: id, from: getUser(korva.db, userId) });
    },
    call_cancel: (korva, { userId }, data) => answer(korva, userId, 'call_cancel', data),
    call_decline(korva, { userId }, data) {
      // It rings on all their devices.
      const channel_id = new Fields(data).id('channel_id');
      korva.hub.send([userId], 'call_decline', { channel_id, user_id: userId });
      answer(korva, userId, 'call_decline', data);
    },
  },
};

function answer(korva: Korva, userId: Id, type: 'call_cancel' | 'call_decline', data: unknown): void {
  const id = new Fields(data).id('channel_id');
  korva.rights.requireInChannel(id, userId);
  requireWelcomeIn(korva, id, userId);
  korva.hub.send(othersIn(korva, id, userId), type, { channel_id: id, user_id: userId });
}

/** The others in a conversation. Strangers whom they haven't accepted yet can't ring them. */
const othersIn = ({ db }: Korva, id: Id, userId: Id): Id[] =>
  db
    .all<{ user_id: Id }>(
      "SELECT user_id FROM recipients WHERE channel_id = ? AND user_id <> ? AND state = 'open'",
      id,
      userId,
    )
    .map((row) => row.user_id);

/** Nobody is asked before they are in a group: there only friends ring, until one has written in it. */
const mayRing = (korva: Korva, id: Id, userId: Id, other: Id): boolean =>
  areFriends(korva, userId, other) ||
  korva.db.get(
    `SELECT 1 FROM conversations WHERE channel_id = ?1 AND pair IS NOT NULL
     UNION ALL SELECT 1 FROM messages WHERE channel_id = ?1 AND author_id = ?2`,
    id,
    other,
  ) !== undefined;
