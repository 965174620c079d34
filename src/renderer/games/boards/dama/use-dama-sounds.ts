/*
 * Compares each new state with the one before, then announces the move, the player's turn and the
 * result.
 */
import { type DamaState, pieceOwner } from '../../../../domain/games/dama.ts';
import { gameSoundRecipes, isEndNew, isTurnNew, sayPlay, useStateChange } from '../../kit/index.ts';
import { damaSquareName } from './geometry.ts';

/** The moves themselves sound with their movement. */
export const useDamaSounds = (state: DamaState): void =>
  useStateChange(state, (now, before) => {
    // The mover is read from the square where the path ends, as the board is already the new one.
    // Path 26, 42, 44 is said as "c4 c6 e6".
    if (now.last && now.plies > before.plies) {
      sayPlay(
        now,
        pieceOwner(now.board[now.last.path.at(-1)!]!)!,
        now.last.path.map(damaSquareName).join(' '),
      );
    }
    if (isTurnNew(now, before)) gameSoundRecipes.turn();
    if (!isEndNew(now, before)) return;
    if (now.winner === null) gameSoundRecipes.chip();
    else if (now.winner === now.me.seat) gameSoundRecipes.win();
    else gameSoundRecipes.lose();
  });
