/** Cards on their way from the deck to whoever draws them. */
import { useLayoutEffect, useRef, useState } from 'react';
import type { RenkState } from '../../../../domain/games/renk.ts';
import {
  markedOnTable,
  offsetBetween,
  prefersReducedMotion,
  seatOnTable,
  SNAP_EASING,
  useStateChange,
} from '../../kit/index.ts';
import { RenkCard } from './RenkCard.tsx';

interface Flight {
  id: string;
  seat: number;
  delay: number;
}

const MOST_FLIGHTS = 4;
const NEXT_FLIGHT = 70;

/**
 * A seat whose count grew from one state to the next has drawn. Six more cards give 4 flights,
 * which start after 0, 70, 140 and 210 ms.
 */
export function useDrawFlights(state: RenkState): { flights: Flight[]; endFlight(id: string): void } {
  const [flights, setFlights] = useState<Flight[]>([]);
  // Outlives renders, so that new ids differ from those still in the air.
  const count = useRef(0);
  useStateChange(state, ({ seats, me, round, phase }, before) => {
    // A new round deals fresh hands, which would look like everybody drawing.
    if (prefersReducedMotion() || round !== before.round || phase !== 'playing') return;
    const drawn = seats.flatMap((seat, index) => {
      const held = before.seats[index];
      // My own seat gets no flights. A played card makes this negative, and the clamp below turns
      // that into none.
      const more = seat && held && index !== me.seat ? seat.count - held.count : 0;
      return Array.from({ length: Math.min(MOST_FLIGHTS, Math.max(0, more)) }, (_, place) => ({
        id: `${count.current++}`,
        seat: index,
        delay: NEXT_FLIGHT * place,
      }));
    });
    if (drawn.length) setFlights((flying) => [...flying, ...drawn]);
  });
  return {
    flights,
    endFlight: (id) => setFlights((flying) => flying.filter((flight) => flight.id !== id)),
  };
}

interface DrawFlightProps extends Flight {
  onEnd(): void;
}

export function DrawFlight({ seat, delay, onEnd }: DrawFlightProps) {
  const ref = useRef<HTMLSpanElement>(null);
  // Keeps the first onEnd: the table passes a new function on each render, and as a dependency it
  // would restart the flight.
  const end = useRef(onEnd);
  useLayoutEffect(() => {
    const card = ref.current!;
    const [from, to] = [markedOnTable(card, 'deck'), seatOnTable(card, seat)];
    // Without a deck or seat to measure, the flight ends at once, or it would stay in the list.
    if (!from || !to) return end.current();
    const [start, target] = [offsetBetween(from, card), offsetBetween(to, card)];
    const flight = card.animate(
      [
        { transform: `translate(${start.x}px, ${start.y}px)`, opacity: 1 },
        {
          transform: `translate(${target.x}px, ${target.y}px) rotate(-14deg) scale(0.55)`,
          opacity: 0.2,
        },
      ],
      { duration: 380, delay, easing: SNAP_EASING, fill: 'both' },
    );
    flight.onfinish = () => end.current();
    return () => flight.cancel();
  }, [seat, delay]);
  return (
    <span ref={ref}>
      <RenkCard code="?" width={34} />
    </span>
  );
}
