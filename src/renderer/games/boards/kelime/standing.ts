/** Where I stand in a round. */
import { isSolved, type KelimeRow, type KelimeState } from '../../../../domain/games/kelime.ts';

export interface Standing {
  /** On the board that I look at. */
  rows: readonly KelimeRow[];
  hasStarted: boolean;
  /** I have a seat and don't wait for the next round. */
  isPlaying: boolean;
  /** On a shared board. */
  isMyTurn: boolean;
  canType: boolean;
  isSolved: boolean;
  /** A race of others. */
  isWatching: boolean;
}

export const rowsOf = ({ mode, me, shared }: KelimeState): readonly KelimeRow[] =>
  mode === 'race' ? (me.guesses ?? []) : shared;

export function standingIn(state: KelimeState, isCountdownOver: boolean): Standing {
  const { phase, mode, me, seats, turn } = state;
  const rows = rowsOf(state);
  const hasStarted = phase === 'playing' && isCountdownOver;
  const mine = me.seat === null ? null : seats[me.seat];
  const isPlaying = Boolean(mine && !mine.waiting);
  const isMyTurn = mode === 'coop' && phase === 'playing' && me.seat !== null && turn === me.seat;
  return {
    rows,
    hasStarted,
    isPlaying,
    isMyTurn,
    canType: hasStarted && isPlaying && (mode === 'race' ? !me.done : isMyTurn),
    isSolved: mode === 'race' ? Boolean(me.solved) : isSolved(rows.at(-1)?.marks),
    isWatching: mode === 'race' && !isPlaying,
  };
}

/** There is a row to type in only while somebody may. */
export function textOf(
  { phase, mode, me }: KelimeState,
  { isPlaying }: Standing,
  text: string,
): string | null {
  const isOpen = mode === 'coop' || (isPlaying && !me.done);
  return phase === 'playing' && isOpen ? text : null;
}
