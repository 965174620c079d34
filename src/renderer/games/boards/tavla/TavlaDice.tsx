/*
 * Draws the dice of the current roll and lets new ones tumble in. TavlaDice chooses values and
 * places, from opening while that throw is shown and from diceOf otherwise, and puts the roll
 * counter into each key. A new count therefore mounts new dice, and each asks once, in its layout
 * effect, whether it was thrown. The parent notes the count as seen in a later, ordinary effect,
 * so the question is answered first.
 */
import { useEffect, useLayoutEffect, useRef } from 'react';
import type { TavlaState } from '../../../../domain/games/tavla.ts';
import { prefersReducedMotion, SNAP_EASING } from '../../kit/index.ts';
import type { TavlaViewpoint } from './geometry.ts';

/** Column and row of the pips, by the die's value. */
const TAVLA_DIE_PIPS: readonly (readonly (readonly [number, number])[])[] = [
  [],
  [[1, 1]],
  [
    [0, 0],
    [2, 2],
  ],
  [
    [0, 0],
    [1, 1],
    [2, 2],
  ],
  [
    [0, 0],
    [2, 0],
    [0, 2],
    [2, 2],
  ],
  [
    [0, 0],
    [2, 0],
    [1, 1],
    [0, 2],
    [2, 2],
  ],
  [
    [0, 0],
    [0, 1],
    [0, 2],
    [2, 0],
    [2, 1],
    [2, 2],
  ],
];

interface TavlaDieProps {
  /**
   * An index into TAVLA_DIE_PIPS, from 1 to 6; the empty entry at 0 keeps value and index equal.
   */
  value: number;
  used: boolean;
  x: number;
  y: number;
  /** Whether it rolls in; asked once, when it is first drawn. */
  isThrown(): boolean;
  delay: number;
}

function TavlaDie({ value, used, x, y, isThrown, delay }: TavlaDieProps) {
  const ref = useRef<SVGGElement>(null);
  // Keeps the answer's source from the first render; later renders pass new closures, which must
  // not start the roll again.
  const first = useRef({ isThrown, delay });
  // Runs before the browser paints, otherwise the die would flash at rest before rolling in.
  useLayoutEffect(() => {
    if (!first.current.isThrown() || prefersReducedMotion()) return;
    // Filling backwards holds the first, invisible frame during the delay, so the second die stays
    // hidden for its 60 ms.
    ref.current!.animate(
      [
        { transform: 'translate(-70px, 26px) rotate(-320deg) scale(0.55)', opacity: 0 },
        { transform: 'translate(5px, -3px) rotate(14deg) scale(1.06)', opacity: 1, offset: 0.7 },
        { transform: 'none', opacity: 1 },
      ],
      { duration: 420, delay: first.current.delay, easing: SNAP_EASING, fill: 'backwards' },
    );
  }, []);
  // The outer group holds place and dimming, the inner one the animation, whose transform and
  // opacity would otherwise override them.
  return (
    <g transform={`translate(${x} ${y})`} opacity={used ? 0.35 : undefined}>
      <g ref={ref} className="die">
        <rect x="-27" y="-25" width="58" height="58" rx="12" />
        <rect x="-29" y="-29" width="58" height="58" rx="12" />
        <rect x="-25" y="-25" width="50" height="23.2" rx="9" />
        {TAVLA_DIE_PIPS[value]!.map(([column, row]) => (
          <circle
            key={`${column}${row}`}
            cx={(column - 1) * 15.66}
            cy={(row - 1) * 15.66}
            r="5.2"
            className={value === 1 ? 'one' : undefined}
          />
        ))}
      </g>
    </g>
  );
}

/**
 * In units of the drawing: 22 + 180, 434 + 180 and half of 604.
 */
const LEFT_MIDDLE = 202;
const RIGHT_MIDDLE = 614;
const MIDDLE = 302;

export function TavlaDice({ state, view }: { state: TavlaState; view: TavlaViewpoint }) {
  const { phase, dice, turn, rolls, opening, paused } = state;
  const isOpening = opening !== null && paused;
  // The opening throw is thrown for who comes in the middle of it; other dice lie there already.
  const seen = useRef(isOpening ? -1 : rolls);
  useEffect(() => {
    seen.current = rolls;
  }, [rolls]);
  if (phase !== 'playing' || !dice || turn === null) return null;
  // Dice lie 70 apart around the middle of their half: on the right two are at 579 and 649, a
  // double at 509, 579, 649 and 719.
  const isBottom = turn === view.bottom;
  // The opening has one die per seat, the bottom seat's on the right. With [6, 2] and seat 1 at
  // the bottom, 6 lies left and 2 right.
  const thrown = isOpening
    ? [1 - view.bottom, view.bottom].map((seat, place) => ({
        value: opening[seat]!,
        used: false,
        x: place ? RIGHT_MIDDLE : LEFT_MIDDLE,
      }))
    : diceOf(state).map((die, place, { length }) => ({
        ...die,
        x: (isBottom ? RIGHT_MIDDLE : LEFT_MIDDLE) + 70 * (place - (length - 1) / 2),
      }));
  // Only the first two dice of a double roll in. When the opening pause ends the key changes too,
  // but the count is already seen, so the dice just move.
  return (
    <g className="dice">
      {thrown.map((die, place) => (
        <TavlaDie
          key={`${rolls} ${isOpening} ${place}`}
          {...die}
          y={MIDDLE}
          isThrown={() => place < 2 && seen.current !== rolls}
          delay={60 * place}
        />
      ))}
    </g>
  );
}

/** The dice of a roll, and which of them are played. */
export function diceOf({ dice, left, no_move }: TavlaState): { value: number; used: boolean }[] {
  const [first, second] = dice!;
  if (first === second) {
    // The played ones are counted from the front: with [3, 3] and three left, 4 - 3 = 1, so only
    // place 0 is used.
    return [0, 1, 2, 3].map((place) => ({ value: first, used: no_move || place < 4 - left.length }));
  }
  // The values differ here, so looking one up is enough: [6, 2] with [2] left means the 6 is
  // played.
  return dice!.map((value) => ({ value, used: no_move || !left.includes(value) }));
}
