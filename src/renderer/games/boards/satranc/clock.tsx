/*
 * Shows the time a player has left, and the seconds remaining for the first move. A running clock
 * counts down to deadlineAt on the performance.now() scale, while a standing one shows the time it
 * was given. useTimeLeft rounds to what is visible, so timer ticks that change nothing on screen
 * cause no render.
 */
import { useCallback, useEffect, useRef, useSyncExternalStore } from 'react';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { gameSoundRecipes, useCountdown } from '../../kit/index.ts';

const TENTHS_BELOW = 10_000;
const SOON_BELOW = 30_000;

/** Minutes and seconds rounded up; below ten seconds tenths, cut. */
export function formatChessClock(ms: number): string {
  // 9,999 ms reads "9.9", 10,000 reads "0:10", and 61,200 rounds up to 62 seconds, "1:02". A
  // negative rest reads "0.0".
  const left = Math.max(0, ms);
  if (left < TENTHS_BELOW) return (Math.floor(left / 100) / 10).toFixed(1);
  const seconds = Math.ceil(left / 1000);
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
}

/** The starting time of "5+0", in milliseconds. */
export const timeControlMs = (tc: string): number => Number(tc.split('+')[0]) * 60_000;

interface ChessClockProps {
  /** Left when the state was sent. */
  time: number;
  /** When it will be over; null while it stands. */
  deadlineAt: number | null;
  me: boolean;
}

export function ChessClock({ time, deadlineAt, me }: ChessClockProps) {
  const left = useTimeLeft(time, deadlineAt);
  const runs = deadlineAt !== null;
  const isLate = left < TENTHS_BELOW;
  // Never reset, so a clock that climbs back over ten seconds does not warn again while it stays
  // mounted.
  const hasWarned = useRef(false);
  // Runs after each render without a dependency list; the guards let the sound through once, for
  // my own running clock only.
  useEffect(() => {
    if (!me || !runs || !isLate || left <= 0 || hasWarned.current) return;
    hasWarned.current = true;
    gameSoundRecipes.turn();
  });
  return (
    <b role="timer" className={joinClassNames('time', { runs, late: isLate, soon: left < SOON_BELOW })}>
      {formatChessClock(left)}
    </b>
  );
}

/** As exact as it is shown, so that it is drawn again only when it reads differently. */
function useTimeLeft(time: number, deadlineAt: number | null): number {
  const read = () => {
    // useSyncExternalStore compares successive reads, and the raw difference would be new at each
    // call and keep it rendering. Rounded, 9,870 becomes 9,800 and 12,300 becomes 13,000.
    const left = Math.max(0, deadlineAt === null ? time : deadlineAt - performance.now());
    return left < TENTHS_BELOW ? Math.floor(left / 100) * 100 : Math.ceil(left / 1000) * 1000;
  };
  // Kept the same between renders, since a new function would make React subscribe again and
  // restart the timer.
  const everyMoment = useCallback(
    (tick: () => void) => {
      if (deadlineAt === null) return () => {};
      let timer: ReturnType<typeof setTimeout>;
      const next = () => {
        // Fast ticks begin a second early, at eleven seconds, so the change to tenths is not up to
        // 250 ms late.
        const isSoon = deadlineAt - performance.now() < TENTHS_BELOW + 1000;
        timer = setTimeout(
          () => {
            tick();
            next();
          },
          isSoon ? 100 : 250,
        );
      };
      next();
      return () => clearTimeout(timer);
    },
    [deadlineAt],
  );
  return useSyncExternalStore(everyMoment, read);
}

const HURRY_SECONDS = 10;

export function FirstMoveCountdown({ deadlineAt }: { deadlineAt: number | null }) {
  const seconds = useCountdown(deadlineAt);
  if (seconds === null) return null;
  return (
    <span className={joinClassNames('first-move', seconds <= HURRY_SECONDS && 'late')}>
      {translate('İlk hamle {n} sn', { n: seconds })}
    </span>
  );
}
