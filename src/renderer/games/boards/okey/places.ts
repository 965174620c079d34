/** Who sits where around the table, and where views find things on it. */
import type { OkeyStateBase } from '../../../../domain/games/okey-normal.ts';
import { seatsInOrder } from '../../kit/index.ts';

export type Place = 'top' | 'right' | 'left' | 'bottom';

export interface PlacedSeat {
  index: number;
  place: Place;
  /** Where its thrown tiles lie. */
  corner: 'top-left' | 'top-right' | 'bottom-left' | 'bottom-right';
}

const PLACES: readonly (readonly Place[])[] = [[], ['top'], ['right', 'left'], ['right', 'top', 'left']];
const CORNERS = { top: 'top-left', right: 'top-right', left: 'bottom-left', bottom: 'bottom-right' } as const;

/** From my seat on, or from the first taken one. Whom I take from lies at the bottom left. */
export function placeSeats(state: Pick<OkeyStateBase, 'seats' | 'me'>): PlacedSeat[] {
  const taken = seatsInOrder(state);
  const places: readonly Place[] = ['bottom', ...PLACES[Math.max(0, taken.length - 1)]!];
  return taken.map((index, order) => {
    const place = places[order]!;
    return { index, place, corner: taken.length === 2 && place === 'top' ? 'bottom-left' : CORNERS[place] };
  });
}

export const seatElement = (table: Element | null, seat: number): Element | null =>
  table?.querySelector(`[data-seat="${seat}"]`) ?? null;
export const pileElement = (table: Element | null): Element | null =>
  table?.querySelector('[data-pile]') ?? null;

export interface Turn {
  isMine: boolean;
  /** I have to draw or take a tile. */
  mustDraw: boolean;
  /** I may throw one. */
  canPlay: boolean;
}

/** The last throw of a hand is still shown in the turn of who threw it. */
export function turnOf({ phase, turn, me, finish }: OkeyStateBase): Turn {
  const isMine = me.seat !== null && turn === me.seat && phase === 'playing' && !finish;
  const hasTile = Boolean(me.drawn || me.first_turn);
  return { isMine, mustDraw: isMine && !hasTile, canPlay: isMine && hasTile };
}
