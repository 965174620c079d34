/** Okey: the rules. */
import { type GroupingSearchResult, bestGrouping } from '../../domain/games/okey-groups.ts';
import {
  type OkeyFinish,
  type OkeyLast,
  type OkeyState,
  CLASSIC_TURN_MS,
} from '../../domain/games/okey-normal.ts';
import { finishKind, finishMult, type Tile } from '../../domain/games/okey-tiles.ts';
import type { GameOp } from '../../domain/records.ts';
import { invalid } from '../core/errors.ts';
import { anyOf, type Engine, move, type Random, type Search } from './engine.ts';
import {
  dealTiles,
  drawMove,
  newTileGame,
  NOT_NOW,
  pairsOf,
  placeLatecomers,
  readGroups,
  requireDrawn,
  seatBefore,
  SEATS,
  splitHand,
  takeMove,
  type TileGame,
  tileOf,
  type TilePlayer,
  viewOwn,
  viewSeat,
  viewTable,
  without,
} from './okey-tiles.ts';
import type { Table } from './table.ts';

/**
 * The totals a game can start with; the middle one holds until someone chooses another. Totals
 * only go down from there.
 */
const POINTS = [6, 10, 20] as const;
const TURN_SECONDS = CLASSIC_TURN_MS / 1000;
/**
 * A hand between turns. With the tile drawn it is 15, and a finish lays 14 and throws the last.
 */
const IN_HAND = 14;
/** What the others lose: by a finish, and by a shown indicator. */
const FINISH_COSTS = 2;
const INDICATOR_COSTS = 1;

interface Player extends TilePlayer {
  /**
   * What this hand has changed in the total, kept in step by `costOthers`.
   */
  delta: number;
  /**
   * Stays true to the end of the hand, even if the tile is taken; it ends the right to show the
   * indicator.
   */
  hasThrown: boolean;
}

interface ClassicOkey extends TileGame {
  players: Player[];
  last: OkeyLast<'draw' | 'take' | 'discard' | 'show' | 'finish'> | null;
  startPoints: number;
  shownBy: number | null;
  finish: OkeyFinish | null;
  winners: number[];
}

type ClassicTable = Table<ClassicOkey>;

const newPlayers = (total: number): Player[] =>
  Array.from({ length: SEATS }, () => ({ total, hand: [], corner: [], delta: 0, hasThrown: false }));

export const okeyNormal: Engine<ClassicOkey, OkeyState> = {
  seats: SEATS,
  players: 2,
  leaving: 'end',
  letsWait: true,

  create: () => ({
    ...newTileGame(),
    players: newPlayers(POINTS[1]),
    startPoints: POINTS[1],
    shownBy: null,
    finish: null,
    winners: [],
  }),

  // Players are made anew, since points chosen in the lobby come after `create`. The number goes
  // back to 0 because `dealTiles` counts it up.
  start(table) {
    const { game } = table;
    Object.assign(game, { players: newPlayers(game.startPoints), handNo: 0 });
    startHand(table);
  },

  options: {
    points({ game }, fields) {
      game.startPoints = fields.oneOf('points', POINTS);
    },
  },

  moves: {
    draw: drawMove(),
    take: takeMove(),

    discard: move({
      read: (fields) => fields.integer('tile'),
      phases: ['playing'],
      onTurn: true,
      make(table: ClassicTable, seat, id) {
        const { game } = table;
        // Lets the beginner through without a draw, as that hand already has 15 tiles.
        requireDrawn(game);
        const tile = tileOf(game.players[seat]!, id);
        if (tile.j) throw invalid('Okey ancak bitirirken atılır');
        throwTile(game, seat, tile);
        game.last = { seat, kind: 'discard', tile };
        // Whoever draws the last tile still gets to throw; only then is the hand over. A finish
        // with seat null costs nobody anything.
        if (!game.pile.length) {
          return finishHand(table, seat, { seat: null, okey: false, pairs: false, groups: [], tile: null });
        }
        // Both flags describe the running turn and must be cleared before it passes on, or the
        // next seat could throw without drawing.
        game.hasDrawn = false;
        game.isFirstTurn = false;
        table.turnTo(table.next(seat), TURN_SECONDS);
      },
    }),

    finish: move({
      read: (fields) => ({ id: fields.integer('tile'), ids: readGroups(fields, 'groups') }),
      phases: ['playing'],
      onTurn: true,
      make(table: ClassicTable, seat, { id, ids }) {
        const { game } = table;
        requireDrawn(game);
        const player = game.players[seat]!;
        const tile = tileOf(player, id);
        // Everything is checked before the first change, so a refused finish leaves the hand as it
        // was. If the thrown tile is also named in a group, it is missing from `rest` and the
        // comparison below fails.
        const { groups, rest } = splitHand(player, ids);
        const kind = finishKind(groups);
        if (!kind || rest[0] !== tile) {
          throw invalid('Bitirmek için 14 taşı seri, per ya da 7 çift olarak diz');
        }
        throwTile(game, seat, tile);
        game.last = { seat, kind: 'finish', tile };
        finishHand(table, seat, { seat, okey: Boolean(tile.j), pairs: kind === 'pairs', groups, tile });
      },
    }),

    show_indicator: move({
      phases: ['playing'],
      // Has no `onTurn`, so any seat in the hand may do it at any time. The tile stays in the hand
      // and the turn goes on. A total that reaches zero here doesn't stop play; `endHand` looks at
      // that.
      make(table: ClassicTable, seat) {
        const { game } = table;
        const tile = shownTile(game, seat);
        if (!tile) throw invalid(NOT_NOW);
        game.shownBy = seat;
        costOthers(table, seat, INDICATOR_COSTS);
        game.last = { seat, kind: 'show', tile };
      },
    }),
  },

  view(table, { seat }) {
    const { game, phase } = table;
    return {
      ...viewTable(game),
      rules: { indicator: INDICATOR_COSTS },
      start_points: game.startPoints,
      points_options: POINTS,
      shown_by: game.shownBy,
      last: game.last,
      finish: game.finish,
      winners: game.winners,
      seats(index) {
        const player = game.players[index]!;
        return { ...viewSeat(player, phase), delta: player.delta };
      },
      ...(seat !== null && {
        me: {
          ...viewOwn(table, seat),
          can_show: phase === 'playing' && shownTile(game, seat) !== undefined,
        },
      }),
    };
  },

  play: (table, seat, level) => choose(table, seat, level === 'normal'),

  // Points are lost, not gained, so the lowest total is the worst. `endHand` does the same again
  // once the hand has been paid for.
  joined: (table) => placeLatecomers(table, Math.min),
};

/**
 * Begins the first hand and each one after it. Totals are kept; only what belongs to one hand is
 * reset.
 */
function startHand(table: ClassicTable): void {
  const { game } = table;
  Object.assign(game, { shownBy: null, finish: null, winners: [] });
  for (const player of game.players) Object.assign(player, { delta: 0, hasThrown: false });
  table.turnTo(dealTiles(table, IN_HAND), TURN_SECONDS);
}

/** The twin of the indicator, as long as it may be shown. */
function shownTile({ players, indicator, shownBy, finish }: ClassicOkey, seat: number): Tile | undefined {
  const { hand, hasThrown } = players[seat]!;
  // `finish` is asked because the phase remains `playing` during the pause after a finish, when no
  // more points may change hands this way.
  if (shownBy !== null || hasThrown || finish || !indicator) return undefined;
  return hand.find((tile) => !tile.j && !tile.f && tile.c === indicator.c && tile.n === indicator.n);
}

function throwTile({ players }: ClassicOkey, seat: number, tile: Tile): void {
  const player = players[seat]!;
  // Compares the objects, not colour and number, so that the twin of the thrown tile stays in the
  // hand.
  player.hand = player.hand.filter((own) => own !== tile);
  player.corner.push(tile);
  player.hasThrown = true;
}

function costOthers({ game, players }: ClassicTable, seat: number, points: number): void {
  // `players` holds the seats that take part in the hand; one who waits for the next pays nothing.
  for (const other of players) {
    if (other === seat) continue;
    game.players[other]!.total -= points;
    game.players[other]!.delta -= points;
  }
}

/** The last tile is seen on the table before the hand is counted. */
function finishHand(table: ClassicTable, seat: number, finish: OkeyFinish): void {
  table.game.finish = finish;
  table.turnTo(seat);
  table.pause(1, endHand);
}

/**
 * The order matters: first the costs, then the latecomers, whose total depends on them, then
 * winners and the end of the game from the final totals.
 */
function endHand(table: ClassicTable): void {
  const { game, players } = table;
  const { seat, pairs, tile } = game.finish!;
  if (seat !== null) {
    // With seven pairs and a thrown okey the multiplier is 4, so each of the others loses 8.
    costOthers(table, seat, FINISH_COSTS * finishMult(pairs ? 'pairs' : 'groups', tile!));
  }
  placeLatecomers(table, Math.min);
  table.countHand(seat === null ? [] : [seat]);
  const totals = players.map((place) => game.players[place]!.total);
  // `totals` goes by the place in `players`, not by seat: with seats 0 and 2 playing, seat 2 is at
  // place 1. All who share the highest total win.
  game.winners = players.filter((_, place) => totals[place] === Math.max(...totals));
  const isLast = Math.min(...totals) <= 0;
  table.endHand('hand_end', isLast ? endGame : startHand, { isLast });
}

const endGame = (table: ClassicTable): void => table.finish(table.game.winners);

// Computers

type Memo = Map<string, GroupingSearchResult>;

/**
 * How many tiles lie in groups. Like `inPairs` it counts tiles, so both can be held against
 * `IN_HAND`.
 */
const inGroups = (hand: readonly Tile[], memo: Memo): number =>
  hand.length - bestGrouping(hand, memo).singles.length;
const inPairs = (hand: readonly Tile[]): number => 2 * pairsOf(hand).length;
const idsOf = (groups: readonly Tile[][]): number[][] => groups.map((group) => group.map(({ i }) => i));

/** From so many paired tiles on a computer collects pairs. */
const ENOUGH_PAIRED = 10;

/**
 * Chooses one move and changes nothing itself. It yields after each tile tried, so that the caller
 * can spread out the long search, and is asked again for the next move of the turn.
 */
function* choose(table: ClassicTable, seat: number, isGood: boolean): Search {
  const { game, random } = table;
  const { hand } = game.players[seat]!;
  // Shared by all searches of this one choice, since the hands tried differ by a single tile.
  const memo: Memo = new Map();
  if (shownTile(game, seat)) return { op: 'show_indicator' };
  const isPairing = inPairs(hand) >= ENOUGH_PAIRED;
  const worth = (tiles: readonly Tile[]) => (isPairing ? inPairs(tiles) : inGroups(tiles, memo));

  if (!game.hasDrawn && !game.isFirstTurn) {
    const offered = game.players[seatBefore(table, seat)!]!.corner.at(-1);
    if (!offered) return { op: 'draw' };
    const now = worth(hand);
    for (const tile of hand) {
      // Both hands have 14 tiles, so their worth can be compared. An equal worth isn't enough:
      // then the closed tile is drawn.
      if (!tile.j && worth([...without(hand, tile), offered]) > now) return { op: 'take' };
      yield;
    }
    return { op: 'draw' };
  }

  const finishes: { op: GameOp; mult: number }[] = [];
  // `worth` rates what remains: with 9 tiles in groups and 2 neighbours lost it is 898, with none
  // lost 900. The rest has 14 tiles, so neighbours never outweigh a grouped tile.
  const throws: { tile: Tile; worth: number }[] = [];
  for (const tile of hand) {
    const rest = without(hand, tile);
    // Pairs are tried even by a computer that collects groups, and come first because they cost
    // the others more.
    const isInPairs = inPairs(rest) === IN_HAND;
    if (isInPairs || inGroups(rest, memo) === IN_HAND) {
      const groups = idsOf(isInPairs ? pairsOf(rest) : bestGrouping(rest, memo).groups);
      const mult = finishMult(isInPairs ? 'pairs' : 'groups', tile);
      finishes.push({ op: { op: 'finish', tile: tile.i, groups }, mult });
    } else if (!tile.j) throws.push({ tile, worth: 100 * worth(rest) - neighbours(tile, rest) });
    yield;
  }
  // Among several finishes the dearest is taken, for example one that throws the okey.
  const [best] = finishes.toSorted((a, b) => b.mult - a.mult);
  return best?.op ?? { op: 'discard', tile: chooseThrow(throws, isGood, random).i };
}

/** The tile that is missed least, or by chance one of three. */
function chooseThrow(
  throws: readonly { tile: Tile; worth: number }[],
  isGood: boolean,
  random: Random,
): Tile {
  const sorted = throws.toSorted((a, b) => b.worth - a.worth);
  // With worths 900, 900, 898 and 700 a good computer picks one of the first two, a weak one any
  // of the first three.
  const best = isGood ? sorted.filter(({ worth }) => worth === sorted[0]!.worth) : sorted.slice(0, 3);
  return anyOf(best, random).tile;
}

/** Tiles that could come to lie beside this one. */
const neighbours = (tile: Tile, others: readonly Tile[]): number =>
  others.filter(({ c, n, j }) => !j && (c === tile.c ? Math.abs(n - tile.n) <= 2 : n === tile.n)).length;
