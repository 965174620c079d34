/** Conversations outside of servers: between two people, and in groups. Each is a channel without a server. */
import { GROUP_NAME_MAX, MAX_GROUP_DM } from '../../domain/limits.ts';
import type { DmChannel, Id } from '../../domain/records.ts';
import { getUser } from '../accounts/people.ts';
import { seenPresence } from '../accounts/presence.ts';
import { route, type Area, type Call } from '../area.ts';
import { deleteChannels } from '../communities/deleted-channels.ts';
import { conflict, forbidden, invalid, notFound } from '../core/errors.ts';
import { newId } from '../core/ids.ts';
import { now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { cleanName } from '../core/names.ts';
import { setFirstPoints } from '../messages/read-states.ts';
import { hideVoiceStatesOf, leaveVoice, peopleInVoice, sendVoiceStatesOf } from '../voice/voice-states.ts';
import {
  conversationFor,
  conversationsOf,
  participantsOf,
  setState,
  type ConversationState,
} from './conversation-records.ts';
import { areFriends } from './relations.ts';
import { pairOf, requireWelcome } from './welcome.ts';

export const conversations: Area = {
  name: 'conversations',
  migrations: [
    `CREATE TABLE conversations (
       channel_id TEXT PRIMARY KEY REFERENCES channels ON DELETE CASCADE,
       pair TEXT UNIQUE,
       owner_id TEXT,
       begun_by TEXT
     );
     CREATE TABLE recipients (
       channel_id TEXT NOT NULL REFERENCES channels ON DELETE CASCADE,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       state TEXT NOT NULL DEFAULT 'open',
       since TEXT NOT NULL,
       PRIMARY KEY (channel_id, user_id)
     );
     CREATE INDEX recipients_by_user ON recipients (user_id);`,
  ],
  routes: [
    route('GET /api/dms', ({ korva, user }) => conversationsOf(korva, user.id)),
    route('POST /api/dms', (call) => {
      const others = call.body.ids('user_ids', MAX_GROUP_DM - 1).filter((id) => id !== call.user.id);
      if (!others.length) throw invalid('Bir kişi seç.');
      return others.length === 1 ? openPair(call, others[0]!) : startGroup(call, others);
    }),
    route('PATCH /api/dms/:dm', ({ korva, user, params, body }) => {
      requireGroup(korva, params.dm, user.id);
      const name = body.textOrNull('name', {
        max: GROUP_NAME_MAX,
        message: 'Grup adı en fazla 100 karakter olabilir.',
      });
      korva.db.update('channels', params.dm, { name: cleanName(name ?? '') });
      return tellParticipants(korva, params.dm, user.id);
    }),
    route('PUT /api/dms/:dm/recipients/:user', addRecipient),
    route('DELETE /api/dms/:dm/recipients/:user', ({ korva, user, params }) => {
      const { owner_id } = requireGroup(korva, params.dm, user.id);
      if (owner_id !== user.id) throw forbidden('Yalnızca grubun sahibi birini çıkarabilir.');
      leaveGroup(korva, params.dm, params.user);
      return params.user === user.id ? null : conversationFor(korva, params.dm, user.id);
    }),
    route('DELETE /api/dms/:dm', ({ korva, user, params }) => {
      const { kind, state } = requireParticipant(korva, params.dm, user.id);
      if (kind === 'group') return leaveGroup(korva, params.dm, user.id);
      // A request that is only closed comes back as a request.
      setState(korva, params.dm, user.id, state === 'request' ? 'new' : 'closed');
      korva.hub.send([user.id], 'dm_delete', { id: params.dm });
    }),
    route('POST /api/dms/:dm/open', ({ korva, user, params }) => reopen(korva, params.dm, user.id)),
    route('POST /api/dms/:dm/accept', ({ korva, user, params }) => {
      requireRequest(korva, params.dm, user.id);
      setState(korva, params.dm, user.id, 'open');
      korva.hub.send([user.id], 'dm_update', conversationFor(korva, params.dm, user.id));
      return conversationFor(korva, params.dm, user.id);
    }),
    route('POST /api/dms/:dm/ignore', ({ korva, user, params }) => {
      requireRequest(korva, params.dm, user.id);
      setState(korva, params.dm, user.id, 'ignored');
      korva.hub.send([user.id], 'dm_delete', { id: params.dm });
    }),
  ],
  ready(korva, user) {
    const dms = conversationsOf(korva, user.id);
    const others = new Set(dms.flatMap(({ recipients }) => recipients.map(({ id }) => id)));
    const people = [...others].map((user_id) => ({ user_id, ...seenPresence(korva, user_id) }));
    return { dms, people: people.filter(({ online }) => online) };
  },
};

/** Finds the conversation of two people, or makes it; the other one learns of it with the first message. */
function openPair({ korva, user }: Call, otherId: Id): DmChannel {
  const pair = pairOf(user.id, getUser(korva.db, otherId).id);
  const known = korva.db.get<{ id: Id }>('SELECT channel_id AS id FROM conversations WHERE pair = ?', pair);
  if (known) return reopen(korva, known.id, user.id);
  requireWelcome(korva, user.id, otherId);
  const id = newId();
  korva.db.insert('channels', { id, kind: 'dm' });
  korva.db.insert('conversations', { channel_id: id, pair });
  addParticipant(korva, id, user.id);
  addParticipant(korva, id, otherId, 'new');
  return reopen(korva, id, user.id);
}

function startGroup({ korva, user }: Call, others: readonly Id[]): DmChannel {
  // Nobody is asked whether they want to be in one.
  korva.limits.take(`groups ${user.id}`, 30, 3600);
  for (const otherId of others) requireWelcome(korva, user.id, getUser(korva.db, otherId).id);
  const id = newId();
  korva.db.insert('channels', { id, kind: 'group' });
  korva.db.insert('conversations', { channel_id: id, owner_id: user.id });
  for (const userId of [user.id, ...others]) addParticipant(korva, id, userId);
  korva.hub.send([user.id, ...others], 'dm_create', (userId) => conversationFor(korva, id, userId));
  return conversationFor(korva, id, user.id);
}

function addRecipient({ korva, user, params }: Call<'PUT /api/dms/:dm/recipients/:user'>): DmChannel {
  const { dm: id, user: otherId } = params;
  requireGroup(korva, id, user.id);
  const present = participantsOf(korva, id);
  if (present.includes(otherId)) return conversationFor(korva, id, user.id);
  if (!areFriends(korva, user.id, otherId)) throw forbidden('Gruba yalnızca arkadaşlarını ekleyebilirsin.');
  if (present.length >= MAX_GROUP_DM) throw conflict('Bir grupta en çok 10 kişi olabilir.');
  addParticipant(korva, id, otherId);
  korva.hub.send([otherId], 'dm_create', conversationFor(korva, id, otherId));
  sendVoiceStatesOf(korva, id, [otherId]);
  korva.hub.send(present, 'dm_update', (userId) => conversationFor(korva, id, userId));
  return conversationFor(korva, id, user.id);
}

function addParticipant(korva: Korva, id: Id, userId: Id, state: ConversationState = 'open'): void {
  korva.db.insert('recipients', { channel_id: id, user_id: userId, state, since: now() });
  // Who hasn't been written to yet doesn't know of the conversation, so nobody is told.
  setFirstPoints(korva, [userId], [id]);
}

/** Whoever has been in the group longest follows an owner who leaves; the last one to leave ends it. */
function leaveGroup(korva: Korva, id: Id, userId: Id): void {
  const { db, hub } = korva;
  if (!db.run('DELETE FROM recipients WHERE channel_id = ? AND user_id = ?', id, userId)) throw notFound();
  if (peopleInVoice(korva, id).includes(userId)) leaveVoice(korva, userId);
  hideVoiceStatesOf(korva, id, userId);
  hub.send([userId], 'dm_delete', { id });
  const [next] = participantsOf(korva, id);
  if (!next) return deleteChannels(korva, [id]);
  db.run('UPDATE conversations SET owner_id = ? WHERE channel_id = ? AND owner_id = ?', next, id, userId);
  tellParticipants(korva, id, next);
}

/** Shows a conversation again to the one who asks for it. An ignored request is still one. */
function reopen(korva: Korva, id: Id, userId: Id): DmChannel {
  const { state } = requireParticipant(korva, id, userId);
  if (state === 'ignored') setState(korva, id, userId, 'request');
  else if (state !== 'request') setState(korva, id, userId, 'open');
  const conversation = conversationFor(korva, id, userId);
  korva.hub.send([userId], 'dm_create', conversation);
  sendVoiceStatesOf(korva, id, [userId]);
  return conversation;
}

function tellParticipants(korva: Korva, id: Id, userId: Id): DmChannel {
  korva.hub.send(participantsOf(korva, id), 'dm_update', (one) => conversationFor(korva, id, one));
  return conversationFor(korva, id, userId);
}

interface Participant {
  kind: DmChannel['kind'];
  state: ConversationState;
  owner_id: Id | null;
}

function requireParticipant({ db }: Korva, id: Id, userId: Id): Participant {
  const row = db.get<Participant>(
    `SELECT kind, state, owner_id FROM recipients JOIN conversations USING (channel_id)
     JOIN channels ON channels.id = channel_id WHERE channel_id = ? AND user_id = ?`,
    id,
    userId,
  );
  if (!row) throw notFound();
  return row;
}

function requireGroup(korva: Korva, id: Id, userId: Id): Participant {
  const participant = requireParticipant(korva, id, userId);
  if (participant.kind !== 'group') throw invalid('Bu yalnızca gruplarda yapılabilir.');
  return participant;
}

function requireRequest(korva: Korva, id: Id, userId: Id): void {
  if (requireParticipant(korva, id, userId).state !== 'request') throw notFound('Böyle bir istek yok.');
}
