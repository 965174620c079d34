/** Tavla: the rules. */
import type { BotLevel } from '../../domain/games/common.ts';
import {
  type Dice,
  type TavlaState,
  type TavlaStep,
  type TavlaTargets,
  TAVLA_TURN_MS,
} from '../../domain/games/tavla.ts';
import { invalid } from '../core/errors.ts';
import { anyOf, type Engine, move, type Random } from './engine.ts';
import {
  afterStep,
  isHit,
  legalSteps,
  pipsOf,
  pointOf,
  type Position,
  routesFrom,
  startPosition,
  type Step,
  wayOf,
  wholeTurns,
  worthOf,
} from './tavla-moves.ts';
import type { Table } from './table.ts';

const TURN_SECONDS = TAVLA_TURN_MS / 1000;
const OPENING_SECONDS = 2.5;
const NO_MOVE_SECONDS = 1.8;
/** What has been played counts as confirmed after so long. */
const CONFIRM_SECONDS = 8;
/**
 * Used twice: as a computer's wait before it confirms, and as the wait before a turn ends when no
 * time is left.
 */
const LAST_LOOK_SECONDS = 1.2;
const POINTS = [3, 5, 7];
const CHECKERS = 15;

/**
 * What belongs to one turn only; `newTurn` resets all of it when the turn passes on or a game
 * starts.
 */
interface Turn {
  stage: TavlaState['stage'];
  dice: Dice | null;
  /**
   * Dice still to be played, a double counting four times. The array is replaced and not changed,
   * so `before` can keep the old one without copying it.
   */
  left: number[];
  noMove: boolean;
  /**
   * Steps in the table's own points, ready for the view, while `plan` and the move code count in
   * ways.
   */
  played: TavlaStep[];
  /** What it was before each step. */
  before: { position: Position; left: number[] }[];
  /** The time limit's end on the table's clock, once all dice are played. */
  until: number;
}

interface Tavla extends Turn {
  position: Position;
  opening: Dice | null;
  /**
   * Goes up with each throw, the opening included, and isn't reset between games or matches.
   */
  rolls: number;
  last: TavlaState['last'];
  result: TavlaState['result'];
  gameNo: number;
  target: number;
  scores: [number, number];
  winner: number | null;
  /** What a computer is about to play. */
  plan: Step[];
}

type TavlaTable = Table<Tavla>;

/**
 * A function and not a constant, because `before` is pushed to and popped from in place and turns
 * must not share it.
 */
const newTurn = (): Turn => ({
  stage: 'roll',
  dice: null,
  left: [],
  noMove: false,
  played: [],
  before: [],
  until: 0,
});

export const tavla: Engine<Tavla, TavlaState> = {
  seats: 2,
  players: 2,
  endPhase: 'match_end',
  leaving: 'computer',

  create: () => ({
    ...newTurn(),
    position: startPosition(),
    opening: null,
    rolls: 0,
    last: null,
    result: null,
    gameNo: 1,
    target: 5,
    scores: [0, 0],
    winner: null,
    plan: [],
  }),

  start(table) {
    // `startGame` adds one, so 0 makes the first game number 1. The target stays as the option has
    // set it.
    Object.assign(table.game, { scores: [0, 0], gameNo: 0, winner: null });
    startGame(table);
  },

  options: {
    points(table, fields) {
      table.game.target = fields.oneOf('points', POINTS, 'Geçersiz sayı.');
    },
  },

  moves: {
    roll: move({
      phases: ['playing'],
      onTurn: true,
      make(table: TavlaTable, seat) {
        if (table.game.stage !== 'roll') throw invalid('Zar zaten atıldı.');
        throwDice(table, seat);
      },
    }),

    move: move({
      // `from` may be 24, the bar, but not 25: a checker that is off doesn't come back.
      read: (fields) => ({
        from: fields.integer('from', { max: 24 }),
        to: fields.integer('to', { max: 25 }),
      }),
      phases: ['playing'],
      onTurn: true,
      repeats: true,
      // The player names only the two ends, and the dice are found here. The routes come shorter
      // ones first, so those as long as the first use the fewest dice; among them one that hits is
      // preferred, otherwise the first is taken, which starts with the larger die. With no routes
      // `shortest` is empty too, and the move is refused.
      make(table: TavlaTable, seat, { from, to }) {
        const { position, left, stage } = table.game;
        if (stage === 'roll') throw invalid('Önce zar at.');
        if (stage === 'done') throw invalid('Oynanacak zar kalmadı.');
        const [start, end] = [wayOf(seat, from), wayOf(seat, to)];
        const routes = routesFrom(position, seat, left, start).filter((route) => route.at(-1)!.to === end);
        const shortest = routes.filter((route) => route.length === routes[0]!.length);
        const route = shortest.find((steps) => hitsOf(position, seat, steps)) ?? shortest[0];
        if (!route) throw invalid('Bunu şimdi yapamazsın.');
        playSteps(table, seat, route);
      },
    }),

    undo: move({
      phases: ['playing'],
      onTurn: true,
      repeats: true,
      // Takes back one step, so a move over two dice needs two. The entry from `before` holds
      // `position` and `left`, and both go back into the game together.
      make(table: TavlaTable, seat) {
        const { game } = table;
        const before = game.before.pop();
        if (!before) throw invalid('Geri alınacak hamle yok.');
        Object.assign(game, before, { played: game.played.slice(0, -1) });
        // With dice still open the turn's time was never stopped, so there is nothing more to
        // restore.
        if (game.stage === 'move') return;
        game.stage = 'move';
        // The pending end of the turn has to go, or it would cut off the player who is moving
        // again. The time until `until` has run on meanwhile: with 20 seconds left at the last die
        // and an undo 5 seconds later, 15 remain.
        table.stop(endTurn);
        table.turnTo(seat, Math.max(0, game.until - table.now) / 1000);
      },
    }),

    confirm: move({
      phases: ['playing'],
      onTurn: true,
      make(table: TavlaTable) {
        if (table.game.stage !== 'done') throw invalid('Hamlelerin bitmedi.');
        endTurn(table);
      },
    }),
  },

  // The board is the same for everyone; only the seat on turn gets targets and buttons during
  // play. Targets also wait for the end of the opening, and a turn without a move can't be
  // confirmed, as it ends by itself.
  view: ({ game, phase, turn }, { seat }) => ({
    stage: game.stage,
    paused: game.opening !== null,
    opening: game.opening,
    dice: game.dice,
    left: game.left,
    no_move: game.noMove,
    rolls: game.rolls,
    board: boardOf(game.position),
    bar: [game.position[0][25]!, game.position[1][25]!],
    off: [game.position[0][0]!, game.position[1][0]!],
    played: game.played,
    last: game.last,
    result: game.result,
    game_no: game.gameNo,
    target: game.target,
    points_options: POINTS,
    winner: game.winner,
    seats: (index) => ({
      pips: pipsOf(game.position[index]!),
      off: game.position[index]![0]!,
      score: game.scores[index]!,
    }),
    ...(phase === 'playing' &&
      seat !== null &&
      seat === turn && {
        me: {
          ...(game.stage === 'move' && !game.opening && targetsOf(game, seat)),
          can_undo: game.played.length > 0,
          can_confirm: game.stage === 'done' && !game.noMove,
        },
      }),
  }),

  actors: ({ turn }) => (turn === null ? [] : [turn]),
  // 0.7 to 1.4 seconds before a throw. The 1.2 before confirming is well below `CONFIRM_SECONDS`.
  pace: ({ game: { stage }, random }) =>
    stage === 'roll' ? 0.7 + random(701) / 1000 : stage === 'move' ? 1 : LAST_LOOK_SECONDS,

  // Searching can take long, so `chooseTurn` yields between positions and the caller decides when
  // to go on. A whole turn is no single op, so the plan is stored and `playPlan` plays it; the
  // next call then finds the stage `done` and confirms.
  *play(table, seat, level) {
    const { game, random } = table;
    if (table.phase !== 'playing') return undefined;
    if (game.stage !== 'move') return { op: game.stage === 'roll' ? 'roll' : 'confirm' };
    game.plan = yield* chooseTurn(game, seat, level, random);
    table.after(0, playPlan);
    return undefined;
  },
};

/**
 * Seat 0 counts above zero and seat 1 below: at the start point 23 is 2 and point 0 is -2. One
 * number is enough because the two seats never share a point.
 */
function boardOf([first, second]: Position): number[] {
  return Array.from({ length: 24 }, (_, point) => first[point + 1]! - second[24 - point]!);
}

function targetsOf({ position, left }: Tavla, seat: number): { legal: TavlaTargets; reach: TavlaTargets } {
  const legal: TavlaTargets = {};
  const reach: TavlaTargets = {};
  // Several dice can move the same checker, so the set handles each starting place once.
  for (const from of new Set(legalSteps(position, seat, left).map((step) => step.from))) {
    const routes = routesFrom(position, seat, left, from);
    // A 3 and a 1 in either order end on the same point, which should be listed once.
    const endsOf = (some: Step[][]) => [...new Set(some.map((route) => pointOf(seat, route.at(-1)!.to)))];
    legal[pointOf(seat, from)] = endsOf(routes.filter((route) => route.length === 1));
    reach[pointOf(seat, from)] = endsOf(routes);
  }
  return { legal, reach };
}

/**
 * Also runs between the games of a match, so it leaves the scores alone. The second die is the
 * first moved on by 1 to 5 places around the six: after a 4 it can be 5, 6, 1, 2 or 3. The dice
 * are thus never equal, and one throw settles who begins.
 */
function startGame(table: TavlaTable): void {
  const { game, random } = table;
  const first = 1 + random(6);
  // Equal dice are thrown again, and nobody sees it.
  const second = 1 + ((first + random(5)) % 6);
  const opening: Dice = [first, second];
  // The later values win over those of `newTurn`: the opening dice are already the first turn's
  // throw, so the stage is `move` at once.
  Object.assign(game, newTurn(), {
    position: startPosition(),
    stage: 'move',
    opening,
    dice: opening,
    left: [...opening],
    last: null,
    result: null,
    plan: [],
  });
  game.gameNo++;
  game.rolls++;
  table.phase = 'playing';
  table.turnTo(first > second ? 0 : 1, TURN_SECONDS);
  table.pause(OPENING_SECONDS, endOpening);
}

function endOpening({ game }: TavlaTable): void {
  game.opening = null;
}

function throwDice(table: TavlaTable, seat: number): void {
  const { game, random } = table;
  const dice: Dice = [1 + random(6), 1 + random(6)];
  game.dice = dice;
  game.left = dice[0] === dice[1] ? [...dice, ...dice] : [...dice];
  game.rolls++;
  game.stage = 'move';
  // With no legal step the turn is done straight away, but the dice stay in view for a moment
  // before `endTurn` runs.
  if (legalSteps(game.position, seat, game.left).length) return;
  game.stage = 'done';
  game.noMove = true;
  table.turnTo(seat);
  table.pause(NO_MOVE_SECONDS, endTurn);
}

/**
 * A hit on the way counts as well as one at the end, so each step is checked against the position
 * that the steps before it have left.
 */
const hitsOf = (position: Position, seat: number, steps: readonly Step[]): boolean => {
  let now = position;
  return steps.some((step) => {
    const isHitting = isHit(now, seat, step.to);
    now = afterStep(now, seat, step);
    return isHitting;
  });
};

function playPlan(table: TavlaTable): void {
  playSteps(table, table.turn!, table.game.plan);
}

/**
 * Plays steps already known to be legal, from a player's move or a computer's plan. Then it ends
 * the game, leaves the turn open for more dice, or starts the wait for confirmation.
 */
function playSteps(table: TavlaTable, seat: number, steps: readonly Step[]): void {
  const { game } = table;
  // A plan still waiting was made for the position before these steps and must not be played after
  // them.
  table.stop(playPlan);
  for (const step of steps) {
    const { position, left } = game;
    // References are enough here, since `afterStep` and `toSpliced` return new values.
    game.before.push({ position, left });
    // Has to be asked before `afterStep`, which moves the hit checker to the bar.
    const hit = isHit(position, seat, step.to);
    game.played = [...game.played, { from: pointOf(seat, step.from), to: pointOf(seat, step.to), hit }];
    game.position = afterStep(position, seat, step);
    game.left = left.toSpliced(left.indexOf(step.die), 1);
  }
  if (game.position[seat]![0] === CHECKERS) return endGame(table, seat);
  if (legalSteps(game.position, seat, game.left).length) return;
  game.stage = 'done';
  // Read before `turnTo` sets the turn again without a time; `until` keeps the rest for an undo.
  // The wait is 8 seconds with 20 left, 3 with 3 left and 1.2 with none.
  const left = table.turnLeft;
  game.until = table.now + left * 1000;
  table.turnTo(seat);
  table.after(Math.min(CONFIRM_SECONDS, left || LAST_LOOK_SECONDS), endTurn);
}

/**
 * Reached by confirming, by the timer or after a turn without a move. The timer is stopped first,
 * as after an early confirmation it would end the next player's turn.
 */
function endTurn(table: TavlaTable): void {
  const { game } = table;
  const seat = table.turn!;
  table.stop(endTurn);
  // Must come before `newTurn`, which empties `played`.
  game.last = { seat, steps: game.played };
  Object.assign(game, newTurn());
  table.turnTo(1 - seat, TURN_SECONDS);
}

function endGame(table: TavlaTable, winner: number): void {
  const { game } = table;
  // Mars: the loser has no checker off, and the win counts double.
  const mars = !game.position[1 - winner]![0];
  const points = mars ? 2 : 1;
  // Set here because a won game doesn't go through `endTurn`.
  game.last = { seat: winner, steps: game.played };
  game.result = { winner, points, mars };
  game.scores[winner]! += points;
  table.countHand([winner]);
  const isLast = game.scores[winner]! >= game.target;
  table.endHand('hand_end', isLast ? endMatch : startGame, { isLast });
}

function endMatch(table: TavlaTable): void {
  const { winner } = table.game.result!;
  table.game.winner = winner;
  table.finish([winner]);
}

/** Looks at all ways to play the dice; the weaker one takes one of its three best. */
function* chooseTurn(game: Tavla, seat: number, level: BotLevel, random: Random): Generator<void, Step[]> {
  const turns = yield* wholeTurns(game.position, seat, game.left);
  const ranked = turns
    .map(({ position, steps }) => ({ steps, worth: worthOf(position, seat) }))
    .toSorted((a, b) => b.worth - a.worth);
  // Equal worths are common enough to matter: with 12, 12, 9 and 4 the normal level picks one of
  // the two 12s, and the easy one any of the first three. There is at least one turn to pick,
  // since `wholeTurns` returns the position itself when nothing can move.
  const best = ranked.filter(({ worth }) => worth === ranked[0]!.worth);
  return anyOf(level === 'easy' ? ranked.slice(0, 3) : best, random).steps;
}
