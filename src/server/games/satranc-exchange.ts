/** Chess: what comes of it when pieces are taken on one square, one after the other. */
import type { Chess, Color, PieceSymbol, Square } from 'chess.js';
import { chessSquareIndex, chessSquareName, PIECE_VALUES } from '../../domain/games/satranc.ts';

/** Kings take too, but never where they would be taken. */
const worthOf = (type: PieceSymbol): number => (type === 'k' ? 100 : PIECE_VALUES[type]!);

const other = (color: Color): Color => (color === 'w' ? 'b' : 'w');

/**
 * What the other side wins at best once this piece has taken on the square, with all that is taken back after it. Nobody
 * has to go on. `standing` is what it has become.
 */
export function lossAfter(chess: Chess, square: Square, taker: Square, standing: PieceSymbol): number {
  const { color } = chess.get(taker)!;
  const takers = { w: chess.attackers(square, 'w'), b: chess.attackers(square, 'b') };
  const typeAt = (at: Square) => chess.get(at)!.type;

  const take = (from: Square, side: Color, type: PieceSymbol): number => {
    takers[side] = takers[side].filter((at) => at !== from);
    const next = behind(chess, square, from);
    if (next) takers[chess.get(next)!.color].push(next);
    const [answer] = takers[other(side)].toSorted((a, b) => worthOf(typeAt(a)) - worthOf(typeAt(b)));
    return answer ? Math.max(0, worthOf(type) - take(answer, other(side), typeAt(answer))) : 0;
  };
  return take(taker, color, standing);
}

/** The piece that a line to the square is free for once another one has left it. */
function behind(chess: Chess, square: Square, left: Square): Square | undefined {
  const [to, from] = [chessSquareIndex(square), chessSquareIndex(left)];
  const [across, up] = [(from & 7) - (to & 7), (from >> 3) - (to >> 3)];
  if (across && up && Math.abs(across) !== Math.abs(up)) return undefined;
  const [stepX, stepY] = [Math.sign(across), Math.sign(up)];
  let [file, rank] = [(from & 7) + stepX, (from >> 3) + stepY];
  while (file >= 0 && file < 8 && rank >= 0 && rank < 8) {
    const at = chessSquareName(8 * rank + file) as Square;
    const type = chess.get(at)?.type;
    if (type) return type === 'q' || type === (stepX && stepY ? 'b' : 'r') ? at : undefined;
    file += stepX;
    rank += stepY;
  }
  return undefined;
}
