/*
 * Puts the whole table together for both modes. The state and the start countdown give a standing,
 * which says what this player may see and do; typing builds on it, and both the keys on screen and
 * the captured ones of the real keyboard end in the same `press`. In a race the rivals' small
 * boards stand above or beside the grid depending on the width, and an onlooker sees those boards
 * in place of the grid. The results are laid over the table.
 */
import { type RefObject, useEffect, useRef } from 'react';
import { joinClassNames } from '../../../core/classes.ts';
import { isCutOff, isUsingKeyboard } from '../../../core/hands.ts';
import { translate } from '../../../core/translate.ts';
import type { KelimeState } from '../../../../domain/games/kelime.ts';
import {
  BurstText,
  FeltTable,
  type GameTableProps,
  prefersReducedMotion,
  SNAP_EASING,
} from '../../kit/index.ts';
import { CoopSeats, KelimeHeader, RaceTimeBar, RoundCountdown } from './KelimeHeader.tsx';
import { GuessGrid } from './GuessGrid.tsx';
import { KelimeKeyboard } from './KelimeKeyboard.tsx';
import { KelimeGameEnd, KelimeRoundEnd } from './KelimeResults.tsx';
import { CoopStatus, KelimeStatusBar } from './KelimeStatus.tsx';
import { useRoundHistory } from './history.ts';
import { useBoardKeyCapture } from './keys.ts';
import { MiniBoardsRow, SeatGrid, SeatSideList } from './MiniBoards.tsx';
import { useNewRow, usePraise } from './reveal.ts';
import { standingIn } from './standing.ts';
import { type Note, useHasStarted, useTyping } from './use-typing.ts';

interface KelimeBoardProps extends GameTableProps<KelimeState> {
  isContrast: boolean;
  toggleContrast(): void;
}

export function KelimeBoard({ game, wide, act, isContrast, toggleContrast }: KelimeBoardProps) {
  const { state, deadlineAt, seq } = game;
  const { phase, mode, round, seats, me, shared } = state;
  const board = useRef<HTMLDivElement>(null);
  const typingRow = useRef<HTMLDivElement>(null);
  // Comes before the hooks below, which depend on it: typing needs the standing, the new row is
  // found from its row count, and the praise needs that new row.
  const standing = standingIn(state, useHasStarted(state.starting_ms, seq));
  const { rows, hasStarted, isPlaying, isWatching, isSolved, canType } = standing;
  const { current, note, isOpen, press } = useTyping(state, standing, act);
  const newRow = useNewRow(round, rows.length);
  const praise = usePraise(newRow, round, isSolved);
  const history = useRoundHistory(state);
  const capture = useBoardKeyCapture(board, press, isOpen);
  useShake(typingRow, note);

  // The button that started the round is gone, and the pointer may rest where it was: one types at once.
  const couldType = useRef(canType);
  useEffect(() => {
    // The body has the focus when nothing else does. Without this test the board would pull the
    // focus out of a field someone is writing in.
    const isFree = document.activeElement === document.body && !isCutOff();
    // On the first run the ref equals `canType`, so a board that opens in the middle of a round
    // takes the focus only from someone who uses the keyboard. After that, the change from false
    // to true is enough.
    const begins = canType && (!couldType.current || isUsingKeyboard());
    if (begins && isFree) board.current?.focus({ preventScroll: true });
    // Written last, since the line above still needs the old value.
    couldType.current = canType;
  }, [canType]);

  const isRace = mode === 'race';
  // Drops empty seats and one's own. With seats A, empty and B, the player in seat 0 gets only B;
  // an onlooker, whose seat is null, gets both.
  const others = seats.flatMap((seat, place) => (seat && place !== me.seat ? seat : []));
  const hasRivals = isRace && others.length > 0 && !isWatching;
  return (
    <>
      <FeltTable
        {...capture}
        ref={board}
        role="group"
        aria-label={translate('Kelime Avı tahtası')}
        className={joinClassNames('hunt board', wide && 'wide', isContrast && 'contrast')}
      >
        {isRace && hasStarted && <RaceTimeBar deadlineAt={deadlineAt} total={state.time * 1000} />}
        <div className="column">
          <KelimeHeader state={state} deadlineAt={deadlineAt} hasStarted={hasStarted} />
          {hasRivals && !wide && <MiniBoardsRow seats={others} />}
          {!isRace && <CoopSeats state={state} deadlineAt={deadlineAt} />}
          {isWatching ? (
            <SeatGrid seats={others.filter((seat) => !seat.waiting)} />
          ) : (
            <GuessGrid
              rows={rows}
              current={current}
              typingRow={typingRow}
              newRow={newRow}
              solved={isSolved}
              authors={isRace ? null : shared.map(({ seat }) => seats[seat]?.user)}
            />
          )}
          <CoopStatus state={state} standing={standing} note={note} />
          {(isPlaying || !isRace) && (
            <KelimeKeyboard
              keyboard={me.keyboard ?? {}}
              rows={rows.length}
              onKey={press}
              disabled={!isOpen}
            />
          )}
        </div>
        {hasRivals && wide && <SeatSideList seats={others} />}
        {phase === 'playing' && !hasStarted && <RoundCountdown key={seq} state={state} />}
        {praise && <BurstText {...praise} />}
        {phase === 'round_end' && <KelimeRoundEnd state={state} deadlineAt={deadlineAt} />}
        {phase === 'game_end' && (
          <KelimeGameEnd state={state} history={history} isContrast={isContrast} act={act} />
        )}
      </FeltTable>
      <KelimeStatusBar state={state} act={act} isContrast={isContrast} toggleContrast={toggleContrast} />
    </>
  );
}

/**
 * Sideways offsets that grow smaller and end at 0, so the row comes to rest where it was.
 */
const SHAKE = [0, -8, 7, -5, 3, 0].map((x) => ({ transform: `translateX(${x}px)` }));

/**
 * Runs when the note becomes another object, not on each render, so one note shakes the row once.
 * Those who ask for reduced motion get no shake, and without a typed row there is nothing to move.
 */
function useShake(row: RefObject<HTMLElement | null>, note: Note | null): void {
  useEffect(() => {
    if (note && !prefersReducedMotion()) row.current?.animate(SHAKE, { duration: 380, easing: SNAP_EASING });
  }, [row, note]);
}
