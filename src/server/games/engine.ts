/**
 * What a game tells its table: its rules as plain functions. `Game` is all that it remembers between two moves, as
 * plain data; seats, turns, clocks and computers are the table's.
 */
import type { AnyGameState, BotLevel, GameMe, GameSeat, GameStateBase } from '../../domain/games/common.ts';
import type { GameOp, Id } from '../../domain/records.ts';
import type { Fields } from '../core/input.ts';
import type { Table } from './table.ts';

export interface Engine<Game extends object, State extends AnyGameState = GameStateBase> {
  seats: number;
  /** So many seats have to be taken for a game. */
  players: number;
  /** Without a lobby: the phase that a table begins in. */
  firstPhase?: string;
  /** "game_end" unless told otherwise. */
  endPhase?: string;
  /** No computer can sit here; whoever leaves the channel leaves the table. */
  peopleOnly?: boolean;
  /** Not at once: their page may be loading anew. */
  waitsForReturn?: boolean;
  /** Getting up in the middle of a game gives the seat to a computer, or ends the game for all. */
  leaving: 'computer' | 'end' | ((table: Table<Game>, seat: number) => void);
  /** Whether the running game counts as a whole; hands are counted in any case. */
  isCounted?(table: Table<Game>): boolean;
  /** Somebody may take an empty seat in the middle of a game, and plays from the next hand on. */
  letsWait?: boolean;
  /** Whoever has left knows too much for another seat: they come back to their own, or wait for the next game. */
  keepsSecrets?: boolean;

  /** This seat has nothing left to play with: nobody can take it over. */
  isOut?(table: Table<Game>, seat: number): boolean;

  /** A new table's memory, its options included. */
  create(): Game;
  /** A new game, from the lobby or from the end of the last one. Not for games that just go on. */
  start?(table: Table<Game>): void;
  /** Why these seats can't start, beyond their number. */
  refuseStart?(table: Table<Game>): string | undefined;
  /** What people may do. An op of the table's own, such as "leave", can be replaced here. */
  moves: Record<string, Move<Game>>;
  /** What "config" changes, by the name of its argument. To be read whole before anything changes. */
  options?: Record<string, (table: Table<Game>, value: Fields) => void>;
  optionsRefusal?: string;

  /** What one person sees: nothing else leaves the server. `me` and the seats get the table's own fields by themselves. */
  view(table: Table<Game>, viewer: Viewer): View<State>;
  /** A large part of the state that is the same for everybody: it is turned into text only once. */
  shared?(table: Table<Game>): { name: keyof State & string; value: object };

  /** Who could move now, where it isn't only the seat on turn. */
  actors?(table: Table<Game>): number[];
  /**
   * The move of a computer, or for somebody who isn't there, out of what one sees in this seat. A long search yields now
   * and then.
   */
  play?(table: Table<Game>, seat: number, level: BotLevel): GameOp | undefined | Search;
  /** Seconds until a computer moves, where it isn't the usual. */
  pace?(table: Table<Game>, seat: number): number | undefined;
  /** Seconds without connection until a computer plays for somebody, where it isn't the usual. */
  patience?: number;
  /** What happens when somebody's time has run out, where no computer moves for them. */
  timeUp?(table: Table<Game>, seat: number): void;

  /** Somebody in this seat has had no connection for 10 seconds, or has left the channel. */
  absent?(table: Table<Game>, seat: number): void;
  /** Gives somebody a seat in this game's own way, and says whether it has: otherwise the table does. */
  sitDown?(table: Table<Game>, place: number | undefined, userId: Id): boolean;
  /** Somebody has sat down to wait for the next hand. */
  joined?(table: Table<Game>, seat: number): void;
  /** The table ends or goes back to its lobby in the middle of a game: what is staked is played out at once. */
  settle?(table: Table<Game>): void;
}

export type Search = Generator<void, GameOp | undefined>;

interface Viewer {
  /** Null for spectators. */
  seat: number | null;
  user: Id;
}

type SeatOf<State extends AnyGameState> = NonNullable<State['seats'][number]>;
type Own<Fields, Common> = Omit<Fields, keyof Common>;

/** A state without what the table adds. `turn` and `deadline_ms` may be given where the table's own don't fit. */
type View<State extends AnyGameState> = Omit<State, keyof GameStateBase> &
  Partial<Pick<State, Extract<keyof State, 'turn' | 'deadline_ms'>>> & {
    /** Called for taken seats. */
    seats(seat: number): Own<SeatOf<State>, GameSeat>;
    me?: Own<State['me'], GameMe>;
  };

export interface Move<Game extends object, Args = unknown> {
  /** Reads the arguments; what is missing or wrong refuses the move. */
  read?(fields: Fields): Args;
  /** Only then can it be done; everywhere when not given. */
  phases?: readonly string[];
  /** Only who is on turn may do it, and not during a pause. */
  onTurn?: boolean;
  /** Spectators may do it too; their seat is −1. */
  forAll?: boolean;
  /** Twice the same within a moment is meant. */
  repeats?: boolean;
  /** Refuses with `throw invalid(a sentence)`, before it changes anything. `false`: nobody sees a difference. */
  make(table: Table<Game>, seat: number, args: Args, userId: Id): void | false;
}

/** Lets a move's arguments have their own type. */
export const move = <Game extends object, Args>(all: Move<Game, Args>): Move<Game> => all as Move<Game>;

/** Whole numbers from 0 up to, but without, a limit. */
export type Random = (below: number) => number;

export function shuffled<Item>(items: readonly Item[], random: Random): Item[] {
  const mixed = [...items];
  for (let last = mixed.length - 1; last > 0; last--) {
    const other = random(last + 1);
    [mixed[last], mixed[other]] = [mixed[other]!, mixed[last]!];
  }
  return mixed;
}

/** One of them, by lot. */
export const anyOf = <Item>(items: readonly Item[], random: Random): Item => items[random(items.length)]!;

/** One of those with the highest worth; ties are broken by lot. */
export function bestOf<Item>(items: readonly Item[], worth: (item: Item) => number, random: Random): Item {
  const worths = items.map(worth);
  const highest = Math.max(...worths);
  return anyOf(
    items.filter((_, place) => worths[place] === highest),
    random,
  );
}
