/*
 * Lets the cards of a cleared table fly to the tray, although by then they are gone from the
 * state. The hook therefore notes the position of each dealt card after every render and, when the
 * count drops to zero, turns the last notes into a flight. DiscardFlightLayer draws face-down
 * copies at those positions, animates them and reports the end, which empties the flight again.
 */
import { type RefObject, useCallback, useLayoutEffect, useRef, useState } from 'react';
import type { BlackjackState } from '../../../../domain/games/blackjack.ts';
import { CARRY_EASING, offsetBetween, prefersReducedMotion, zoomOf } from '../../kit/index.ts';
import { PlayingCard } from '../../kit/playing-cards/index.ts';
import { cardCount } from './hands.ts';

/**
 * Positions are relative to the layer and free of its zoom; width is the card's own, as written in
 * its data attribute.
 */
interface Place {
  x: number;
  y: number;
  width: number;
}

export interface Flight {
  id: number;
  places: Place[];
}

/** When the table is cleared: where its cards lay, to fly from there to the tray. */
export function useTableClearFlight(
  state: BlackjackState,
  layer: RefObject<HTMLElement | null>,
): { flight: Flight | null; endFlight(): void } {
  const [flight, setFlight] = useState<Flight | null>(null);
  const places = useRef<Place[]>([]);
  const count = cardCount(state);
  // After every change: cards move while others come.
  useLayoutEffect(() => {
    const felt = layer.current;
    // An empty table must not overwrite the notes, because the next effect still needs them. It
    // also depends on being declared after this one, as effects run in that order.
    if (!count || !felt) return;
    const { x: left, y: top } = felt.getBoundingClientRect();
    // Measured boxes include the zoom while style values don't, so distances are divided by it:
    // 120 measured pixels at a zoom of 1.5 become 80.
    const zoom = zoomOf(felt);
    places.current = [...felt.parentElement!.querySelectorAll<HTMLElement>('[data-dealt]')].map((card) => {
      const { x, y } = card.getBoundingClientRect();
      return { x: (x - left) / zoom, y: (y - top) / zoom, width: Number(card.dataset.dealt) };
    });
  });
  useLayoutEffect(() => {
    const gone = places.current;
    // Continues only when the table has just become empty and cards had been noted, so a table
    // that is empty from the start sets nothing off.
    if (count || !gone.length) return;
    // Taken away at once, so the same cards can't fly twice.
    places.current = [];
    if (!prefersReducedMotion()) setFlight((last) => ({ id: (last?.id ?? 0) + 1, places: gone }));
  }, [count]);
  // Empties the places but keeps the id, so the next flight counts on and gets a new key. The
  // callback must stay the same function: the layer's effect depends on it and would otherwise
  // cancel and restart its animations on a render.
  const endFlight = useCallback(() => setFlight((last) => last && { ...last, places: [] }), []);
  return { flight, endFlight };
}

interface DiscardFlightLayerProps extends Flight {
  tray: RefObject<HTMLElement | null>;
  onEnd(): void;
}

/** The cards that were just cleared, on their way to the tray. */
export function DiscardFlightLayer({ places, tray, onEnd }: DiscardFlightLayerProps) {
  const ref = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const cards = [...ref.current!.children];
    // With nothing to animate no finish would ever be reported, so the end is called directly.
    if (!tray.current || !cards.length) return onEnd();
    const flights = cards.map((card, place) => {
      const { x, y } = offsetBetween(tray.current!, card);
      return card.animate(
        [
          { transform: 'none', opacity: 1 },
          { transform: `translate(${x}px, ${y}px) rotate(90deg) scale(0.5)`, opacity: 0.9 },
        ],
        { duration: 420, delay: 35 * place, easing: CARRY_EASING, fill: 'forwards' },
      );
    });
    // The last card has the longest delay and all last equally long, so its finish is the end of
    // the whole flight.
    flights.at(-1)!.onfinish = onEnd;
    // If a new flight replaces this one early, cancelling keeps the old finish from ending the new
    // flight.
    return () => flights.forEach((flight) => flight.cancel());
  }, [tray, onEnd]);
  return (
    <div ref={ref} aria-hidden>
      {places.map(({ x, y, width }, place) => (
        <span key={place} style={{ left: x, top: y }}>
          <PlayingCard code="?" width={width} />
        </span>
      ))}
    </div>
  );
}
