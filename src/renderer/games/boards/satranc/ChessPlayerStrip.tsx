/*
 * Shows one player's strip beside the chess board: avatar, captured pieces, lead in material and
 * clock. All of it is worked out from the state on each render. `turn` lights up the player, while
 * `clocks.running` decides whether the clock gets a deadline.
 */
import {
  type ChessColor,
  type ChessSeat,
  type SatrancState,
  FIRST_MOVE_MS,
} from '../../../../domain/games/satranc.ts';
import { PIECE_VALUES } from '../../../../domain/games/satranc.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { SeatAvatar, SeatStatusBadge } from '../../kit/index.ts';
import { pieceColor } from './board.ts';
import { ChessPiece } from './ChessPiece.tsx';
import { ChessClock, FirstMoveCountdown, timeControlMs } from './clock.tsx';

interface ChessPlayerStripProps {
  state: SatrancState;
  index: number;
  seat: ChessSeat;
  deadlineAt: number | null;
}

export function ChessPlayerStrip({ state, index, seat, deadlineAt }: ChessPlayerStripProps) {
  const { phase, turn, clocks, captured, me, tc } = state;
  // A seat may have no colour yet; it is then shown as white.
  const color = seat.color ?? 'w';
  const isTurn = phase === 'playing' && turn === color;
  const isRunning = clocks.running === color;
  // The two sides' leads are opposite numbers, so at most one strip shows one.
  const lead = materialLead(state.board, color);
  // Each bot level other than easy is shown as the middle one. A person has no level.
  const level =
    seat.bot && (seat.bot === 'easy' ? translate('Kolay') : translateWithContext('bilgisayar', 'Orta'));
  // The key of the clock holds the user and the phase, so a change of either starts it afresh.
  // Among the captured pieces, one equal to its left neighbour gets the class `same`.
  return (
    <div className="board-seat">
      <SeatAvatar
        userId={seat.user}
        size={28}
        me={index === me.seat}
        turn={isTurn}
        deadlineAt={deadlineAt}
        total={clocks.first_move ? FIRST_MOVE_MS : timeControlMs(tc)}
        sub={level}
        className="flat"
      />
      <SeatStatusBadge away={seat.away} waiting={seat.waiting} />
      {captured[color].length > 0 && (
        <span className="prey-row" role="img" aria-label={translate('Aldığı taşlar')}>
          {captured[color].map((piece, place, all) => (
            <span key={place} className={piece === all[place - 1] ? 'same' : undefined}>
              <ChessPiece piece={piece} size={18} />
            </span>
          ))}
        </span>
      )}
      {lead > 0 && <span className="lead">+{lead}</span>}
      <span className="far">
        {clocks.first_move && isTurn && <FirstMoveCountdown deadlineAt={deadlineAt} />}
        <ChessClock
          key={`${seat.user} ${phase}`}
          time={clocks[color]}
          deadlineAt={isRunning ? deadlineAt : null}
          me={index === me.seat}
        />
      </span>
    </div>
  );
}

/** How much more this side has on the board, in pawns. */
export const materialLead = (board: string, color: ChessColor): number =>
  Array.from(board).reduce((sum, piece) => {
    // Empty squares have no value and count as 0.
    const worth = PIECE_VALUES[piece.toLowerCase()] ?? 0;
    // With 5 for a rook and 3 for a knight, a rook against a knight gives 2 for one side and -2
    // for the other.
    return sum + (pieceColor(piece) === color ? worth : -worth);
  }, 0);
