/** What a computer plays when the move that it has chosen is refused: the game has to go on. */
import { SEA_SIZE } from '../../domain/games/amiral.ts';
import { SUITS } from '../../domain/games/cards.ts';
import { KING_CONTRACTS } from '../../domain/games/king.ts';
import type { GameOp, GameTable } from '../../domain/records.ts';
import { ANSWERS } from './kelime-words.ts';

/** What the games say of one's own possibilities. */
interface Own {
  hand?: (string | { i: number })[];
  /** Cards, whole paths, or ends by where they begin. */
  legal?: (string | number[])[] | Record<string, (string | number)[]>;
  targets?: number[];
  manage?: { sq: number }[];
}

/** What gives least away comes first. */
const WITHOUT_CHOICE =
  'pass check fold trade_reject pay_debt decline skip_festival stay end roll confirm draw skip hold_fire';

/**
 * Moves of all games that need no thought, plainest first. Most are no move of this game, or not now: they are refused and
 * change nothing.
 */
export function* plainMoves({ state }: GameTable): Generator<GameOp> {
  for (const op of WITHOUT_CHOICE.split(' ')) yield { op };
  yield { op: 'ready', on: true };
  const { hand = [], legal = [], targets = [], manage = [] } = state.me as Own;
  for (const held of hand) {
    yield typeof held === 'string' ? { op: 'play', card: held, color: 'r' } : { op: 'discard', tile: held.i };
  }
  for (const [from, ends] of Object.entries(legal)) {
    if (Array.isArray(legal)) yield { op: 'move', path: ends };
    else
      for (const to of ends)
        yield { op: 'move', from: typeof to === 'number' ? Number(from) : from, to, promo: 'q' };
  }
  for (const seat of targets) yield { op: 'pick', seat };
  for (const { sq } of manage) yield* ['sell', 'mortgage'].map((op) => ({ op, sq }));
  yield { op: 'bankrupt' };
  for (const suit of SUITS) yield { op: 'trump', suit };
  for (let n = 5; n <= 13; n++) yield { op: 'bid', n };
  for (const game of KING_CONTRACTS) yield { op: 'choose', game, trump: SUITS[0] };
  for (let cell = 0; cell < SEA_SIZE ** 2; cell++) {
    yield { op: 'fire', x: cell % SEA_SIZE, y: Math.floor(cell / SEA_SIZE) };
  }
  for (const word of ANSWERS) yield { op: 'guess', word };
}
