import type { Id } from '../../../domain/records.ts';

/** One tile among the conversations that wait. */
export interface DmTileSlot {
  id: Id;
  /** It was read, and is on its way out. */
  leaving: boolean;
  /** It appears without the animation of a new tile. */
  static: boolean;
}

/** The tiles for a new list of conversations: a tile that goes keeps its place among the others until it's gone. */
export function diffDmSlots(
  slots: readonly DmTileSlot[],
  ids: readonly Id[],
  isStatic: boolean,
): DmTileSlot[] {
  const kept = slots.filter((slot) => !slot.leaving && ids.includes(slot.id));
  const order = ids.filter((id) => kept.some((slot) => slot.id === id));
  const next = ids.map((id): DmTileSlot => {
    const place = kept.findIndex((slot) => slot.id === id);
    const slot = kept[place];
    if (!slot) return { id, leaving: false, static: isStatic };
    // What changes its place slides there; it must not come in anew.
    return place === order.indexOf(id) ? slot : { ...slot, static: true };
  });

  slots.forEach((slot, place) => {
    if (ids.includes(slot.id)) return;
    const neighbour = slots.slice(0, place).findLast(({ id }) => next.some((other) => other.id === id));
    const at = neighbour ? next.findIndex(({ id }) => id === neighbour.id) + 1 : 0;
    next.splice(at, 0, slot.leaving ? slot : { id: slot.id, leaving: true, static: false });
  });
  return next;
}
