/*
 * Draws one place at the table: a button to sit down if it is empty, otherwise the seat's hands,
 * its stake and its player. BlackjackSeatColumn works out whose turn it is and passes that down,
 * and SeatHands uses it to mark the hand in play. The props for dealing go through both untouched
 * until they reach HandCards.
 */
import {
  type BlackjackSeat,
  type BlackjackState,
  BLACKJACK_TURN_MS,
} from '../../../../domain/games/blackjack.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, ChipStack, formatChips, SeatAvatar } from '../../kit/index.ts';
import { BlackjackHandBadge } from './badges.tsx';
import { type Dealing, HandCards } from './dealt.tsx';
import { seatHands } from './hands.ts';

interface BlackjackSeatColumnProps extends Dealing {
  state: BlackjackState;
  index: number;
  width: number;
  deadlineAt: number | null;
  act: Act;
}

export function BlackjackSeatColumn({
  state,
  index,
  width,
  deadlineAt,
  act,
  ...dealing
}: BlackjackSeatColumnProps) {
  const { seats, me, turn, phase } = state;
  const seat = seats[index];
  // Somebody who already has a seat sees the button disabled, so changing places means leaving
  // first. The op sends the index from 0 while the label counts from 1.
  if (!seat) {
    return (
      <div className="place">
        <button
          type="button"
          className="sit"
          aria-label={translate('{n}. koltuğa otur', { n: index + 1 })}
          disabled={me.seat !== null}
          onClick={() => act({ op: 'sit', seat: index })}
        >
          {translate('Otur')}
        </button>
      </div>
    );
  }
  const isMe = me.seat === index;
  const isOnTurn = phase === 'playing' && turn === index;
  // Under the name, the ready mark replaces the balance only until the round begins; with in_round
  // set the chips show again.
  return (
    <div className={joinClassNames('place', isMe && 'mine')}>
      <SeatHands seat={seat} width={width} isOnTurn={isOnTurn} settled={phase === 'settled'} {...dealing} />
      <Stake seat={seat} />
      <SeatAvatar
        userId={seat.user}
        size={28}
        me={isMe}
        turn={isOnTurn}
        deadlineAt={deadlineAt}
        total={BLACKJACK_TURN_MS}
        sub={seat.ready && !seat.in_round ? translate('Hazır') : formatChips(seat.balance)}
      />
    </div>
  );
}

interface SeatHandsProps extends Dealing {
  seat: BlackjackSeat;
  width: number;
  isOnTurn: boolean;
  settled: boolean;
}

function SeatHands({ seat, width, isOnTurn, settled, ...dealing }: SeatHandsProps) {
  const hands = seatHands(seat);
  const isSplit = hands.length > 1;
  // Split hands shrink to share the column. From a width of 70, one hand keeps 70, two get 43.4
  // each, and three or more get 35.
  const handWidth = width * (hands.length > 2 ? 0.5 : isSplit ? 0.62 : 1);
  return (
    <div className={joinClassNames('hands', isSplit && 'split')}>
      {hands.map((hand, place) => {
        // A single hand is never marked, since the turn on the avatar says enough.
        const isActive = isSplit && isOnTurn && place === (seat.active ?? 0);
        // Finished hands are set back only while their seat is still on turn. Afterwards all hands
        // of the split look alike again.
        const isPast = isSplit && isOnTurn && !isActive && hand.done;
        return (
          <div key={place} className={joinClassNames('hand', { active: isActive, past: isPast })}>
            <HandCards hand={hand} width={handWidth} {...dealing} />
            <BlackjackHandBadge hand={hand} settled={settled} small={isSplit} />
          </div>
        );
      })}
    </div>
  );
}

/**
 * Insurance is shown only beside a bet. Without one an empty element takes the place of the pile.
 */
const Stake = ({ seat: { bet, insurance } }: { seat: BlackjackSeat }) => (
  <div className="stake">
    {bet > 0 ? (
      <>
        <ChipStack amount={bet} size={26} />
        <b>{formatChips(bet)}</b>
        {insurance > 0 && (
          <span className="pill gold">{translate('Sigorta {n}', { n: formatChips(insurance) })}</span>
        )}
      </>
    ) : (
      <i />
    )}
  </div>
);
