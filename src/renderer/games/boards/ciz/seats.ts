/** Who sits at the table, and how they stand. */
import { type CizSeat, type CizState, CIZ_CHOOSE_MS } from '../../../../domain/games/ciz.ts';

/** The whole time of a phase in milliseconds, for rings; nothing where no ring runs. */
export function limitOf({ phase, draw_secs }: Pick<CizState, 'phase' | 'draw_secs'>): number | undefined {
  if (phase === 'choosing') return CIZ_CHOOSE_MS;
  return phase === 'drawing' ? draw_secs * 1000 : undefined;
}

export interface PlacedSeat extends CizSeat {
  place: number;
}

export const takenSeats = ({ seats }: Pick<CizState, 'seats'>): PlacedSeat[] =>
  seats.flatMap((seat, place) => (seat ? { ...seat, place } : []));

/** Highest first; who has the same stands in the order of the seats. */
export const rankedBy = (state: Pick<CizState, 'seats'>, points: 'score' | 'turn_points'): PlacedSeat[] =>
  takenSeats(state).toSorted((a, b) => b[points] - a[points]);
