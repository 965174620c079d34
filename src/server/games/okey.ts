/** 101 Okey: the rules. */
import {
  type Okey101Finish,
  type Okey101Result,
  type Okey101State,
  type Opened,
  OKEY101_TURN_MS,
} from '../../domain/games/okey.ts';
import type { Meld, Tile } from '../../domain/games/okey-tiles.ts';
import { canExtendMeld, canSwapJoker } from '../../domain/games/okey-tiles.ts';
import type { GameOp } from '../../domain/records.ts';
import { invalid } from '../core/errors.ts';
import { anyOf, bestOf, type Engine, move, type Random } from './engine.ts';
import {
  bestMelds,
  extendMeld,
  findUse,
  fitsMeld,
  layMeld,
  layPair,
  swapJoker,
  type Use,
  valueOf,
} from './okey-melds.ts';
import {
  dealTiles,
  drawMove,
  newTileGame,
  NOT_NOW,
  pairsOf,
  placeLatecomers,
  readGroups,
  readTiles,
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

const HANDS = [1, 3, 5, 7, 11] as const;
const TURN_SECONDS = OKEY101_TURN_MS / 1000;
const IN_HAND = 21;
const OPEN_MIN = 101;
const PAIRS_MIN = 5;
const PENALTY = 101;
const FINISHED = -101;
const UNOPENED = 202;

interface Player extends TilePlayer {
  opened: Opened;
  penalty: number;
  result?: Okey101Result;
}

interface Okey101 extends TileGame {
  players: Player[];
  last: Okey101State['last'];
  hands: number;
  isTeams: boolean;
  melds: Meld[];
  /** Counts all melds of the table. */
  lastMeld: number;
  /** From the side, and still to be used in this turn. */
  taken: Tile | null;
  hasOpenedNow: boolean;
  finish: Okey101Finish | null;
  winner: number | null;
}

type Okey101Table = Table<Okey101>;

const newPlayers = (): Player[] =>
  Array.from({ length: SEATS }, () => ({ total: 0, hand: [], corner: [], opened: false, penalty: 0 }));

export const okey: Engine<Okey101, Okey101State> = {
  seats: SEATS,
  players: 2,
  leaving: 'end',
  letsWait: true,

  create: () => ({
    ...newTileGame(),
    players: newPlayers(),
    hands: 3,
    isTeams: false,
    melds: [],
    lastMeld: 0,
    taken: null,
    hasOpenedNow: false,
    finish: null,
    winner: null,
  }),

  refuseStart: ({ game, taken }) =>
    game.isTeams && taken < SEATS ? 'Eşli oyun için dört oyuncu gerekiyor.' : undefined,

  start(table) {
    Object.assign(table.game, { players: newPlayers(), handNo: 0, winner: null });
    startHand(table);
  },

  options: {
    hands({ game }, fields) {
      game.hands = fields.oneOf('hands', HANDS);
    },
    teams({ game }, fields) {
      game.isTeams = fields.flag('teams');
    },
  },

  moves: {
    draw: drawMove(),
    take: takeMove((table: Okey101Table, seat, tile) => {
      if (!canUse(table.game, seat, tile)) throw invalid('Bu taşı bu turda kullanamazsın.');
      table.game.taken = tile;
    }),

    open: move({
      read: (fields) => readGroups(fields, 'melds'),
      phases: ['playing'],
      onTurn: true,
      make(table: Okey101Table, seat, ids) {
        const { melds, rest } = readMelds(table.game, seat, ids, layMeld);
        if (melds.reduce((sum, { points }) => sum + points, 0) < OPEN_MIN) throw invalid(NOT_NOW);
        open(table.game, seat, true, { melds, rest });
      },
    }),

    open_pairs: move({
      read: (fields) => readGroups(fields, 'pairs'),
      phases: ['playing'],
      onTurn: true,
      make(table: Okey101Table, seat, ids) {
        const { melds, rest } = readMelds(table.game, seat, ids, layPair);
        if (melds.length < PAIRS_MIN) throw invalid(NOT_NOW);
        open(table.game, seat, 'pairs', { melds, rest });
      },
    }),

    meld: move({
      read: (fields) => readTiles(fields, 'tiles'),
      phases: ['playing'],
      onTurn: true,
      make(table: Okey101Table, seat, ids) {
        const { game } = table;
        const { opened } = game.players[seat]!;
        const { melds, rest } = readMelds(game, seat, [ids], opened === 'pairs' ? layPair : layMeld);
        if (!opened) throw invalid(NOT_NOW);
        change(game, seat, { hand: rest, melds: [...game.melds, ...melds] });
        game.lastMeld++;
        game.last = { seat, kind: 'meld' };
      },
    }),

    add: move({
      read: (fields) => ({ id: fields.integer('tile'), meldId: fields.integer('meld') }),
      phases: ['playing'],
      onTurn: true,
      make(table: Okey101Table, seat, { id, meldId }) {
        const { game } = table;
        const { hand, tile, meld } = readTarget(game, seat, id, meldId);
        if (!canExtendMeld(meld, tile) || hand.length === 1) throw invalid(NOT_NOW);
        const melds = game.melds.with(game.melds.indexOf(meld), extendMeld(meld, tile));
        change(game, seat, { hand: without(hand, tile), melds });
        game.last = { seat, kind: 'add', tile };
      },
    }),

    swap: move({
      read: (fields) => ({ id: fields.integer('tile'), meldId: fields.integer('meld') }),
      phases: ['playing'],
      onTurn: true,
      make(table: Okey101Table, seat, { id, meldId }) {
        const { game } = table;
        const { hand, tile, meld } = readTarget(game, seat, id, meldId);
        if (!canSwapJoker(meld, tile)) throw invalid(NOT_NOW);
        const swapped = swapJoker(meld, tile);
        const melds = game.melds.with(game.melds.indexOf(meld), swapped.meld);
        change(game, seat, { hand: [...without(hand, tile), swapped.okey], melds });
        game.last = { seat, kind: 'add', tile };
      },
    }),

    discard: move({
      read: (fields) => fields.integer('tile'),
      phases: ['playing'],
      onTurn: true,
      make(table: Okey101Table, seat, id) {
        const { game } = table;
        requireDrawn(game);
        const player = game.players[seat]!;
        const tile = tileOf(player, id);
        if (tile.j && player.hand.some((own) => !own.j)) throw invalid('Okey ancak son taş olarak atılır');
        // Whatever went wrong: a tile that has become useless doesn't hold up the turn.
        if (game.taken && canUse(game, seat, game.taken))
          throw invalid('Yandan aldığın taşı bu turda kullan');
        throwTile(table, seat, tile);
      },
    }),
  },

  view(table, { seat }) {
    const { game, phase } = table;
    const own = seat === null ? undefined : game.players[seat]!;
    return {
      ...viewTable(game),
      melds: game.melds,
      hands_total: game.hands,
      hands_options: HANDS,
      teams: game.isTeams,
      ...(game.isTeams && {
        team_totals: [teamTotal(game, 0), teamTotal(game, 1)],
        team_winner: game.winner === null ? null : game.winner % 2,
      }),
      rules: { open_min: OPEN_MIN, pairs_min: PAIRS_MIN, penalty: PENALTY },
      last: game.last,
      finish: game.finish,
      winner: game.winner,
      seats(index) {
        const player = game.players[index]!;
        const { opened, result } = player;
        return { ...viewSeat(player, phase), opened, ...(result && { result }) };
      },
      ...(own && {
        me: {
          ...viewOwn(table, seat!),
          opened: own.opened,
          taken: table.turn === seat ? (game.taken?.i ?? null) : null,
        },
      }),
    };
  },

  play: (table, seat, level) =>
    choose(table.game, seat, { before: seatBefore(table, seat)!, level }, table.random),

  joined: (table) => placeLatecomers(table, Math.max),
};

function startHand(table: Okey101Table): void {
  const { game } = table;
  Object.assign(game, { melds: [], taken: null, hasOpenedNow: false, finish: null });
  for (const player of game.players) {
    Object.assign(player, { opened: false, penalty: 0 });
    delete player.result;
  }
  table.turnTo(dealTiles(table, IN_HAND), TURN_SECONDS);
}

/** Whether a tile from the side can still come to the table in this turn. */
function canUse({ players, melds }: Pick<Okey101, 'players' | 'melds'>, seat: number, tile: Tile): boolean {
  const player = players[seat]!;
  const hand = [...without(player.hand, tile), tile];
  if (player.opened) return findUse({ hand, melds, isPairs: player.opened === 'pairs' }, tile) !== null;
  return valueOf(bestMelds(hand, tile)) >= OPEN_MIN || openingPairs(hand, tile).length >= PAIRS_MIN;
}

/** The pairs of a hand with one tile left to throw; `must` is among them if it can be. */
function openingPairs(hand: readonly Tile[], must?: Tile): Tile[][] {
  const pairs = pairsOf(hand, must);
  const place = pairs.findIndex((pair) => must && pair.includes(must));
  if (must && place < 0) return [];
  if (2 * pairs.length < hand.length) return pairs;
  return pairs.toSpliced(place ? 0 : 1, 1);
}

function readMelds(
  game: Okey101,
  seat: number,
  ids: readonly (readonly number[])[],
  lay: typeof layMeld,
): { melds: Meld[]; rest: Tile[] } {
  requireDrawn(game);
  const { groups, rest } = splitHand(game.players[seat]!, ids);
  const melds = groups.map((group, place) => {
    const meld = lay(game.lastMeld + place + 1, group);
    if (!meld) throw invalid(NOT_NOW);
    return meld;
  });
  if (!rest.length) throw invalid(NOT_NOW);
  return { melds, rest };
}

function readTarget(game: Okey101, seat: number, id: number, meldId: number) {
  requireDrawn(game);
  const player = game.players[seat]!;
  const tile = tileOf(player, id);
  const meld = game.melds.find((each) => each.id === meldId);
  if (!player.opened || !meld) throw invalid(NOT_NOW);
  return { hand: player.hand, tile, meld };
}

function open(
  game: Okey101,
  seat: number,
  opened: Opened,
  { melds, rest }: { melds: readonly Meld[]; rest: Tile[] },
): void {
  const player = game.players[seat]!;
  if (player.opened) throw invalid(NOT_NOW);
  if (game.taken && rest.includes(game.taken)) throw invalid('Yandan aldığın taşı bu turda kullan');
  Object.assign(player, { opened, hand: rest });
  game.melds = [...game.melds, ...melds];
  game.lastMeld += melds.length;
  game.taken = null;
  game.hasOpenedNow = true;
  game.last = { seat, kind: 'open' };
}

/** A tile from the side has to stay of use. */
function change(game: Okey101, seat: number, { hand, melds }: { hand: Tile[]; melds: Meld[] }): void {
  const player = game.players[seat]!;
  const isPending = game.taken !== null && hand.includes(game.taken);
  if (isPending && !findUse({ hand, melds, isPairs: player.opened === 'pairs' }, game.taken!)) {
    throw invalid('Yandan aldığın taşı bu turda kullan');
  }
  player.hand = hand;
  game.melds = melds;
  if (!isPending) game.taken = null;
}

function throwTile(table: Okey101Table, seat: number, tile: Tile): void {
  const { game } = table;
  const player = game.players[seat]!;
  const isLast = player.hand.length === 1;
  const penalty = !isLast && game.melds.some((meld) => fitsMeld(meld, tile));
  if (penalty) player.penalty += PENALTY;
  player.hand = without(player.hand, tile);
  player.corner.push(tile);
  game.last = { seat, kind: 'discard', tile, ...(penalty && { penalty }) };
  if (isLast || !game.pile.length) {
    game.finish = {
      seat: isLast ? seat : null,
      okey: isLast && Boolean(tile.j),
      pairs: isLast && player.opened === 'pairs',
      kafa: isLast && game.hasOpenedNow,
    };
    table.turnTo(seat);
    return table.pause(1, endHand);
  }
  Object.assign(game, { hasDrawn: false, isFirstTurn: false, hasOpenedNow: false });
  table.turnTo(table.next(seat), TURN_SECONDS);
}

function endHand(table: Okey101Table): void {
  const { game, players } = table;
  const { seat: finisher } = game.finish!;
  for (const seat of players) {
    const player = game.players[seat]!;
    player.result = resultOf(player, game.finish!, seat === finisher);
    player.total += player.result.score;
  }
  placeLatecomers(table, Math.max);
  table.countHand(finisher === null ? [] : [finisher]);
  const isLast = game.handNo >= game.hands;
  table.endHand('hand_end', isLast ? endGame : startHand, { isLast });
}

function resultOf(
  { hand, opened, penalty }: Player,
  { okey: isOkey, pairs, kafa }: Okey101Finish,
  isFinisher: boolean,
): Okey101Result {
  const times = [isOkey, pairs, kafa].reduce((product, doubles) => (doubles ? 2 * product : product), 1);
  if (isFinisher) return { left: 0, penalty, score: times * FINISHED + penalty };
  const numbers = hand.reduce((sum, { n }) => sum + n, 0);
  const left = times * (opened ? (opened === 'pairs' ? 2 : 1) * numbers : UNOPENED);
  return { left, penalty, score: left + penalty };
}

const teamTotal = ({ players }: Okey101, team: number): number =>
  players[team]!.total + players[team + 2]!.total;

/** The lowest total wins; among equals the better last hand, then the lower seat. */
function endGame(table: Okey101Table): void {
  const { game, players } = table;
  const lowest = (seats: readonly number[], ranks: ((seat: number) => number)[]) =>
    seats.toSorted((a, b) => ranks.reduce((difference, rank) => difference || rank(a) - rank(b), 0))[0]!;
  const total = (seat: number) => game.players[seat]!.total;
  const score = (seat: number) => game.players[seat]!.result?.score ?? 0;
  let candidates = players;
  if (game.isTeams) {
    const team = lowest(
      [0, 1],
      [(side) => total(side) + total(side + 2), (side) => score(side) + score(side + 2)],
    );
    candidates = [team, team + 2];
  }
  const winner = lowest(candidates, [total, score]);
  game.winner = winner;
  table.finish(game.isTeams ? candidates : [winner]);
}

// Computers

const idsOf = (tiles: readonly Tile[]): number[] => tiles.map(({ i }) => i);

function choose(
  game: Okey101,
  seat: number,
  { before, level }: { before: number; level: 'easy' | 'normal' },
  random: Random,
): GameOp {
  const { players, melds, taken } = game;
  const { hand, opened } = players[seat]!;
  if (!game.hasDrawn && !game.isFirstTurn) {
    const offered = players[before]!.corner.at(-1);
    const isWanted = level === 'normal' && offered && canUse(game, seat, offered);
    return { op: isWanted ? 'take' : 'draw' };
  }
  if (!opened) return chooseOpening(hand, taken) ?? chooseThrow(game, hand, level, random);

  const isPairs = opened === 'pairs';
  const use = taken && findUse({ hand, melds, isPairs }, taken);
  if (use) return opOf(use);
  const [group] = isPairs ? openingPairs(hand) : bestMelds(hand);
  if (group && group.length < hand.length) return { op: 'meld', tiles: idsOf(group) };
  if (hand.length > 1) {
    const added = chooseAddition(hand, melds);
    if (added) return opOf(added);
  }
  return chooseThrow(game, hand, level, random);
}

const opOf = (use: Use): GameOp =>
  use.op === 'meld'
    ? { op: 'meld', tiles: idsOf(use.tiles) }
    : { op: use.op, tile: use.tile.i, meld: use.meld.id };

function chooseOpening(hand: readonly Tile[], taken: Tile | null): GameOp | null {
  const must = taken ?? undefined;
  const melds = bestMelds(hand, must);
  if (valueOf(melds) >= OPEN_MIN) return { op: 'open', melds: melds.map(idsOf) };
  const pairs = openingPairs(hand, must);
  return pairs.length >= PAIRS_MIN ? { op: 'open_pairs', pairs: pairs.map(idsOf) } : null;
}

/** Okeys are freed first, and stay in the hand until one other tile is left. */
function chooseAddition(hand: readonly Tile[], melds: readonly Meld[]): Use | null {
  for (const tile of hand) {
    const meld = melds.find((each) => canSwapJoker(each, tile));
    if (meld) return { op: 'swap', tile, meld };
  }
  const real = hand.filter((tile) => !tile.j);
  const okeys = hand.length === 2 ? hand.filter((tile) => tile.j) : [];
  for (const tile of [...real, ...okeys]) {
    const meld = melds.find((each) => canExtendMeld(each, tile));
    if (meld) return { op: 'add', tile, meld };
  }
  return null;
}

/** What fits nowhere and is of least use; by chance for a weak player. */
function chooseThrow(
  { melds }: Okey101,
  hand: readonly Tile[],
  level: 'easy' | 'normal',
  random: Random,
): GameOp {
  const real = hand.filter((tile) => !tile.j);
  const useless = real.filter((tile) => !melds.some((meld) => fitsMeld(meld, tile)));
  const choice = useless.length ? useless : real.length ? real : hand;
  if (level === 'easy') return { op: 'discard', tile: anyOf(choice, random).i };
  const inMelds = new Set(bestMelds(hand).flat());
  const worth = (tile: Tile) => (inMelds.has(tile) ? -100 : 0) - 5 * neighbours(tile, hand) + tile.n / 14;
  return { op: 'discard', tile: bestOf(choice, worth, random).i };
}

const neighbours = (tile: Tile, others: readonly Tile[]): number =>
  others.filter(({ c, n, j }) => !j && (c === tile.c ? Math.abs(n - tile.n) <= 2 : n === tile.n)).length;
