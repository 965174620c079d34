import type { CSSProperties, ReactNode } from 'react';
import type { TrickSeat } from '../../../../domain/games/tricks.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { SeatAvatar, SeatStatusBadge } from '../../kit/index.ts';
import { PlayingCard } from '../../kit/playing-cards/index.ts';
import { SEAT_PLATE_POSITIONS } from './layout.ts';

/** The colour of somebody's pair. */
export const PairDot = ({ color }: { color: string }) => (
  <i className="pair-dot" style={{ background: color }} />
);

/**
 * In pixels. Each back after the first is pulled 0.68 * 18 = 12.24 to the left, so 5.76 of the one
 * before it stays in sight. The first has a margin of 0.
 */
const BACK_WIDTH = 18;
/**
 * The styles are made for 0 up to this many cards, so the table of styles grows with it. Six backs
 * are tilted from -12.5 to 12.5 degrees, in steps of 5.
 */
const MOST_BACKS = 6;

/** For each number of cards, how each of them lies. Always the same objects: the cards aren't drawn again for them. */
const BACK_STYLES: CSSProperties[][] = Array.from({ length: MOST_BACKS + 1 }, (_, count) =>
  Array.from({ length: count }, (_back, place) => ({
    marginLeft: place && -0.68 * BACK_WIDTH,
    rotate: `${(place - (count - 1) / 2) * 5}deg`,
  })),
);

function OpponentBacks({ count }: { count: number }) {
  // An empty hand keeps the height of a card back, 25.2 pixels, so the plate doesn't shrink when
  // the last card is played. It also keeps a negative count from looking up styles that don't
  // exist.
  if (count <= 0) return <span className="backs" style={{ height: 1.4 * BACK_WIDTH }} />;
  // Only the backs are limited: with 13 cards six are drawn, while the number beside them and the
  // label still say 13.
  return (
    <span role="img" aria-label={translate('{n} kart', { n: count })} className="backs">
      {BACK_STYLES[Math.min(count, MOST_BACKS)]!.map((style, place) => (
        <PlayingCard key={place} code="?" width={BACK_WIDTH} style={style} />
      ))}
      {count}
    </span>
  );
}

interface TrickBadgeProps {
  tone?: 'plain' | 'gold' | 'ember' | 'muted';
  children: ReactNode;
}

/**
 * The tone is itself the name of a class, and 'plain' adds none to the pill.
 */
export const TrickBadge = ({ tone = 'plain', children }: TrickBadgeProps) => (
  <span className={joinClassNames('pill', tone !== 'plain' && tone)}>{children}</span>
);

/**
 * What the two components below don't take out by name, here turn, deadlineAt and total, goes to
 * SeatAvatar. A new prop has to be named in both, or it ends up there as well.
 */
interface TrickSeatProps {
  seat: TrickSeat;
  index: number;
  turn: boolean;
  /**
   * The same for all seats; turn says whether it concerns this one.
   */
  deadlineAt: number | null;
  /** Milliseconds of the whole time limit. */
  total: number;
  dot?: ReactNode;
  /** The game's badges. */
  children: ReactNode;
}

/** Somebody else at the table. */
export const TrickSeatPlate = ({
  seat,
  index,
  rel,
  dot,
  children,
  ...clock
}: TrickSeatProps & { rel: number }) => (
  <div data-seat={index} className={`plate ${SEAT_PLATE_POSITIONS[rel]}`}>
    <span className="who">
      <SeatAvatar userId={seat.user} size={30} sub={translate('{n} puan', { n: seat.total })} {...clock} />
      {dot}
    </span>
    <SeatStatusBadge away={seat.away} />
    <OpponentBacks count={seat.count} />
    <span className="badges">{children}</span>
  </div>
);

/** Me, above my cards. */
export const TrickScoreLine = ({ seat, dot, children, ...clock }: Omit<TrickSeatProps, 'index'>) => (
  <div className="score-line">
    <SeatAvatar userId={seat.user} size={24} me className="flat" {...clock} />
    {dot}
    <span>{translate('{n} puan', { n: seat.total })}</span>
    <SeatStatusBadge away={seat.away} />
    {children}
  </div>
);

/** Points in a table: gold for won ones, "·" for none. */
export const ScoreNumber = ({ n, plus = false }: { n: number; plus?: boolean }) => (
  <span className={joinClassNames('number', n > 0 ? 'up' : n < 0 && 'down')}>
    {n === 0 ? '·' : plus && n > 0 ? `+${n}` : n}
  </span>
);
