/** Where a message stands, for operations that name only the message. */
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Bits, Id, Message } from '../../domain/records.ts';
import { forbidden, notFound } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';

interface MessagePlace {
  id: Id;
  channel_id: Id;
  server_id: Id | null;
  /** The forum, for a message in a forum post. */
  parent_id: Id | null;
  author_id: Id;
  kind: Message['kind'];
  created_at: string;
  /** What the asking person may do in the channel. */
  held: Bits;
}

/** Refuses with 404 a message that is gone or that this person can't see. */
export function requireMessage({ db, rights }: Korva, messageId: Id, userId: Id): MessagePlace {
  const row = db.get<Omit<MessagePlace, 'held'>>(
    `SELECT messages.id, channel_id, server_id, parent_id, author_id, messages.kind, created_at
     FROM messages JOIN channels ON channels.id = channel_id WHERE messages.id = ?`,
    messageId,
  );
  const held = row ? rights.inChannel(row.channel_id, userId) : 0;
  if (!row || !held) throw notFound('Mesaj bulunamadı.');
  return { ...row, held };
}

/** In a server this takes the right to manage messages; in a conversation everybody may. */
export function requireManaging({ server_id, held }: MessagePlace): void {
  if (server_id && !(held & PERMISSIONS.MANAGE_MESSAGES)) throw forbidden();
}
