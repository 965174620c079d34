/** Where the tiles lie on my rack: two rows of fifteen slots. */
import type { OkeyStateBase } from '../../../../domain/games/okey-normal.ts';
import { RACK_COLUMNS, RACK_SLOTS, type RackLayout, type Tile } from '../../../../domain/games/okey-tiles.ts';

/** Groups with a gap between them, then single tiles, colour by colour if there is room. */
export function layoutRack(groups: readonly Tile[][], singles: readonly Tile[]): RackLayout {
  const layout = new Map<number, number>();
  const inOrder = () => sequentialLayout([...groups.flat(), ...singles]);
  let next = 0;
  for (const group of groups) {
    const rowEnd = Math.floor(next / RACK_COLUMNS + 1) * RACK_COLUMNS;
    const isTooLong = next + group.length > rowEnd && group.length <= RACK_COLUMNS;
    if (next % RACK_COLUMNS && isTooLong) next = rowEnd;
    if (next + group.length > RACK_SLOTS) return inOrder();
    for (const tile of group) layout.set(tile.i, next++);
    if (next % RACK_COLUMNS) next++;
  }
  if (next + singles.length > RACK_SLOTS) return inOrder();

  const isNewColour = (place: number) =>
    place > 0 && colourOf(singles[place]!) !== colourOf(singles[place - 1]!);
  const changes = singles.filter((_, place) => isNewColour(place)).length;
  const hasGaps = next + singles.length + changes <= RACK_SLOTS;
  for (const [place, tile] of singles.entries()) {
    if (hasGaps && isNewColour(place) && next % RACK_COLUMNS) next++;
    layout.set(tile.i, next++);
  }
  return layout;
}

const colourOf = (tile: Tile): number => (tile.j ? 4 : tile.c);

export const sequentialLayout = (tiles: readonly Tile[]): RackLayout =>
  new Map(tiles.map((tile, slot) => [tile.i, slot]));

/** The layout for the hand as it is now: new tiles lie right of the last one. */
export function reconcileRackLayout(layout: RackLayout, hand: readonly Tile[]): RackLayout {
  const inHand = new Set(hand.map(({ i }) => i));
  const taken = new Set<number>();
  const fitted = new Map<number, number>();
  const lay = (id: number, slot: number) => {
    taken.add(slot);
    fitted.set(id, slot);
  };
  for (const [id, slot] of [...layout].toSorted(([a], [b]) => a - b)) {
    if (inHand.has(id) && slot < RACK_SLOTS && !taken.has(slot)) lay(id, slot);
  }
  const slots = Array.from({ length: RACK_SLOTS }, (_, slot) => slot);
  for (const { i } of hand) {
    if (fitted.has(i)) continue;
    const last = Math.max(-1, ...taken);
    const free = slots.find((slot) => slot > last) ?? slots.find((slot) => !taken.has(slot));
    if (free === undefined) break;
    lay(i, free);
  }
  return fitted;
}

/** Others make room within the row; in a full row the two tiles change places. */
export function moveTileToSlot(layout: RackLayout, id: number, target: number): RackLayout {
  const from = layout.get(id);
  if (from === undefined || from === target) return layout;
  const moved = new Map(layout);
  moved.delete(id);
  const idAt = new Map([...moved].map(([other, slot]) => [slot, other]));
  const rowStart = target - (target % RACK_COLUMNS);
  const row = Array.from({ length: RACK_COLUMNS }, (_, column) => rowStart + column);
  const free = row.filter((slot) => !idAt.has(slot));
  const gap = free.find((slot) => slot >= target) ?? free.at(-1);
  if (gap === undefined) moved.set(idAt.get(target)!, from);
  else {
    const step = gap > target ? 1 : -1;
    for (let slot = gap; slot !== target; slot -= step) moved.set(idAt.get(slot - step)!, slot);
  }
  moved.set(id, target);
  return moved;
}

/** The arrangements of this page's life, by channel and deal; one for each channel. */
export type RackLayouts = Map<string, RackLayout>;

export const classicRackLayouts: RackLayouts = new Map();
export const okey101RackLayouts: RackLayouts = new Map();

/** Every game has a first hand: its indicator tells one deal from another. */
export const rackKey = (channelId: string, { hand_no, indicator }: OkeyStateBase): string =>
  `${channelId}:${hand_no}:${indicator?.i}`;

export function keepLayout(layouts: RackLayouts, key: string, layout: RackLayout): void {
  const channel = key.slice(0, key.indexOf(':') + 1);
  for (const other of layouts.keys()) if (other.startsWith(channel)) layouts.delete(other);
  layouts.set(key, layout);
}
