/** Emlak Kralı: the rules. A turn goes from step to step; "wait" is the time in which a pawn walks or a card is read. */
import {
  EMLAK_BOARD,
  EMLAK_MAX_SEATS,
  JAIL_FINE,
  squarePrice,
  TRAVEL_SQUARE,
} from '../../domain/games/emlak-board.ts';
import type {
  EmlakCan,
  EmlakDeal,
  EmlakManageEntry,
  EmlakState,
  EmlakStep,
} from '../../domain/games/emlak.ts';
import { invalid } from '../core/errors.ts';
import type { Fields } from '../core/input.ts';
import { chooseMove } from './emlak-computer.ts';
import {
  costOf,
  type Deed,
  type Emlak,
  isGroupBuilt,
  newCells,
  newPlayer,
  optionsAt,
  rentOf,
  squaresOf,
  worthOf,
} from './emlak-estate.ts';
import { type Engine, move, type Move } from './engine.ts';
import {
  act,
  alive,
  AUCTION_GRACE,
  AUCTION_SECONDS,
  endAuction,
  endAuctionOfOne,
  endOffer,
  endTurn,
  festivalOptions,
  land,
  leaveJail,
  manage,
  MAX_COUNTERS,
  mayBid,
  movePawn,
  note,
  offer,
  payDebt,
  roll,
  ruin,
  startAuction,
  startLastLap,
  startTurn,
  TURN_SECONDS,
  type EmlakTable,
} from './emlak-turns.ts';

/**
 * Counts the offers of the player on turn. Counter-offers don't add to it; they have their own
 * limit in MAX_COUNTERS.
 */
const MAX_OFFERS = 3;
/**
 * Serves as the opening bid and as the step above the last one: 10 at first, 60 after a bid of 50.
 */
const LEAST_BID = 10;
const NOT_NOW = 'Bunu şimdi yapamazsın.';
const NO_MONEY = 'Paran yetmiyor: ipotek edip para bulabilirsin.';

/**
 * Empty seats get a player object too, so players can be indexed by any seat number without a
 * check.
 */
const everybody = (cash: number) => Array.from({ length: EMLAK_MAX_SEATS }, () => newPlayer(cash));

/** What begins anew with each game. */
const newGame = (cash: number) => ({
  step: 'roll' as EmlakStep,
  players: everybody(cash),
  cells: newCells(),
  festival: null,
  pot: 0,
  dice: null,
  move: null,
  doubles: 0,
  again: false,
  auction: null,
  trade: null,
  turnLeft: 0,
  offers: 0,
  debt: null,
  card: null,
  deck: [],
  isRentDoubled: false,
  log: [],
  isLate: false,
  first: 0,
  lap: 0,
  isLastLap: false,
  asked: {},
  fallen: [],
  standings: [],
});

/**
 * A move is checked in two stages: the table compares phase and turn as declared, then make()
 * checks the step and the details, and throws before it changes anything. What follows a move,
 * such as the next step and its timers, is left to the functions of emlak-turns. canDo and
 * manageAt tell viewers and computers beforehand what is allowed, so a rule changed in a move has
 * to be changed there as well.
 */
export const emlak: Engine<Emlak, EmlakState> = {
  seats: EMLAK_MAX_SEATS,
  players: 2,
  leaving: 'computer',
  isOut: ({ game }, seat) => game.players[seat]!.isBankrupt,

  // The options and the counters from rolls to drawn stand outside newGame, so start and settle
  // leave them as they are and the counters go on from one game to the next.
  create: () => ({
    map: 'tr',
    limit: 20,
    start_cash: 1500,
    auction_on: true,
    pot_on: true,
    rolls: 0,
    moves: 0,
    traded: 0,
    logged: 0,
    drawn: 0,
    ...newGame(1500),
  }),

  start(table) {
    const { game } = table;
    const first = table.newHand();
    // The last object wins: newGame brings first as 0, which the seat drawn above has to replace.
    Object.assign(game, newGame(game.start_cash), { first });
    table.phase = 'playing';
    // The limit is in minutes, 20 becoming 1200 seconds, and 0 sets no timer at all. view asks for
    // the time left by the same function, startLastLap.
    if (game.limit) table.after(game.limit * 60, startLastLap);
    startTurn(table, first);
  },

  settle: ({ game }) => void Object.assign(game, newGame(game.start_cash)),

  options: {
    map: ({ game }, fields) => void (game.map = fields.oneOf('map', ['tr', 'world'])),
    limit: ({ game }, fields) => void (game.limit = fields.oneOf('limit', [20, 40, 60, 0])),
    start_cash({ game }, fields) {
      game.start_cash = fields.oneOf('start_cash', [1000, 1500, 2000]);
      // Rebuilt so that the seats show the new cash before the start. This drops positions and
      // jail cards as well, so it doesn't suit a running game.
      game.players = everybody(game.start_cash);
    },
    auction: ({ game }, fields) => void (game.auction_on = fields.flag('auction')),
    pot: ({ game }, fields) => void (game.pot_on = fields.flag('pot')),
  },

  moves: {
    roll: inStep(['roll', 'act'], (table, seat) => {
      if (table.game.step === 'act' && !table.game.again) throw invalid(NOT_NOW);
      roll(table, seat);
    }),
    fine: inStep(['roll'], (table, seat) => {
      const player = requireJail(table, seat);
      if (player.cash < JAIL_FINE) throw invalid(NO_MONEY);
      player.cash -= JAIL_FINE;
      if (table.game.pot_on) table.game.pot += JAIL_FINE;
      leaveJail(table, seat, 'fine');
    }),
    jail_card: inStep(['roll'], (table, seat) => {
      const player = requireJail(table, seat);
      if (!player.jailCards) throw invalid(NOT_NOW);
      player.jailCards--;
      leaveJail(table, seat, 'card');
    }),
    end: inStep(['act'], (table) => {
      if (table.game.again) throw invalid(NOT_NOW);
      endTurn(table);
    }),

    buy: inStep(['buy'], (table, seat) => {
      const { game } = table;
      const player = game.players[seat]!;
      // Nothing here checks that the square is free; step "buy" has to be set only where the pawn
      // stands on one for sale.
      const sq = player.pos;
      const amount = squarePrice(sq);
      if (player.cash < amount) throw invalid(NO_MONEY);
      player.cash -= amount;
      game.cells[sq]!.o = seat;
      note(game, { k: 'buy', seat, sq, amount });
      act(table);
    }),
    decline: inStep(['buy'], (table, seat) => {
      if (table.game.auction_on) startAuction(table, table.game.players[seat]!.pos);
      else act(table);
    }),

    festival: move({
      read: readSquare,
      phases: ['playing'],
      onTurn: true,
      make(table: EmlakTable, seat, sq) {
        requireStep(table, ['festival']);
        if (!festivalOptions(table.game, seat).includes(sq)) throw invalid(NOT_NOW);
        // There is one festival on the board, so a new choice takes it away from the former
        // square.
        table.game.festival = sq;
        note(table.game, { k: 'festival', seat, sq });
        act(table);
      },
    }),
    skip_festival: inStep(['festival'], act),
    travel: move({
      read: readSquare,
      phases: ['playing'],
      onTurn: true,
      make(table: EmlakTable, seat, sq) {
        requireStep(table, ['travel']);
        if (sq === TRAVEL_SQUARE) throw invalid(NOT_NOW);
        note(table.game, { k: 'travel', seat, sq });
        movePawn(table, { kind: 'travel', to: sq }, land);
      },
    }),
    stay: inStep(['travel'], act),

    pay_debt: inStep(['debt'], (table, seat) => {
      if (table.game.players[seat]!.cash < table.game.debt!.amount) throw invalid(NO_MONEY);
      payDebt(table);
    }),
    bankrupt: inStep(['debt'], (table, seat) => {
      const { kind, to } = table.game.debt!;
      table.game.debt = null;
      // A player as creditor is passed on as a seat number, anything else by its kind, such as
      // "bank". Both are read before the debt is cleared. Only the player on turn gets here;
      // others who can't pay are ruined without being asked.
      ruin(table, seat, kind === 'player' ? to! : kind);
      endTurn(table);
    }),

    build: deed('build'),
    sell: deed('sell'),
    mortgage: deed('mortgage'),
    unmortgage: deed('unmortgage'),

    bid: move({
      read: (fields) => fields.integer('amount'),
      phases: ['playing'],
      make(table: EmlakTable, seat, amount) {
        const { game } = table;
        requireBidder(game, seat);
        // Somebody else was faster, which everybody sees.
        if (amount < leastBid(game)) return false;
        if (amount > game.players[seat]!.cash) throw invalid(NO_MONEY);
        Object.assign(game.auction!, { bid: amount, bidder: seat });
        // Setting endAuction again renews its time instead of adding a second end. The grace is
        // taken off in view, so a bid sent at the last moment shown still arrives in time.
        table.after(AUCTION_SECONDS + AUCTION_GRACE, endAuction);
        return endAuctionOfOne(table);
      },
    }),
    fold: move({
      phases: ['playing'],
      make(table: EmlakTable, seat) {
        requireBidder(table.game, seat);
        table.game.auction!.folded[seat] = true;
        endAuctionOfOne(table);
      },
    }),

    trade: move({
      read: (fields) => ({ to: fields.integer('to', { max: EMLAK_MAX_SEATS - 1 }), ...readDeal(fields) }),
      phases: ['playing'],
      onTurn: true,
      make(table: EmlakTable, seat, { to, ...deal }) {
        const { game } = table;
        requireStep(table, ['roll', 'act']);
        if (game.offers >= MAX_OFFERS) throw invalid(NOT_NOW);
        if (to === seat || !alive(table).includes(to)) throw invalid('Geçersiz hedef.');
        checkDeal(game, seat, to, deal);
        game.offers++;
        // Remembers in which lap seat asked to for a square: seat 0 asking seat 1 for square 3 is
        // kept as "0 1 3". A refused deal doesn't get this far and uses up no offer.
        for (const sq of deal.get) game.asked[`${seat} ${to} ${sq}`] = game.lap;
        // Has to be read before turnTo and offer touch the clock, since the turn goes on with this
        // rest after the answer.
        game.turnLeft = table.turnLeft;
        game.isLate ||= table.isLate;
        table.turnTo(seat);
        offer(table, seat, to, deal, 0);
      },
    }),
    trade_counter: move({
      read: readDeal,
      phases: ['playing'],
      make(table: EmlakTable, seat, deal) {
        const { from, counters } = requireOffer(table.game, 'to', seat);
        if (counters >= MAX_COUNTERS) throw invalid(NOT_NOW);
        // The deal is written from the countering side, so the former sender is now the partner.
        // Neither offers nor turnLeft changes, because it is still the same interruption of the
        // turn.
        checkDeal(table.game, seat, from, deal);
        offer(table, seat, from, deal, counters + 1);
      },
    }),
    trade_accept: move({
      phases: ['playing'],
      make(table: EmlakTable, seat) {
        const { game } = table;
        const { from, to, give, get, give_cash, get_cash } = requireOffer(game, 'to', seat);
        // Ownership and cash aren't checked again: while an offer stands, requireStep refuses the
        // moves that could change them. Only the owner is replaced, so a mortgage stays. With
        // get_cash 100 the sender gains 100 and the partner loses 100.
        for (const sq of give) game.cells[sq]!.o = to;
        for (const sq of get) game.cells[sq]!.o = from;
        game.players[from]!.cash += get_cash - give_cash;
        game.players[to]!.cash += give_cash - get_cash;
        note(game, { k: 'trade', seat: from, to });
        endOffer(table);
      },
    }),
    trade_reject: move({
      phases: ['playing'],
      make(table: EmlakTable, seat) {
        requireOffer(table.game, 'to', seat);
        endOffer(table);
      },
    }),
    trade_cancel: move({
      phases: ['playing'],
      make(table: EmlakTable, seat) {
        // After a counter the sender is the partner, who can then cancel, while the player on turn
        // can reject. That is why these moves don't ask for the turn.
        requireOffer(table.game, 'from', seat);
        endOffer(table);
      },
    }),
  },

  // Working fields such as deck, asked and offers are left out, so nobody learns the next cards.
  // Onlookers have seat null and get no "me".
  view(table, { seat }) {
    const { game, phase } = table;
    const { map, limit, start_cash, auction_on, pot_on, step, festival, pot, dice, rolls } = game;
    const { moves, again, auction, trade, debt, card, log, standings } = game;
    const isPlaying = phase === 'playing';
    return {
      map,
      limit,
      start_cash,
      auction_on,
      pot_on,
      step,
      festival,
      pot,
      dice,
      rolls,
      move: game.move,
      moves,
      again,
      auction,
      card,
      log,
      standings,
      ...(auction && { deadline_ms: milliseconds(table.left(endAuction) - AUCTION_GRACE) }),
      turn_ms: milliseconds(auction ? AUCTION_SECONDS : TURN_SECONDS),
      ends_ms: isPlaying && limit ? milliseconds(table.left(startLastLap)) : null,
      final_round: game.isLastLap,
      board: game.cells.map((cell, sq) => cell && { ...cell, r: rentOf(game, sq) }),
      buy: isPlaying && step === 'buy' ? game.players[table.turn!]!.pos : null,
      trade: trade && { ...trade, ms: milliseconds(table.left(endOffer)) },
      debt: debt && { amount: debt.amount, kind: debt.kind, to: debt.to },
      seats(index) {
        const { cash, pos, jail, jailCards, isBankrupt } = game.players[index]!;
        const worth = worthOf(game, index);
        return { cash, worth, pos, jail, jail_cards: jailCards, bankrupt: isBankrupt };
      },
      ...(seat !== null && {
        me: {
          can: canDo(table, seat),
          manage: squaresOf(game, seat).map((sq) => manageAt(table, seat, sq)),
          festival_options: step === 'festival' && table.turn === seat ? festivalOptions(game, seat) : [],
          bid_min: leastBid(game),
        },
      }),
    };
  },

  // Everybody may bid, and an offer waits for its answer.
  actors({ game, turn, players }) {
    // Comes first because the turn stays with whoever made the first offer, while the answer is
    // due from the other side.
    if (game.trade) return [game.trade.to];
    if (game.auction) return players.filter((seat) => mayBid(game, seat));
    return turn === null ? [] : [turn];
  },
  // Computers get the same permissions that view shows to people. A person's seat has no bot even
  // when the computer plays for it, which rules out trading there.
  play: (table, seat, level) =>
    chooseMove(table, seat, {
      isGood: level === 'normal',
      // Nobody's property is given away while they aren't there.
      canTrade: table.seats[seat]!.bot !== undefined,
      can: canDo(table, seat),
      manage: squaresOf(table.game, seat).map((sq) => manageAt(table, seat, sq)),
    }),
};

/**
 * Taking off the auction's grace can lead below zero in the last moments, which is shown as 0.
 */
const milliseconds = (seconds: number): number => Math.max(0, Math.round(1000 * seconds));

// What can be done now

const isTurnOf = (table: EmlakTable, seat: number): boolean =>
  table.phase === 'playing' && table.turn === seat && !table.isPaused && !table.game.trade;

function canDo(table: EmlakTable, seat: number): EmlakCan {
  const { game } = table;
  const { step, again, debt, offers } = game;
  const { cash, pos, jail, jailCards } = game.players[seat]!;
  // Also false while paused or while an offer is open. It has to stand first in the conditions
  // below: debt is only filled in step "debt", and debt!.amount is read after it.
  const isIn = (...steps: EmlakStep[]) => isTurnOf(table, seat) && steps.includes(step);
  return {
    roll: isIn('roll') || (isIn('act') && again),
    fine: isIn('roll') && jail !== null && cash >= JAIL_FINE,
    jail_card: isIn('roll') && jail !== null && jailCards > 0,
    end: isIn('act') && !again,
    buy: isIn('buy') && cash >= squarePrice(pos),
    bid: mayBid(game, seat),
    fold: mayBid(game, seat),
    pay_debt: isIn('debt') && cash >= debt!.amount,
    trade: isIn('roll', 'act') && offers < MAX_OFFERS,
  };
}

function manageAt(table: EmlakTable, seat: number, sq: number): EmlakManageEntry {
  const { game } = table;
  const { cash } = game.players[seat]!;
  const isOpen = isTurnOf(table, seat) && !game.auction;
  const may = optionsAt(game, sq);
  // Selling and mortgaging have negative costs, so they pass even without cash: -175 is below 0.
  // During a debt only these remain, since the rest would spend what is owed.
  const can = (name: Deed) =>
    isOpen && may[name] && costOf(name, sq) <= Math.max(0, cash) && (!game.debt || costOf(name, sq) < 0);
  return {
    sq,
    build: can('build'),
    sell: can('sell'),
    mortgage: can('mortgage'),
    unmortgage: can('unmortgage'),
  };
}

const leastBid = ({ auction }: Emlak): number => (auction?.bid ?? 0) + LEAST_BID;

/**
 * An offer leaves the step as it was, so the step alone wouldn't stop a throw or a sale in the
 * meantime.
 */
function requireStep({ game }: EmlakTable, steps: readonly EmlakStep[]): void {
  if (game.trade || !steps.includes(game.step)) throw invalid(NOT_NOW);
}

function requireJail({ game }: EmlakTable, seat: number) {
  const player = game.players[seat]!;
  // Compared with null because 0 is a jailed player too, one without a failed throw.
  if (player.jail === null) throw invalid(NOT_NOW);
  return player;
}

function requireBidder(game: Emlak, seat: number): void {
  if (!mayBid(game, seat)) throw invalid(NOT_NOW);
}

function requireOffer({ trade }: Emlak, side: 'from' | 'to', seat: number) {
  // Without an offer the left side is undefined, which equals no seat, so this covers both cases.
  if (trade?.[side] !== seat) throw invalid(NOT_NOW);
  return trade;
}

/** A move without arguments, of whoever is on turn. */
function inStep(steps: readonly EmlakStep[], make: (table: EmlakTable, seat: number) => void): Move<Emlak> {
  return {
    phases: ['playing'],
    onTurn: true,
    make(table, seat) {
      requireStep(table, steps);
      // Calls the function passed to inStep and not itself, as a method's name isn't a variable in
      // its own body.
      make(table, seat);
    },
  };
}

function deed(name: Deed): Move<Emlak> {
  return move({
    read: readSquare,
    phases: ['playing'],
    onTurn: true,
    make(table: EmlakTable, seat, sq) {
      const { game } = table;
      requireStep(table, ['roll', 'act', 'buy', 'festival', 'travel', 'debt']);
      const isOwn = game.cells[sq]?.o === seat;
      const cost = isOwn ? costOf(name, sq) : 0;
      // Squares that can't be owned have no cell and fail as not own. In debt whatever costs money
      // is refused here, before the cash is compared.
      if (!isOwn || !optionsAt(game, sq)[name] || (game.debt && cost > 0)) throw invalid(NOT_NOW);
      if (cost > game.players[seat]!.cash) throw invalid(NO_MONEY);
      manage(game, seat, name, sq);
    },
  });
}

function readSquare(fields: Fields): number {
  return fields.integer('sq', { max: EMLAK_BOARD.length - 1 });
}

function readDeal(fields: Fields): EmlakDeal {
  const squares = (name: string): number[] => {
    const list = fields.raw(name);
    const isList = Array.isArray(list) && list.length <= EMLAK_BOARD.length;
    // The length is tested first, so an overlong list isn't walked through. Duplicates make the
    // set smaller: [3, 3] leaves 1 of 2. A number off the board passes here and fails in
    // checkDeal, where it has no owner.
    if (!isList || new Set(list).size < list.length || !list.every((sq) => Number.isInteger(sq))) {
      throw invalid('Bilinmeyen hamle.');
    }
    return list as number[];
  };
  return {
    give: squares('give'),
    get: squares('get'),
    give_cash: fields.integer('give_cash'),
    get_cash: fields.integer('get_cash'),
  };
}

function checkDeal(game: Emlak, seat: number, partner: number, deal: EmlakDeal): void {
  const { give, get, give_cash, get_cash } = deal;
  const isOwnedBy = (owner: number) => (sq: number) => game.cells[sq]?.o === owner;
  const isEmpty = !give.length && !get.length && !give_cash && !get_cash;
  // Only a deal with nothing on either side counts as empty; a gift of one square for nothing is
  // allowed.
  if (isEmpty || !give.every(isOwnedBy(seat)) || !get.every(isOwnedBy(partner))) throw invalid(NOT_NOW);
  // Looks at the whole group and not just at the square, as a trade would otherwise split a group
  // that has buildings.
  if ([...give, ...get].some((sq) => isGroupBuilt(game, sq))) throw invalid('Grubunda bina var');
  // Being short of cash oneself comes with a hint to mortgage; the partner's shortage gets the
  // general refusal.
  if (give_cash > game.players[seat]!.cash) throw invalid(NO_MONEY);
  if (get_cash > game.players[partner]!.cash) throw invalid(NOT_NOW);
}
