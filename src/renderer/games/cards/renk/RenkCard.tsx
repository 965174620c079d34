/*
 * Draws a card as one SVG of 100 by 150 units, stretched to the width asked for. The code decides
 * the way: `?` gives the back, and anything else a face, whose colour and value are read from the
 * code. The face and the colour marks share one set of shapes, and the same symbol is drawn large
 * in the middle and small in two corners. Gradients, patterns and clips are found by id across the
 * whole page, so each card puts its own id before their names.
 */
import { type CSSProperties, memo, useId } from 'react';
import {
  isWildCard,
  RENK_COLOR_ORDER,
  type RenkCard as Card,
  type RenkCardCode,
  type RenkColor,
} from '../../../../domain/games/renk.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { RENK_COLORS, renkCardLabel } from './names.ts';
import './renk-card.css';

interface RenkCardProps {
  code: RenkCardCode;
  /** In pixels; a card is 1.5 times as high. */
  width?: number;
  /** It can't be played now. */
  dim?: boolean;
  /** It can be played. */
  glow?: boolean;
  /** What a wild card has been played for. */
  chosen?: RenkColor;
  className?: string;
  /**
   * Spread after `width` and `height`, so it can override them.
   */
  style?: CSSProperties;
}

/** Drawn again only when something of it changes: tables have many of them. Give it a `style` that stays the same. */
export const RenkCard = memo(function RenkCard({
  code,
  width = 60,
  dim = false,
  glow = false,
  chosen,
  className,
  style,
}: RenkCardProps) {
  // Passed down to whichever side is drawn. Face and back both name a paint `panel`, which can't
  // clash because a card draws one of them at a time.
  const id = useId();
  return (
    <span
      role="img"
      aria-label={renkCardLabel(code)}
      className={joinClassNames('game-card renk-card', { dim, glow }, className)}
      style={{ width, height: 1.5 * width, ...style }}
    >
      <svg viewBox="0 0 100 150" preserveAspectRatio="none" aria-hidden>
        <rect x=".5" y=".5" width="99" height="149" rx="12" className="edge" />
        {code === '?' ? <RenkCardBack id={id} /> : <RenkCardFace code={code} id={id} chosen={chosen} />}
      </svg>
    </span>
  );
});

/**
 * Leaves 4.5 units free on all sides: 4.5 + 91 + 4.5 = 100 and 4.5 + 141 + 4.5 = 150. The rim
 * below shows through there.
 */
const PANEL = { x: 4.5, y: 4.5, width: 91, height: 141, rx: 9 };
/**
 * Half a turn about the middle of the card, which puts the top left corner at the bottom right.
 */
const UPSIDE_DOWN = 'rotate(180 50 75)';
/**
 * Stands in for a colour's shades on wild cards, so it has the same three fields.
 */
const BLACK = { hi: '#3b3e49', lo: '#15161b', ink: '#15161b' };

/** Its paints have names of their own: many cards stand on one page. */
function RenkCardFace({ code, id, chosen }: { code: Card; id: string; chosen: RenkColor | undefined }) {
  // A wild card has no colour of its own. This choice decides the shades, the oval and the
  // corners, and `chosen` has an effect on wild cards alone.
  const isWild = isWildCard(code);
  const color = isWild ? undefined : (code[0] as RenkColor);
  const shades = color ? RENK_COLORS[color] : BLACK;
  // A coloured code is a colour letter and one character, so `r7` gives `7`; a wild one is kept
  // whole. `W` gets no symbol in the middle, and four dots in the corners in place of one, while
  // `W4` is drawn as a symbol.
  const value = isWild ? code : code[1]!;
  return (
    <>
      <defs>
        <linearGradient id={`${id}panel`} x2="1" y2="1">
          <stop stopColor={shades.hi} />
          <stop offset="1" stopColor={shades.lo} />
        </linearGradient>
        <linearGradient id={`${id}sheen`} x2=".6" y2=".7">
          <stop stopColor="#fff" stopOpacity=".3" />
          <stop offset=".5" stopColor="#fff" stopOpacity="0" />
        </linearGradient>
        <pattern
          id={`${id}stripes`}
          width="15.5"
          height="15.5"
          patternUnits="userSpaceOnUse"
          patternTransform="rotate(45)"
        >
          <path d="M4 0v15.5" stroke="#fff" strokeWidth="7.5" opacity=".07" />
        </pattern>
      </defs>
      {['panel', 'stripes', 'sheen'].map((paint) => (
        <rect key={paint} {...PANEL} fill={`url("#${id}${paint}")`} />
      ))}
      <g transform="rotate(14 50 75)">
        {color ? (
          <>
            <ellipse cx="50" cy="75" rx="31" ry="48" fill="#fff" />
            <ellipse cx="50" cy="75" rx="28.5" ry="45.5" className="oval" stroke={shades.lo} />
          </>
        ) : (
          <RenkCardClip id={id} rx={30} ry={47} />
        )}
      </g>
      {value !== 'W' && (
        <g transform="translate(50 75)">
          <RenkSymbol
            value={value}
            size={color ? (/[SR]/.test(value) ? 58 : 56) : 44}
            fill={color ? shades.lo : '#fff'}
            ink={shades.ink}
          />
        </g>
      )}
      {[undefined, UPSIDE_DOWN].map((turned) => (
        <g key={turned ?? ''} transform={turned}>
          {value === 'W' ? (
            RENK_COLOR_ORDER.map((one, place) => (
              <circle
                key={one}
                cx={place % 2 ? 20.6 : 13.4}
                cy={place < 2 ? 18.4 : 25.6}
                r="3.4"
                fill={RENK_COLORS[one].hi}
                stroke={BLACK.ink}
              />
            ))
          ) : (
            <g transform="translate(17 20)">
              <RenkSymbol value={value} size={color ? 22 : 17} fill="#fff" ink={shades.ink} />
            </g>
          )}
          {color && (
            <g transform="translate(11.5 34) scale(.11)" className="mark" stroke={shades.ink}>
              <path d={MARKS[color]} />
            </g>
          )}
        </g>
      ))}
      {isWild && chosen && (
        <rect
          x="5.5"
          y="5.5"
          width="89"
          height="139"
          rx="8.5"
          className="chosen"
          stroke={RENK_COLORS[chosen].hi}
        />
      )}
    </>
  );
}

/** An oval of all four colours. */
const RenkCardClip = ({ id, rx, ry }: { id: string; rx: number; ry: number }) => (
  <>
    <clipPath id={`${id}oval`}>
      <ellipse cx="50" cy="75" rx={rx} ry={ry} />
    </clipPath>
    <g clipPath={`url("#${id}oval")`}>
      {RENK_COLOR_ORDER.map((color, place) => (
        <rect
          key={color}
          x={place % 2 ? 50 : 0}
          y={place < 2 ? 0 : 75}
          width="50"
          height="75"
          fill={RENK_COLORS[color].hi}
        />
      ))}
    </g>
    <ellipse cx="50" cy="75" rx={rx} ry={ry} className="oval wild" />
  </>
);

interface RenkSymbolProps {
  value: string;
  size: number;
  fill: string;
  ink: string;
}

/** Drawn around the origin, in hundredths of its size. */
function RenkSymbol({ value, size, fill, ink }: RenkSymbolProps) {
  // The shapes are drawn for a size of 100, so a size of 22 gives a scale of 0.22. The caller
  // moves the origin to where the middle should be.
  const transform = `scale(${size / 100})`;
  if (value === 'S') {
    // The same path twice: 17 wide in `ink`, then 10 wide in `fill` on top, which leaves an
    // outline of 3.5 on both sides. The colours are also the keys, so the two must differ.
    return (
      <g transform={transform} className="skip">
        {[ink, fill].map((stroke, place) => (
          <path
            key={stroke}
            d="M0-30a30 30 0 1 0 .1 0zM-20 20 20-20"
            stroke={stroke}
            strokeWidth={place ? 10 : 17}
          />
        ))}
      </g>
    );
  }
  if (value === 'R') {
    // One arrow and its copy turned by 180 degrees about the origin; the pair is then tilted
    // together.
    return (
      <g transform={`${transform} rotate(-40)`} fill={fill} stroke={ink} className="reverse">
        <path d="M-34-22H8V-36L36-15 8 6V-8H-34z" />
        <path d="M-34-22H8V-36L36-15 8 6V-8H-34z" transform="rotate(180)" />
      </g>
    );
  }
  const text = value === 'D' ? '+2' : value === 'W4' ? '+4' : value;
  // Two characters, as in `+2`, get a smaller font and sit closer. A 6 or 9 gets a bar under it,
  // since the corners show the value both ways up and the two would look alike.
  const isLong = text.length > 1;
  return (
    <g transform={transform} fill={fill} stroke={ink}>
      <text y={isLong ? 29 : 35} fontSize={isLong ? 82 : 100} letterSpacing={isLong ? -3.3 : 0}>
        {text}
      </text>
      {/[69]/.test(text) && <rect x="-20" y="45" width="40" height="7" rx="3.5" />}
    </g>
  );
}

/** Every colour has a shape too, for those who can't tell all of them apart. In a square of 100. */
const MARKS: Record<RenkColor, string> = {
  r: 'M50 12a38 38 0 1 0 0 76 38 38 0 0 0 0-76z',
  y: 'M50 10 92 84H8z',
  g: 'M50 4 92 50 50 96 8 50z',
  b: 'M16 16h68v68H16z',
};

/**
 * Hidden from screen readers, so the caller has to name the colour in text or a label.
 */
export const ColorMark = ({ color, size, fill }: { color: RenkColor; size: number; fill: string }) => (
  <svg width={size} height={size} viewBox="0 0 100 100" fill={fill} aria-hidden>
    <path d={MARKS[color]} />
  </svg>
);

/**
 * Four quarters of a circle of radius 28 about the middle of the card, clockwise from the top
 * right, with small gaps between them.
 */
const ARCS: Record<RenkColor, string> = {
  r: 'M54.9 47.4A28 28 0 0 1 77.6 70.2',
  y: 'M77.6 79.9A28 28 0 0 1 54.8 102.6',
  g: 'M45.1 102.6A28 28 0 0 1 22.4 79.8',
  b: 'M22.4 70.1A28 28 0 0 1 45.2 47.4',
};

const RenkCardBack = ({ id }: { id: string }) => (
  <>
    <linearGradient id={`${id}panel`} x2="1" y2="1">
      <stop stopColor="#2a3350" />
      <stop offset="1" stopColor="#12172a" />
    </linearGradient>
    <rect {...PANEL} fill={`url("#${id}panel")`} />
    <rect x="9" y="9" width="82" height="132" rx="6" className="inner" />
    <g className="ring">
      {RENK_COLOR_ORDER.map((color) => (
        <path key={color} d={ARCS[color]} stroke={RENK_COLORS[color].hi} />
      ))}
    </g>
    <text x="50" y="80.3" fontSize="15" letterSpacing=".6" fill="#fff">
      RENK
    </text>
  </>
);
