/** Who may write where, and how often. */
import { looksAfter, PERMISSIONS } from '../../domain/permissions.ts';
import type { ChannelKind, Id, User } from '../../domain/records.ts';
import { getUser } from '../accounts/people.ts';
import { ownPresence } from '../accounts/presence.ts';
import type { Area } from '../area.ts';
import { requireAcceptedRules } from '../communities/rules.ts';
import { requireWelcomeIn } from '../conversations/welcome.ts';
import { steadyClock } from '../core/steady-clock.ts';
import { forbidden, invalid, notFound, rateLimited } from '../core/errors.ts';
import { inSeconds, now } from '../core/times.ts';
import { inMemory } from '../core/in-memory.ts';
import { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';

/** Pages count the slow mode from the click, the server from the arrival. */
const SLOW_MODE_GRACE = 2;

export const writing: Area = {
  name: 'writing',
  frames: {
    typing(korva, { userId }, data) {
      const channel_id = new Fields(data).id('channel_id');
      requireWriting(korva, channel_id, getUser(korva.db, userId), { paced: false });
      if (ownPresence(korva, userId).status === 'invisible') return;
      const others = korva.rights.viewers(channel_id).filter((id) => id !== userId);
      korva.hub.send(others, 'typing_start', { channel_id, user_id: userId });
    },
  },
};

interface Place {
  id: Id;
  server_id: Id | null;
  parent_id: Id | null;
  kind: ChannelKind | 'dm' | 'group';
  slowmode: number;
}

/** Refuses, with a sentence, who may not write here now. With `paced` false the slow mode doesn't count. */
export function requireWriting(korva: Korva, channelId: Id, user: User, { paced = true } = {}): void {
  const { db, rights } = korva;
  const place = db.get<Place>(
    // A forum's slow mode holds in its posts.
    `SELECT id, server_id, parent_id, kind, coalesce(
       (SELECT slowmode FROM channels AS forum WHERE forum.id = channels.parent_id), slowmode) AS slowmode
     FROM channels WHERE id = ?`,
    channelId,
  );
  if (!place) throw notFound('Kanal bulunamadı.');
  const held = rights.requireInChannel(channelId, user.id);
  if (place.server_id === null) return requireWelcomeIn(korva, channelId, user.id);

  requireNotTimedOut(korva, place.server_id, user.id);
  if (!(held & PERMISSIONS.SEND_MESSAGES)) throw forbidden('Bu kanala yazma iznin yok.');
  if (place.kind === 'forum') throw invalid('Foruma yazmak için bir gönderi aç.');
  if (held & PERMISSIONS.MANAGE_MESSAGES) return;
  if (place.kind === 'announcement') throw forbidden('Bu duyuru kanalına yazma iznin yok.');
  if (place.kind === 'forum_post') requireOpenPost(korva, channelId);
  if (looksAfter(held)) return;
  requireAcceptedRules(korva, place.server_id, user);
  if (paced) requirePause(korva, place, user.id);
}

function requireOpenPost({ db }: Korva, postId: Id): void {
  const post = db.get<{ locked: number; closed: number }>(
    'SELECT locked, closed FROM forum_posts WHERE id = ?',
    postId,
  );
  if (post?.locked) throw forbidden('Bu gönderi kilitli.');
  if (post?.closed) throw forbidden('Bu gönderi kapatıldı.');
}

/**
 * Refuses who may only read here: timed-out members of a server and, in conversations, those whom the other one wants
 * to hear nothing from. For everything that changes what the others see.
 */
export function requireTakingPart(
  korva: Korva,
  { channel_id, server_id }: { channel_id: Id; server_id: Id | null },
  userId: Id,
): void {
  if (server_id) requireNotTimedOut(korva, server_id, userId);
  else requireWelcomeIn(korva, channel_id, userId);
}

/** A timed-out member reads, and nothing more: no writing, reacting or voting. */
export function requireNotTimedOut({ rights }: Korva, serverId: Id, userId: Id): void {
  if (rights.inServer(serverId, userId).timedOut) {
    throw forbidden('Zaman aşımındasın. Süre dolunca yeniden katılabilirsin.');
  }
}

/** When people last wrote in a channel with slow mode: deleting a message doesn't make room for the next one. */
const writtenAt = inMemory(() => new Map<string, number>());

export function requirePause(
  korva: Korva,
  { id, slowmode }: Pick<Place, 'id' | 'slowmode'>,
  userId: Id,
): void {
  if (!slowmode) return;
  const pause = slowmode - SLOW_MODE_GRACE;
  const key = `${id} ${userId}`;
  const recent =
    steadyClock.now() - (writtenAt(korva).get(key) ?? -Infinity) < pause * 1000 ||
    korva.db.get(
      // After a clock was set back, what was written before is of a later time.
      `SELECT 1 FROM messages WHERE author_id = ? AND created_at BETWEEN ? AND ? AND channel_id = ?
         AND kind = 'default'`,
      userId,
      inSeconds(-pause),
      now(),
      id,
    );
  if (recent) throw rateLimited('Yavaş mod açık. Biraz sonra tekrar yaz.');
  // Only what is really sent counts.
  korva.db.afterCommit(() => writtenAt(korva).set(key, steadyClock.now()));
}
