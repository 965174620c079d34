/** Reactions to messages. */
import type { ServerFrames } from '../../domain/frames.ts';
import type { Id, Reaction, Reactor } from '../../domain/records.ts';
import { toUser, userColumns, type UserRow } from '../accounts/people.ts';
import { route, type Area, type Call } from '../area.ts';
import { conflict } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { requireUsableEmoji } from '../files/emojis.ts';
import { requireMessage } from './message-places.ts';
import { requireTakingPart } from './writing.ts';

/**
 * Stores who reacted to a message with which emoji, one row for each person and emoji, and counts
 * the rows whenever a number is needed. Adding and removing both look the message up first, change
 * a row, and tell the channel's viewers only if something really changed. The rising row number
 * gives the order for the list of people and for the emoji on a message.
 */
const MOST_KINDS = 20;
const MOST_REACTORS = 100;

export const reactions: Area = {
  name: 'reactions',
  migrations: [
    `CREATE TABLE reactions (
       number INTEGER PRIMARY KEY,
       message_id TEXT NOT NULL REFERENCES messages ON DELETE CASCADE,
       emoji TEXT NOT NULL,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       UNIQUE (message_id, emoji, user_id)
     );`,
  ],
  routes: [
    route('PUT /api/messages/:message/reactions/:emoji', addReaction),
    route('DELETE /api/messages/:message/reactions/:emoji', ({ korva, user, params }) => {
      const { id, channel_id } = requireMessage(korva, params.message, user.id);
      const emoji = params.emoji;
      const removed = korva.db.run(
        'DELETE FROM reactions WHERE message_id = ? AND emoji = ? AND user_id = ?',
        id,
        emoji,
        user.id,
      );
      // Without a removed row the count is as before, so viewers hear nothing.
      if (!removed) return;
      tellViewers(korva, 'reaction_remove', { channel_id, message_id: id, emoji, user_id: user.id });
    }),
    route('GET /api/messages/:message/reactions/:emoji', ({ korva, user, params, query }): Reactor[] => {
      const { id, server_id } = requireMessage(korva, params.message, user.id);
      // The left join keeps people who have no member row in this server; their nick is null.
      return korva.db
        .all<UserRow & { nick: string | null }>(
          `SELECT ${userColumns()}, nick FROM reactions JOIN users ON users.id = reactions.user_id
           LEFT JOIN members ON members.user_id = users.id AND server_id = ?
           WHERE message_id = ? AND emoji = ? ORDER BY number LIMIT ?`,
          server_id,
          id,
          params.emoji,
          query.count('limit', MOST_REACTORS, MOST_REACTORS),
        )
        .map((row) => ({ user: toUser(row), nick: row.nick }));
    }),
  ],
};

/**
 * Finds the spelling under which the emoji is already on the message, checks the emoji only if it
 * is new there, and then stores the reaction.
 */
function addReaction({ korva, user, params }: Call<'PUT /api/messages/:message/reactions/:emoji'>): void {
  const { db } = korva;
  const place = requireMessage(korva, params.message, user.id);
  requireTakingPart(korva, place, user.id);
  const { id, channel_id } = place;
  const kinds = db
    .all<{ emoji: string }>('SELECT DISTINCT emoji FROM reactions WHERE message_id = ?', id)
    .map((row) => row.emoji);
  // The same emoji may be written with or without the sign for colours.
  const bare = (text: string) => text.replaceAll('\ufe0f', '');
  const emoji = kinds.find((kind) => bare(kind) === bare(params.emoji)) ?? params.emoji;
  // Joining a reaction that is already there needs neither check. On a message with 20 kinds
  // people can still add to those 20, but a 21st is refused.
  if (!kinds.includes(emoji)) {
    requireUsableEmoji(korva, user.id, emoji);
    if (kinds.length >= MOST_KINDS) throw conflict('Bu mesajda daha fazla farklı tepki olamaz.');
  }
  // The unique key on message, emoji and person turns a repeated request into an ignored insert,
  // which adds no row and so sends nothing.
  const added = db.run(
    'INSERT OR IGNORE INTO reactions (message_id, emoji, user_id) VALUES (?, ?, ?)',
    id,
    emoji,
    user.id,
  );
  if (!added) return;
  tellViewers(korva, 'reaction_add', { channel_id, message_id: id, emoji, user_id: user.id });
}

/** With the new count: whoever is just loading the message can't know whether it has this reaction already. */
function tellViewers(
  { db, hub, rights }: Korva,
  type: 'reaction_add' | 'reaction_remove',
  change: ServerFrames['reaction_add'],
): void {
  // Counted after the change, so it includes the reaction just added and is 0 once the last one is
  // gone. A bare count gives one row even when nothing matches, hence no check for a missing row.
  const { count } = db.get<{ count: number }>(
    'SELECT count(*) AS count FROM reactions WHERE message_id = ? AND emoji = ?',
    change.message_id,
    change.emoji,
  )!;
  hub.send(rights.viewers(change.channel_id), type, { ...change, count });
}

/** In the order in which each emoji was first used. */
export const reactionsOf = ({ db }: Korva, messageId: Id, userId: Id | null): Reaction[] =>
  db
    .all<{ emoji: string; count: number; me: number }>(
      `SELECT emoji, count(*) AS count, max(user_id IS ?2) AS me FROM reactions WHERE message_id = ?1
       GROUP BY emoji ORDER BY min(number)`,
      messageId,
      userId,
    )
    .map((row) => ({ ...row, me: row.me === 1 }));
