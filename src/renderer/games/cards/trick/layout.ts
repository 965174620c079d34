/** Where everything lies on the table, seen from my seat; spectators look from the first one. */
import type { CSSProperties } from 'react';

const TRICK_SEATS = 4;

/** 0 is the bottom of the table, 1 the right side, 2 the top, 3 the left. */
export const relativeSeat = (seat: number, base: number): number => (seat - base + TRICK_SEATS) % TRICK_SEATS;

export const SEAT_PLATE_POSITIONS = ['bottom', 'right', 'top', 'left'] as const;

interface Slot {
  /** From the middle of the trick to the card's, in card widths. */
  x: number;
  y: number;
  /** Always the same object: the card isn't drawn again for it. */
  tilt: CSSProperties;
}

export const TRICK_SLOTS: readonly Slot[] = [
  { x: 0, y: 0.5, tilt: { rotate: '-3deg' } },
  { x: 0.8, y: -0.05, tilt: { rotate: '7deg' } },
  { x: 0, y: -0.58, tilt: { rotate: '2deg' } },
  { x: -0.8, y: -0.05, tilt: { rotate: '-8deg' } },
];

/** The card's corner, from the middle of the trick. */
export function trickSlotOffset(rel: number, width: number): { left: number; top: number } {
  const { x, y } = TRICK_SLOTS[rel]!;
  return { left: x * width - width / 2, top: y * width - 0.7 * width };
}

/** From one card of so many to the next: as far as the room allows. */
export function fanStep(count: number, cardWidth: number, width: number): number {
  const room = Math.max(cardWidth, width - 16);
  return count > 1 ? Math.min(0.62 * cardWidth, (room - cardWidth) / (count - 1)) : 0;
}

/** How a card of the fan is lowered, in pixels, and tilted, in degrees. */
export function fanPlace(index: number, count: number): { drop: number; tilt: number } {
  const fromMiddle = index - (count - 1) / 2;
  return { drop: 0.42 * fromMiddle ** 2, tilt: fromMiddle * Math.min(2.4, 28 / Math.max(count, 1)) };
}
