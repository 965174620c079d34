/** The chess computer: it counts pieces, likes the centre, and knows how to corner a bare king. */
import type { Chess, Move, PieceSymbol, Square } from 'chess.js';
import type { BotLevel } from '../../domain/games/common.ts';
import { chessSquareIndex, PIECE_VALUES } from '../../domain/games/satranc.ts';
import { bestOf, type Random } from './engine.ts';
import { lossAfter } from './satranc-exchange.ts';

const MATE = 1000;

/** Looks at every move, and at every answer to it when it plays well. The position is as before at every yield. */
export function* chooseMove(chess: Chess, level: BotLevel, random: Random): Generator<void, Move> {
  const moves: Move[] = [];
  // Piece by piece: with several queens all at once would hold up the server.
  for (const piece of chess.board().flat()) {
    if (piece?.color !== chess.turn()) continue;
    yield;
    moves.push(...chess.moves({ square: piece.square, verbose: true }));
  }
  const ahead = balanceOf(chess);
  const worths = new Map<Move, number>();
  for (const move of moves) {
    yield;
    chess.move(move);
    worths.set(move, worthAfter(chess, move, ahead, level));
    chess.undo();
  }
  return bestOf(moves, (move) => worths.get(move)!, random);
}

function worthAfter(chess: Chess, move: Move, ahead: number, level: BotLevel): number {
  const answers = chess.moves();
  if (!answers.length) return chess.isCheck() ? MATE : 0;
  if (chess.isDraw()) return 0;
  const gained = ahead + gainOf(move.captured, move.promotion) + centreGain(move);
  const bare = bareKing(chess);
  const driven = bare ? cornered(bare, answers.length) : 0;
  if (level === 'easy') return gained + driven;
  return gained + driven - Math.max(...answers.map((answer) => threatOf(chess, answer)));
}

/** What an answer wins once everybody has taken back who wants to; read from how it is written. */
function threatOf(chess: Chess, answer: string): number {
  if (answer.endsWith('#')) return MATE;
  const promoted = /=(\w)/.exec(answer)?.[1]?.toLowerCase() as PieceSymbol | undefined;
  const [, piece = '', from = '', target] = /^([KQRBN]?)([a-h]?[1-8]?)x([a-h][1-8])/.exec(answer) ?? [];
  if (!target) return gainOf(undefined, promoted);
  const square = target as Square;
  const type = (piece.toLowerCase() || 'p') as PieceSymbol;
  const taker = chess.attackers(square).find((at) => at.includes(from) && chess.get(at)!.type === type)!;
  // Nothing stands there when a pawn is taken in passing.
  const gain = gainOf(chess.get(square)?.type ?? 'p', promoted);
  return gain - lossAfter(chess, square, taker, promoted ?? type);
}

const gainOf = (captured: PieceSymbol | undefined, promotion: PieceSymbol | undefined): number =>
  (captured ? PIECE_VALUES[captured]! : 0) + (promotion ? PIECE_VALUES[promotion]! - 1 : 0);

/** How far a square lies from the middle of the board: 0.5 to 3.5 each way. */
const fromMiddle = (square: string): [file: number, rank: number] => {
  const index = chessSquareIndex(square);
  return [Math.abs((index & 7) - 3.5), Math.abs((index >> 3) - 3.5)];
};

function centreGain({ from, to, piece, san }: Move): number {
  if (san.startsWith('O')) return 0.5;
  // Kings stay at home, queens wait, pawns go on.
  if (piece === 'k') return -0.1;
  if (piece === 'q') return 0;
  const [before, after] = [from, to].map((square) => {
    const [file, rank] = fromMiddle(square);
    return (4 - file) * (4 - rank);
  }) as [number, number];
  const onward = piece === 'p' ? (0.04 * Math.abs(chessSquareIndex(to) - chessSquareIndex(from))) / 8 : 0;
  return 0.03 * (after - before) + onward;
}

/** In pieces, for the side on turn. */
function balanceOf(chess: Chess): number {
  const pieces = chess.board().flat();
  const mine = chess.turn();
  return pieces.reduce(
    (sum, piece) => sum + (piece ? PIECE_VALUES[piece.type]! * (piece.color === mine ? 1 : -1) : 0),
    0,
  );
}

/** The kings' squares when the side on turn has nothing else. */
function bareKing(chess: Chess): { bare: string; other: string } | null {
  const pieces = chess.board().flat();
  const color = chess.turn();
  if (pieces.some((piece) => piece && piece.color === color && piece.type !== 'k')) return null;
  const kings = pieces.filter((piece) => piece?.type === 'k');
  const bare = kings.find((king) => king!.color === color)!.square;
  return { bare, other: kings.find((king) => king!.color !== color)!.square };
}

/** Near the edge, near the other king, and with few moves left: without this a queen never mates. */
function cornered({ bare, other }: { bare: string; other: string }, moves: number): number {
  const [file, rank] = fromMiddle(bare);
  const [a, b] = [chessSquareIndex(bare), chessSquareIndex(other)];
  const apart = Math.abs((a & 7) - (b & 7)) + Math.abs((a >> 3) - (b >> 3));
  return 0.3 * (file + rank) + 0.2 * Math.max(file, rank) - 0.15 * apart - 0.1 * moves;
}
