/** Satranç: the game around the rules of chess, which come with their package. */
import { Chess, type Move } from 'chess.js';
import type { Id } from '../../domain/records.ts';
import {
  type ChessColor,
  type ChessEnd,
  type ChessResult,
  type ChessTargets,
  type ChessWish,
  type SatrancState,
  FIRST_MOVE_MS,
} from '../../domain/games/satranc.ts';
import { invalid } from '../core/errors.ts';
import { type Engine, move, type Random } from './engine.ts';
import { chooseMove } from './satranc-computer.ts';
import type { Table } from './table.ts';

/**
 * Minutes for the whole game, then seconds added for each move: `fullClocks` reads the part before
 * the plus, `play` the part after it.
 */
const CONTROLS = ['3+2', '5+0', '10+0'] as const;
const FIRST_MOVE_SECONDS = FIRST_MOVE_MS / 1000;
/** A last click is still on its way when the time is up. */
const GRACE_SECONDS = 0.5;
/** Half-moves until somebody may offer a draw again. */
const OFFER_AGAIN = 20;

/**
 * What a table keeps. `newGame` replaces the part that belongs to one game; the clock setting,
 * wishes, colours and players outlast it, and the next start needs them.
 */
interface Satranc {
  /** One for the whole game: it remembers what has been repeated. */
  chess: Chess;
  /**
   * Target squares by starting square, for the side on turn only. A promotion appears as its
   * square alone, without the choice of piece.
   */
  legal: ChessTargets;
  /**
   * As written in chess notation. The length is the count of half-moves, and below two the game is
   * still in its opening phase: no clock runs and leaving aborts it.
   */
  moves: string[];
  last: SatrancState['last'];
  captured: SatrancState['captured'];
  tc: (typeof CONTROLS)[number];
  /** Milliseconds left at the beginning of the running half-move, and when that was. */
  clocks: Record<ChessColor, number>;
  since: number;
  /**
   * The side whose offer is waiting for an answer.
   */
  offer: ChessColor | null;
  /**
   * The side whose offer was turned down last; cleared when that side moves or a new offer is
   * made.
   */
  declined: ChessColor | null;
  /** The half-move of each side's last offer. */
  offered: Partial<Record<ChessColor, number>>;
  result: ChessResult | null;
  /** By seat; null before the first start. */
  colors: readonly [ChessColor, ChessColor] | null;
  /** Who had them. */
  players: string;
  wishes: Record<Id, ChessWish>;
}

type SatrancTable = Table<Satranc>;

/**
 * A function and not a constant, so that no two games share a board or a list.
 */
const newGame = () => ({
  chess: new Chess(),
  moves: [],
  last: null,
  captured: { w: [], b: [] },
  offer: null,
  declined: null,
  offered: {},
  result: null,
});

/**
 * `start` deals colours and calls `beginMove`, which works out the legal targets and sets the
 * timer. A move goes through `play`, which leads either to `beginMove` again or to `end`; the
 * timer leads to `timeUp` and from there to `end`. People and computers send the same `move`
 * request.
 */
export const satranc: Engine<Satranc, SatrancState> = {
  seats: 2,
  players: 2,
  leaving: 'computer',
  patience: 45,

  create: () => ({
    ...newGame(),
    legal: {},
    tc: '5+0',
    clocks: fullClocks('5+0'),
    since: 0,
    colors: null,
    players: '',
    wishes: {},
  }),

  start(table) {
    const { game } = table;
    // Names in the order of the seats, so the same two in swapped seats count as new players.
    const players = table.seats.map((seat) => seat!.user).join(' ');
    const wishes = table.seats.map((seat) => game.wishes[seat!.user] ?? 'random');
    // The colours are dealt while `game.players` still names the last pair; the next line
    // overwrites it.
    game.colors = dealColors(wishes, players === game.players ? game.colors : null, table.random);
    Object.assign(game, newGame(), { players, clocks: fullClocks(game.tc) });
    table.phase = 'playing';
    beginMove(table);
  },

  moves: {
    config: move({
      // One setting per request: when a colour is there, `tc` isn't read.
      read: (fields) => ({
        wish: fields.has('color') ? fields.oneOf('color', ['white', 'black', 'random']) : undefined,
        tc: fields.has('color') ? undefined : fields.oneOf('tc', CONTROLS),
      }),
      forAll: true,
      make(table: SatrancTable, seat, { wish, tc }, userId) {
        if (seat < 0) throw invalid('Önce masaya otur.');
        if (!table.isLobby) throw invalid('Oyun sürüyor; bitince değiştirebilirsin.');
        if (wish) table.game.wishes[userId] = wish;
        // The clocks are filled again at once, so that the lobby shows the new time.
        if (tc) Object.assign(table.game, { tc, clocks: fullClocks(tc) });
      },
    }),

    move: move({
      read: (fields) => ({
        from: fields.text('from', { max: 2, pattern: /^[a-h][1-8]$/ }),
        to: fields.text('to', { max: 2, pattern: /^[a-h][1-8]$/ }),
        promotion: fields.has('promo') ? fields.oneOf('promo', ['q', 'r', 'b', 'n']) : undefined,
      }),
      phases: ['playing'],
      onTurn: true,
      make(table: SatrancTable, _, chosen) {
        // This looks only at squares. A pawn that reaches the last rank without a chosen piece
        // passes here and is refused in `makeMove`.
        if (!table.game.legal[chosen.from]?.includes(chosen.to)) throw invalid('Bunu şimdi yapamazsın.');
        play(table, chosen);
      },
    }),

    offer_draw: move({
      phases: ['playing'],
      make(table: SatrancTable, seat) {
        const { game } = table;
        const color = game.colors![seat]!;
        if (!canOffer(game, color)) throw invalid('Bunu şimdi yapamazsın.');
        // Noted even if the offer is declined at once, since the wait for the next one counts from
        // here.
        game.offered[color] = game.moves.length;
        game.declined = null;
        // Computers play on.
        if (table.seats[1 - seat]?.bot) game.declined = color;
        else game.offer = color;
      },
    }),

    accept_draw: move({
      phases: ['playing'],
      make(table: SatrancTable, seat) {
        requireOffer(table.game, seat);
        end(table, 'agreement', null);
      },
    }),

    decline_draw: move({
      phases: ['playing'],
      make({ game }: SatrancTable, seat) {
        requireOffer(game, seat);
        decline(game);
      },
    }),

    resign: move({
      phases: ['playing'],
      make(table: SatrancTable, seat) {
        // Before both sides have moved there is no loser: the game is aborted and not counted.
        if (table.game.moves.length < 2) return end(table, 'aborted', null);
        end(table, 'resign', table.game.colors![1 - seat]!);
      },
    }),
  },

  view(table, { seat }) {
    const { game, phase, seats } = table;
    const { chess, colors, moves, result } = game;
    const isPlaying = phase === 'playing';
    const turn = chess.turn();
    // Null for onlookers and in the lobby, where the colours of the last game no longer hold. A
    // null colour never equals the side on turn, so no legal moves are shown for it.
    const color = seat === null || phase === 'lobby' ? null : (colors?.[seat] ?? null);
    const isFirst = isPlaying && moves.length < 2;
    return {
      board: boardOf(chess),
      turn,
      turn_seat: isPlaying ? colors!.indexOf(turn) : null,
      moves,
      last: game.last,
      check: chess.isCheck() ? chess.findPiece({ type: 'k', color: turn })[0]! : null,
      captured: game.captured,
      clocks: {
        w: timeLeft(table, 'w'),
        b: timeLeft(table, 'b'),
        running: isPlaying && !isFirst ? turn : null,
        first_move: isFirst,
      },
      tc: game.tc,
      controls: [...CONTROLS],
      draw_offer: game.offer,
      draw_declined: game.declined,
      result,
      ...(isPlaying && { deadline_ms: isFirst ? firstMoveLeft(table) : timeLeft(table, turn) }),
      // Colours are left out in the lobby, where only the wish for the next game means something.
      seats: (index) => ({
        pref: game.wishes[seats[index]!.user] ?? 'random',
        ...(colors && phase !== 'lobby' && { color: colors[index]! }),
      }),
      ...(seat !== null && {
        me: {
          color,
          legal: isPlaying && color === turn ? game.legal : {},
          can_offer: isPlaying && canOffer(game, color!),
        },
      }),
    };
  },

  actors: ({ turn }) => (turn === null ? [] : [turn]),

  *play({ game: { chess }, random }, _, level) {
    // `yield*` passes the pauses of the search on, so the caller can do other work between its
    // steps.
    const { from, to, promotion } = yield* chooseMove(chess, level, random);
    return { op: 'move', from, to, ...(promotion && { promo: promotion }) };
  },
};

const fullClocks = (tc: string): Record<ChessColor, number> => {
  // "3+2" gives 3 * 60,000 = 180,000 milliseconds for each side.
  const time = Number(tc.split('+')[0]) * 60_000;
  return { w: time, b: time };
};

/** By seat. Wishes are met; against each other they are drawn by lot. The same two without wishes swap colours. */
function dealColors(
  [first, second]: readonly ChessWish[],
  before: Satranc['colors'],
  random: Random,
): [ChessColor, ChessColor] {
  // Two equal wishes leave the choice open, whether both want white or neither minds. Otherwise
  // one clear wish is enough: random and black makes the first seat white, random and white makes
  // it black.
  const isFree = first === second;
  const isWhite = isFree
    ? first === 'random' && before
      ? before[0] === 'b'
      : random(2) === 0
    : first === 'white' || second === 'black';
  return isWhite ? ['w', 'b'] : ['b', 'w'];
}

/** Somebody's half-move begins: their clock runs, or the time for the first moves. */
function beginMove(table: SatrancTable): void {
  const { game } = table;
  const turn = game.chess.turn();
  // The targets must be renewed for every half-move, because requests are checked against them and
  // not against the board.
  game.legal = targetsOf(game.chess);
  game.since = table.now;
  table.turnTo(game.colors!.indexOf(turn));
  // The timer gets the grace on top, but the clock shown doesn't, so a player may see zero for
  // half a second and still move.
  const seconds = game.moves.length < 2 ? FIRST_MOVE_SECONDS : game.clocks[turn] / 1000;
  table.after(seconds + GRACE_SECONDS, timeUp);
}

/** Read from how the moves are written: the package's longer form takes it a tenth of a second with many queens. */
function targetsOf(chess: Chess): ChessTargets {
  const targets: ChessTargets = {};
  for (const piece of chess.board().flat()) {
    if (piece?.color !== chess.turn()) continue;
    const { square } = piece;
    // The target is the last square written, before a promotion or a check sign: "Nbd2" gives d2,
    // "exd8=Q+" gives d8. Castling names no square, so the king's goal is put together from its
    // file and its own rank: from e1, "O-O" gives g1.
    const ends = chess.moves({ square }).map((written) => {
      if (written.startsWith('O')) return `${written.startsWith('O-O-O') ? 'c' : 'g'}${square[1]}`;
      return /[a-h][1-8](?=(=[QRBN])?[+#]?$)/.exec(written)![0];
    });
    // Four promotions on one square become one target, and pieces that can't move get no entry.
    if (ends.length) targets[square] = [...new Set(ends)];
  }
  return targets;
}

function play(table: SatrancTable, chosen: { from: string; to: string; promotion?: string }): void {
  const { game } = table;
  const { chess } = game;
  const color = chess.turn();
  // Has to be read before the move is made: afterwards the other side is on turn, and the time
  // just used would no longer be taken off.
  const left = timeLeft(table, color);
  const made = makeMove(chess, chosen);
  // The length is still without this move, so the third half-move is the first to be charged and
  // to earn its seconds. With 3+2, a move after 10 seconds leaves 180 - 10 + 2 = 172.
  if (game.moves.length >= 2) game.clocks[color] = left + Number(game.tc.split('+')[1]) * 1000;
  game.since = table.now;
  game.moves = [...game.moves, made.san];
  game.last = { from: made.from, to: made.to };
  if (made.captured) {
    // The piece belonged to the other side, so it is small when white takes and a capital when
    // black does.
    const piece = color === 'w' ? made.captured : made.captured.toUpperCase();
    game.captured = { ...game.captured, [color]: [...game.captured[color], piece] };
  }
  // Playing on declines an offer.
  if (game.offer && game.offer !== color) decline(game);
  else if (game.declined === color) game.declined = null;
  const reason = endOf(chess);
  // The side that has just moved is the one that mates; the other endings found here are draws.
  if (reason) end(table, reason, reason === 'checkmate' ? color : null);
  else beginMove(table);
}

/** The package throws when a pawn isn't told what to become. */
function makeMove(chess: Chess, chosen: { from: string; to: string; promotion?: string }): Move {
  // Turns the package's exception into an error that the player gets to read.
  try {
    return chess.move(chosen);
  } catch {
    throw invalid('Bilinmeyen hamle.');
  }
}

function endOf(chess: Chess): ChessEnd | undefined {
  // Mate comes first, so a mating move wins even if it also completes the fifty moves.
  if (chess.isCheckmate()) return 'checkmate';
  if (chess.isStalemate()) return 'stalemate';
  if (chess.isInsufficientMaterial()) return 'material';
  if (chess.isThreefoldRepetition()) return 'repetition';
  return chess.isDrawByFiftyMoves() ? 'fifty' : undefined;
}

function end(table: SatrancTable, reason: ChessEnd, winner: ChessColor | null): void {
  const { game } = table;
  const turn = game.chess.turn();
  // The running clock is stopped at its present value. This must come before `finish`, as
  // `timeLeft` takes time off only while the phase is still playing.
  game.clocks[turn] = timeLeft(table, turn);
  Object.assign(game, { result: { reason, winner }, offer: null, declined: null });
  // Null means that the game doesn't count at all, an empty list that it counts and nobody won.
  table.finish(reason === 'aborted' ? null : winner ? [game.colors!.indexOf(winner)] : []);
}

function timeUp(table: SatrancTable): void {
  const { chess, moves } = table.game;
  if (moves.length < 2) return end(table, 'aborted', null);
  const other = chess.turn() === 'w' ? 'b' : 'w';
  // Running out of time loses only against a side with enough pieces left to mate; otherwise it is
  // a draw.
  if (canMate(chess, other)) end(table, 'timeout', other);
  else end(table, 'timeout_draw', null);
}

/** Not with a bare king, nor with one knight or bishop beside it. */
function canMate(chess: Chess, color: ChessColor): boolean {
  const others = chess
    .board()
    .flat()
    .filter((piece) => piece && piece.color === color && piece.type !== 'k');
  // Two pieces of any kind are enough, and so is a single pawn, rook or queen.
  return others.length > 1 || (others.length === 1 && !'nb'.includes(others[0]!.type));
}

/** Milliseconds on a side's clock now. */
function timeLeft({ game, now, phase }: SatrancTable, color: ChessColor): number {
  // Only the side on turn loses time, and only from the third half-move on; the other clock stands
  // at its stored value.
  const isRunning = phase === 'playing' && game.moves.length >= 2 && game.chess.turn() === color;
  return Math.max(0, game.clocks[color] - (isRunning ? now - game.since : 0));
}

const firstMoveLeft = ({ game, now }: SatrancTable): number =>
  Math.max(0, FIRST_MOVE_SECONDS * 1000 - (now - game.since));

function canOffer({ moves, offer, offered }: Satranc, color: ChessColor): boolean {
  const before = offered[color];
  // After an offer at half-move 10 the same side can offer again from half-move 30. An open offer
  // blocks both sides.
  return moves.length >= 2 && !offer && (before === undefined || moves.length - before >= OFFER_AGAIN);
}

function requireOffer({ offer, colors }: Satranc, seat: number): void {
  // Only the side that didn't make the offer can answer it.
  if (!offer || offer === colors![seat]) throw invalid('Bunu şimdi yapamazsın.');
}

function decline(game: Satranc): void {
  // The colour is copied before the offer is cleared, otherwise it would be lost.
  game.declined = game.offer;
  game.offer = null;
}

/**
 * The package lists rank 8 first; turned round, a square stands at 8 * rank + file counted from
 * zero, so a1 is 0, e1 is 4 and h8 is 63.
 */
const boardOf = (chess: Chess): string =>
  chess
    .board()
    .toReversed()
    .flat()
    .map((piece) => (piece ? (piece.color === 'w' ? piece.type.toUpperCase() : piece.type) : '.'))
    .join('');
