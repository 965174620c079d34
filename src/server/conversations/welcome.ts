/** Who may write to whom, and what a message does to the conversations of those it reaches. */
import type { DmPrivacy, Id } from '../../domain/records.ts';
import { forbidden } from '../core/errors.ts';
import { inSeconds } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { sendVoiceStatesOf } from '../voice/voice-states.ts';
import { conversationFor, setState, type ConversationState } from './conversation-records.ts';
import { areApart, areFriends, hasBlocked, shareServer } from './relations.ts';

const IGNORED_SECONDS = 7 * 86_400;

/** Refuses who may not write to this person, who has their own rules and isn't told to have been blocked. */
export function requireWelcome(korva: Korva, userId: Id, otherId: Id, begunBy?: Id | null): void {
  if (hasBlocked(korva, userId, otherId)) {
    throw forbidden('Bu kişiyi engelledin. Mesaj göndermek için engelini kaldır.');
  }
  if (areApart(korva, userId, otherId) || !isWelcome(korva, userId, otherId, begunBy)) {
    throw forbidden('Bu kişi senden mesaj almıyor.');
  }
}

function isWelcome(korva: Korva, userId: Id, otherId: Id, begunBy?: Id | null): boolean {
  // Whoever began a conversation wants an answer.
  if (begunBy === otherId || areFriends(korva, userId, otherId)) return true;
  const { dm_privacy: privacy } = korva.db.get<{ dm_privacy: DmPrivacy }>(
    'SELECT dm_privacy FROM users WHERE id = ?',
    otherId,
  )!;
  if (privacy === 'friends') return false;
  return (
    shareServer(korva, userId, otherId) || (privacy === 'everyone' && haveTalked(korva, userId, otherId))
  );
}

/** True when the other one has written to this person before. */
const haveTalked = ({ db }: Korva, userId: Id, otherId: Id): boolean =>
  db.get(
    'SELECT 1 FROM conversations JOIN messages USING (channel_id) WHERE pair = ? AND author_id = ?',
    pairOf(userId, otherId),
    otherId,
  ) !== undefined;

/** What names the conversation of two people, whoever began it. */
export const pairOf = (userId: Id, otherId: Id): string => [userId, otherId].toSorted().join(' ');

interface Begun {
  pair: string | null;
  begun_by: Id | null;
}

const begunOf = ({ db }: Korva, channelId: Id): Begun | undefined =>
  db.get('SELECT pair, begun_by FROM conversations WHERE channel_id = ?', channelId);

/** Refuses who may not write in this conversation now; in groups everybody may. */
export function requireWelcomeIn(korva: Korva, channelId: Id, userId: Id): void {
  const { pair, begun_by } = begunOf(korva, channelId) ?? {};
  const other = pair?.split(' ').find((id) => id !== userId);
  if (other) requireWelcome(korva, userId, other, begun_by);
}

/**
 * Shows the conversation to everybody whom a message or a call in it reaches; to be done before its event goes
 * out. Does nothing for the channels of servers.
 */
export function wakeConversation(korva: Korva, channelId: Id, authorId: Id): void {
  const conversation = begunOf(korva, channelId);
  if (!conversation) return;
  if (!conversation.begun_by) {
    korva.db.run('UPDATE conversations SET begun_by = ? WHERE channel_id = ?', authorId, channelId);
  }
  const rows = korva.db.all<{ user_id: Id; state: ConversationState; since: string }>(
    'SELECT user_id, state, since FROM recipients WHERE channel_id = ?',
    channelId,
  );
  for (const { user_id: userId, state, since } of rows) {
    const isRested = state !== 'ignored' || since < inSeconds(-IGNORED_SECONDS);
    const next = userId === authorId ? 'open' : isRested ? awake(korva, state, userId, authorId) : state;
    if (next === state) continue;
    setState(korva, channelId, userId, next);
    korva.hub.send([userId], state === 'request' ? 'dm_update' : 'dm_create', (id) =>
      conversationFor(korva, channelId, id),
    );
    sendVoiceStatesOf(korva, channelId, [userId]);
  }
}

function awake(korva: Korva, state: ConversationState, userId: Id, authorId: Id): ConversationState {
  if (state === 'open' || state === 'closed') return 'open';
  return state !== 'request' && areFriends(korva, userId, authorId) ? 'open' : 'request';
}
