/** Emlak Kralı: the rules. A turn goes from step to step; "wait" is the time in which a pawn walks or a card is read. */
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
  squarePrice,
  TRANSPORT_GROUP,
  TRAVEL_SQUARE,
} from '../../domain/games/emlak-board.ts';
import type {
  EmlakCan,
  EmlakDeal,
  EmlakLogEntry,
  EmlakManageEntry,
  EmlakMove,
  EmlakState,
  EmlakStep,
} from '../../domain/games/emlak.ts';
import { invalid } from '../core/errors.ts';
import type { Fields } from '../core/input.ts';
import { chooseMove } from './emlak-computer.ts';
import {
  costOf,
  type Deed,
  doDeed,
  type Emlak,
  housePrice,
  isGroupBuilt,
  leastNeeded,
  newCells,
  newPlayer,
  optionsAt,
  rentOf,
  squaresOf,
  worthOf,
} from './emlak-estate.ts';
import { type Engine, move, type Move, shuffled } from './engine.ts';
import type { Table } from './table.ts';

type EmlakTable = Table<Emlak>;

const TURN_SECONDS = 45;
const AUCTION_SECONDS = 10;
/** A last bid is still on its way when the time is up. */
const AUCTION_GRACE = 0.5;
const OFFER_SECONDS = 30;
const MAX_OFFERS = 3;
const MAX_COUNTERS = 3;
const LEAST_BID = 10;
const LOG_LENGTH = 30;
/** After a pawn has arrived. */
const ARRIVED_SECONDS = 0.2;

const NOT_NOW = 'Bunu şimdi yapamazsın.';
const NO_MONEY = 'Paran yetmiyor: ipotek edip para bulabilirsin.';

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
  refused: {},
  fallen: [],
  standings: [],
});

export const emlak: Engine<Emlak, EmlakState> = {
  seats: EMLAK_MAX_SEATS,
  players: 2,
  leaving: 'computer',
  isOut: ({ game }, seat) => game.players[seat]!.isBankrupt,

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
    Object.assign(game, newGame(game.start_cash), { first });
    table.phase = 'playing';
    if (game.limit) table.after(game.limit * 60, startLastLap);
    startTurn(table, first);
  },

  settle: ({ game }) => void Object.assign(game, newGame(game.start_cash)),

  options: {
    map: ({ game }, fields) => void (game.map = fields.oneOf('map', ['tr', 'world'])),
    limit: ({ game }, fields) => void (game.limit = fields.oneOf('limit', [20, 40, 60, 0])),
    start_cash({ game }, fields) {
      game.start_cash = fields.oneOf('start_cash', [1000, 1500, 2000]);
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
        if (amount < leastBid(game)) throw invalid(NOT_NOW);
        if (amount > game.players[seat]!.cash) throw invalid(NO_MONEY);
        Object.assign(game.auction!, { bid: amount, bidder: seat });
        table.after(AUCTION_SECONDS + AUCTION_GRACE, endAuction);
        endAuctionOfOne(table);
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
        checkDeal(table.game, seat, from, deal);
        offer(table, seat, from, deal, counters + 1);
      },
    }),
    trade_accept: move({
      phases: ['playing'],
      make(table: EmlakTable, seat) {
        const { game } = table;
        const { from, to, give, get, give_cash, get_cash } = requireOffer(game, 'to', seat);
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
        dropOffer(table);
      },
    }),
    trade_cancel: move({
      phases: ['playing'],
      make(table: EmlakTable, seat) {
        requireOffer(table.game, 'from', seat);
        dropOffer(table);
      },
    }),
  },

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
      trade: trade && { ...trade, ms: milliseconds(table.left(dropOffer)) },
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
    if (game.trade) return [game.trade.to];
    if (game.auction) return players.filter((seat) => mayBid(game, seat));
    return turn === null ? [] : [turn];
  },
  play: (table, seat, level) =>
    chooseMove(table, seat, {
      isGood: level === 'normal',
      // Nobody's property is given away while they aren't there.
      canTrade: table.seats[seat]!.bot !== undefined,
      can: canDo(table, seat),
      manage: squaresOf(table.game, seat).map((sq) => manageAt(table, seat, sq)),
    }),
};

const milliseconds = (seconds: number): number => Math.max(0, Math.round(1000 * seconds));

// What can be done now

const isTurnOf = (table: EmlakTable, seat: number): boolean =>
  table.phase === 'playing' && table.turn === seat && !table.isPaused && !table.game.trade;

function canDo(table: EmlakTable, seat: number): EmlakCan {
  const { game } = table;
  const { step, again, debt, offers } = game;
  const { cash, pos, jail, jailCards } = game.players[seat]!;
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

const festivalOptions = (game: Emlak, seat: number): number[] =>
  squaresOf(game, seat).filter((sq) => EMLAK_BOARD[sq]!.kind === 'city' && !game.cells[sq]!.m);

const mayBid = ({ auction }: Emlak, seat: number): boolean =>
  auction !== null && !auction.folded[seat] && auction.bidder !== seat;

const leastBid = ({ auction }: Emlak): number => (auction?.bid ?? 0) + LEAST_BID;

function requireStep({ game }: EmlakTable, steps: readonly EmlakStep[]): void {
  if (game.trade || !steps.includes(game.step)) throw invalid(NOT_NOW);
}

function requireJail({ game }: EmlakTable, seat: number) {
  const player = game.players[seat]!;
  if (player.jail === null) throw invalid(NOT_NOW);
  return player;
}

function requireBidder(game: Emlak, seat: number): void {
  if (!mayBid(game, seat)) throw invalid(NOT_NOW);
}

function requireOffer({ trade }: Emlak, side: 'from' | 'to', seat: number) {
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

/** The log's entries are numbered as long as the table lives. */
function note(game: Emlak, entry: Omit<EmlakLogEntry, 'n'>): void {
  game.log = [...game.log, { n: ++game.logged, ...entry }].slice(-LOG_LENGTH);
}

// Turns

const alive = ({ game, players }: EmlakTable): number[] =>
  players.filter((seat) => !game.players[seat]!.isBankrupt);

function startTurn(table: EmlakTable, seat: number): void {
  Object.assign(table.game, { step: 'roll', again: false, doubles: 0, offers: 0, isLate: false });
  table.turnTo(seat, TURN_SECONDS);
}

/** The turn goes on, with all of its time for whoever has not let it run out. */
function goOn(table: EmlakTable, seconds = TURN_SECONDS): void {
  const { game } = table;
  game.isLate ||= table.isLate;
  table.turnTo(table.turn, seconds, { isLate: game.isLate });
}

/** Nobody moves while this is to be seen. */
function wait(table: EmlakTable, ms: number, then: (table: EmlakTable) => void): void {
  table.game.step = 'wait';
  goOn(table);
  table.pause(ms / 1000, then);
}

/** All that the square wanted is done. */
function act(table: EmlakTable): void {
  table.game.step = 'act';
  if (alive(table).length === 1) endTurn(table);
}

function endTurn(table: EmlakTable): void {
  const { game } = table;
  const left = alive(table);
  // The last fall is to be seen before the result.
  if (left.length === 1) return wait(table, 1500, endGame);
  const turn = table.turn!;
  const next = table.next(turn, left);
  const placeInLap = (seat: number) => (seat - game.first + EMLAK_MAX_SEATS) % EMLAK_MAX_SEATS;
  if (placeInLap(next) <= placeInLap(turn)) {
    if (game.isLastLap) return endGame(table);
    game.lap++;
  }
  startTurn(table, next);
}

/** The time is up: everybody gets as many turns as the first player. */
function startLastLap({ game }: EmlakTable): void {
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
  const fell = ({ seat }: { seat: number }) => game.fallen.indexOf(seat);
  game.standings = [
    ...standing.filter(({ bankrupt }) => !bankrupt).toSorted((a, b) => b.worth - a.worth),
    ...standing.filter(({ bankrupt }) => bankrupt).toSorted((a, b) => fell(b) - fell(a)),
  ];
  Object.assign(game, { step: 'act', again: false });
  table.finish([game.standings[0]!.seat]);
}

// Pawns

function roll(table: EmlakTable, seat: number): void {
  const { game } = table;
  const player = game.players[seat]!;
  const [a, b] = [table.random(6) + 1, table.random(6) + 1];
  const isDouble = a === b;
  game.dice = [a, b];
  game.rolls++;
  game.again = false;
  note(game, { k: 'roll', seat, a, b });
  if (player.jail !== null && !isDouble) {
    if (player.jail === 2) return wait(table, DICE_ROLL_MS, payWayOut);
    player.jail++;
    return wait(table, DICE_ROLL_MS, act);
  }
  if (player.jail !== null) leaveJail(table, seat, 'doubles');
  else if (isDouble) {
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
  const to = (reached + EMLAK_BOARD.length) % EMLAK_BOARD.length;
  if (reached >= EMLAK_BOARD.length) {
    const amount = to === 0 && kind === 'roll' ? EXACT_START_BONUS : EMLAK_SALARY;
    player.cash += amount;
    note(game, { k: 'salary', seat, amount });
  }
  movePawn(table, { kind, to, steps }, land);
}

function movePawn(
  table: EmlakTable,
  { kind, to, steps = 0 }: Pick<EmlakMove, 'kind' | 'to'> & { steps?: number },
  then: (table: EmlakTable) => void,
): void {
  const { game } = table;
  const seat = table.turn!;
  const player = game.players[seat]!;
  game.move = { seat, kind, from: player.pos, to, steps };
  game.moves++;
  player.pos = to;
  wait(table, moveMs(game.move) + 1000 * ARRIVED_SECONDS, then);
}

function sendToJail(table: EmlakTable, why: 'doubles' | 'sent'): void {
  const seat = table.turn!;
  table.game.players[seat]!.jail = 0;
  table.game.again = false;
  note(table.game, { k: 'jail', seat, why });
  movePawn(table, { kind: 'jail', to: JAIL_SQUARE }, endTurn);
}

function leaveJail({ game }: EmlakTable, seat: number, how: 'doubles' | 'card' | 'fine'): void {
  game.players[seat]!.jail = null;
  note(game, { k: 'free', seat, how });
}

/** The third throw without a double: the fine, and on by these dice. */
const payWayOut = (table: EmlakTable): void =>
  charge(table, { amount: JAIL_FINE, kind: 'bank', to: null, isFine: true });

// Squares

function land(table: EmlakTable): void {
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
    game.isRentDoubled = false;
  } else if (kind === 'tax') charge(table, { amount: tax!, kind: 'bank', to: null });
  else if (kind === 'chance') drawCard(table);
  else if (kind === 'festival') {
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
  const dice = EMLAK_BOARD[sq]!.kind === 'company' ? game.dice![0] + game.dice![1] : 1;
  return rentOf(game, sq) * dice * (game.isRentDoubled ? 2 : 1);
}

function drawCard(table: EmlakTable): void {
  const { game } = table;
  const seat = table.turn!;
  if (!game.deck.length) {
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
  const stepsTo = (sq: number) => (sq - player.pos + EMLAK_BOARD.length) % EMLAK_BOARD.length;
  switch (card.does) {
    case 'walk':
      return walk(table, 'card', stepsTo(card.to));
    case 'transport':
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
      return charge(table, { amount: card.amount * others.length, kind: 'each', to: null });
    case 'repair': {
      const levels = squaresOf(game, seat).map((sq) => game.cells[sq]!.l);
      const costs = levels.map((level) => (level === HOTEL ? card.hotel : level * card.house));
      return charge(table, { amount: costs.reduce((sum, cost) => sum + cost, 0), kind: 'bank', to: null });
    }
  }
}

// Money

/** Somebody on turn owes this. What the cash doesn't cover becomes a debt that the turn waits for. */
function charge(table: EmlakTable, debt: NonNullable<Emlak['debt']>): void {
  const { game } = table;
  game.debt = debt;
  if (game.players[table.turn!]!.cash < debt.amount) game.step = 'debt';
  else payDebt(table);
}

function payDebt(table: EmlakTable): void {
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
    while (giver.cash < amount) {
      const next = leastNeeded(game, other);
      if (!next) break;
      manage(game, other, next.deed, next.sq);
    }
    if (giver.cash < amount) {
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

function manage(game: Emlak, seat: number, name: Deed, sq: number): void {
  doDeed(game, name, sq);
  note(game, { k: name, seat, sq, ...(name === 'build' && { level: game.cells[sq]!.l }) });
}

/** Buildings are sold, the rest goes to whom the money was owed; what falls to the bank is free again. */
function ruin(table: EmlakTable, seat: number, to: number | 'each' | 'bank'): void {
  const { game } = table;
  const player = game.players[seat]!;
  for (const sq of squaresOf(game, seat)) {
    const cell = game.cells[sq]!;
    player.cash += (cell.l * housePrice(sq)) / 2;
    cell.l = 0;
    if (typeof to === 'number') cell.o = to;
    else Object.assign(cell, { o: null, m: false });
  }
  const heirs = typeof to === 'number' ? [to] : to === 'each' ? alive(table).filter((o) => o !== seat) : [];
  for (const heir of heirs) game.players[heir]!.cash += Math.floor(player.cash / heirs.length);
  if (typeof to === 'number') game.players[to]!.jailCards += player.jailCards;
  Object.assign(player, { cash: 0, jail: null, jailCards: 0, isBankrupt: true });
  game.fallen.push(seat);
  note(game, { k: 'bankrupt', seat, ...(typeof to === 'number' && { to }) });
}

// Auctions

function startAuction(table: EmlakTable, sq: number): void {
  const { game } = table;
  const bidders = alive(table);
  game.step = 'auction';
  game.auction = {
    sq,
    bid: 0,
    bidder: null,
    folded: game.players.map((_, seat) => !bidders.includes(seat)),
  };
  game.isLate ||= table.isLate;
  table.turnTo(table.turn);
  table.after(AUCTION_SECONDS + AUCTION_GRACE, endAuction);
}

/** Nobody is left to bid against. */
function endAuctionOfOne(table: EmlakTable): void {
  if (!table.players.some((seat) => mayBid(table.game, seat))) endAuction(table);
}

function endAuction(table: EmlakTable): void {
  const { game } = table;
  const { sq, bid, bidder } = game.auction!;
  table.stop(endAuction);
  game.auction = null;
  if (bidder === null) note(game, { k: 'auction', sq });
  else {
    game.players[bidder]!.cash -= bid;
    game.cells[sq]!.o = bidder;
    note(game, { k: 'auction', seat: bidder, sq, amount: bid });
  }
  act(table);
  goOn(table);
}

// Trades

function checkDeal(game: Emlak, seat: number, partner: number, deal: EmlakDeal): void {
  const { give, get, give_cash, get_cash } = deal;
  const isOwnedBy = (owner: number) => (sq: number) => game.cells[sq]?.o === owner;
  const isEmpty = !give.length && !get.length && !give_cash && !get_cash;
  if (isEmpty || !give.every(isOwnedBy(seat)) || !get.every(isOwnedBy(partner))) throw invalid(NOT_NOW);
  if ([...give, ...get].some((sq) => isGroupBuilt(game, sq))) throw invalid('Grubunda bina var');
  if (give_cash > game.players[seat]!.cash) throw invalid(NO_MONEY);
  if (get_cash > game.players[partner]!.cash) throw invalid(NOT_NOW);
}

function offer(table: EmlakTable, from: number, to: number, deal: EmlakDeal, counters: number): void {
  const { game } = table;
  game.trade = { id: ++game.traded, from, to, ...deal, counters, max_counters: MAX_COUNTERS };
  table.after(OFFER_SECONDS, dropOffer);
}

/** Refused, taken back or not answered in time. */
function dropOffer(table: EmlakTable): void {
  const { game } = table;
  const { from, to, get } = game.trade!;
  for (const sq of get) game.refused[`${from} ${to} ${sq}`] = game.lap;
  endOffer(table);
}

function endOffer(table: EmlakTable): void {
  table.stop(dropOffer);
  table.game.trade = null;
  goOn(table, table.game.turnLeft);
}
