/**
 * Tavla: where checkers can go. Positions are plain data; points count as each seat goes: from 24, the bar, down to 1 and
 * off at 0. See `pointOf` for the table's own numbers.
 */
import { TAVLA_BAR, TAVLA_OFF } from '../../domain/games/tavla.ts';

/** By seat and way: checkers on 1 to 24, the bar at 25, and at 0 those that are off. */
export type Position = readonly [readonly number[], readonly number[]];

const BAR = 25;
const OFF = 0;

/** The number that people see for a place on a seat's way. */
export const pointOf = (seat: number, way: number): number =>
  way === BAR ? TAVLA_BAR : way === OFF ? TAVLA_OFF : seat ? 24 - way : way - 1;

export const wayOf = (seat: number, point: number): number =>
  point === TAVLA_BAR ? BAR : point === TAVLA_OFF ? OFF : seat ? 24 - point : point + 1;

const START: readonly [way: number, checkers: number][] = [
  [24, 2],
  [13, 5],
  [8, 3],
  [6, 5],
];

export function startPosition(): Position {
  const side = () => {
    const checkers = Array.from({ length: 26 }, () => 0);
    for (const [way, count] of START) checkers[way] = count;
    return checkers;
  };
  return [side(), side()];
}

export const pipsOf = (side: readonly number[]): number =>
  side.reduce((pips, count, way) => pips + count * way, 0);

export interface Step {
  from: number;
  to: number;
  die: number;
}

const CHECKERS = 15;

/** Where one die takes a checker; undefined when it can't go. */
function targetOf(position: Position, seat: number, from: number, die: number): number | undefined {
  const own = position[seat]!;
  if (!own[from] || (own[BAR] && from !== BAR)) return undefined;
  const to = from - die;
  if (to > OFF) return position[1 - seat]![25 - to]! > 1 ? undefined : to;
  // Off the board: with all of them at home, and with a die that is too high from the last point only.
  for (let way = 7; way <= BAR; way++) if (own[way]) return undefined;
  if (to < OFF) for (let way = from + 1; way <= 6; way++) if (own[way]) return undefined;
  return OFF;
}

export function afterStep(position: Position, seat: number, { from, to }: Step): Position {
  const own = [...position[seat]!];
  own[from]!--;
  own[to]!++;
  let other = position[1 - seat]!;
  if (isHit(position, seat, to)) {
    const hit = [...other];
    hit[25 - to] = 0;
    hit[BAR]!++;
    other = hit;
  }
  return seat ? [other, own] : [own, other];
}

export const isHit = (position: Position, seat: number, to: number): boolean =>
  to !== OFF && position[1 - seat]![25 - to] === 1;

const without = (dice: readonly number[], die: number): number[] => dice.toSpliced(dice.indexOf(die), 1);

/** Every single step that the dice allow, whatever comes after it; larger dice first. */
function anySteps(position: Position, seat: number, dice: readonly number[]): Step[] {
  const steps: Step[] = [];
  for (const die of [...new Set(dice)].toSorted((a, b) => b - a)) {
    for (let from = BAR; from > OFF; from--) {
      const to = targetOf(position, seat, from, die);
      if (to !== undefined) steps.push({ from, to, die });
    }
  }
  return steps;
}

/** How many of the dice can be played. Who has all checkers off has played them all. */
function mostDice(position: Position, seat: number, dice: readonly number[]): number {
  if (position[seat]![OFF] === CHECKERS) return dice.length;
  let most = 0;
  for (const step of anySteps(position, seat, dice)) {
    const rest = without(dice, step.die);
    most = Math.max(most, 1 + mostDice(afterStep(position, seat, step), seat, rest));
    if (most === dice.length) break;
  }
  return most;
}

/** The steps that may be played: as many dice as can be have to be, and of two the larger when only one can. */
export function legalSteps(position: Position, seat: number, dice: readonly number[]): Step[] {
  const steps = anySteps(position, seat, dice);
  if (dice.length < 2 || !steps.length) return steps;
  const most = mostDice(position, seat, dice);
  const whole = steps.filter(
    (step) => 1 + mostDice(afterStep(position, seat, step), seat, without(dice, step.die)) === most,
  );
  return most === 1 ? whole.filter(({ die }) => die === whole[0]!.die) : whole;
}

/** The ways of one checker over one or more dice, each as its steps; shorter ones first. */
export function routesFrom(
  position: Position,
  seat: number,
  dice: readonly number[],
  from: number,
): Step[][] {
  const routes: Step[][] = [];
  const goOn = (now: Position, left: readonly number[], at: number, before: Step[]) => {
    for (const step of legalSteps(now, seat, left)) {
      if (step.from !== at) continue;
      const route = [...before, step];
      routes.push(route);
      if (step.to !== OFF) goOn(afterStep(now, seat, step), without(left, step.die), step.to, route);
    }
  };
  goOn(position, dice, from, []);
  return routes.toSorted((a, b) => a.length - b.length);
}

/** All ways to play the dice, one for each position that they lead to. */
export function* wholeTurns(
  position: Position,
  seat: number,
  dice: readonly number[],
): Generator<void, { position: Position; steps: Step[] }[]> {
  const seen = new Set<string>();
  const ends: { position: Position; steps: Step[] }[] = [];
  let open: { position: Position; steps: Step[]; dice: readonly number[] }[] = [
    { position, steps: [], dice },
  ];
  while (open.length) {
    const next: typeof open = [];
    for (const turn of open) {
      yield;
      const isOff = turn.position[seat]![OFF] === CHECKERS;
      const steps = isOff ? [] : legalSteps(turn.position, seat, turn.dice);
      if (!steps.length) ends.push(turn);
      for (const step of steps) {
        const after = afterStep(turn.position, seat, step);
        const left = without(turn.dice, step.die);
        const key = `${after[seat]!.join()} ${after[1 - seat]![BAR]} ${left.join()}`;
        if (seen.has(key)) continue;
        seen.add(key);
        next.push({ position: after, steps: [...turn.steps, step], dice: left });
      }
    }
    open = next;
  }
  return ends;
}

/** How good a position is for this seat, its turn being over. */
export function worthOf(position: Position, seat: number): number {
  const [own, other] = [position[seat]!, position[1 - seat]!];
  let worth = pipsOf(other) - pipsOf(own) + 3 * own[OFF]! + 8 * other[BAR]! - 4 * own[BAR]!;
  for (let way = 1; way <= 24; way++) {
    const count = own[way]!;
    if (count >= 2) worth += way <= 6 ? 5 : way <= 12 ? 3 : 2;
    if (count > 4) worth -= count - 4;
    if (count === 1) worth -= hitChance(other, 25 - way) * (25 - way + 6);
  }
  return worth;
}

/** About how likely the other one hits a single checker, by their checkers that have yet to pass it. */
function hitChance(other: readonly number[], at: number): number {
  let chance = 0;
  for (let way = at + 1; way <= BAR; way++) {
    if (!other[way]) continue;
    const far = way - at;
    chance += far <= 6 ? (10 + far) / 36 : far <= 12 ? 4 / 36 : 0;
  }
  return Math.min(0.9, chance);
}
