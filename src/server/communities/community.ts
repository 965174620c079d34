/** The community that a fresh server starts with, so that nobody finds an empty window. */
import type { User } from '../../domain/records.ts';
import type { Korva } from '../core/korva.ts';
import { createServer, joinServer } from './joining.ts';
import { namesFor } from './templates.ts';

const NAME = 'Bizim Mekân';

/**
 * The first account finds the community made for it. The later ones of the house join it, as long as it's there; others
 * need an invite.
 */
export function joinReadyMadeCommunity(korva: Korva, user: User, isFromHouse: boolean): void {
  const { db } = korva;
  const made = db.get<{ value: string }>("SELECT value FROM facts WHERE name = 'community'");
  if (!made) {
    const server = createServer(korva, user, namesFor(korva, user.id)(NAME), 'friends');
    db.insert('facts', { name: 'community', value: server.id });
  } else if (isFromHouse && db.get('SELECT 1 FROM servers WHERE id = ? AND deleted = 0', made.value)) {
    joinServer(korva, made.value, user);
  }
}
