/** Above the board: the round, its clock, and whose turn it is. */
import { useState } from 'react';
import { isSolved, type KelimeState } from '../../../../domain/games/kelime.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { SeatAvatar, SeatStatusBadge, TimeBar, useCountdown } from '../../kit/index.ts';
import { WaitingBadge } from './MiniBoards.tsx';

/**
 * From here on the clock and the time bar are marked as late.
 */
const LATE_SECONDS = 15;

interface KelimeHeaderProps {
  state: KelimeState;
  deadlineAt: number | null;
  hasStarted: boolean;
}

/**
 * A race shows the time left once the round has started; the shared board shows how many words
 * were found out of the rounds behind it.
 */
export function KelimeHeader({ state, deadlineAt, hasStarted }: KelimeHeaderProps) {
  const { phase, mode, round, rounds_total: total, dict, shared, coop_wins } = state;
  const isRace = mode === 'race';
  // The last row still turns over: its word counts once the round is over.
  const isOpen = phase === 'playing';
  // Holds back the word just found while the round is still being played. With 3 wins and a solved
  // last row it shows 2, and 3 as soon as the phase changes. The total below does the same: round
  // 4 counts as 3 rounds while it is open, and never falls below 0.
  const w = coop_wins - Number(isOpen && isSolved(shared.at(-1)?.marks));
  return (
    <header>
      <span className="pill">{translate('Tur {n}/{total}', { n: round, total })}</span>
      <span>
        {isRace ? translate('Yarış') : translate('Sırayla')}
        {!dict && ` · ${translate('sözlük kapalı')}`}
      </span>
      {isRace && hasStarted && <TimeLeft deadlineAt={deadlineAt} />}
      {!isRace && <b>{translate('Bulunan {w}/{n}', { w, n: Math.max(0, isOpen ? round - 1 : round) })}</b>}
    </header>
  );
}

/**
 * Shows nothing without a deadline. The seconds are padded to two digits: 65 gives 1:05.
 */
function TimeLeft({ deadlineAt }: { deadlineAt: number | null }) {
  const seconds = useCountdown(deadlineAt);
  if (seconds === null) return null;
  return (
    <b
      role="timer"
      aria-label={translate('Kalan süre')}
      className={joinClassNames(seconds <= LATE_SECONDS && 'late')}
    >
      {Math.floor(seconds / 60)}:{String(seconds % 60).padStart(2, '0')}
    </b>
  );
}

/** Along the table's upper edge. */
export function RaceTimeBar({ deadlineAt, total }: { deadlineAt: number | null; total: number }) {
  // The bar gets the deadline itself; the seconds are counted here only for the class of the last
  // stretch. Without a deadline it is never late.
  const seconds = useCountdown(deadlineAt);
  const isLate = seconds !== null && seconds < LATE_SECONDS;
  return (
    <TimeBar
      deadlineAt={deadlineAt}
      total={total}
      className={joinClassNames('race-time', isLate && 'late')}
    />
  );
}

/** A new state tells anew what is left: give its number as the key. */
export function RoundCountdown({ state }: { state: KelimeState }) {
  // The initial function runs once per mount, which fixes the start time. Worked out on each
  // render, it would move along with the clock and the countdown would never end. This is also why
  // the caller must give a new key for a new `starting_ms` to count.
  const [startsAt] = useState(() => performance.now() + (state.starting_ms ?? 0));
  const seconds = useCountdown(startsAt);
  // Covers both null and 0, so the overlay goes away when the time is up.
  if (!seconds) return null;
  return (
    <div className="countdown">
      <span className="felt-caps">
        {translate('TUR {n}/{total}', { n: state.round, total: state.rounds_total })}
      </span>
      <strong key={seconds}>{seconds}</strong>
    </div>
  );
}

/** On a shared board: who types now, and who comes next. */
export const CoopSeats = ({ state, deadlineAt }: { state: KelimeState; deadlineAt: number | null }) => (
  <div className="typists">
    {state.seats.map(
      (seat, place) =>
        seat && (
          <div key={seat.user}>
            <SeatAvatar
              userId={seat.user}
              size={26}
              me={place === state.me.seat}
              turn={state.phase === 'playing' && state.turn === place}
              deadlineAt={deadlineAt}
              total={state.turn_ms}
            />
            {seat.waiting && !seat.away ? <WaitingBadge /> : <SeatStatusBadge away={seat.away} />}
          </div>
        ),
    )}
  </div>
);
