/*
 * Draws the deck and the pile of a pişti table and animates the cards that come and go. A new top
 * card flies in from the seat that played it or from the deck. When a play captures the pile,
 * `usePileCapture` keeps the cards that the new state no longer has, and `CaptureSweep` carries
 * them to the taker and then reports its end so that they are dropped. Both flights measure the
 * DOM in layout effects and are skipped under reduced motion.
 */
import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import type { Card } from '../../../../domain/games/cards.ts';
import type { PistiState } from '../../../../domain/games/pisti.ts';
import { translate } from '../../../core/translate.ts';
import {
  CARRY_EASING,
  markedOnTable,
  offsetBetween,
  prefersReducedMotion,
  seatOnTable,
  SNAP_EASING,
  useStateChange,
  zoomOf,
} from '../../kit/index.ts';
import { PlayingCard } from '../../kit/playing-cards/index.ts';
import { pileJitter, pileSpacing } from './layout.ts';
import { playKey } from './use-pisti-sounds.ts';

/**
 * An empty deck keeps its box and its count of 0, so the middle of the table doesn't shift and
 * flights can still find it.
 */
export const Deck = ({ count, width }: { count: number; width: number }) => (
  <div
    data-deck
    role="img"
    aria-label={translate('Destede {n} kart', { n: count })}
    className="deck"
    style={{ width, height: 1.4 * width }}
  >
    {count > 0 && (
      <>
        <PlayingCard code="?" width={width} className="behind" />
        <PlayingCard code="?" width={width} />
      </>
    )}
    <span className="count">{count}</span>
  </div>
);

interface PileProps {
  state: PistiState;
  width: number;
  ref: RefObject<HTMLDivElement | null>;
}

export function Pile({ state: { pile, last }, width, ref }: PileProps) {
  // At most three backs stand for the hidden cards. The key of an open card is its position in the
  // whole pile: with `count` 7 and 3 open cards they get 4, 5 and 6. A card thus keeps its element
  // while others land on it, and doesn't fly in again.
  const { hidden, open, count } = pile;
  return (
    <div ref={ref} className="pile" style={{ width: 1.9 * width, height: 1.4 * width }}>
      {Array.from({ length: Math.min(3, hidden) }, (_, place) => (
        <span
          key={place}
          style={{ transform: `translate(${2 * place}px, ${-2 * place}px) rotate(${4 * (place - 1)}deg)` }}
        >
          <PlayingCard code="?" width={width} />
        </span>
      ))}
      {open.map((code, place) => (
        <PileCard
          key={`${code} ${count - open.length + place}`}
          code={code}
          place={place}
          count={open.length}
          width={width}
          isOnHidden={hidden > 0}
          getSource={(card) =>
            last?.card === code ? seatOnTable(card, last.seat) : markedOnTable(card, 'deck')
          }
        />
      ))}
      {count > 0 && <span className="count">{translate('Yerde {n}', { n: count })}</span>}
    </div>
  );
}

interface PileCardProps {
  code: Card;
  place: number;
  count: number;
  width: number;
  isOnHidden: boolean;
  /**
   * Called once, when the card mounts. It may find nothing, and then the card appears without a
   * flight.
   */
  getSource(card: Element): Element | null;
}

/**
 * Later cards change `isTop`, the tilt and the spacing of this one, but its flight uses the values
 * from its first render.
 */
function PileCard({ code, place, count, width, isOnHidden, getSource }: PileCardProps) {
  const ref = useRef<HTMLSpanElement>(null);
  const isTop = place === count - 1;
  const jitter = pileJitter(code, place);
  // What it was when it came: it flies in once.
  const first = useRef({ isTop, getSource, jitter });
  // A layout effect runs before the browser paints, so the card isn't seen at its goal before it
  // starts from the source.
  useLayoutEffect(() => {
    const { isTop: wasTop, getSource: find, jitter: tilt } = first.current;
    const card = ref.current!;
    // If several cards mount together, as when somebody opens a running game, only the top one
    // flies.
    const source = wasTop && !prefersReducedMotion() && find(card);
    if (!source) return;
    const { x, y } = offsetBetween(source, card);
    card.animate(
      [
        { transform: `translate(${x}px, ${y}px) rotate(${tilt - 18}deg) scale(0.8)`, opacity: 0.7 },
        { transform: `rotate(${tilt}deg)`, opacity: 1 },
      ],
      { duration: 340, easing: SNAP_EASING },
    );
  }, []);
  return (
    <span
      ref={ref}
      style={{
        left: pileSpacing(width, count) * place + (isOnHidden ? 10 : 0),
        zIndex: 10 + place,
        transform: `rotate(${isTop ? 0.4 * jitter : jitter}deg)`,
      }}
    >
      <PlayingCard code={code} width={width} />
    </span>
  );
}

interface Sweep {
  /**
   * Identifies the play that captured. The view uses it as React key too, so a second capture
   * mounts a new sweep instead of reusing a moved one.
   */
  key: string;
  cards: Card[];
  seat: number;
}

const MOST_SWEPT = 4;

/** The cards that were just taken, on their way to whoever took them. */
export function usePileCapture(state: PistiState): { sweep: Sweep | null; endSweep(): void } {
  const [sweep, setSweep] = useState<Sweep | null>(null);
  useStateChange(state, (now, before) => {
    const { last } = now;
    const key = playKey(now);
    // Rerenders with the same last play, such as a pause, must not start the sweep again.
    if (!last?.captured || key === playKey(before) || prefersReducedMotion()) return;
    // The cards come from `before`, as the new state already has the pile without them. From seven
    // open cards the last four are taken, and the played card on top makes five.
    setSweep({ key, cards: [...before.pile.open.slice(-MOST_SWEPT), last.card], seat: last.seat });
  });
  return { sweep, endSweep: () => setSweep(null) };
}

interface CaptureSweepProps extends Sweep {
  table: RefObject<HTMLElement | null>;
  pile: RefObject<HTMLElement | null>;
  onEnd(): void;
}

export function CaptureSweep({ cards, seat, table, pile, onEnd }: CaptureSweepProps) {
  const ref = useRef<HTMLDivElement>(null);
  // Holds the first `onEnd`. The caller passes a new function on each render, and as a dependency
  // it would restart the flight.
  const end = useRef(onEnd);
  useLayoutEffect(() => {
    const group = ref.current!;
    const [tableBox, pileBox] = [
      table.current!.getBoundingClientRect(),
      pile.current!.getBoundingClientRect(),
    ];
    // Bounding boxes include the zoom while `left` and `top` are set inside it, so the distance is
    // divided: 120 px at a zoom of 1.5 becomes 80.
    const zoom = zoomOf(group);
    group.style.left = `${(pileBox.x - tableBox.x) / zoom}px`;
    group.style.top = `${(pileBox.y - tableBox.y) / zoom}px`;
    const taker = seatOnTable(group, seat);
    if (!taker) return;
    const { x, y } = offsetBetween(taker, group);
    // The cards rest for 280 ms, then fly for 460 ms. The forwards fill keeps them invisible from
    // the last frame until `onfinish` has them removed.
    const flight = group.animate(
      [
        { transform: 'none', opacity: 1 },
        { transform: `translate(${x}px, ${y}px) scale(0.45)`, opacity: 0 },
      ],
      { duration: 460, delay: 280, easing: CARRY_EASING, fill: 'forwards' },
    );
    flight.onfinish = () => end.current();
    // Cancelling doesn't fire `onfinish`, so a sweep that unmounts early can't end the one that
    // replaced it.
    return () => flight.cancel();
  }, [seat, table, pile]);
  return (
    <div ref={ref} className="sweep" aria-hidden>
      {cards.map((code, place) => (
        <span key={code} style={{ left: 12 * place, transform: `rotate(${pileJitter(code, place)}deg)` }}>
          <PlayingCard code={code} width={50} />
        </span>
      ))}
    </div>
  );
}
