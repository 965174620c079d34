/*
 * Plays sounds and speaks moves by comparing each new chess state with the one before it. A move
 * is handled first, then the end of the game, so a mating move gives both its own sounds and the
 * result's.
 */
import { chessSquareIndex, type SatrancState } from '../../../../domain/games/satranc.ts';
import { say } from '../../../core/say.ts';
import { translate } from '../../../core/translate.ts';
import { fieldName, gameSoundRecipes, useStateChange, useTimers } from '../../kit/index.ts';
import { pieceWithColor } from './piece-names.ts';

/** My own moves sound when I make them. */
export function useChessSounds(state: SatrancState): void {
  const later = useTimers();
  useStateChange(state, (now, before) => {
    const { me, moves, turn, result } = now;
    // Only a step of exactly one move sounds; a new game or a jump over several moves stays
    // silent.
    if (moves.length === before.moves.length + 1) {
      const written = moves.at(-1)!;
      if (!me.color || me.color === turn) {
        if (written.includes('x')) gameSoundRecipes.capture();
        else gameSoundRecipes.move();
        const { from, to } = now.last!;
        say(
          fieldName(
            `${pieceWithColor(now.board[chessSquareIndex(to)]!)} ${from} ${to}`,
            written.includes('x') && translate('taş aldı'),
            written.endsWith('+') && translate('şah çekti'),
          ),
        );
      }
      // Applies to my own moves too, as only the server's notation tells that they give check. The
      // 90 ms let the move sound come first.
      if (/[+#]/.test(written)) later(gameSoundRecipes.check, 90);
    }
    const isOver = before.phase === 'playing' && now.phase === 'game_end';
    // Spectators and aborted games get no closing sound; a result without a winner gets the
    // neutral one below.
    if (!isOver || me.seat === null || !result || result.reason === 'aborted') return;
    if (!result.winner) gameSoundRecipes.turn();
    else if (result.winner === me.color) gameSoundRecipes.win();
    else gameSoundRecipes.lose();
  });
}
