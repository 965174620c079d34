/** Emlak Kralı: how a turn goes on, from the dice to what the square wants, with auctions and offers on the way. */
import {
  CHANCE_CARD_MS,
  CHANCE_CARDS,
  DICE_ROLL_MS,
  EMLAK_BOARD,
  EMLAK_MAX_SEATS,
  EMLAK_SALARY,
  EXACT_START_BONUS,
  groupSquares,
  HOTEL,
  JAIL_FINE,
  JAIL_SQUARE,
  moveMs,
  TRANSPORT_GROUP,
} from '../../domain/games/emlak-board.ts';
import {
  type EmlakDeal,
  type EmlakLogEntry,
  type EmlakMove,
  TRADE_ANSWER_MS,
} from '../../domain/games/emlak.ts';
import {
  type Deed,
  doDeed,
  type Emlak,
  housePrice,
  leastNeeded,
  rentOf,
  squaresOf,
  worthOf,
} from './emlak-estate.ts';
import { shuffled } from './engine.ts';
import type { Table } from './table.ts';

export type EmlakTable = Table<Emlak>;

export const TURN_SECONDS = 45;
export const AUCTION_SECONDS = 10;
/** A last bid is still on its way when the time is up. */
export const AUCTION_GRACE = 0.5;
const OFFER_SECONDS = TRADE_ANSWER_MS / 1000;
export const MAX_COUNTERS = 3;
const LOG_LENGTH = 30;
/** After a pawn has arrived. */
const ARRIVED_SECONDS = 0.2;

/** The log's entries are numbered as long as the table lives. */
export function note(game: Emlak, entry: Omit<EmlakLogEntry, 'n'>): void {
  // Only the newest 30 entries stay, but the numbers run on: after the 31st the list begins with
  // 2.
  game.log = [...game.log, { n: ++game.logged, ...entry }].slice(-LOG_LENGTH);
}

// Turns

export const alive = ({ game, players }: EmlakTable): number[] =>
  players.filter((seat) => !game.players[seat]!.isBankrupt);

/**
 * This clears what belongs to a single turn. `isLate` in particular would otherwise stay set,
 * since `goOn` only ever turns it on.
 */
export function startTurn(table: EmlakTable, seat: number): void {
  Object.assign(table.game, { step: 'roll', again: false, doubles: 0, offers: 0, isLate: false });
  table.turnTo(seat, TURN_SECONDS);
}

/** The turn goes on, with all of its time for whoever has not let it run out. */
function goOn(table: EmlakTable, seconds = TURN_SECONDS): void {
  const { game } = table;
  // Once late, the turn stays late through all its later steps, though each gets a fresh time,
  // until `startTurn` clears it.
  game.isLate ||= table.isLate;
  table.turnTo(table.turn, seconds, { isLate: game.isLate });
}

/** Nobody moves while this is to be seen. */
function wait(table: EmlakTable, ms: number, then: (table: EmlakTable) => void): void {
  // The step stays at 'wait' until `then` runs, so `then` has to set the next step or lead on to
  // something that does.
  table.game.step = 'wait';
  goOn(table);
  table.pause(ms / 1000, then);
}

/** All that the square wanted is done. */
export function act(table: EmlakTable): void {
  table.game.step = 'act';
  // A bankruptcy may have left one player; then there is nothing more to do in this turn and the
  // game goes to its end.
  if (alive(table).length === 1) endTurn(table);
}

export function endTurn(table: EmlakTable): void {
  const { game } = table;
  const left = alive(table);
  // The last fall is to be seen before the result.
  if (left.length === 1) return wait(table, 1500, endGame);
  const turn = table.turn!;
  const next = table.next(turn, left);
  // Places are counted from the seat that began: with `first` at 2, seat 2 has place 0 and seat 1
  // the very last. A next place that isn't higher means the lap is over, and this holds even when
  // the first player has gone bankrupt.
  const placeInLap = (seat: number) => (seat - game.first + EMLAK_MAX_SEATS) % EMLAK_MAX_SEATS;
  if (placeInLap(next) <= placeInLap(turn)) {
    if (game.isLastLap) return endGame(table);
    game.lap++;
  }
  startTurn(table, next);
}

/** The time is up: everybody gets as many turns as the first player. */
export function startLastLap({ game }: EmlakTable): void {
  // Nothing stops here. `endTurn` looks at this flag when the lap closes and ends the game then.
  game.isLastLap = true;
}

function endGame(table: EmlakTable): void {
  const { game, players, seats } = table;
  const standing = players.map((seat) => ({
    seat,
    user: seats[seat]!.user,
    worth: worthOf(game, seat),
    bankrupt: game.players[seat]!.isBankrupt,
  }));
  // A later fall ranks higher, so whoever went bankrupt first comes last.
  const fell = ({ seat }: { seat: number }) => game.fallen.indexOf(seat);
  game.standings = [
    ...standing.filter(({ bankrupt }) => !bankrupt).toSorted((a, b) => b.worth - a.worth),
    ...standing.filter(({ bankrupt }) => bankrupt).toSorted((a, b) => fell(b) - fell(a)),
  ];
  // The game may arrive here out of a wait, and that step must not stay behind in a finished game.
  Object.assign(game, { step: 'act', again: false });
  table.finish([game.standings[0]!.seat]);
}

// Pawns

export function roll(table: EmlakTable, seat: number): void {
  const { game } = table;
  const player = game.players[seat]!;
  const [a, b] = [table.random(6) + 1, table.random(6) + 1];
  const isDouble = a === b;
  game.dice = [a, b];
  game.rolls++;
  game.again = false;
  note(game, { k: 'roll', seat, a, b });
  if (player.jail !== null && !isDouble) {
    // `jail` counts failed tries from 0, so 2 means that this throw is the third. The dice are
    // kept, because the pawn walks by them once the fine is paid.
    if (player.jail === 2) return wait(table, DICE_ROLL_MS, payWayOut);
    player.jail++;
    return wait(table, DICE_ROLL_MS, act);
  }
  // A double out of jail moves the pawn but gives no further throw: `again` stays false and the
  // double isn't counted.
  if (player.jail !== null) leaveJail(table, seat, 'doubles');
  else if (isDouble) {
    // The third double in a row leads to jail, and the pawn doesn't walk its steps first.
    if (++game.doubles === 3) return wait(table, DICE_ROLL_MS, (all) => sendToJail(all, 'doubles'));
    game.again = true;
  }
  walk(table, 'roll', a + b);
}

function walk(table: EmlakTable, kind: 'roll' | 'card', steps: number): void {
  const { game } = table;
  const seat = table.turn!;
  const player = game.players[seat]!;
  const reached = player.pos + steps;
  // The length is added first because a card can lead back behind the start: from square 2, three
  // steps back reach -1, which becomes the last square.
  const to = (reached + EMLAK_BOARD.length) % EMLAK_BOARD.length;
  // Only going forward over the start earns money, as a way back never reaches the length. Landing
  // on it exactly by a throw earns the bonus in place of the salary; a card earns just the salary.
  if (reached >= EMLAK_BOARD.length) {
    const amount = to === 0 && kind === 'roll' ? EXACT_START_BONUS : EMLAK_SALARY;
    player.cash += amount;
    note(game, { k: 'salary', seat, amount });
  }
  movePawn(table, { kind, to, steps }, land);
}

export function movePawn(
  table: EmlakTable,
  { kind, to, steps = 0 }: Pick<EmlakMove, 'kind' | 'to'> & { steps?: number },
  then: (table: EmlakTable) => void,
): void {
  const { game } = table;
  const seat = table.turn!;
  const player = game.players[seat]!;
  // The old square has to be noted before `pos` changes. The pawn is on its new square at once,
  // and the wait only gives time to show the way there.
  game.move = { seat, kind, from: player.pos, to, steps };
  game.moves++;
  player.pos = to;
  wait(table, moveMs(game.move) + 1000 * ARRIVED_SECONDS, then);
}

function sendToJail(table: EmlakTable, why: 'doubles' | 'sent'): void {
  const seat = table.turn!;
  table.game.players[seat]!.jail = 0;
  // A double thrown before doesn't count any more. The pawn goes straight to the jail without
  // passing `walk`, so there is no salary, and the turn ends on arrival without `land`.
  table.game.again = false;
  note(table.game, { k: 'jail', seat, why });
  movePawn(table, { kind: 'jail', to: JAIL_SQUARE }, endTurn);
}

export function leaveJail({ game }: EmlakTable, seat: number, how: 'doubles' | 'card' | 'fine'): void {
  game.players[seat]!.jail = null;
  note(game, { k: 'free', seat, how });
}

/** The third throw without a double: the fine, and on by these dice. */
const payWayOut = (table: EmlakTable): void =>
  charge(table, { amount: JAIL_FINE, kind: 'bank', to: null, isFine: true });

// Squares

export const festivalOptions = (game: Emlak, seat: number): number[] =>
  squaresOf(game, seat).filter((sq) => EMLAK_BOARD[sq]!.kind === 'city' && !game.cells[sq]!.m);

/**
 * Each branch either sets a step that waits for the player's choice or goes on to `act`, `charge`
 * or a card. No branch may leave the step at 'wait'.
 */
export function land(table: EmlakTable): void {
  const { game } = table;
  const seat = table.turn!;
  const player = game.players[seat]!;
  const sq = player.pos;
  const { kind, tax } = EMLAK_BOARD[sq]!;
  const cell = game.cells[sq];
  if (cell) {
    if (cell.o === null) game.step = 'buy';
    else if (cell.o === seat || cell.m) act(table);
    else charge(table, { amount: rentDue(game, sq), kind: 'player', to: cell.o, sq });
    // Cleared only after `rentDue` has used it, and also when no rent was due, so that it can't
    // double a later one. An unpaid debt keeps its amount, which is already worked out.
    game.isRentDoubled = false;
  } else if (kind === 'tax') charge(table, { amount: tax!, kind: 'bank', to: null });
  else if (kind === 'chance') drawCard(table);
  else if (kind === 'festival') {
    // The pot is paid out first, whether or not there is a city to hold the festival in.
    if (game.pot) {
      player.cash += game.pot;
      note(game, { k: 'pot', seat, amount: game.pot });
      game.pot = 0;
    }
    if (festivalOptions(game, seat).length) game.step = 'festival';
    else act(table);
  } else if (kind === 'travel') game.step = 'travel';
  else act(table);
}

function rentDue(game: Emlak, sq: number): number {
  // For a company `rentOf` gives only a factor. With dice of 3 and 4 it is taken 7 times, or 14
  // times when a card doubles the rent. After a card's walk the last throw still counts.
  const dice = EMLAK_BOARD[sq]!.kind === 'company' ? game.dice![0] + game.dice![1] : 1;
  return rentOf(game, sq) * dice * (game.isRentDoubled ? 2 : 1);
}

function drawCard(table: EmlakTable): void {
  const { game } = table;
  const seat = table.turn!;
  if (!game.deck.length) {
    // A new deck leaves out the cards to keep as long as any player holds one, so that a card in
    // somebody's hand isn't drawn again.
    const isKept = (id: number) =>
      CHANCE_CARDS[id]!.does === 'keep' && game.players.some(({ jailCards }) => jailCards > 0);
    game.deck = shuffled([...CHANCE_CARDS.keys()], table.random).filter((id) => !isKept(id));
  }
  const id = game.deck.pop()!;
  game.card = { id, seat, n: ++game.drawn };
  note(game, { k: 'card', seat, card: id });
  wait(table, CHANCE_CARD_MS, playCard);
}

function playCard(table: EmlakTable): void {
  const { game } = table;
  const seat = table.turn!;
  const player = game.players[seat]!;
  const others = alive(table).filter((other) => other !== seat);
  const card = CHANCE_CARDS[game.card!.id]!;
  // Always counted forward, so a card that names a square behind the pawn leads over the start and
  // brings the salary.
  const stepsTo = (sq: number) => (sq - player.pos + EMLAK_BOARD.length) % EMLAK_BOARD.length;
  switch (card.does) {
    case 'walk':
      return walk(table, 'card', stepsTo(card.to));
    case 'transport':
      // Set before the walk, because `land` reads it on arrival.
      game.isRentDoubled = true;
      return walk(table, 'card', Math.min(...groupSquares(TRANSPORT_GROUP).map(stepsTo)));
    case 'back':
      return walk(table, 'card', -card.steps);
    case 'jail':
      return sendToJail(table, 'sent');
    case 'keep':
      player.jailCards++;
      return act(table);
    case 'gain':
      player.cash += card.amount;
      note(game, { k: 'gain', seat, amount: card.amount });
      return act(table);
    case 'collect':
      return collect(table, others, card.amount);
    case 'pay':
      return charge(table, { amount: card.amount, kind: 'bank', to: null });
    case 'treat':
      // One debt for all: a card of 10 with three others left makes 30, which `payDebt` splits
      // into 10 for each.
      return charge(table, { amount: card.amount * others.length, kind: 'each', to: null });
    case 'repair': {
      const levels = squaresOf(game, seat).map((sq) => game.cells[sq]!.l);
      // A hotel has its own price and isn't counted as so many houses. Without buildings the sum
      // is 0, which is paid at once and leaves no entry in the log.
      const costs = levels.map((level) => (level === HOTEL ? card.hotel : level * card.house));
      return charge(table, { amount: costs.reduce((sum, cost) => sum + cost, 0), kind: 'bank', to: null });
    }
  }
}

// Money

/** Somebody on turn owes this. What the cash doesn't cover becomes a debt that the turn waits for. */
function charge(table: EmlakTable, debt: NonNullable<Emlak['debt']>): void {
  const { game } = table;
  // The debt is stored even when the cash is enough, since `payDebt` takes it from there. Having
  // exactly the amount is enough.
  game.debt = debt;
  if (game.players[table.turn!]!.cash < debt.amount) game.step = 'debt';
  else payDebt(table);
}

/**
 * Expects a debt that the cash covers; this isn't checked again here.
 */
export function payDebt(table: EmlakTable): void {
  const { game } = table;
  const seat = table.turn!;
  const { amount, kind, to, sq, isFine } = game.debt!;
  game.debt = null;
  game.players[seat]!.cash -= amount;
  if (kind === 'player') game.players[to!]!.cash += amount;
  else if (kind === 'each') {
    const others = alive(table).filter((other) => other !== seat);
    for (const other of others) game.players[other]!.cash += amount / others.length;
  } else if (game.pot_on) game.pot += amount;
  if (isFine) {
    leaveJail(table, seat, 'fine');
    // The walk counts as a card's, so stopping exactly on the start brings the salary and not the
    // bonus. It returns here because the turn goes on with `land`, and `act` would cut that short.
    return walk(table, 'card', game.dice![0] + game.dice![1]);
  }
  if (kind === 'player') note(game, { k: 'rent', seat, to: to!, sq: sq!, amount });
  else if (amount) note(game, { k: 'pay', seat, amount });
  act(table);
}

/** Everybody gives to whoever is on turn. They can't choose what to sell for it: the least needed goes first. */
function collect(table: EmlakTable, others: readonly number[], amount: number): void {
  const { game } = table;
  const seat = table.turn!;
  let sum = 0;
  for (const other of others) {
    const giver = game.players[other]!;
    // Sells or mortgages one thing after the other until the amount is there or nothing is left.
    while (giver.cash < amount) {
      const next = leastNeeded(game, other);
      if (!next) break;
      manage(game, other, next.deed, next.sq);
    }
    if (giver.cash < amount) {
      // Who can't pay in full falls at once, and what is left goes to the seat on turn. That isn't
      // part of `sum`, which holds only full payments.
      ruin(table, other, seat);
      continue;
    }
    giver.cash -= amount;
    game.players[seat]!.cash += amount;
    sum += amount;
  }
  if (sum) note(game, { k: 'gain', seat, amount: sum });
  act(table);
}

/**
 * Neither this nor `doDeed` checks rules or cash, so the caller must have done it. The entry is
 * written afterwards, so `level` is the new one.
 */
export function manage(game: Emlak, seat: number, name: Deed, sq: number): void {
  doDeed(game, name, sq);
  note(game, { k: name, seat, sq, ...(name === 'build' && { level: game.cells[sq]!.l }) });
}

/** Buildings are sold, the rest goes to whom the money was owed; what falls to the bank is free again. */
export function ruin(table: EmlakTable, seat: number, to: number | 'each' | 'bank'): void {
  const { game } = table;
  const player = game.players[seat]!;
  // The list is made before the loop, so squares can change hands inside it without any being
  // skipped.
  for (const sq of squaresOf(game, seat)) {
    const cell = game.cells[sq]!;
    player.cash += (cell.l * housePrice(sq)) / 2;
    cell.l = 0;
    // A single creditor takes the squares with their mortgages. In the other cases they lose owner
    // and mortgage and can be bought again.
    if (typeof to === 'number') cell.o = to;
    else Object.assign(cell, { o: null, m: false });
  }
  // The money is split in whole numbers: 100 among three is 33 each, and the rest is gone. Owed to
  // the bank there are no heirs, so the cash just disappears.
  const heirs = typeof to === 'number' ? [to] : to === 'each' ? alive(table).filter((o) => o !== seat) : [];
  for (const heir of heirs) game.players[heir]!.cash += Math.floor(player.cash / heirs.length);
  if (typeof to === 'number') game.players[to]!.jailCards += player.jailCards;
  Object.assign(player, { cash: 0, jail: null, jailCards: 0, isBankrupt: true });
  // The order of these entries decides the places of the bankrupt in `endGame`.
  game.fallen.push(seat);
  note(game, { k: 'bankrupt', seat, ...(typeof to === 'number' && { to }) });
}

// Auctions

export const mayBid = ({ auction }: Emlak, seat: number): boolean =>
  auction !== null && !auction.folded[seat] && auction.bidder !== seat;

export function startAuction(table: EmlakTable, sq: number): void {
  const { game } = table;
  const bidders = alive(table);
  game.step = 'auction';
  game.auction = {
    sq,
    bid: 0,
    bidder: null,
    folded: game.players.map((_, seat) => !bidders.includes(seat)),
  };
  // The turn's lateness has to be kept before `turnTo` starts it anew without a time of its own.
  // The auction's clock runs instead.
  game.isLate ||= table.isLate;
  table.turnTo(table.turn);
  table.after(AUCTION_SECONDS + AUCTION_GRACE, endAuction);
}

/** Nobody is left to bid against. */
export function endAuctionOfOne(table: EmlakTable): void {
  // The highest bidder may not bid again, so this is true once all the others have folded, and
  // also when everybody has folded without a bid.
  if (!table.players.some((seat) => mayBid(table.game, seat))) endAuction(table);
}

export function endAuction(table: EmlakTable): void {
  const { game } = table;
  const { sq, bid, bidder } = game.auction!;
  // The auction can also end before its time, and then the timer must not call this a second time.
  table.stop(endAuction);
  game.auction = null;
  // Without a bid the square keeps no owner and can be bought later.
  if (bidder === null) note(game, { k: 'auction', sq });
  else {
    game.players[bidder]!.cash -= bid;
    game.cells[sq]!.o = bidder;
    note(game, { k: 'auction', seat: bidder, sq, amount: bid });
  }
  act(table);
  // The auction ran without a time for the turn, so whoever is on turn gets a full one now.
  goOn(table);
}

// Trades

export function offer(table: EmlakTable, from: number, to: number, deal: EmlakDeal, counters: number): void {
  const { game } = table;
  // `deal` stays as the sender sees it: `give` is what `from` hands over.
  game.trade = { id: ++game.traded, from, to, ...deal, counters, max_counters: MAX_COUNTERS };
  table.after(OFFER_SECONDS, endOffer);
}

/** Answered, taken back or out of time. */
export function endOffer(table: EmlakTable): void {
  table.stop(endOffer);
  table.game.trade = null;
  // The turn goes on with the seconds it had when the offer came, so `turnLeft` must be set before
  // an offer is made.
  goOn(table, table.game.turnLeft);
}
