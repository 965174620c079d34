/** The drawings on the cards, all on a card of 100 by 140. */
import { useId } from 'react';
import type { Rank, Suit } from '../../../../domain/games/cards.ts';

/** Each in a box of 100 by 100. */
export const SUIT_PATHS: Record<Suit, string> = {
  s: 'M50 4C57 21 91 37 91 62c0 14-11 23-23 23-6 0-11-3-15-7 1 8 5 13 13 18H34c8-5 12-10 13-18-4 4-9 7-15 7C20 85 9 76 9 62 9 37 43 21 50 4z',
  h: 'M50 94C43 82 7 61 7 33 7 18 18 7 31 7c8 0 15 4 19 12C54 11 61 7 69 7c13 0 24 11 24 26 0 28-36 49-43 61z',
  d: 'M50 2c8 18 20 34 34 48-14 14-26 30-34 48-8-18-20-34-34-48C30 36 42 20 50 2z',
  c: 'M50 5a21 21 0 0 1 17.7 32.3A21 21 0 1 1 53.6 72c.8 10 5 17 13.4 24H33c8.4-7 12.6-14 13.4-24a21 21 0 1 1-14.1-34.7A21 21 0 0 1 50 5z',
};

/** The middles of the pips. Those below the middle of the card stand on their heads. */
const PIP_LAYOUTS: Partial<Record<Rank, readonly (readonly [x: number, y: number])[]>> = (() => {
  // The four corner pips mirror each other about the middle of the card at 50, 70 (31 + 69 = 100,
  // 26 + 114 = 140), so a card looks the same when turned round.
  const corners = [
    [31, 26],
    [69, 26],
    [31, 114],
    [69, 114],
  ] as const;
  const six = [...corners, [31, 70], [69, 70]] as const;
  // Four rows at even steps from 26 to 114: 88 / 3 is about 29.3, which gives 55.3 and 84.7.
  const eight = [...corners, [31, 55.3], [69, 55.3], [31, 84.7], [69, 84.7]] as const;
  // Ranks without an entry (ace, jack, queen, king) give undefined, and `CardMiddle` relies on
  // that to draw them in another way. No position may occur twice within a rank, since it also
  // serves as the React key.
  return {
    2: [
      [50, 26],
      [50, 114],
    ],
    3: [
      [50, 26],
      [50, 70],
      [50, 114],
    ],
    4: corners,
    5: [...corners, [50, 70]],
    6: six,
    7: [...six, [50, 48]],
    8: [...six, [50, 48], [50, 92]],
    9: [...eight, [50, 70]],
    T: [...eight, [50, 40.5], [50, 99.5]],
  };
})();

interface SuitPathProps {
  suit: Suit;
  /** The middle. */
  x: number;
  y: number;
  /**
   * Side of the square that the drawing is scaled to, in units of the card: 12.5 scales the box of
   * 100 by 0.125.
   */
  size: number;
  flip?: boolean;
}

/**
 * The transforms work from right to left: the middle of the box goes to the origin, is scaled
 * there, then moves to x, y. A negative scale acts on both axes, so it is a half turn and not a
 * mirror image. With size 19 and `flip`, the tip of the spade at 50, 4 ends up 8.74 below the
 * middle instead of above it.
 */
const SuitPath = ({ suit, x, y, size, flip = false }: SuitPathProps) => (
  <path
    d={SUIT_PATHS[suit]}
    transform={`translate(${x} ${y}) scale(${(flip ? -size : size) / 100}) translate(-50 -50)`}
  />
);

interface CardProps {
  rank: Rank;
  suit: Suit;
}

/**
 * Turns about the middle of the card, so it only fits drawings in card units: the corner text at
 * 11.5, 22 lands at 88.5, 118.
 */
const HALF_TURN = 'rotate(180 50 70)';

/** Large enough to be read in a hand that covers the rest. */
const CardCorner = ({ rank, suit }: CardProps) => (
  <>
    <text x="11.5" y="22" fontSize={rank === 'T' ? 19 : 23} letterSpacing={rank === 'T' ? -1.7 : 0}>
      {rank === 'T' ? '10' : rank}
    </text>
    <SuitPath suit={suit} x={11.5} y={31.5} size={12.5} />
  </>
);

export const CardFace = ({ rank, suit }: CardProps) => (
  <g className={suit === 'h' || suit === 'd' ? 'red' : 'black'}>
    <CardCorner rank={rank} suit={suit} />
    <g transform={HALF_TURN}>
      <CardCorner rank={rank} suit={suit} />
    </g>
    <CardMiddle rank={rank} suit={suit} />
  </g>
);

function CardMiddle({ rank, suit }: CardProps) {
  const pips = PIP_LAYOUTS[rank];
  if (pips) {
    // The middle column lies 19 from the outer ones. In a 9 or 10 its pips also stand less than a
    // pip's height from their neighbours, so boxes of 19 would touch; 17 leaves a gap of 2.
    const size = rank === '9' || rank === 'T' ? 17 : 19;
    // A pip at exactly 70 stays upright, as in the middle row of a 6.
    return pips.map(([x, y]) => (
      <SuitPath key={`${x} ${y}`} suit={suit} x={x} y={y} size={size} flip={y > 70} />
    ));
  }
  if (rank === 'A') {
    return (
      <>
        {suit === 's' && <circle cx="50" cy="70" r="30" className="outline" opacity="0.35" />}
        <SuitPath suit={suit} x={50} y={70} size={suit === 's' ? 40 : 34} />
      </>
    );
  }
  // Only jack, queen and king get here. The figure fills the frame from 13 to 70 and its turned
  // copy from 70 to 127; the line comes last, to lie over the seam.
  return (
    <>
      <rect x="22" y="13" width="56" height="114" rx="4" className="court" />
      <CourtFigure rank={rank} suit={suit} />
      <g transform={HALF_TURN}>
        <CourtFigure rank={rank} suit={suit} />
      </g>
      <path d="M22 70h56" className="outline" opacity="0.5" />
    </>
  );
}

/**
 * These go into SVG attributes, which a stylesheet rule matching the same element overrides.
 */
const GOLD = '#e9b441';
const DARK_GOLD = '#b9821f';
const SKIN = '#f3cfa8';

/** The upper half of a king, queen or jack; the frame cuts it off in the middle of the card. */
const CourtFigure = ({ rank, suit }: CardProps) => (
  <svg x="22" y="13" width="56" height="57" viewBox="22 13 56 57">
    <g className="figure">
      <path className="robe" d="M21 71c0-13 9-20 22-22l7 6 7-6c13 2 22 9 22 22z" />
      <path d="M42 49.2 50 66l8-16.8" fill="#fff7e6" stroke={GOLD} strokeWidth="3.2" />
      <path d="M50 58v13M22 66.5h56" stroke={GOLD} strokeWidth="3.4" />
      {rank === 'K' ? <King /> : rank === 'Q' ? <Queen /> : <Jack />}
      <path d="M46.8 36.2v1.8M53.2 36.2v1.8" strokeWidth="1.6" strokeLinecap="round" />
    </g>
    <g stroke="#fbf8f1" strokeWidth="12" paintOrder="stroke">
      <SuitPath suit={suit} x={63.5} y={60} size={12.5} />
    </g>
  </svg>
);

/**
 * Shared by all three figures, which draw it after the hair and before the headgear, so that each
 * overlaps properly. `CourtFigure` adds the eyes afterwards, at heights 36.2 to 38.
 */
const Face = () => <path d="M43 30h14v9.5a7 8.5 0 0 1-14 0z" fill={SKIN} />;

/**
 * The staff is a gold line over a wider dark one, which leaves an edge of 0.9 on both sides. It
 * runs to 71, past the cut at 70, so that no gap shows at the seam.
 */
const King = () => (
  <>
    <path d="M68 24v47" stroke={DARK_GOLD} strokeWidth="3.8" />
    <path d="M68 24v47" stroke={GOLD} strokeWidth="2" />
    <path d="M63.5 25h9" stroke={DARK_GOLD} strokeWidth="3" />
    <circle cx="68" cy="20.5" r="3.4" fill={GOLD} />
    <path d="M41.5 29c-1.5 4-1.5 9-.5 13M58.5 29c1.5 4 1.5 9 .5 13" stroke="#8d8a86" strokeWidth="3" />
    <Face />
    <path d="M43 38.5c0 10 2.5 15.5 7 15.5s7-5.5 7-15.5c-2 2.8-4.5 3.3-7 3.3s-5-.5-7-3.3z" fill="#8d8a86" />
    <path d="M41 29.5 38.5 17l6.5 5 5-7.5 5 7.5 6.5-5L59 29.5z" fill={GOLD} />
    <path d="M41 26.5h18" stroke={DARK_GOLD} strokeWidth="1.4" />
  </>
);

/**
 * Each petal is an arc that ends 0.1 beside its start: SVG leaves out an arc whose two ends
 * coincide.
 */
const Queen = () => (
  <>
    <path d="M33 34v37" stroke="#3c8a57" strokeWidth="2.2" />
    <path d="M33 50c4-1 6-3.5 6-7-4 0-6 3-6 7z" fill="#3c8a57" stroke="none" />
    <path
      d="M29.5 26.4a3.6 3.6 0 1 0 .1 0M36.5 26.4a3.6 3.6 0 1 0 .1 0M33 22.9a3.6 3.6 0 1 0 .1 0M33 29.4a3.6 3.6 0 1 0 .1 0"
      fill="#d9434c"
      stroke="none"
    />
    <circle cx="33" cy="30" r="2" fill={GOLD} />
    <path
      d="M41 27c-5 6-4.5 14-3 21 3 1.5 7 1 9-1V28zM59 27c5 6 4.5 14 3 21-3 1.5-7 1-9-1V28z"
      fill="#c98a3d"
    />
    <Face />
    <path d="M48.6 42.8h2.8" stroke="#c8343a" strokeWidth="1.6" strokeLinecap="round" />
    <path d="M41 29.5c-1-7 3-11 9-11s10 4 9 11z" fill={GOLD} />
    <path d="M41.5 26.5h17" stroke={DARK_GOLD} strokeWidth="1.4" />
    <circle className="robe" cx="50" cy="16.2" r="2.3" />
  </>
);

const Jack = () => (
  <>
    <path d="M32 20l2.3 4v32h-4.6V24z" fill="#d7dbe2" />
    <path d="M26 57.5h12" stroke={GOLD} strokeWidth="3.2" strokeLinecap="round" />
    <path d="M32 58.5v9" strokeWidth="3" />
    <path
      d="M42 28c-3 5-2.5 10-1.5 14 1.5 1 3.5.8 4.5 0V29zM58 28c3 5 2.5 10 1.5 14-1.5 1-3.5.8-4.5 0V29z"
      fill="#7a4a2a"
    />
    <Face />
    <path d="M48.5 42.8h3" strokeWidth="1.4" strokeLinecap="round" />
    <path className="robe" d="M40.5 28.5c0-8 6-13.5 12-13.5 5 0 9 2 11 5.5-3-.6-5 1.5-5 8z" />
    <path d="M40 28.5h19.5" stroke={GOLD} strokeWidth="3" />
  </>
);

/** Colours by ids are looked up in the whole page: each back has its own. */
export function CardBack() {
  // Goes in front of both names below and into the `url(#…)` that refer to them; these have to
  // stay the same.
  const id = useId();
  return (
    <>
      <linearGradient id={`${id}fill`} x2=".7" y2="1">
        <stop stopColor="#ff7a45" />
        <stop offset="1" stopColor="#b8331f" />
      </linearGradient>
      <pattern
        id={`${id}lattice`}
        width="9"
        height="9"
        patternUnits="userSpaceOnUse"
        patternTransform="rotate(45 50 70)"
      >
        <path d="M0 0h9M0 0v9" fill="none" stroke="#fff" opacity=".34" />
      </pattern>
      <rect width="100" height="140" rx="8" fill={`url(#${id}fill)`} />
      <rect
        x="6"
        y="6"
        width="88"
        height="128"
        rx="5"
        fill={`url(#${id}lattice)`}
        stroke="#fff"
        strokeOpacity=".62"
        strokeWidth="1.5"
      />
      <circle cx="50" cy="70" r="17" fill="#7d1d12" stroke="#fff" strokeWidth="2.5" />
      <path
        d="M44.5 61v18M56.5 61 44.5 71.5M48.5 68l8.5 11"
        fill="none"
        stroke="#fff"
        strokeWidth="4.6"
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </>
  );
}
