/*
 * Shows the middle of the table: the ring of direction, the deck to draw from and the pile with
 * the colour in force. Each part is drawn from the state, and a draw goes out through `act`
 * without changing anything here. Movement starts in layout effects, before the browser paints, so
 * a card isn't seen at rest before it flies in. Keys made of round and play number keep a card
 * mounted while the pile grows, so its flight runs once.
 */
import { type RefObject, useLayoutEffect, useRef } from 'react';
import type { RenkCard as Card, RenkColor, RenkState } from '../../../../domain/games/renk.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import {
  type Act,
  gameSoundRecipes,
  markedOnTable,
  offsetBetween,
  prefersReducedMotion,
  seatOnTable,
  SNAP_EASING,
} from '../../kit/index.ts';
import { cardJitter } from './layout.ts';
import { colorName, RENK_COLORS } from './names.ts';
import { ColorMark, RenkCard } from './RenkCard.tsx';

interface RenkCentreProps {
  state: RenkState;
  width: number;
  /** What lies there when the view opens doesn't fly in. */
  live: RefObject<boolean>;
  act: Act;
}

export function RenkCentre({ state, width, live, act }: RenkCentreProps) {
  const { pile, plays, round, color, last, direction, reverses } = state;
  // Where a card flies from: the seat of whoever has just played it, or else the deck. It is
  // called from the card's layout effect, so `live` is read then, and null means that the card
  // just lies there.
  const sourceOf = (code: Card, card: Element) =>
    live.current
      ? last?.kind === 'play' && last.card === code
        ? seatOnTable(card, last.seat)
        : markedOnTable(card, 'deck')
      : null;
  return (
    <div className="centre">
      <DirectionRing direction={direction} reverses={reverses} color={color} />
      <Deck state={state} width={0.86 * width} act={act} />
      <div className="pile" style={{ width, height: 1.5 * width }}>
        {pile.map((card, index) => {
          // Counts back from the newest play. With 12 plays and 4 cards the numbers are 9 to 12;
          // after the next play the card with 12 still has 12, so its key and its tilt stay the
          // same.
          const play = plays - (pile.length - 1) + index;
          const isTop = index === pile.length - 1;
          return (
            <PileCard
              key={`${round} ${play}`}
              code={card}
              play={play}
              isTop={isTop}
              width={width}
              chosen={isTop ? color : undefined}
              getSource={(element) => sourceOf(card, element)}
            />
          );
        })}
        <span role="status" className="pill">
          <ColorMark color={color} size={10} fill={RENK_COLORS[color].hi} />
          {colorName(color)}
        </span>
      </div>
    </div>
  );
}

function Deck({ state, width, act }: Pick<RenkCentreProps, 'state' | 'width' | 'act'>) {
  const { deck, stack, me } = state;
  // A missing `can_draw` counts as no.
  const canDraw = me.can_draw ?? false;
  const draw = () => {
    gameSoundRecipes.card();
    act({ op: 'draw' });
  };
  // With a stack of 4 the label says that four cards are to be drawn; otherwise it tells how many
  // the deck has. Of the three backs the last one lies on top without a shift, and it alone glows.
  return (
    <button
      type="button"
      data-deck
      aria-label={
        stack > 0
          ? translate('{n} kart çek', { n: stack })
          : translate('Desteden çek ({n} kart)', { n: deck })
      }
      disabled={!canDraw}
      className={joinClassNames('deck', !deck && 'empty')}
      style={{ width, height: 1.5 * width }}
      onClick={draw}
    >
      {deck > 0 &&
        [4, 2, 0].map((shift) => (
          <span key={shift} style={{ translate: `${shift}px ${-shift}px` }}>
            <RenkCard code="?" width={width} glow={canDraw && !shift} />
          </span>
        ))}
      {stack > 0 && <b className="pill ember">+{stack}</b>}
      <small>{deck}</small>
    </button>
  );
}

interface DirectionRingProps {
  direction: 1 | -1;
  reverses: number;
  color: RenkColor;
}

/** Turns over when somebody plays a reverse. */
function DirectionRing({ direction, reverses, color }: DirectionRingProps) {
  const ref = useRef<HTMLDivElement>(null);
  // Starts with the current count, so nothing turns when the ring first appears.
  const shown = useRef(reverses);
  useLayoutEffect(() => {
    // The effect also runs when just the direction changes, and that alone must not turn the ring.
    if (shown.current === reverses) return;
    // Noted before the check for reduced motion, so a turn that was left out isn't made up for
    // later.
    shown.current = reverses;
    if (prefersReducedMotion()) return;
    // The ring ends at rest and starts half a turn back: from -180 degrees for direction 1, which
    // turns clockwise, and from 180 for -1. The mirroring sits on the inner element, so this
    // transform doesn't undo it.
    ref.current!.animate(
      [
        { transform: `rotate(${-180 * direction}deg) scale(0.94)`, opacity: 0.5 },
        { transform: 'none', opacity: 1 },
      ],
      { duration: 480, easing: SNAP_EASING },
    );
  }, [reverses, direction]);
  return (
    <div ref={ref} className="flow" style={{ color: RENK_COLORS[color].hi }} aria-hidden>
      <div style={{ transform: `scaleX(${direction})` }}>
        <svg viewBox="0 0 200 100" preserveAspectRatio="none">
          <path d="M13 32C27 14 60 4 100 4s73 10 87 28M187 68c-14 18-47 28-87 28S27 86 13 68" />
        </svg>
        {['end', 'start'].map((side) => (
          <svg key={side} viewBox="0 0 14 14" className={side}>
            <path d="M2 1l11 6-11 6z" />
          </svg>
        ))}
      </div>
    </div>
  );
}

interface PileCardProps {
  code: Card;
  play: number;
  isTop: boolean;
  width: number;
  chosen: RenkColor | undefined;
  getSource(card: Element): Element | null;
}

function PileCard({ code, play, isTop, width, chosen, getSource }: PileCardProps) {
  const ref = useRef<HTMLSpanElement>(null);
  const { tilt, x, y } = cardJitter(play);
  const rest = `translate(${x}px, ${y}px) rotate(${tilt}deg)`;
  // What it was when it came: it flies in once.
  const first = useRef({ isTop, getSource, tilt, rest });
  useLayoutEffect(() => {
    const { isTop: wasTop, getSource: find, tilt: angle, rest: end } = first.current;
    const card = ref.current!;
    // A card that came in under the top one stays still, and its source isn't even looked up.
    const source = wasTop && !prefersReducedMotion() && find(card);
    if (!source) return;
    const way = offsetBetween(source, card);
    // The first frame puts the card over its source, smaller and tilted 25 degrees further; the
    // last one equals the resting style, so nothing jumps when the animation ends.
    card.animate(
      [
        {
          transform: `translate(${way.x}px, ${way.y}px) rotate(${angle - 25}deg) scale(0.75)`,
          opacity: 0.6,
        },
        { transform: end, opacity: 1 },
      ],
      { duration: 360, easing: SNAP_EASING },
    );
  }, []);
  return (
    <span ref={ref} style={{ transform: rest }}>
      <RenkCard code={code} width={width} chosen={chosen} />
    </span>
  );
}
