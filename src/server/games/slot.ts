/** Slot machines: the rules of the hall. */
import { type Card, DECK, suitOf } from '../../domain/games/cards.ts';
import type { SlotFeedEntry, SlotSpin, SlotStage, SlotState } from '../../domain/games/slot.ts';
import { invalid } from '../core/errors.ts';
import { DAILY_BONUS, START_CHIPS } from './bank.ts';
import { anyOf, type Engine, move } from './engine.ts';
import {
  FREE_MULT,
  FREE_SPINS,
  LINES,
  PAY,
  reelTimes,
  type Result,
  resultOf,
  SCATTER_PAY,
  spinReels,
  STRIPS,
} from './slot-machine.ts';
import type { Step, Table } from './table.ts';

const MACHINES = 8;
/**
 * All are multiples of the number of lines, so line wins stay whole: 20 chips on 20 lines is 1 per
 * line. The first is the bet of a new machine, and the amount handed to the bank for a rebuy.
 */
const BETS = [20, 40, 100, 200, 400, 1000] as const;
const AUTO_COUNTS = [10, 25, 50, 100, 0] as const;
/**
 * The choice 0 means without end. It is stored as -1 because an auto of 0 means that no automatic
 * spins run.
 */
const ENDLESS = -1;
const PICKS = ['red', 'black', 'h', 'd', 's', 'c'] as const;
const GAMBLE_STEPS = 5;
const MOST_IN_HISTORY = 8;
const MOST_IN_FEED = 20;

/** In hundredths of a chip: so much of it comes from each chip that is bet. */
const JACKPOT_START = 10_000 * 100;
/**
 * In chips. A smaller bet wins only its share of the pot, 100 a quarter of it; a larger one wins
 * no more than the whole.
 */
const JACKPOT_FULL_BET = 400;
/** So many times its bet is a big win. */
const BIG = 10;

/** Seconds. */
const TO_GAMBLE = 20;
/** A last click is still on its way. */
const GRACE = 0.5;
const INTRO = 2.8;
const OUTRO = 3.5;
const NEXT_SPIN = { usual: 0.6, big: 4.8, jackpot: 6 };
/**
 * In milliseconds, unlike the times above: it is compared with table.now.
 */
const LOST_FOR = 10_000;

type News = Omit<SlotFeedEntry, 'id' | 'user'>;

/** A spin that is decided, with what it takes out of the jackpot, in hundredths. */
interface Outcome extends Result {
  /**
   * In whole chips, unlike taken.
   */
  jackpot: number;
  taken: number;
}

/**
 * All that belongs to one seat. It is replaced by a new one when somebody gets up, and only draws
 * is carried over.
 */
interface Machine {
  bet: number;
  turbo: boolean;
  /**
   * Goes from ready to gamble and back, or through fs_intro, free and fs_outro to ready. While a
   * spin's reels turn, the stage is already the one that follows it.
   */
  stage: SlotStage;
  last: SlotSpin | null;
  free: { won: number; total: number; left: number };
  /**
   * The free spins still to be shown. They are decided, and paid, when they are won: so nobody loses them, whatever
   * happens to the table.
   */
  coming: Outcome[];
  /**
   * The win on offer. It is in the purse already and only held back by the stake, so collecting it
   * pays nothing more.
   */
  pending: number;
  /**
   * What the last offer came to: the amount collected, or 0 after a lost gamble. Missing again
   * from the next spin on.
   */
  paid?: number;
  /**
   * Automatic spins still to come; 0 is off, ENDLESS has no limit.
   */
  auto: number;
  draws: number;
  steps: number;
  history: { card: Card; won: boolean }[];
  /** What others may know once the reels have stopped. */
  news: News[];
  /**
   * Hundredths that the spin on show took from the jackpot, added back to the public figure until
   * the reels stop.
   */
  taken: number;
  /** Since somebody sat down here. */
  hasSpun: boolean;
  /**
   * Wins less bets since sitting down, gambles included. Above zero the game counts as won.
   */
  profit: number;
}

interface Slot {
  machines: Machine[];
  feed: SlotFeedEntry[];
  /** In hundredths; kept with the channel. */
  jackpot?: number;
  /**
   * One counter for spins and feed entries, so no id is used twice at a table.
   */
  lastId: number;
}

type SlotTable = Table<Slot>;

const newMachine = (draws = 0): Machine => ({
  bet: BETS[0],
  turbo: false,
  stage: 'ready',
  last: null,
  free: { won: 0, total: 0, left: 0 },
  coming: [],
  pending: 0,
  auto: 0,
  draws,
  steps: 0,
  history: [],
  news: [],
  taken: 0,
  hasSpun: false,
  profit: 0,
});

export const slot: Engine<Slot, SlotState> = {
  seats: MACHINES,
  players: 1,
  firstPhase: 'playing',
  peopleOnly: true,

  create: () => ({ machines: Array.from({ length: MACHINES }, () => newMachine()), feed: [], lastId: 0 }),

  leaving(table, seat) {
    // Has to come before the seat is freed, as it reads the user from it.
    cashUp(table, seat);
    table.free(seat);
  },

  moves: {
    spin: move({
      make(table: SlotTable, seat) {
        const machine = table.game.machines[seat]!;
        if (machine.auto || !isOwnTurn(machine)) throw invalid('Bunu şimdi yapamazsın.');
        // The amount on offer counts towards the bet here, so it has to be collected before the
        // spin takes the bet.
        requireChips(table, seat);
        collect(table, seat);
        spin(table, seat, { isByHand: true });
      },
    }),
    auto: move({
      read: (fields) => fields.oneOf('count', AUTO_COUNTS),
      make(table: SlotTable, seat, count) {
        const machine = table.game.machines[seat]!;
        const isRunning = machine.auto !== 0;
        const isNow = isOwnTurn(machine);
        if (isNow && !isRunning) requireChips(table, seat);
        machine.auto = count || ENDLESS;
        // During free spins only the number is noted, and next begins with it once they are over.
        // If automatic spins run already, the new number just replaces the old one and their clock
        // goes on.
        if (!isNow || isRunning) return;
        collect(table, seat);
        spinAgain(table, seat);
      },
    }),
    stop_auto: move({
      make(table: SlotTable, seat) {
        const machine = table.game.machines[seat]!;
        if (!machine.auto) return false;
        machine.auto = 0;
        // During free spins the same clock shows those still to come, so it must not be stopped
        // then.
        if (isOwnTurn(machine)) table.stop(goOn[seat]!);
      },
    }),
    bet: move({
      read: (fields) => fields.oneOf('amount', BETS),
      repeats: true,
      make(table: SlotTable, seat, amount) {
        const machine = table.game.machines[seat]!;
        if (machine.auto || !isOwnTurn(machine)) throw invalid('Bunu şimdi yapamazsın.');
        machine.bet = amount;
      },
    }),
    turbo: move({
      read: (fields) => fields.flag('on'),
      make(table: SlotTable, seat, on) {
        table.game.machines[seat]!.turbo = on;
      },
    }),
    collect: move({
      make(table: SlotTable, seat) {
        if (table.game.machines[seat]!.stage !== 'gamble') throw invalid('Bunu şimdi yapamazsın.');
        collect(table, seat);
      },
    }),
    gamble: move({
      read: (fields) => fields.oneOf('pick', PICKS),
      make(table: SlotTable, seat, pick) {
        if (!canGamble(table.game.machines[seat]!)) throw invalid('Bunu şimdi yapamazsın.');
        gamble(table, seat, pick);
      },
    }),
    rebuy: move({
      make(table: SlotTable, seat) {
        if (table.game.machines[seat]!.stage !== 'ready') throw invalid('Bunu şimdi yapamazsın.');
        table.house.bank.rebuy(table.seats[seat]!.user, BETS[0]);
      },
    }),
    bonus: move({
      make: (table: SlotTable, seat) => table.house.bank.takeBonus(table.seats[seat]!.user),
    }),
  },

  view(table, { seat, user }) {
    const { game, seats, house } = table;
    const { bank } = house;
    // Seconds left to choose. An onlooker has no seat and gets 0, which leaves the deadline out.
    // The page is told half a second less than the clock really allows.
    const toGamble = seat === null ? 0 : table.left(collectLate[seat]!);
    return {
      strips: STRIPS,
      lines: LINES,
      pay: PAY,
      scatter_pay: SCATTER_PAY,
      free_spins: FREE_SPINS,
      free_mult: FREE_MULT,
      bets: [...BETS],
      auto_counts: [...AUTO_COUNTS],
      jackpot: Math.floor((jackpotOf(table) + hiddenOf(game)) / 100),
      jackpot_full_bet: JACKPOT_FULL_BET,
      gamble_steps: GAMBLE_STEPS,
      daily_bonus: DAILY_BONUS,
      start_chips: START_CHIPS,
      feed: game.feed,
      ...(toGamble && { deadline_ms: Math.max(0, Math.round((toGamble - GRACE) * 1000)) }),
      me: { balance: bank.free(user), bonus_ready: bank.isBonusReady(user) },
      seats(index) {
        const machine = game.machines[index]!;
        const { bet, turbo, stage, last, free, pending, paid, auto, draws, steps, history } = machine;
        const can = canGamble(machine);
        return {
          bet,
          turbo,
          stage,
          last,
          free,
          pending,
          auto,
          ...(paid !== undefined && { paid }),
          balance: bank.free(seats[index]!.user),
          gamble: { draws, steps, can, can_suit: can, history },
        };
      },
    };
  },

  settle(table) {
    for (const seat of table.players) cashUp(table, seat);
  },
};

/** A clock for each machine: its next spin, the end of the time to gamble, and the news when its reels stop. */
const forEach = (work: (table: SlotTable, seat: number) => void): Step<Slot>[] =>
  Array.from({ length: MACHINES }, (_, seat) => (table) => work(table, seat));
/**
 * Made once, so that after, stop and left are given the same function for a seat each time.
 */
const goOn = forEach(next);
const collectLate = forEach(collect);
const tellNews = forEach(tell);

/** It doesn't spin by itself. */
const isOwnTurn = ({ stage }: Machine): boolean => stage === 'ready' || stage === 'gamble';
const canGamble = ({ stage, steps }: Machine): boolean => stage === 'gamble' && steps < GAMBLE_STEPS;

// Chips

/** What somebody owns without having seen it yet, or has on offer, can't be staked. */
function hold(table: SlotTable, seat: number): void {
  // Worked out afresh from the machine as a whole amount, not as a difference. So it must run
  // after each change to pending or coming, or the balance on show would be wrong.
  const { pending, coming } = table.game.machines[seat]!;
  const unseen = coming.reduce((sum, { win, jackpot }) => sum + win + jackpot, 0);
  table.house.bank.stake(table, table.seats[seat]!.user, pending + unseen, unseen);
}

function pay(table: SlotTable, seat: number, amount: number): void {
  table.house.bank.change(table.seats[seat]!.user, amount);
  table.game.machines[seat]!.profit += amount;
}

const hasChips = (table: SlotTable, seat: number): boolean => {
  const { bet, pending } = table.game.machines[seat]!;
  return table.house.bank.free(table.seats[seat]!.user) + pending >= bet;
};

function requireChips(table: SlotTable, seat: number): void {
  if (!hasChips(table, seat)) throw invalid('Yeterli fişin yok.');
}

function collect(table: SlotTable, seat: number): void {
  const machine = table.game.machines[seat]!;
  // Also reached from spins and automatic spins with nothing on offer; then it only stops the
  // clock.
  table.stop(collectLate[seat]!);
  if (machine.stage !== 'gamble') return;
  machine.paid = machine.pending;
  machine.pending = 0;
  machine.stage = 'ready';
  hold(table, seat);
}

// The jackpot

const jackpotOf = ({ game, house }: SlotTable): number =>
  (game.jackpot ??= (house.kept('jackpot') as number | undefined) ?? JACKPOT_START);

/** Won already, but nobody may see it yet. */
const hiddenOf = ({ machines }: Slot): number =>
  machines.reduce(
    (sum, { taken, coming }) => sum + coming.reduce((all, outcome) => all + outcome.taken, taken),
    0,
  );

function changeJackpot(table: SlotTable, by: number): void {
  table.game.jackpot = jackpotOf(table) + by;
  table.house.keep('jackpot', table.game.jackpot);
}

// Spins

function decide(table: SlotTable, bet: number, free: boolean): Outcome {
  const result = resultOf(spinReels(table.random), bet, free);
  if (!result.isJackpot) return { ...result, jackpot: 0, taken: 0 };
  const before = jackpotOf(table);
  const jackpot = Math.floor((before * Math.min(1, bet / JACKPOT_FULL_BET)) / 100);
  // The pot can't fall below its start. With 1,000,200 hundredths and a bet of 200, 5001 chips are
  // won but only 200 hundredths are taken. With 1,500,000 and a bet of 100, the win is 3750 chips
  // and all 375,000 are taken.
  const taken = before - Math.max(JACKPOT_START, before - jackpot * 100);
  // Taken at once, so that the next spin, here or at another machine, is decided against what is
  // left. The view hides the drop through hiddenOf.
  changeJackpot(table, -taken);
  return { ...result, jackpot, taken };
}

/** All free spins that a win brings, those won in them too. */
function decideFreeSpins(table: SlotTable, bet: number, count: number): Outcome[] {
  const all: Outcome[] = [];
  // An award lengthens the loop: ten more won in the third of ten spins make left 18, then 17, and
  // 20 spins in all.
  for (let left = count; left > 0; left--) {
    const outcome = decide(table, bet, true);
    all.push(outcome);
    left += outcome.award;
  }
  return all;
}

/** Shows what the reels bring. Returns how many seconds they turn. */
function show(table: SlotTable, seat: number, outcome: Outcome, isOnOffer = false): number {
  const { game } = table;
  const machine = game.machines[seat]!;
  // A new spin may begin while the last one's news still waits. It has to be told first, before
  // taken is overwritten.
  tell(table, seat);
  // The rest becomes last, which the view sends out, so what was taken from the pot is kept out of
  // it.
  const { isJackpot: _, taken, ...result } = outcome;
  const { win, jackpot, award, bet, free, grid } = result;
  const reel_ms = reelTimes(grid, machine.turbo);
  machine.last = { ...result, id: ++game.lastId, reel_ms, credited: isOnOffer ? 0 : win + jackpot };
  delete machine.paid;
  machine.taken = taken;
  if (jackpot) machine.news.push({ kind: 'jackpot', amount: jackpot, bet });
  if (award) machine.news.push({ kind: free ? 'retrigger' : 'free', amount: award, bet });
  // A jackpot has its own news, and wins in free spins are told as one sum at their end.
  if (!jackpot && !free && win >= BIG * bet) machine.news.push({ kind: 'big', amount: win, bet });
  const seconds = reel_ms.at(-1)! / 1000;
  if (machine.news.length || taken) table.after(seconds, tellNews[seat]!);
  return seconds;
}

/** The reels have stopped: everybody may know now. */
function tell(table: SlotTable, seat: number): void {
  const { game } = table;
  const machine = game.machines[seat]!;
  // Called early too, by a new spin or by somebody getting up, so the clock must not fire again.
  table.stop(tellNews[seat]!);
  machine.taken = 0;
  for (const news of machine.news) {
    game.feed = [{ ...news, id: ++game.lastId, user: table.seats[seat]!.user }, ...game.feed].slice(
      0,
      MOST_IN_FEED,
    );
  }
  machine.news = [];
}

function spin(table: SlotTable, seat: number, { isByHand }: { isByHand: boolean }): void {
  const machine = table.game.machines[seat]!;
  const { bet } = machine;
  // One in a hundred of each bet, counted in hundredths.
  changeJackpot(table, bet);
  // Decided after the bet's share has gone into the pot, so a jackpot includes it.
  const outcome = decide(table, bet, false);
  const { win, jackpot, award } = outcome;
  // Only a plain win by hand can be gambled; one with a jackpot or free spins is credited
  // directly.
  const isOnOffer = isByHand && win > 0 && !jackpot && !award;
  machine.coming = decideFreeSpins(table, bet, award);
  machine.hasSpun = true;
  const later = machine.coming.reduce((sum, free) => sum + free.win + free.jackpot, 0);
  // Bet and all wins in one sum, the free spins not yet shown included: 40 + 900 - 20 = 920. The
  // hold at the end keeps the unseen part from being staked.
  pay(table, seat, win + jackpot + later - bet);
  const seconds = show(table, seat, outcome, isOnOffer);
  if (isOnOffer) {
    Object.assign(machine, { stage: 'gamble', pending: win, steps: 0 });
    table.after(seconds + TO_GAMBLE + GRACE, collectLate[seat]!);
  } else if (award) {
    Object.assign(machine, { stage: 'fs_intro', free: { won: 0, total: award, left: award } });
    table.after(seconds + INTRO, goOn[seat]!);
  } else if (machine.auto) table.after(seconds + celebration(outcome), goOn[seat]!);
  hold(table, seat);
}

const celebration = ({ win, jackpot, bet }: Outcome): number => {
  if (jackpot) return NEXT_SPIN.jackpot;
  return win >= BIG * bet ? NEXT_SPIN.big : NEXT_SPIN.usual;
};

function spinFree(table: SlotTable, seat: number): void {
  const machine = table.game.machines[seat]!;
  // Nothing is paid here: the chips came with the spin that won the series. Taking the spin off
  // the list makes the hold smaller, and so the balance grows.
  const outcome = machine.coming.shift()!;
  const { won, total, left } = machine.free;
  const { win, award } = outcome;
  machine.stage = 'free';
  // With 10 left, a spin that wins 10 more leaves 19 of 20.
  machine.free = { won: won + win, total: total + award, left: left - 1 + award };
  const seconds = show(table, seat, outcome);
  table.after(seconds + celebration(outcome), goOn[seat]!);
  hold(table, seat);
}

function spinAgain(table: SlotTable, seat: number): void {
  const machine = table.game.machines[seat]!;
  const { lostSince } = table.seats[seat]!;
  const isAway = lostSince !== undefined && table.now - lostSince >= LOST_FOR;
  if (isAway || !hasChips(table, seat)) {
    machine.auto = 0;
    return;
  }
  // ENDLESS is below zero and so is not counted down.
  if (machine.auto > 0) machine.auto--;
  spin(table, seat, { isByHand: false });
}

/** What a machine does by itself. */
function next(table: SlotTable, seat: number): void {
  const machine = table.game.machines[seat]!;
  // Each tick of the clock takes one step: show the next free spin, then the sum of the series,
  // then return to ready and go on with any automatic spins.
  if (machine.coming.length) return spinFree(table, seat);
  if (machine.stage === 'free') {
    const { won } = machine.free;
    machine.stage = 'fs_outro';
    if (won) machine.news.push({ kind: 'free_total', amount: won, bet: machine.last!.bet });
    tell(table, seat);
    return table.after(OUTRO, goOn[seat]!);
  }
  machine.stage = 'ready';
  if (machine.auto) spinAgain(table, seat);
}

// Double or nothing

function gamble(table: SlotTable, seat: number, pick: (typeof PICKS)[number]): void {
  const machine = table.game.machines[seat]!;
  const card = anyOf(DECK, table.random);
  const suit = suitOf(card);
  const colour = suit === 'h' || suit === 'd' ? 'red' : 'black';
  const won = pick === suit || pick === colour;
  const times = pick === suit ? 4 : 2;
  const { pending } = machine;
  // Only the difference moves, as the amount on offer is owned already: 1000 on the right suit
  // brings 3000 more, a wrong pick takes the 1000.
  pay(table, seat, won ? (times - 1) * pending : -pending);
  machine.draws++;
  machine.history = [{ card, won }, ...machine.history].slice(0, MOST_IN_HISTORY);
  if (won) {
    machine.pending = times * pending;
    machine.steps++;
    table.after(TO_GAMBLE + GRACE, collectLate[seat]!);
    // After the last step the win stays on offer, but can only be collected. Five right colours
    // turn 500 into 16,000.
    if (machine.steps === GAMBLE_STEPS) {
      machine.news.push({ kind: 'gamble', amount: machine.pending, bet: machine.last!.bet });
      tell(table, seat);
    }
  } else {
    Object.assign(machine, { pending: 0, paid: 0, stage: 'ready' });
    table.stop(collectLate[seat]!);
  }
  hold(table, seat);
}

/** Somebody gets up: all that is won is theirs, and the game counts. */
function cashUp(table: SlotTable, seat: number): void {
  const { game, house } = table;
  const { user } = table.seats[seat]!;
  const { hasSpun, profit, draws } = game.machines[seat]!;
  // While the seat still has its user, because the feed entries name them.
  tell(table, seat);
  for (const clock of [goOn, collectLate]) table.stop(clock[seat]!);
  // Frees everything held. Free spins not yet shown were paid when won, so dropping them with the
  // old machine costs nobody a chip.
  house.bank.stake(table, user, 0);
  if (hasSpun) house.count('slot', [user], profit > 0 ? [user] : []);
  game.machines[seat] = newMachine(draws);
}
