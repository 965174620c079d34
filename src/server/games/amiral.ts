/** Amiral Battı: the rules. */
import {
  type AmiralState,
  cellAt,
  cellsAround,
  isFleetValid,
  SEA_SIZE,
  type Ship,
  shipCells,
  shipInBounds,
  type Shot,
} from '../../domain/games/amiral.ts';
import { invalid } from '../core/errors.ts';
import { anyOf, bestOf, type Engine, move, type Random } from './engine.ts';
import type { Table } from './table.ts';

/**
 * The order counts: `place` compares lengths position by position, and `randomFleet` fills them in
 * from the front.
 */
const FLEET = [5, 4, 3, 3, 2];
const PLACING_SECONDS = 90;
const TURN_SECONDS = 30;
const LAST = SEA_SIZE - 1;
const CELLS = Array.from({ length: SEA_SIZE ** 2 }, (_, cell) => cell);

/**
 * `marks` describes this player's own sea: '.' is unknown, 'o' a miss, 'x' a hit and '*' water
 * known to be empty beside a sunk ship. `shots` and `hits` count what this player has fired at the
 * other sea.
 */
interface Player {
  ships: Ship[];
  /** What the other one knows of this sea, cell by cell. */
  marks: string[];
  ready: boolean;
  shots: number;
  hits: number;
}

interface Amiral {
  players: Player[];
  /** Who fires first. */
  first: number;
  last: Shot | null;
  winner: number | null;
}

type AmiralTable = Table<Amiral>;

const newPlayer = (ships: Ship[] = []): Player => ({
  ships,
  marks: CELLS.map(() => '.'),
  ready: false,
  shots: 0,
  hits: 0,
});

export const amiral: Engine<Amiral, AmiralState> = {
  seats: 2,
  players: 2,
  leaving: 'computer',
  keepsSecrets: true,

  create: () => ({ players: [newPlayer(), newPlayer()], first: 0, last: null, winner: null }),

  start(table) {
    const players = [0, 1].map(() => newPlayer(randomFleet(table.random)));
    Object.assign(table.game, { players, first: table.newHand(), last: null, winner: null });
    table.phase = 'placing';
    table.turnTo(null);
    // Whoever isn't ready in time plays with the fleet they have; there always is one, as it was
    // drawn above.
    table.after(PLACING_SECONDS, startBattle, { shown: true });
  },

  moves: {
    place: move({
      read: (fields) =>
        fields.list(
          'ships',
          (ship): Ship => ({
            x: ship.integer('x', { max: LAST }),
            y: ship.integer('y', { max: LAST }),
            len: ship.oneOf('len', FLEET),
            dir: ship.oneOf('dir', ['h', 'v']),
          }),
          { max: FLEET.length },
        ),
      phases: ['placing'],
      make({ game }: AmiralTable, seat, ships) {
        const player = game.players[seat]!;
        const isWhole =
          ships.length === FLEET.length && ships.every(({ len }, place) => len === FLEET[place]);
        // A fleet is taken whole or not at all, and can't be changed after `ready` unless that is
        // taken back.
        if (player.ready || !isWhole || !isFleetValid(ships)) throw invalid('Bunu şimdi yapamazsın.');
        player.ships = ships;
      },
    }),

    random_place: move({
      phases: ['placing'],
      make({ game, random }: AmiralTable, seat) {
        const player = game.players[seat]!;
        if (player.ready) throw invalid('Bunu şimdi yapamazsın.');
        player.ships = randomFleet(random);
      },
    }),

    ready: move({
      read: (fields) => fields.flag('on'),
      phases: ['placing'],
      make(table: AmiralTable, seat, isReady) {
        const { players } = table.game;
        if (players[seat]!.ready === isReady) return false;
        players[seat]!.ready = isReady;
        // The second `ready` starts the battle ahead of the deadline.
        if (players.every(({ ready }) => ready)) startBattle(table);
        return undefined;
      },
    }),

    fire: move({
      read: (fields) => ({
        x: fields.integer('x', { max: LAST }),
        y: fields.integer('y', { max: LAST }),
      }),
      phases: ['playing'],
      onTurn: true,
      make(table: AmiralTable, seat, { x, y }) {
        // Refuses '*' as well as cells already fired at, so no shot is wasted on water known to be
        // empty.
        if (table.game.players[1 - seat]!.marks[cellAt(x, y)] !== '.')
          throw invalid('Bunu şimdi yapamazsın.');
        fire(table, seat, x, y);
      },
    }),
  },

  // A ship is shown to its owner, to everybody once it is sunk, and to all at the end. An
  // onlooker's `seat` matches no board, so they see only sunk ones.
  view: ({ game, phase }, { seat }) => ({
    boards: game.players.map(({ ships, marks }, index) => ({
      ships: ships.filter(({ sunk }) => sunk || index === seat || phase === 'game_end'),
      marks: marks.join(''),
    })),
    fleet: FLEET,
    turn_ms: TURN_SECONDS * 1000,
    last: game.last,
    winner: game.winner,
    seats(index) {
      const { ready, ships, shots, hits } = game.players[index]!;
      return { ready, afloat: ships.filter(({ sunk }) => !sunk).length, shots, hits };
    },
    me: { queued: null },
  }),

  // While placing, both may act at once and `turn` is null; afterwards it is one seat at a time.
  actors({ game, phase, turn }) {
    if (phase === 'placing') return [0, 1].filter((seat) => !game.players[seat]!.ready);
    return turn === null ? [] : [turn];
  },

  pace: ({ phase }) => (phase === 'placing' ? 0 : undefined),

  // The computer picks its cell from the marks and the sunk ships alone, which is what a person in
  // its seat would see. It keeps the fleet drawn at the start.
  play({ game, phase, random }, seat, level) {
    if (phase === 'placing') return { op: 'ready', on: true };
    const { marks, ships } = game.players[1 - seat]!;
    const sunk = ships.filter((ship) => ship.sunk);
    const cell = chooseCell(marks, sunk, level === 'normal', random);
    // Turns a cell number back into a place: on a sea ten wide, 37 is x 7, y 3.
    return { op: 'fire', x: cell % SEA_SIZE, y: Math.floor(cell / SEA_SIZE) };
  },
};

/** Everywhere that a ship of this length could lie in an empty sea. */
const placesOf = (len: number): Ship[] =>
  (['h', 'v'] as const)
    .flatMap((dir) =>
      CELLS.map((cell): Ship => ({ x: cell % SEA_SIZE, y: Math.floor(cell / SEA_SIZE), len, dir })),
    )
    .filter(shipInBounds);

/**
 * Worked out once, because `chooseCell` goes through these for its shots. The two ships of length
 * 3 share one entry.
 */
const PLACES = new Map(FLEET.map((len) => [len, placesOf(len)]));
const COVERS = new Map(FLEET.map((len) => [len, placesOf(len).map(shipCells)]));

/**
 * Adds ships at random places, keeping those that fit with the ones before. After 200 tries
 * without a whole fleet it starts over from an empty sea.
 */
function randomFleet(random: Random): Ship[] {
  for (;;) {
    const fleet: Ship[] = [];
    // What lies there already may leave no room for the rest.
    for (let tries = 0; tries < 200; tries++) {
      const ship = anyOf(PLACES.get(FLEET[fleet.length]!)!, random);
      // Copied, because the places are shared by all tables and `fire` writes `sunk` onto the
      // ship.
      if (isFleetValid([...fleet, ship])) fleet.push({ ...ship });
      if (fleet.length === FLEET.length) return fleet;
    }
  }
}

function startBattle(table: AmiralTable): void {
  // Needed when both were ready early: the timer would otherwise go off in mid-battle and give the
  // turn back to `first`.
  table.stop(startBattle);
  table.phase = 'playing';
  table.turnTo(table.game.first, TURN_SECONDS);
}

/**
 * Expects a cell that is still unknown; the move checks that, and the computer chooses among such
 * cells only.
 */
function fire(table: AmiralTable, seat: number, x: number, y: number): void {
  const { game } = table;
  const [own, other] = [game.players[seat]!, game.players[1 - seat]!];
  const cell = cellAt(x, y);
  const ship = other.ships.find((one) => shipCells(one).includes(cell));
  own.shots++;
  other.marks[cell] = ship ? 'x' : 'o';
  if (ship) {
    own.hits++;
    // Must follow the new mark above, or the last hit on a ship would not sink it.
    ship.sunk = shipCells(ship).every((part) => other.marks[part] === 'x');
    if (ship.sunk) markAround(ship, other.marks);
  }
  // `sunk` is the length of the ship that this shot sank, and 0 for a miss or a mere hit.
  game.last = { seat, x, y, hit: Boolean(ship), sunk: ship?.sunk ? ship.len : 0 };
  if (other.ships.every(({ sunk }) => sunk)) {
    game.winner = seat;
    // Returns before the turn is set, so a finished game gets no new deadline.
    return table.finish([seat]);
  }
  // Whoever hits fires again, and has all the time for it.
  table.turnTo(ship ? seat : 1 - seat, TURN_SECONDS);
}

function markAround(ship: Ship, marks: string[]): void {
  // The ship's own cells are 'x' by now and earlier misses 'o'; only unknown ones change.
  for (const cell of shipCells(ship).flatMap(cellsAround)) {
    if (marks[cell] === '.') marks[cell] = '*';
  }
}

/** Along a ship that is hit; else where most of the ships that are left could lie. */
function chooseCell(
  marks: readonly string[],
  sunk: readonly Ship[],
  isGood: boolean,
  random: Random,
): number {
  const unknown = CELLS.filter((cell) => marks[cell] === '.');
  const known = new Set(sunk.flatMap(shipCells));
  // Hits on sunk ships are settled. Only a hit on a ship still afloat is worth following.
  const isHit = (cell: number) => marks[cell] === 'x' && !known.has(cell);
  const isHunting = !CELLS.some(isHit);
  // The easy computer differs only here: once it has hit something, it follows up just as the
  // better one does.
  if (isHunting && !isGood) return anyOf(unknown, random);

  const left = [...FLEET];
  // Removes one entry for each sunk ship: after a 3 is sunk, 5, 4, 3 and 2 are left.
  for (const { len } of sunk) left.splice(left.indexOf(len), 1);
  // Each possible place adds to its cells: 1 without a hit, 100 with one, 10,000 with two. So a
  // line through two hits outweighs the places through just one.
  const worth = CELLS.map(() => 0);
  for (const cells of left.flatMap((len) => COVERS.get(len)!)) {
    if (!cells.every((cell) => marks[cell] === '.' || isHit(cell))) continue;
    const hits = cells.filter(isHit).length;
    // While a hit ship is still afloat, places that miss it say nothing about where it lies.
    if (!hits && !isHunting) continue;
    // Two hits in a row tell the direction.
    for (const cell of cells) worth[cell]! += 100 ** hits;
  }
  // Cells already hit have gathered worth too, but only unknown ones can be chosen.
  return bestOf(unknown, (cell) => worth[cell]!, random);
}
