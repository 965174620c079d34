/*
 * Measures where bets, pot and seats are drawn, and moves copies of chips between them. After a
 * state change the layout effect compares the new state with the bets recorded on its last run and
 * queues flights; each becomes a span that animates itself and is dropped from the list by id when
 * it finishes. The selectors rely on the data-bet, data-pot and data-seat markup inside the table
 * element.
 */
import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import type { PokerState } from '../../../../domain/games/poker.ts';
import { CARRY_EASING, CasinoChip, chipsFor, prefersReducedMotion, zoomOf } from '../../kit/index.ts';
import type { Point } from './layout.ts';

interface Flight {
  id: number;
  /** In pixels from the table's corner, and how far to go. */
  from: Point;
  by: Point;
  amount: number;
  delay: number;
}

interface Drawn {
  state: PokerState;
  /** The bets that lay on the table, by seat. */
  bets: Map<number, Point & { amount: number }>;
}

/**
 * Delay in milliseconds. A flight lasts 460, so the pot's chips leave 20 ms after the last bets
 * have landed in it.
 */
const TO_WINNERS = 480;

/** Bets slide into the pot when a round is over, and from there to the winners. */
export function usePotChipFlights(state: PokerState, table: RefObject<HTMLElement | null>) {
  const drawn = useRef<Drawn>(undefined);
  const count = useRef(0);
  const [flights, setFlights] = useState<Flight[]>([]);

  useLayoutEffect(() => {
    const before = drawn.current;
    const corner = table.current!.getBoundingClientRect();
    const zoom = zoomOf(table.current!);
    // Screen coordinates become pixels from the table's corner; dividing by the zoom is needed
    // because the span's left and top are scaled again when drawn.
    const centreOf = (selector: string): Point | undefined => {
      const box = table.current!.querySelector(selector)?.getBoundingClientRect();
      if (!box) return undefined;
      return {
        x: (box.x + box.width / 2 - corner.x) / zoom,
        y: (box.y + box.height / 2 - corner.y) / zoom,
      };
    };
    const bets: Drawn['bets'] = new Map();
    for (const [place, seat] of state.seats.entries()) {
      const centre = seat?.bet ? centreOf(`[data-bet="${place}"] > .chip-stack`) : undefined;
      if (centre) bets.set(place, { ...centre, amount: seat!.bet });
    }
    // Stored before the early return, so the next change has a basis even if nothing flies now.
    // Bets must be remembered because a cleared bet's marker has already left the DOM when this
    // effect runs.
    drawn.current = { state, bets };

    const pot = centreOf('[data-pot]');
    if (!before || before.state === state || !pot || prefersReducedMotion()) return;
    const fly = (from: Point, to: Point, amount: number, delay = 0) => {
      const by = { x: to.x - from.x, y: to.y - from.y };
      setFlights((flying) => [...flying, { id: count.current++, from, by, amount, delay }]);
    };
    // A new hand clears bets too, but those don't belong to the pot now shown, so nothing flies.
    if (before.state.hand_no === state.hand_no) {
      for (const [place, bet] of before.bets) if (!state.seats[place]?.bet) fly(bet, pot, bet.amount);
    }
    if (state.phase === 'showdown' && before.state.phase !== 'showdown') {
      for (const { winners, amount } of state.results) {
        for (const winner of winners) {
          const plate = centreOf(`[data-seat="${winner}"] > .seat`);
          if (plate) fly(pot, plate, amount / winners.length, TO_WINNERS);
        }
      }
    }
  }, [state, table]);

  const end = (id: number) => setFlights((flying) => flying.filter((flight) => flight.id !== id));
  return flights.map((flight) => <ChipFlight key={flight.id} flight={flight} onDone={end} />);
}

function ChipFlight({ flight, onDone }: { flight: Flight; onDone(id: number): void }) {
  const ref = useRef<HTMLSpanElement>(null);
  // The first callback stays valid, since it filters through a functional update. Holding it here
  // keeps a new function on a later render from restarting the animation.
  const done = useRef(onDone);
  const { id, from, by, amount, delay } = flight;
  useLayoutEffect(() => {
    const flying = ref.current!.animate(
      [
        { transform: 'none', opacity: 1 },
        { transform: 'none', opacity: 1, offset: 0.05 },
        { transform: `translate(${by.x}px, ${by.y}px)`, opacity: 0.9 },
      ],
      { duration: 460, delay, easing: CARRY_EASING, fill: 'both' },
    );
    flying.onfinish = () => done.current(id);
    return () => flying.cancel();
  }, [id, by, delay]);
  return (
    <span ref={ref} className="flight" style={{ left: from.x, top: from.y }}>
      <FlightChips amount={amount} size={20} />
    </span>
  );
}

const MOST_CHIPS = 4;
const RISE = 3;

/** A few chips for an amount, in a low pile that doesn't move by itself. */
export function FlightChips({ amount, size }: { amount: number; size: number }) {
  // Split pots can give fractions, hence the rounding. Three chips of size 20 make a pile 26 high.
  const chips = chipsFor(Math.round(amount)).slice(0, MOST_CHIPS).toReversed();
  if (!chips.length) chips.push(10);
  return (
    <span className="flight-chips" style={{ width: size, height: size + RISE * (chips.length - 1) }}>
      {chips.map((value, place) => (
        <CasinoChip key={place} value={value} size={size} style={{ bottom: RISE * place }} />
      ))}
    </span>
  );
}
