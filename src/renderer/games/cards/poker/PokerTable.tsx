/*
 * Puts the whole table together from one state: header, board, seats, bets, flying chips,
 * celebration and the end of the match. Winners and the best five are worked out once here and
 * handed down, so seats and board agree on what to highlight. The table element is shared by ref
 * with the flight hook, which measures its children after they have been drawn.
 */
import { Trophy, Wallet } from 'lucide-react';
import { type RefObject, useRef } from 'react';
import type { PokerState } from '../../../../domain/games/poker.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import {
  type Act,
  BurstText,
  formatNumber,
  PlayAgainButton,
  seatsInOrder,
  usePlayerInfo,
} from '../../kit/index.ts';
import { usePotChipFlights } from './ChipFlights.tsx';
import { betMarkerPoint, seatEllipsePoint } from './layout.ts';
import { PokerBoard } from './PokerBoard.tsx';
import { BetMarker, PokerSeatPlate } from './PokerSeats.tsx';
import { bestFiveSet, pokerCelebration, winnersOf } from './showdown.ts';

interface PokerTableProps {
  state: PokerState;
  deadlineAt: number | null;
  wide: boolean;
  live: RefObject<boolean>;
  act: Act;
}

export function PokerTable({ state, deadlineAt, wide, live, act }: PokerTableProps) {
  const table = useRef<HTMLDivElement>(null);
  // The spans returned are placed by pixels from this table's corner, so they have to be rendered
  // inside it, in the flights layer below.
  const flights = usePotChipFlights(state, table);
  const best = bestFiveSet(state);
  const winners = winnersOf(state);
  const celebration = pokerCelebration(state);
  // Gives the order around the table; the position in this list, not the seat's index, decides
  // where somebody sits on the ellipse. Its entries must be occupied seats, as the lookup below
  // relies on it.
  const order = seatsInOrder(state);
  // Places are fixed first and the list is sorted by seat index afterwards. Elements thus keep one
  // order in the DOM however the view is rotated: an order of 3, 5, 0 gives places 0, 1, 2 but is
  // rendered as 0, 3, 5.
  const shown = order
    .map((index, place) => ({
      index,
      place,
      seat: state.seats[index]!,
      point: seatEllipsePoint(place, order.length),
    }))
    .toSorted((a, b) => a.index - b.index);
  return (
    <div ref={table} className={joinClassNames('poker-table', order.length > 6 && 'full')}>
      <div className="oval" aria-hidden />
      <PokerHeader state={state} />
      <PokerBoard state={state} live={live} best={best} />
      {shown.map((chair) => (
        <PokerSeatPlate
          key={chair.index}
          {...chair}
          state={state}
          count={order.length}
          wide={wide}
          deadlineAt={deadlineAt}
          isWinner={winners.has(chair.index)}
          live={live}
          best={best}
        />
      ))}
      {shown.map(
        ({ index, seat, point }) =>
          seat.bet > 0 && (
            <BetMarker
              key={index}
              index={index}
              amount={seat.bet}
              point={betMarkerPoint(point, index === state.me.seat)}
              own={index === state.me.seat}
            />
          ),
      )}
      <div className="flights" aria-hidden>
        {flights}
      </div>
      {celebration && <BurstText id={celebration.key + state.hand_no} text={celebration.text} />}
      {state.phase === 'game_end' && <PokerMatchEnd state={state} act={act} />}
    </div>
  );
}

/**
 * The hand number is left out before the first hand, while it is still 0.
 */
function PokerHeader({ state: { mode, blinds, hand_no, me } }: { state: PokerState }) {
  return (
    <div className="about">
      <span className="pill">
        {mode === 'free' ? translate('Serbest') : translate('Maç')} · {formatNumber(blinds.small)}/
        {formatNumber(blinds.big)}
        {hand_no > 0 && <span> · {translate('El {n}', { n: hand_no })}</span>}
      </span>
      {mode === 'free' && typeof me.wallet === 'number' && (
        <span className="pill gold">
          <Wallet size={12} aria-hidden />
          {formatNumber(me.wallet)}
        </span>
      )}
    </div>
  );
}

function PokerMatchEnd({ state, act }: { state: PokerState; act: Act }) {
  const { winner, seats, me } = state;
  // Without a winner the index -1 finds no seat, which leads to the neutral text and no chip
  // count.
  const seat = seats[winner ?? -1];
  // Called with an empty id if there is no seat, since a hook can't be skipped.
  const { name } = usePlayerInfo(seat?.user ?? '');
  return (
    <div className="glass game-result">
      <Trophy size={28} aria-hidden />
      <span className="felt-caps">{translate('MAÇ BİTTİ')}</span>
      <h3>
        {!seat
          ? translate('Maç bitti.')
          : winner === me.seat
            ? translate('Kazandın!')
            : translate('{name} kazandı', { name })}
      </h3>
      {seat && <p>{translate('{n} fiş', { n: formatNumber(seat.stack) })}</p>}
      <PlayAgainButton state={state} act={act} />
    </div>
  );
}
