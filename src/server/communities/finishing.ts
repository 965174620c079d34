/**
 * Making a channel or a category private takes several requests, and the first of them may hide it from the very person
 * who is about to let themselves in. For a moment they may go on with it.
 */
import type { Category, Channel, Id } from '../../domain/records.ts';
import { steadyClock } from '../core/steady-clock.ts';
import { forbidden } from '../core/errors.ts';
import { inMemory } from '../core/in-memory.ts';
import type { Korva } from '../core/korva.ts';

type Place = Pick<Channel | Category, 'id' | 'server_id'>;

const FINISHING_MS = 60_000;

/** By place and person: until when. */
const finishing = inMemory(() => new Map<string, number>());

/** Whether somebody may change whom a place lets in: they are in themselves, or about to be. */
export const isLetIn = (korva: Korva, place: Place, userId: Id): boolean =>
  korva.rights.letsIn(place.server_id, place.id, userId) || isFinishing(korva, place, userId);

/** A new channel of a private category belongs to those whom that lets in: nobody hides one from themselves. */
export function requireLetIn(korva: Korva, category: Place, userId: Id): void {
  if (!isLetIn(korva, category, userId)) {
    throw forbidden('Bu kategoriye erişimin yok: kanalı sen de göremezdin.');
  }
}

/** More people see a category than it lets in: one of its channels may do so too. */
export const seesCategory = (korva: Korva, category: Place, userId: Id): boolean =>
  korva.rights.canViewCategory(category.server_id, category.id, userId) ||
  isFinishing(korva, category, userId);

function isFinishing(korva: Korva, { id }: Place, userId: Id): boolean {
  const unfinished = finishing(korva);
  for (const [key, until] of unfinished) if (until < steadyClock.now()) unfinished.delete(key);
  return unfinished.has(`${id} ${userId}`);
}

/** Changes who may do what in these places. Nobody else goes on there with what they had begun. */
export function changeAccess(korva: Korva, userId: Id, places: readonly Place[], change: () => void): void {
  const isIn = ({ id, server_id }: Place) => korva.rights.letsIn(server_id, id, userId);
  const wasIn = new Set(places.filter(isIn));
  change();
  const unfinished = finishing(korva);
  for (const place of places) {
    const own = `${place.id} ${userId}`;
    const until = wasIn.has(place) ? steadyClock.now() + FINISHING_MS : unfinished.get(own);
    for (const key of unfinished.keys()) if (key.startsWith(place.id)) unfinished.delete(key);
    if (until && !isIn(place)) unfinished.set(own, until);
  }
}
