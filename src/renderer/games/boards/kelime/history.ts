/** What I remember of a match, and can show to others. */
import { useState } from 'react';
import { isSolved, KELIME_ROWS, type KelimeMark, type KelimeState } from '../../../../domain/games/kelime.ts';
import { translate } from '../../../core/translate.ts';
import { rowsOf } from './standing.ts';

/**
 * Holds marks without their letters, so sharing it gives no word away.
 */
export interface PlayedRound {
  round: number;
  rows: KelimeMark[][];
  solved: boolean;
}

/** The rounds of this match that I have seen to their end, in their order. */
export function useRoundHistory(state: KelimeState): readonly PlayedRound[] {
  const [known, setKnown] = useState<{ state?: KelimeState; history: readonly PlayedRound[] }>({
    history: [],
  });
  // Sets state while rendering, which React answers by rendering again at once. This check ends
  // that, so `state` must stay the same object until something changes.
  if (known.state === state) return known.history;
  const history = withRound(known.history, state);
  setKnown({ state, history });
  return history;
}

/**
 * The first round in play starts a new match and empties the list; later rounds leave it alone. A
 * round that comes again replaces its earlier entry.
 */
export function withRound(history: readonly PlayedRound[], state: KelimeState): readonly PlayedRound[] {
  const { phase, round, mode, me } = state;
  if (phase === 'playing') return round === 1 ? [] : history;
  const rows = rowsOf(state).map(({ marks }) => marks);
  // Rows of a shared game belong to watchers too, those of a race to seated players.
  const isMine = mode === 'coop' || me.seat !== null;
  if (phase === 'lobby' || !round || !isMine || !rows.length) return history;
  return [
    ...history.filter((other) => other.round !== round),
    { round, rows, solved: isSolved(rows.at(-1)) },
  ].toSorted((a, b) => a.round - b.round);
}

/**
 * The mark is the index: 0, 1 or 2.
 */
const SQUARES = ['⬛', '🟨', '🟩'];
const CONTRAST_SQUARES = ['⬛', '🟦', '🟧'];

/** The match in coloured squares: it tells no word. */
export function shareText(state: KelimeState, history: readonly PlayedRound[], isContrast: boolean): string {
  const { mode, me, seats, coop_wins: w, rounds_total: n } = state;
  // Null in a shared game and for watchers; the headline then counts the group's words.
  const mine = mode === 'race' && me.seat !== null ? seats[me.seat] : null;
  const squares = isContrast ? CONTRAST_SQUARES : SQUARES;
  return [
    mine
      ? translate('Kelime Avı · {n} puan', { n: mine.total })
      : translate('Kelime Avı · {w}/{n} sözcük', { w, n }),
    ...history.map(({ round, rows, solved }) => {
      const tries = `${solved ? rows.length : 'X'}/${KELIME_ROWS}`;
      const marks = rows.map((row) => row.map((mark) => squares[mark]).join(''));
      return `${translate('Tur {n}', { n: round })}: ${[tries, ...marks].join(' ')}`;
    }),
  ].join('\n');
}

/** 83,400 ms are 1:23. */
export function formatMinSec(ms: number): string {
  // Rounds before splitting, so 59,600 ms give 1:00 and not 0:60.
  const seconds = Math.round(ms / 1000);
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
}
