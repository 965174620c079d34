/**
 * One game table: who sits where, whose turn it is, what happens by the clock, and who plays for people that aren't
 * there. It knows no game's rules (see `engine.ts`), no database and no clock of its own.
 */
import { type BotLevel, BOT_PREFIX } from '../../domain/games/common.ts';
import type { GameKind, GameOp, GameState, GameTable, Id } from '../../domain/records.ts';
import { invalid, Refusal } from '../core/errors.ts';
import { Fields, INVALID } from '../core/input.ts';
import { newId } from '../core/ids.ts';
import type { Bank } from './bank.ts';
import type { Engine, Move, Random, Search } from './engine.ts';
import { plainMoves } from './plain-moves.ts';
import { seatMoves } from './seat-moves.ts';

/** The world around a table. */
export interface House {
  /** Milliseconds. */
  now(): number;
  random: Random;
  bank: Bank;
  /** Everybody in the channel gets the table as they see it now. */
  show(table: Table): void;
  /** Counts a finished game, or a hand under the kind and "_el". */
  count(kind: string, played: readonly Id[], won: readonly Id[]): void;
  /** What a channel remembers beyond its tables and beyond the server's end, such as a jackpot. */
  keep(name: string, value: unknown): void;
  kept(name: string): unknown;
  /** Something went wrong that the table gets over. */
  log(line: string, error: unknown): void;
}

export interface Seat {
  user: Id;
  /** A computer's level. */
  bot?: BotLevel;
  /** Plays from the next hand on. */
  waiting?: boolean;
  /**
   * Why a computer plays here in somebody's place: they let time run out, aren't there, or have left or got up.
   */
  standIn?: 'idle' | 'absent' | 'left';
  /** Turns in a row that ran out. */
  missed: number;
  /** Since when there is no connection, or no voice state in the channel. */
  lostSince?: number;
  goneSince?: number;
  /** They have left for good, and the game keeps the seat as it is until it is over. */
  hasLeft?: boolean;
  /** They have got up in the middle of a hand, and the seat stays filled until it is over. */
  hasGotUp?: boolean;
}

export type Presence = 'here' | 'lost' | 'gone';

/** What happens by the clock. */
export type Step<Game extends object> = (table: Table<Game>) => void;

interface Clock {
  at: number;
  /** Its end is the deadline that people see. */
  isShown: boolean;
}

const SECOND = 1000;
const MINUTE = 60 * SECOND;

/** A last click is still on its way when the time is up. */
const GRACE = 0.5 * SECOND;
const LOST_FOR = 10 * SECOND;
const GONE_FOR = 3 * MINUTE;
const IDLE_TURN = 5;
const DOUBLE_CLICK = 250;
const REFUSED_AGAIN = 3 * SECOND;
/** A search gives way to others after so long. */
const SEARCH_SLICE = 10;
/** Seconds until the end of a game becomes the lobby of the next one, and with too few people left. */
const RESULT_STANDS = 5 * 60;
const FEW_STAY = 10;

const backToLobby = (table: { toLobby(): void }) => table.toLobby();

export class Table<Game extends object = object> {
  readonly id: Id = newId();
  readonly kind: GameKind;
  readonly engine: Engine<Game>;
  readonly createdBy: Id;
  readonly house: House;
  seq = 0;
  phase: string;
  /** Who has to move; see `turnTo`. */
  turn: number | null = null;
  seats: (Seat | null)[];
  game: Game;

  /** The limit of the running turn; without `at` it begins when the pause is over. */
  #limit: { seconds: number; at?: number; isOver?: boolean } | null = null;
  #pause: { until: number; end: Step<Game> } | null = null;
  readonly #clocks = new Map<Step<Game>, Clock>();
  /** When which computer moves. One without a move waits for the next change. */
  readonly #thinking = new Map<number, number>();
  #search: { seat: number; steps: Search } | null = null;

  /** Who has played in this game, and in which seats. */
  readonly #played = new Map<Id, number>();
  #starter: number | null = null;
  #begunAt = -Infinity;

  /** While nobody is there the table's own time stands still. */
  #stillSince: number | null = null;
  #stoodStill = 0;

  readonly #lastMoves = new Map<Id, { text: string; at: number }>();
  readonly #refusals = new Map<Id, { text: string; at: number }>();

  constructor(kind: GameKind, engine: Engine<Game>, createdBy: Id, house: House) {
    this.kind = kind;
    this.engine = engine;
    this.createdBy = createdBy;
    this.house = house;
    this.phase = engine.firstPhase ?? 'lobby';
    this.seats = Array.from({ length: engine.seats }, () => null);
    this.game = engine.create();
  }

  // What engines use

  get random(): Random {
    return this.house.random;
  }

  /** The table's own time in milliseconds, for what a game measures itself. */
  get now(): number {
    return (this.#stillSince ?? this.house.now()) - this.#stoodStill;
  }

  /** Nobody may move: something is to be seen first. */
  get isPaused(): boolean {
    return this.#pause !== null;
  }

  /** The seats that take part in the running hand, lowest first. */
  get players(): number[] {
    return this.seats.flatMap((seat, place) => (seat && !seat.waiting ? place : []));
  }

  /** The next seat after this one that plays. */
  next(seat: number, players = this.players): number {
    return players.find((place) => place > seat) ?? players[0]!;
  }

  /**
   * This seat has to move, within so many seconds; without them only the name of the turn changes. `isLate`: they have let
   * their time run out before, and a computer plays the rest of the turn.
   */
  turnTo(seat: number | null, seconds?: number, { isLate = false } = {}): void {
    this.turn = seat;
    this.#limit = seconds === undefined || seat === null ? null : { seconds, isOver: isLate };
    if (seat !== null) this.#thinking.delete(seat);
  }

  /** Seconds left of the running turn, for games that interrupt it. */
  get turnLeft(): number {
    return Math.max(0, (this.#limit?.at ?? this.now) - this.now) / SECOND;
  }

  /** Who is on turn has let their time run out. */
  get isLate(): boolean {
    return this.#limit?.isOver ?? false;
  }

  /** Computers choose anew when they move: what they waited for has changed. */
  rethink(): void {
    this.#thinking.clear();
  }

  /** For so long nobody may move; then this happens. A time limit begins after it. */
  pause(seconds: number, then: Step<Game>): void {
    this.#pause = { until: this.#in(seconds), end: then };
  }

  /** Does this later, beside all else; a second call with the same function sets it anew. */
  after(seconds: number, then: Step<Game>, { shown: isShown = false } = {}): void {
    this.#clocks.set(then, { at: this.#in(seconds), isShown });
  }

  stop(then: Step<Game>): void {
    this.#clocks.delete(then);
  }

  /** Seconds until this happens; 0 when it doesn't. */
  left(then: Step<Game>): number {
    return Math.max(0, (this.#clocks.get(then)?.at ?? 0) - this.now) / SECOND;
  }

  /** Sends a state in the middle of a move: what people should see happen gets one of its own. */
  show(): void {
    this.#fixLimit();
    this.seq++;
    this.house.show(this as unknown as Table);
  }

  /** A new hand: whoever waited plays along. Returns who begins: first by lot, then always the next seat. */
  newHand(): number {
    for (const seat of this.seats) delete seat?.waiting;
    const { players } = this;
    for (const place of players) this.#notePlayer(place);
    this.#starter =
      this.#starter === null ? players[this.random(players.length)]! : this.next(this.#starter, players);
    return this.#starter;
  }

  /** Shows a hand's result for a while, in this phase; then comes the next hand, or the end of the game. */
  endHand(phase: string, then: Step<Game>, { isLast }: { isLast: boolean }): void {
    this.phase = phase;
    this.#limit = null;
    this.after(isLast ? 7 : 9, then, { shown: !isLast });
  }

  /** Counts a hand for those who play in it. */
  countHand(winners: readonly number[]): void {
    this.#count(`${this.kind}_el`, this.players, winners);
  }

  /**
   * The game is over. It counts for everybody who sits, and as lost for those who have left it; a game without `winners`
   * counts for nobody.
   */
  finish(winners: readonly number[] | null, phase = this.engine.endPhase ?? 'game_end'): void {
    this.phase = phase;
    this.turnTo(null);
    this.#clocks.clear();
    this.#pause = null;
    if (winners) this.#count(this.kind, this.players, winners, this.#leavers());
    this.#endGame();
    this.after(RESULT_STANDS, backToLobby);
  }

  /** Ends the running game without a result; who sits stays seated. It counts as lost for whoever has ended it. */
  toLobby(ender?: Id): void {
    if (this.isPlaying) {
      this.engine.settle?.(this);
      // Games without a lobby count their own.
      if (!this.engine.firstPhase) this.#count(this.kind, [], [], this.#leavers(ender));
    }
    this.phase = this.engine.firstPhase ?? 'lobby';
    this.turnTo(null);
    this.#clocks.clear();
    this.#pause = null;
    this.#endGame();
    this.#freeLeftSeats();
  }

  /** From the lobby, or from the end of the last game. */
  begin(): void {
    this.#begunAt = this.now;
    this.#clocks.clear();
    this.#freeLeftSeats();
    for (const place of this.players) this.#notePlayer(place);
    this.engine.start?.(this);
  }

  /** What is still staked is played out; afterwards nobody uses this table any more. */
  close(closer?: Id): void {
    if (this.isPlaying) this.toLobby(closer);
    else if (this.engine.firstPhase) this.engine.settle?.(this);
  }

  // Seats

  get isLobby(): boolean {
    return this.phase === (this.engine.firstPhase ?? 'lobby');
  }

  get isOver(): boolean {
    return this.phase === (this.engine.endPhase ?? 'game_end');
  }

  get isPlaying(): boolean {
    return !this.isLobby && !this.isOver;
  }

  /** Somebody else's click on "start" is still on its way. */
  get hasJustBegun(): boolean {
    return this.now - this.#begunAt < SECOND;
  }

  /** By who could play the next game. */
  get taken(): number {
    return this.seats.filter((seat) => seat && !seat.hasLeft).length;
  }

  /** −1 for who doesn't sit here. */
  seatOf(userId: Id): number {
    return this.seats.findIndex((seat) => seat?.user === userId && !seat.hasGotUp);
  }

  /** Gives the seat to this person, with all that belongs to it. */
  seat(place: number, user: Id, more: Partial<Seat> = {}): void {
    this.seats[place] = { user, missed: 0, ...more };
    this.#thinking.delete(place);
    if (this.isPlaying && !more.waiting) this.#notePlayer(place);
  }

  seatComputer(place: number, level: BotLevel, more: Partial<Seat> = {}): void {
    const names = this.seats.map((seat) => seat?.user);
    let number = 0;
    while (names.includes(`${BOT_PREFIX}${number}`)) number++;
    this.seat(place, `${BOT_PREFIX}${number}`, { bot: level, ...more });
  }

  /** Nobody sits there any more. Computers never stay alone. */
  free(place: number): void {
    this.seats[place] = null;
    this.#thinking.delete(place);
    if (this.seats.some((seat) => seat && !seat.bot && !seat.hasGotUp)) return;
    if (!this.isLobby) this.toLobby();
    this.seats.fill(null);
  }

  #freeLeftSeats(): void {
    for (const [place, seat] of this.seats.entries()) if (seat?.hasLeft) this.free(place);
  }

  /** Somebody gets up: by themselves, or because they haven't been there for long. */
  leave(place: number, isAsked = true): void {
    const { leaving, firstPhase } = this.engine;
    const isBetweenGames = !this.isPlaying && !firstPhase;
    if (isBetweenGames || this.seats[place]?.waiting) return this.free(place);
    if (typeof leaving === 'function') return leaving(this, place);
    if (leaving === 'end' && isAsked) {
      this.seats[place] = null;
      this.toLobby();
      return this.free(place);
    }
    this.seatComputer(place, 'normal', { standIn: 'left' });
    if (!this.seats.some((seat) => seat && !seat.bot)) this.free(place);
  }

  /** The seat that this person had in the running game. */
  formerSeat(userId: Id): number | undefined {
    return this.#played.get(userId);
  }

  // What the house calls

  /** Somebody's op. Returns what to tell them when it is refused. */
  act(userId: Id, op: GameOp): string | undefined {
    const now = this.house.now();
    const text = JSON.stringify(op);
    const last = this.#lastMoves.get(userId);
    this.#lastMoves.set(userId, { text, at: now });
    const isAgain = last?.text === text && now - last.at < DOUBLE_CLICK;
    if (isAgain && !this.#moveOf(op)?.repeats) return undefined;
    this.#welcomeBack(userId, op);
    const error = this.#refusalOf(userId, op);
    if (!error) return undefined;
    const refusal = error.message === INVALID ? 'Bilinmeyen hamle.' : error.message;
    const told = this.#refusals.get(userId);
    if (told?.text === refusal && now - told.at < REFUSED_AGAIN) return undefined;
    this.#refusals.set(userId, { text: refusal, at: now });
    return refusal;
  }

  /** Whether somebody is in the channel, has lost the connection there, or isn't in it. */
  setPresence(userId: Id, presence: Presence): void {
    const seat = this.seats[this.seatOf(userId)];
    if (!seat) return;
    const now = this.house.now();
    if (presence === 'here') delete seat.lostSince;
    else seat.lostSince ??= now;
    if (presence === 'gone') seat.goneSince ??= now;
    else if (seat.goneSince !== undefined) {
      delete seat.goneSince;
      delete seat.hasLeft;
    }
    this.#look();
  }

  /** When `wake` wants to be called next. */
  nextAt(): number | null {
    const hours = this.seats.flatMap((seat) => [
      ...(this.isPlaying && seat?.lostSince !== undefined && seat.standIn !== 'absent'
        ? [seat.lostSince + this.#patience]
        : []),
      ...(seat?.goneSince !== undefined && !seat.hasLeft ? [seat.goneSince + this.#goneFor] : []),
    ]);
    const due = this.#stillSince === null ? this.#nextDue() : undefined;
    if (due) hours.push(due.at + this.#stoodStill);
    return hours.length ? Math.min(...hours) : null;
  }

  /** Does what is due by now, one state for each step. */
  wake(): void {
    this.#look();
    // A piece of it, and others have their turn.
    if (this.#search) return this.#goOnSearching();
    for (;;) {
      const due = this.#stillSince === null ? this.#nextDue() : undefined;
      if (!due || due.at > this.now || this.#search) return;
      due.run();
    }
  }

  /** The table as this person sees it. */
  stateFor(userId: Id): GameTable {
    const place = this.seatOf(userId);
    const seat = place < 0 ? null : place;
    const { seats, me, ...shared } = this.engine.view(this, { seat, user: userId });
    const deadline = this.#deadline();
    const state = {
      phase: this.phase,
      turn: this.turn,
      ...(deadline !== undefined && { deadline_ms: Math.max(0, Math.round(deadline - this.now)) }),
      ...shared,
      seats: this.seats.map(
        (held, index) => held && { ...describe(held, this.engine.peopleOnly), ...seats(index) },
      ),
      me: { seat, ...me },
    };
    return {
      id: this.id,
      kind: this.kind,
      created_by: this.createdBy,
      seq: this.seq,
      state: state as GameState,
    };
  }

  // Moves

  #moveOf(op: GameOp): Move<Game> | undefined {
    const { moves } = this.engine;
    if (Object.hasOwn(moves, op.op)) return moves[op.op];
    return Object.hasOwn(seatMoves, op.op) ? (seatMoves[op.op] as unknown as Move<Game>) : undefined;
  }

  /** The order of the checks decides which refusal is told. */
  #make(userId: Id, op: GameOp, seat = this.seatOf(userId)): void {
    const move = this.#moveOf(op);
    if (!move) throw invalid('Bilinmeyen hamle.');
    const args = move.read?.(new Fields(op));
    if (seat < 0 && !move.forAll) throw invalid('Masada değilsin.');
    if (move.onTurn && this.isPaused) throw invalid('Bir saniye…');
    const isNow = !move.phases || move.phases.includes(this.phase);
    if (!isNow || (move.onTurn && this.turn !== seat)) throw invalid('Sıra sende değil.');
    if (move.make(this, seat, args, userId) !== false) this.#settle();
  }

  /** Whoever does anything is there again, even if it comes too late for the turn that a computer has played for them. */
  #welcomeBack(userId: Id, { op }: GameOp): void {
    const place = this.seatOf(userId);
    const seat = this.seats[place];
    if (!seat) return;
    seat.missed = 0;
    const isMove = op !== 'leave' && op !== 'back';
    if (isMove) delete seat.hasLeft;
    const isBack = seat.standIn === 'idle' || (seat.standIn === 'left' && isMove);
    if (!isBack) return;
    this.#endAbsence(place);
    this.#settle();
  }

  /** Whoever comes back in their turn has all of it. */
  #endAbsence(place: number): void {
    delete this.seats[place]!.standIn;
    if (place === this.turn && this.#limit) this.#limit = { seconds: this.#limit.seconds };
  }

  /** After every change: everybody sees it, and who plays by the clock gets their time. */
  #settle(): void {
    this.#look(false);
    if (this.isOver && this.taken < this.engine.players && this.left(backToLobby) > FEW_STAY) {
      this.after(FEW_STAY, backToLobby);
    }
    this.show();
    this.#search = null;
    const actors = this.#actors();
    for (const place of this.#thinking.keys()) {
      if (!actors.includes(place) || !this.#isComputers(place)) this.#thinking.delete(place);
    }
    for (const place of actors) {
      const at = this.#thinking.get(place);
      if (!this.#isComputers(place) || (at !== undefined && at !== Infinity)) continue;
      const seconds = this.engine.pace?.(this, place) ?? 0.7 + this.random(701) / 1000;
      this.#thinking.set(place, this.#in(seconds));
    }
  }

  #actors(): number[] {
    if (!this.isPlaying || this.isPaused) return [];
    if (this.engine.actors) return this.engine.actors(this);
    return this.turn !== null && this.#limit ? [this.turn] : [];
  }

  #isComputers(place: number): boolean {
    const seat = this.seats[place];
    const hasStandIn = seat?.standIn === 'absent' || seat?.standIn === 'left';
    const isLate = place === this.turn && this.#limit?.isOver;
    return Boolean(this.engine.play && (seat?.bot || hasStandIn || isLate));
  }

  #moveByComputer(place: number): void {
    const seat = this.seats[place]!;
    this.#thinking.set(place, Infinity);
    const found = this.engine.play?.(this, place, seat.bot ?? 'normal');
    if (found && 'next' in found) {
      this.#search = { seat: place, steps: found as Search };
      this.#goOnSearching();
    } else if (found) this.#makeForComputer(place, found as GameOp);
  }

  /** A choice that the rules refuse is a fault, but people want to go on playing. */
  #makeForComputer(place: number, op: GameOp): void {
    const { user } = this.seats[place]!;
    const refusal = this.#refusalOf(user, op, place);
    if (!refusal) return;
    this.house.log(`game table ${this.kind}: refused ${JSON.stringify(op)} to a computer`, refusal);
    for (const plain of plainMoves(this.stateFor(user))) if (!this.#refusalOf(user, plain, place)) return;
    if (this.#nextDue()) return;
    this.toLobby();
    this.#settle();
  }

  #refusalOf(userId: Id, op: GameOp, seat?: number): Refusal | undefined {
    try {
      this.#make(userId, op, seat);
      return undefined;
    } catch (error) {
      if (error instanceof Refusal) return error;
      throw error;
    }
  }

  #goOnSearching(): void {
    const { seat, steps } = this.#search!;
    const until = performance.now() + SEARCH_SLICE;
    do {
      const { done, value } = steps.next();
      if (!done) continue;
      this.#search = null;
      if (value) this.#makeForComputer(seat, value);
      return;
    } while (performance.now() < until);
  }

  // Clocks

  /** A whole number: with less than a millisecond left it would be due, and yet not be done. */
  #in(seconds: number): number {
    return Math.round(this.now + seconds * SECOND);
  }

  #fixLimit(): void {
    const limit = this.#limit;
    if (!limit || limit.at !== undefined) return;
    const isIdle = this.seats[this.turn!]?.standIn === 'idle';
    const seconds = isIdle ? Math.min(IDLE_TURN, limit.seconds) : limit.seconds;
    limit.at = Math.round(Math.max(this.now, this.#pause?.until ?? 0) + seconds * SECOND);
  }

  #deadline(): number | undefined {
    if (this.#limit?.at !== undefined) return this.#limit.at;
    return [...this.#clocks.values()].find((clock) => clock.isShown)?.at;
  }

  /** What happens next by the clock. */
  #nextDue(): { at: number; run: () => void } | undefined {
    if (this.#search) return { at: this.now, run() {} };
    const all: { at: number; run: () => void }[] = [];
    const pause = this.#pause;
    if (pause) {
      const run = () => {
        this.#pause = null;
        pause.end(this);
        this.#settle();
      };
      all.push({ at: pause.until, run });
    }
    for (const [then, { at }] of this.#clocks) {
      const run = () => {
        this.#clocks.delete(then);
        then(this);
        this.#settle();
      };
      all.push({ at, run });
    }
    const limit = this.#limit;
    if (limit?.at !== undefined && !limit.isOver && !pause && !this.#isComputers(this.turn!)) {
      const isIdle = this.seats[this.turn!]?.standIn === 'idle';
      all.push({ at: limit.at + (isIdle ? 0 : GRACE), run: () => this.#timeUp() });
    }
    for (const [place, at] of this.#thinking) {
      if (at < Infinity) all.push({ at, run: () => this.#moveByComputer(place) });
    }
    return all.reduce<(typeof all)[number] | undefined>(
      (first, next) => (first && first.at <= next.at ? first : next),
      undefined,
    );
  }

  /** Somebody has let their time run out: the rest of the turn is played for them. */
  #timeUp(): void {
    const place = this.turn!;
    const seat = this.seats[place]!;
    if (++seat.missed >= 2) seat.standIn ??= 'idle';
    this.#limit!.isOver = true;
    if (!this.engine.timeUp) return this.#moveByComputer(place);
    this.engine.timeUp(this, place);
    this.#settle();
  }

  // Who is there

  get #patience(): number {
    return this.engine.patience === undefined ? LOST_FOR : this.engine.patience * SECOND;
  }

  /** Out of the channel for so long somebody has left. */
  get #goneFor(): number {
    if (!this.isPlaying) return 0;
    if (this.engine.peopleOnly) return this.engine.waitsForReturn ? LOST_FOR : 0;
    return GONE_FOR;
  }

  /** Looks who is there. Without anybody the table's time stands still. */
  #look(isAlone = true): void {
    const now = this.house.now();
    let isChanged = false;
    for (const [place, seat] of this.seats.entries()) {
      if (!seat || seat.bot) continue;
      const isGone = seat.goneSince !== undefined;
      const isAwayAtOnce = isGone && !this.engine.peopleOnly;
      if (isGone && !seat.hasLeft && now - seat.goneSince! >= this.#goneFor) {
        seat.hasLeft = true;
        this.leave(place, false);
        isChanged = true;
      } else if (isAwayAtOnce || now - (seat.lostSince ?? Infinity) >= this.#patience) {
        if (seat.standIn === 'absent' || !this.isPlaying) continue;
        seat.standIn = 'absent';
        this.engine.absent?.(this, place);
        isChanged = true;
      } else if (seat.standIn === 'absent') {
        this.#endAbsence(place);
        isChanged = true;
      }
    }
    const people = this.seats.filter((seat) => seat && !seat.bot);
    const isStill =
      !this.engine.peopleOnly && people.length > 0 && people.every((seat) => seat!.standIn === 'absent');
    if (isStill && this.#stillSince === null) this.#stillSince = now;
    if (!isStill && this.#stillSince !== null) {
      this.#stoodStill += now - this.#stillSince;
      this.#stillSince = null;
    }
    if (isChanged && isAlone) this.#settle();
  }

  // Counting

  #notePlayer(place: number): void {
    const seat = this.seats[place]!;
    if (!seat.bot) this.#played.set(seat.user, place);
  }

  #leavers(ender?: Id): Id[] {
    if (this.engine.isCounted?.(this) === false) return [];
    return [...this.#played.keys()].filter((userId) => userId === ender || this.seatOf(userId) < 0);
  }

  #count(kind: string, played: readonly number[], winners: readonly number[], leavers: Id[] = []): void {
    const people = (places: readonly number[]) =>
      places.flatMap((place) => {
        const seat = this.seats[place];
        return seat && !seat.bot ? seat.user : [];
      });
    const all = [...people(played), ...leavers];
    if (all.length) this.house.count(kind, all, people(winners));
  }

  #endGame(): void {
    this.#played.clear();
    for (const seat of this.seats) {
      if (!seat) continue;
      delete seat.standIn;
      delete seat.waiting;
      seat.missed = 0;
    }
  }
}

/** `away` says that a computer plays. */
const describe = ({ user, bot, standIn, waiting }: Seat, isPeopleOnly = false) => ({
  user,
  ...(bot && { bot }),
  ...(standIn && !isPeopleOnly && { away: true }),
  ...(waiting && { waiting: true }),
});
