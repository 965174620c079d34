/*
 * Draws what belongs to a player: the plate with avatar, badges and hole cards, and the marker for
 * a bet. The plate works out the player's situation from the seat and the phase, then passes it
 * down to the badge and the cards, which between them avoid naming the same result twice. Other
 * code finds these elements by their data-seat and data-bet attributes, so the markup directly
 * below them matters as well.
 */
import { type CSSProperties, type RefObject, useRef } from 'react';
import type { CardCode } from '../../../../domain/games/cards.ts';
import type { PokerMove, PokerSeat, PokerState } from '../../../../domain/games/poker.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import {
  ChipStack,
  formatNumber,
  markedOnTable,
  SeatAvatar,
  SeatStatusBadge,
  useDealIn,
} from '../../kit/index.ts';
import { PlayingCard } from '../../kit/playing-cards/index.ts';
import { isAtSide, type Point } from './layout.ts';
import { handName } from './showdown.ts';

/**
 * The texts are typed by label's parameter, so a badge without a matching translation call doesn't
 * compile. Being used just as a type, label may be defined further down.
 */
const ACTION_BADGES: Record<PokerMove, readonly [label: Parameters<typeof label>[0], tone: string]> = {
  fold: ['Pas', 'off'],
  check: ['Kontrol', 'white'],
  call: ['Gör', 'blue'],
  bet: ['Bahis', 'gold'],
  raise: ['Artır', 'gold'],
  all_in: ['All-in', 'ember'],
};
const label = (text: 'Pas' | 'Kontrol' | 'Gör' | 'Bahis' | 'Artır' | 'All-in') =>
  translateWithContext('poker', text);

/**
 * The horizontal place goes into a custom property for the stylesheet to use, while top is set
 * directly.
 */
const at = ({ x, y }: Point) => ({ '--x': `${x}%`, top: `${y}%` }) as CSSProperties;

/** Where cards are dealt from, and how they lie there. */
export interface Dealing {
  /** False while a table that was just opened is drawn. */
  live: RefObject<boolean>;
  /** The winning five, once there are any. */
  best?: ReadonlySet<string>;
}

interface PokerSeatPlateProps extends Dealing {
  state: PokerState;
  index: number;
  seat: PokerSeat;
  point: Point;
  /** Its place in the order of the seats shown, and their number. */
  place: number;
  count: number;
  wide: boolean;
  deadlineAt: number | null;
  isWinner: boolean;
}

export function PokerSeatPlate(props: PokerSeatPlateProps) {
  const { state, index, seat, point, wide, deadlineAt, isWinner } = props;
  const { phase, me, turn, button, turn_ms } = state;
  const isOwn = index === me.seat;
  const isOver = phase === 'showdown';
  // A player who is all-in also has an empty stack, but is still in the hand and so not counted
  // here.
  const isBroke = !seat.in_hand && !seat.stack && !seat.waiting;
  // The centre lies at 50, so a seat straight above or below it doesn't count as right.
  const isRight = point.x > 56;
  // At showdown the figure of the stack is shown again instead of the all-in text.
  const isAllIn = seat.all_in && !seat.stack && !isOver;
  return (
    <div
      data-seat={index}
      className={joinClassNames('chair', {
        own: isOwn,
        right: isRight,
        side: isAtSide(point),
        out: seat.folded || isBroke || seat.waiting,
        winner: isWinner,
      })}
      style={at(point)}
    >
      <SeatAvatar
        userId={seat.user}
        size={isOwn || wide ? 34 : 30}
        me={isOwn}
        turn={phase === 'betting' && turn === index}
        deadlineAt={deadlineAt}
        total={turn_ms}
        sub={isAllIn ? 'ALL-IN' : formatNumber(seat.stack)}
      />
      <SeatBadge seat={seat} isOver={isOver} />
      {button === index && <DealerButton />}
      <SeatStatusBadge away={seat.away} waiting={seat.waiting} />
      {isBroke && <small>{translate('Fişi bitti')}</small>}
      {seat.cards.length > 0 && <HoleCards {...props} isOwn={isOwn} isOver={isOver} />}
    </div>
  );
}

/** What somebody has done last; at the end, what they have won. */
function SeatBadge({ seat, isOver }: { seat: PokerSeat; isOver: boolean }) {
  const { last, bet, net, hand, folded } = seat;
  if (isOver && net > 0) return <span className="pill badge won">+{formatNumber(net)}</span>;
  // HoleCards already names a hand that lies open at the end, so the last move's badge makes way
  // for it. A winner has returned above with the amount won.
  const isHandShown = isOver && hand && isFaceUp(seat) && !folded;
  if (!last || isHandShown) return null;
  const [text, tone] = ACTION_BADGES[last];
  return (
    <span key={`${last} ${bet}`} className={`pill badge pop ${tone}`}>
      {label(text)}
    </span>
  );
}

/**
 * A '?' stands for a face-down card. No cards at all count as not face up, which the length check
 * ensures.
 */
const isFaceUp = ({ cards }: PokerSeat): boolean => cards.length > 0 && !cards.includes('?');

const DealerButton = () => (
  <b className="dealer" role="img" aria-label={translate('Krupiye düğmesi')}>
    D
  </b>
);

interface HoleCardsProps extends PokerSeatPlateProps {
  isOwn: boolean;
  isOver: boolean;
}

/**
 * Cards are dealt round by round: with four players the first cards start at 0, 60, 120 and 180
 * ms, and the player in place 2 gets the second at (1 * 4 + 2) * 60 = 360 ms.
 */
function HoleCards({ state, seat, place, count, wide, isWinner, isOwn, isOver, ...dealing }: HoleCardsProps) {
  const isUp = isFaceUp(seat);
  // Widths for the narrow and the wide layout: own cards are largest, then others' open cards,
  // then hidden ones.
  const [narrowWidth, wideWidth] = isOwn ? [44, 62] : isUp ? [30, 40] : [22, 30];
  // One's own hand is named during play too, another's at showdown or once it was shown.
  const isNamed = seat.hand && isUp && !seat.folded && (isOwn || isOver || seat.shown);
  // Once there is a winning five, open cards outside it and those of losers are dimmed; hidden
  // cards get no mark.
  const markOf = (code: CardCode) =>
    dealing.best && isUp ? (isWinner && dealing.best.has(code) ? 'best' : 'dim') : undefined;
  return (
    <div className={joinClassNames('hole', isUp && 'up')}>
      <span>
        {seat.cards.map((code, card) => (
          <HoleCard
            key={`${state.hand_no} ${card}`}
            code={code}
            card={card}
            width={wide ? wideWidth : narrowWidth}
            delay={(card * count + place) * 60}
            mark={markOf(code)}
            live={dealing.live}
          />
        ))}
      </span>
      {isNamed && (
        <span className={joinClassNames('pill', isWinner && 'gold')}>{handName(seat.hand!.name)}</span>
      )}
    </div>
  );
}

interface HoleCardProps extends Pick<Dealing, 'live'> {
  code: CardCode;
  card: number;
  width: number;
  delay: number;
  mark?: 'best' | 'dim';
}

function HoleCard({ code, card, width, delay, mark, live }: HoleCardProps) {
  const ref = useRef<HTMLSpanElement>(null);
  // While a table just opened is drawn, there is no starting point and null is returned, so cards
  // already held aren't dealt again.
  useDealIn(ref, (dealt) => (live.current ? markedOnTable(dealt, 'pot') : null), { delay });
  // The second card slides over the first by 42 percent of its width, about 18 px at a width of
  // 44.
  return (
    <span ref={ref} className={mark} style={card ? { marginLeft: -0.42 * width } : undefined}>
      <PlayingCard code={code} width={width} glow={mark === 'best'} dim={mark === 'dim'} />
    </span>
  );
}

interface BetMarkerProps {
  index: number;
  amount: number;
  point: Point;
  own: boolean;
}

/**
 * The chip stack must stay a direct child of the data-bet element, since usePotChipFlights
 * measures it there. Keying the sum by its amount mounts it anew whenever the bet changes.
 */
export const BetMarker = ({ index, amount, point, own }: BetMarkerProps) => (
  <div data-bet={index} className={joinClassNames('bet', own && 'mine')} style={at(point)}>
    <ChipStack amount={amount} size={20} />
    <span key={amount} className="pill pop">
      {formatNumber(amount)}
    </span>
  </div>
);
