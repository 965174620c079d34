/** What stands between two people, asked by everything that one may do to the other. */
import type { Id } from '../../domain/records.ts';
import type { Korva } from '../core/korva.ts';

export const areFriends = ({ db }: Korva, userId: Id, otherId: Id): boolean =>
  db.get(
    "SELECT 1 FROM friendships WHERE user_id = ? AND friend_id = ? AND status = 'friend'",
    userId,
    otherId,
  ) !== undefined;

export const hasBlocked = ({ db }: Korva, userId: Id, otherId: Id): boolean =>
  db.get('SELECT 1 FROM blocks WHERE user_id = ? AND blocked_id = ?', userId, otherId) !== undefined;

/** True when either has blocked the other. */
export const areApart = (korva: Korva, userId: Id, otherId: Id): boolean =>
  hasBlocked(korva, userId, otherId) || hasBlocked(korva, otherId, userId);

export const shareServer = ({ db }: Korva, userId: Id, otherId: Id): boolean =>
  db.get(
    `SELECT 1 FROM members AS own JOIN members AS other USING (server_id)
     JOIN servers ON servers.id = server_id WHERE own.user_id = ? AND other.user_id = ? AND deleted = 0`,
    userId,
    otherId,
  ) !== undefined;
