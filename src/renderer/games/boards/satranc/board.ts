/** The position as text, and what a move makes of it for the eye. The rules are the server's. */
import {
  type ChessColor,
  type ChessTargets,
  chessSquareIndex,
  chessSquareName,
} from '../../../../domain/games/satranc.ts';

export const pieceColor = (piece: string): ChessColor => (piece === piece.toUpperCase() ? 'w' : 'b');

interface ViewSquare {
  column: number;
  /** From the top. */
  row: number;
}

/** Where a square lies for who has this colour at the bottom. */
export function chessViewCoords(index: number, color: ChessColor): ViewSquare {
  const [file, rank] = [index & 7, index >> 3];
  return color === 'w' ? { column: file, row: 7 - rank } : { column: 7 - file, row: rank };
}

/** The square that lies there for who has this colour at the bottom; null beside the board. */
export function chessSquareAt({ column, row }: ViewSquare, color: ChessColor): string | null {
  if (Math.min(column, row) < 0 || Math.max(column, row) > 7) return null;
  return chessSquareName(color === 'w' ? (7 - row) * 8 + column : row * 8 + 7 - column);
}

export const isLastRank = (square: string): boolean => square[1] === '8' || square[1] === '1';

/** The rook's way when this is castling. */
export function rookMove(piece: string, from: number, to: number): { from: number; to: number } | null {
  if (piece.toLowerCase() !== 'k' || Math.abs(to - from) !== 2) return null;
  return to > from ? { from: to + 1, to: to - 1 } : { from: to - 2, to: to + 1 };
}

export function applyChessMove(board: string, from: string, to: string, promo = 'q'): string {
  const squares = Array.from(board);
  const [start, end] = [chessSquareIndex(from), chessSquareIndex(to)];
  const piece = squares[start]!;
  const isPawn = piece.toLowerCase() === 'p';
  // Taken in passing: beside where the pawn came from.
  if (isPawn && from[0] !== to[0] && squares[end] === '.')
    squares[chessSquareIndex(`${to[0]}${from[1]}`)] = '.';
  const rook = rookMove(piece, start, end);
  if (rook) {
    squares[rook.to] = squares[rook.from]!;
    squares[rook.from] = '.';
  }
  squares[start] = '.';
  const promoted = pieceColor(piece) === 'w' ? promo.toUpperCase() : promo;
  squares[end] = isPawn && isLastRank(to) ? promoted : piece;
  return squares.join('');
}

/** Where a drop or click leads: a king on its own rook castles. Null when it is no move. */
export function castleByRookDrop(
  board: string,
  legal: ChessTargets,
  from: string,
  to: string,
): string | null {
  const targets = legal[from] ?? [];
  if (targets.includes(to)) return to;
  const king = board[chessSquareIndex(from)];
  const isHome = (king === 'K' && from === 'e1') || (king === 'k' && from === 'e8');
  const isCorner = to[1] === from[1] && 'ah'.includes(to[0]!);
  if (!isHome || !isCorner || board[chessSquareIndex(to)] !== (king === 'K' ? 'R' : 'r')) return null;
  const target = `${to[0] === 'h' ? 'g' : 'c'}${to[1]}`;
  return targets.includes(target) ? target : null;
}
