/*
 * Shows the cards in the middle of the table and, once a trick is complete, a copy of it that
 * flies to its winner. The trick itself is drawn straight from the state. The copy is kept in
 * state of its own, because the table's state has already moved on by then; it is set when the
 * round changes and dropped when its flight ends. Both use the same slots, so the copy starts just
 * where the cards lay.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import type { TakenTrick, TrickPlay, TrickState } from '../../../../domain/games/tricks.ts';
import { offsetBetween, prefersReducedMotion, seatOnTable, useDealIn } from '../../kit/index.ts';
import { PlayingCard } from '../../kit/playing-cards/index.ts';
import { relativeSeat, TRICK_SLOTS, trickSlotOffset } from './layout.ts';

interface TrickCentreProps {
  state: TrickState;
  /** The seat at the bottom of the table. */
  base: number;
  cardWidth: number;
}

/** The trick that is played, and the last one on its way to whoever took it. */
export function TrickCentre({ state, base, cardWidth }: TrickCentreProps) {
  const { trick, won_by, last_trick: last } = state;
  // Changes with each trick taken, such as from "3:4" to "3:5", and with each new hand.
  const round = `${state.hand_no}:${state.tricks_done}`;
  // Begins with the current round, so a table opened in the middle of a game doesn't replay the
  // last trick.
  const [seenRound, setSeenRound] = useState(round);
  const [collected, setCollected] = useState<(TakenTrick & { round: string }) | null>(null);
  // Set while rendering, so React renders again before anything is painted and the cards don't
  // vanish for a frame. The new seenRound makes the condition false the second time; without it
  // this would never end. Nothing is collected if cards of the next trick already lie there, or if
  // reduced motion is wanted. The round is stored too, as the key: each trick gets a fresh
  // TrickCollect, even if the same seat wins twice in a row.
  if (round !== seenRound) {
    setSeenRound(round);
    if (last && !trick.length && !prefersReducedMotion()) setCollected({ ...last, round });
  }
  return (
    <>
      <div data-trick className="trick">
        {trick.map((play, order) => (
          <TrickCard
            key={play.card}
            play={play}
            order={order}
            rel={relativeSeat(play.seat, base)}
            cardWidth={cardWidth}
            glow={play.seat === won_by}
          />
        ))}
      </div>
      {collected && (
        <TrickCollect
          key={collected.round}
          {...collected}
          base={base}
          cardWidth={cardWidth}
          onDone={() => setCollected(null)}
        />
      )}
    </>
  );
}

interface TrickCardProps {
  play: TrickPlay;
  order: number;
  rel: number;
  cardWidth: number;
  glow: boolean;
}

/**
 * The card comes in from its player's seat, and a later one lies above the earlier ones. Seat 2
 * seen from base 3 is (2 - 3 + 4) % 4 = 3, the left slot; at a width of 66 its corner is at -85.8
 * and -49.5 from the middle.
 */
function TrickCard({ play, order, rel, cardWidth, glow }: TrickCardProps) {
  const ref = useRef<HTMLSpanElement>(null);
  useDealIn(ref, (card) => seatOnTable(card, play.seat));
  return (
    <span ref={ref} style={{ ...trickSlotOffset(rel, cardWidth), zIndex: 10 + order }}>
      <PlayingCard code={play.card} width={cardWidth} style={TRICK_SLOTS[rel]!.tilt} glow={glow} />
    </span>
  );
}

interface TrickCollectProps extends TakenTrick {
  base: number;
  cardWidth: number;
  onDone(): void;
}

function TrickCollect({ cards, winner, base, cardWidth, onDone }: TrickCollectProps) {
  const layer = useRef<HTMLDivElement>(null);
  // Keeps the first onDone. The parent passes a new function on each render, and as a dependency
  // of the effect it would start the flight again.
  const done = useRef(onDone);
  // Before the first paint, so that the flight is measured and begun without a frame in between.
  useLayoutEffect(() => {
    const taker = seatOnTable(layer.current!, winner);
    // With nowhere to fly to, the copy is dropped at once; otherwise it would stay on the table,
    // as only the end of the flight removes it.
    if (!taker) return done.current();
    const { x, y } = offsetBetween(taker, layer.current!);
    // All cards move as one layer, shrinking and fading. The last frame is held by 'forwards':
    // without it the layer would jump back to full size until React has removed it.
    const flight = layer.current!.animate(
      [
        { transform: 'none', opacity: 1 },
        { transform: `translate(${x}px, ${y}px) scale(0.38)`, opacity: 0 },
      ],
      { duration: 420, easing: 'cubic-bezier(0.65, 0, 0.35, 1)', fill: 'forwards' },
    );
    flight.onfinish = () => done.current();
    // A cancelled flight doesn't call onfinish, so an old one can't remove the copy of a newer
    // trick.
    return () => flight.cancel();
  }, [winner]);
  return (
    <div ref={layer} className="trick collected" aria-hidden>
      {cards.map(({ seat, card }) => {
        const rel = relativeSeat(seat, base);
        return (
          <span key={card} style={trickSlotOffset(rel, cardWidth)}>
            <PlayingCard
              code={card}
              width={cardWidth}
              style={TRICK_SLOTS[rel]!.tilt}
              glow={seat === winner}
            />
          </span>
        );
      })}
    </div>
  );
}
