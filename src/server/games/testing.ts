/** Tables for tests: no server, chance that repeats itself, and time that passes as fast as it can be played. */
import type { AnyGameState, BotLevel, GameStateBase } from '../../domain/games/common.ts';
import type { GameKind, GameOp, Id } from '../../domain/records.ts';
import { Bank, type Purse, START_CHIPS } from './bank.ts';
import type { Engine, Random } from './engine.ts';
import { type House, Table } from './table.ts';

interface Options<Game extends object> {
  /** Another seed deals other cards. */
  seed?: number;
  /** Called with every state that people would get: the place for what must hold all the time. */
  seen?: (table: Table<Game>) => void;
}

interface TestTable<Game extends object, State extends AnyGameState> {
  table: Table<Game>;
  bank: Bank;
  /** Finished games and hands, in their order. */
  counted: { kind: string; played: readonly Id[]; won: readonly Id[] }[];
  /** These people sit down, the first one in the first seat. */
  sit(...people: Id[]): void;
  /** Fills seats with computers: all empty ones, or so many. */
  fill(level?: BotLevel, count?: number): void;
  /** Somebody's op; a refusal is thrown. */
  act(user: Id, op: string, args?: object): void;
  /** What somebody sees. */
  see(user?: Id): State;
  pass(seconds: number): void;
  /** Goes on from event to event until this holds; fails when nothing is left to happen. */
  playUntil(isDone: () => boolean): void;
  /** Starts a game and plays it to its end. */
  playGame(): void;
}

export function openTable<Game extends object, State extends AnyGameState = GameStateBase>(
  kind: GameKind,
  engine: Engine<Game, State> | null,
  { seed = 1, seen }: Options<Game> = {},
): TestTable<Game, State> {
  if (!engine) throw new Error(`${kind} has no rules yet.`);
  let now = 0;
  const counted: TestTable<Game, State>['counted'] = [];
  const purses = new Map<Id, Purse>();
  const kept = new Map<string, unknown>();
  const bank = new Bank({
    read: (userId) => purses.get(userId) ?? { chips: START_CHIPS, bonus_day: '' },
    write: (userId, purse) => purses.set(userId, purse),
  });
  const house: House = {
    now: () => now,
    random: repeatable(seed),
    bank,
    show: () => seen?.(table),
    count: (what, played, won) => void counted.push({ kind: what, played, won }),
    keep: (name, value) => void kept.set(name, value),
    kept: (name) => kept.get(name),
    log(_, error) {
      throw error;
    },
  };
  const table = new Table<Game>(kind, engine as Engine<Game>, 'ayse', house);

  /** Goes to the next event, as long as it comes by then. */
  const step = (until: number): boolean => {
    const next = table.nextAt();
    if (next === null || next > until) return false;
    now = Math.max(now, next);
    table.wake();
    return true;
  };
  const all: TestTable<Game, State> = {
    table,
    bank,
    counted,
    sit: (...people) => people.forEach((user) => all.act(user, 'sit')),
    fill(level = 'normal', count = table.seats.length) {
      for (const place of table.seats.keys()) {
        if (!table.seats[place] && table.taken < count) table.seatComputer(place, level);
      }
    },
    act(user, op, args) {
      // Nobody is as fast as to make a double click of two moves.
      now += 300;
      const refusal = table.act(user, { op, ...args } as GameOp);
      if (refusal) throw new Error(refusal);
    },
    see: (user = 'seyirci') => table.stateFor(user).state as unknown as State,
    pass(seconds) {
      const until = now + seconds * 1000;
      while (step(until));
      now = until;
    },
    playUntil(isDone) {
      while (!isDone()) if (!step(Infinity)) throw new Error(`Nothing happens any more in "${table.phase}".`);
    },
    playGame() {
      all.act(table.seats.find(Boolean)!.user, 'start');
      all.playUntil(() => table.isOver);
    },
  };
  return all;
}

/** Chance that gives the same numbers for the same seed. */
function repeatable(seed: number): Random {
  let state = seed;
  return (below) => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return Math.floor((((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32) * below);
  };
}
