/** Where everything lies on the table. */
import type { Card } from '../../../../domain/games/cards.ts';

export type Spot = 'top' | 'left' | 'right' | 'bottom';

/** The places of so many opponents, in seat order after me. */
export const pistiOpponentSpots = (count: number): readonly Spot[] =>
  count === 1 ? ['top'] : count === 2 ? ['left', 'right'] : ['left', 'top', 'right'];

/** How a card lies on the pile, in degrees: it depends on the card and its place only. */
export function pileJitter(code: Card, index: number): number {
  const [rank, suit] = [code.charCodeAt(0), code.charCodeAt(1)];
  return (((rank * 7 + suit * 3 + index * 5) % 11) - 5) * 1.6;
}

/** From one open card to the next, in pixels: many lie closer together. */
export const pileSpacing = (width: number, count: number): number =>
  Math.min(0.32 * width, (0.9 * width) / Math.max(1, count - 1));
