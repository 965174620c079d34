/** Texas Hold’em: the rules. */
import { DECK } from '../../domain/games/cards.ts';
import type { PokerMove, PokerResult, PokerState, PokerStreet } from '../../domain/games/poker.ts';
import { invalid } from '../core/errors.ts';
import { START_CHIPS } from './bank.ts';
import { anyOf, type Engine, move, shuffled } from './engine.ts';
import {
  canRaise,
  isIn,
  leastRaise,
  livingSeats,
  mostRaise,
  mustAct,
  newPlayer,
  newPlayers,
  type Poker,
  put,
  SEATS,
  stakesOf,
  toCall,
} from './poker-betting.ts';
import { chooseMove } from './poker-computer.ts';
import { bestHand, handNameOf, worthOf } from './poker-hands.ts';
import { potsOf, unmatched } from './poker-pots.ts';
import type { Table } from './table.ts';

/**
 * Goes to turnTo with each choice and reaches the players as turn_ms, so clock and display share
 * one number.
 */
const TURN_SECONDS = 25;
/**
 * Counts in a match only; refuseRebuy has answered for a free game before it looks at this limit.
 */
const MAX_REBUYS = 2;
/**
 * Small and big blind. The option names a pair by its big blind alone, so no two pairs may share
 * one.
 */
const BLINDS = [
  [5, 10],
  [10, 20],
  [25, 50],
  [50, 100],
] as const;
const STREETS: readonly PokerStreet[] = ['preflop', 'flop', 'turn', 'river'];
/**
 * How many cards lie open once a street is dealt. dealStreet draws the difference to what is
 * there: 3, then 1, then 1.
 */
const BOARD = { preflop: 0, flop: 3, turn: 4, river: 5 };

type PokerTable = Table<Poker>;

const onTurn = { phases: ['betting'], onTurn: true };

/**
 * A hand runs through the functions below. nextHand deals, speak finds the first to act, and each
 * move ends in act or fold, which hand the turn on through goOn. When nobody has a choice left,
 * endRound deals the next street, starts the run-out or pays out. payOut sets the showdown phase,
 * and from there planHand's timer leads back to nextHand.
 */
export const poker: Engine<Poker, PokerState> = {
  seats: SEATS,
  players: 2,
  letsWait: true,
  optionsRefusal: 'Ayarlar oyun başlamadan değişir.',

  create: () => ({
    mode: 'match',
    blinds: { small: 10, big: 20 },
    rebuy: false,
    players: newPlayers(),
    abandoned: [],
    deck: [],
    board: [],
    street: 'preflop',
    handNumber: 0,
    button: null,
    bigBlind: 0,
    currentBet: 0,
    raise: 0,
    results: [],
    isUncontested: false,
    winner: null,
  }),

  start(table) {
    const { game, house, seats } = table;
    game.players = newPlayers(START_CHIPS);
    game.winner = null;
    if (game.mode === 'free') {
      // Has to come before nextHand, which reads people's stacks from the bank and would otherwise
      // still see the old amount.
      for (const seat of seats) {
        if (seat && !seat.bot && house.bank.canRebuy(seat.user, game.blinds.big))
          house.bank.rebuy(seat.user, game.blinds.big);
      }
    }
    nextHand(table);
  },

  // Ends a running hand at once so that the chips in it find an owner. Stopped on the flop, it
  // gets its turn and river without betting and is then paid out. With fewer than two players left
  // the board stays as it is.
  settle(table) {
    const { game, phase, seats } = table;
    if (phase === 'betting' || phase === 'runout') {
      game.isUncontested = livingSeats(game).length < 2;
      while (!game.isUncontested && game.street !== 'river') dealStreet(game);
      payOut(table);
    }
    for (const [place, seat] of seats.entries()) if (seat?.hasGotUp) seats[place] = null;
  },

  isCounted: ({ game }) => game.mode === 'match',

  // The seat is only marked at first, because its player record still holds the stake that the
  // pots are made of; nextHand frees it later. Whoever is bound keeps the cards and can still win,
  // anybody else folds. The table returns to the lobby only when no person is left who hasn't got
  // up.
  leaving(table, seat) {
    const { seats } = table;
    seats[seat]!.hasGotUp = true;
    if (table.phase === 'betting' && !isBound(table, seat)) fold(table, seat);
    planHand(table);
    if (seats.some((held) => held && !held.bot && !held.hasGotUp)) return;
    table.toLobby();
    table.free(seat);
  },

  options: {
    // The value is the big blind alone: 50 finds the pair 25 and 50, and 30 is refused.
    blinds({ game }, value) {
      const big = value.integer('blinds');
      const pair = BLINDS.find((blinds) => blinds[1] === big);
      if (!pair) throw invalid('Geçersiz kör bahis.');
      game.blinds = { small: pair[0], big };
    },
    mode({ game }, value) {
      game.mode = value.oneOf('mode', ['match', 'free'], 'Geçersiz masa türü.');
    },
    rebuy({ game }, value) {
      game.rebuy = value.flag('rebuy');
    },
  },

  // Joining here is for a running game only; before that it returns false and changes nothing.
  sitDown(table, place, userId) {
    if (!table.isPlaying) return false;
    joinGame(table, place, userId);
    return true;
  },

  moves: {
    fold: move({ ...onTurn, make: (table: PokerTable, seat) => fold(table, seat) }),

    check: move({
      ...onTurn,
      make(table: PokerTable, seat) {
        if (toCall(table.game, seat)) throw invalid('Bahis var: gör ya da çekil.');
        act(table, seat, 'check');
      },
    }),

    call: move({
      ...onTurn,
      // The chips go in before act, which looks at the remaining stack to tell a call from an
      // all-in.
      make(table: PokerTable, seat) {
        const chips = toCall(table.game, seat);
        if (!chips) throw invalid('Bunu şimdi yapamazsın.');
        put(table.game.players[seat]!, chips);
        act(table, seat, 'call');
      },
    }),

    raise: move({
      ...onTurn,
      read: (fields) => fields.integer('to', { message: 'Tutar seç.' }),
      // The amount is the whole bet of this street, not what is added. With 40 to match and 20
      // already in front of the player, raising to 100 puts in 80 and makes the raise 60. The
      // order of the checks decides which refusal a player reads.
      make(table: PokerTable, seat, to) {
        const { game } = table;
        if (!canRaise(game, seat)) throw invalid('Artırma hakkın yok: gör ya da çekil.');
        if (to <= game.currentBet) throw invalid('Artırma masadaki bahisten yüksek olmalı.');
        if (to < leastRaise(game, seat)) throw invalid('Artırma en az bir önceki artırma kadar olmalı.');
        if (to > mostRaise(game, seat)) throw invalid('Yeterli fişin yok.');
        raise(table, seat, to);
      },
    }),

    all_in: move({
      ...onTurn,
      make(table: PokerTable, seat) {
        const { game } = table;
        const player = game.players[seat]!;
        // With the right to raise this is the highest raise. Without it the stack may go in only
        // as a call that takes all of it; anything above that would be a raise in disguise.
        if (canRaise(game, seat)) return raise(table, seat, mostRaise(game, seat));
        if (toCall(game, seat) < player.stack) throw invalid('Artırma hakkın yok: gör ya da çekil.');
        put(player, player.stack);
        act(table, seat, 'call');
      },
    }),

    show: move({
      make({ game, phase }: PokerTable, seat) {
        if (phase !== 'showdown') throw invalid('Kartlar el bitince gösterilir.');
        const player = game.players[seat]!;
        if (!player.cards.length) throw invalid('Bu elde kartın yok.');
        // Showing twice changes nothing, which the false return tells the engine apart from a
        // change.
        if (player.shown) return false;
        player.shown = true;
      },
    }),

    rebuy: move({
      phases: ['betting', 'runout', 'showdown'],
      // Allowed during a hand as well, for those who aren't in it. In a free game the chips come
      // from the bank and the stack is read back from there; in a match it is set to the starting
      // chips and the purchase is counted. planHand then decides anew whether another hand can
      // follow.
      make(table: PokerTable, seat) {
        const refusal = refuseRebuy(table, seat);
        if (refusal) throw refusal;
        const { game, house, seats } = table;
        const player = game.players[seat]!;
        if (game.mode === 'free') {
          house.bank.rebuy(seats[seat]!.user, game.blinds.big);
          player.stack = house.bank.free(seats[seat]!.user);
        } else {
          player.stack = START_CHIPS;
          player.rebuys++;
        }
        planHand(table);
      },
    }),
  },

  view(table, { seat, user }) {
    const { game, isPaused, turn, house } = table;
    const { players, mode } = game;
    // The pots show only what earlier streets brought in, while pot counts everything. A stake of
    // 60 with 20 of it bet on this street adds 40 to the pots and 60 to pot. A stake whose seat
    // has no player record loses nothing.
    const collected = stakesOf(game).map((stake) => ({
      ...stake,
      amount: stake.amount - (players[stake.seat]?.bet ?? 0),
    }));
    return {
      mode,
      blinds: game.blinds,
      blind_options: BLINDS,
      rebuy: game.rebuy,
      max_rebuys: MAX_REBUYS,
      start_chips: START_CHIPS,
      hand_no: game.handNumber,
      street: game.street,
      board: game.board,
      pot: stakesOf(game).reduce((sum, { amount }) => sum + amount, 0),
      pots: potsOf(collected).map(({ amount }) => ({ amount })),
      current_bet: game.currentBet,
      button: game.button,
      turn: isPaused ? null : turn,
      turn_ms: TURN_SECONDS * 1000,
      paused: isPaused,
      uncontested: game.isUncontested,
      results: game.results,
      winner: game.winner,
      seats(index) {
        const player = players[index]!;
        const { stack, bet, last, cards, folded, shown, net } = player;
        // Cards are open to their owner and after being shown. Others get one question mark for
        // each card, or nothing after a fold, and the name of the hand is held back too, since it
        // would give the cards away.
        const isOpen = shown || index === seat;
        return {
          stack,
          bet,
          last,
          cards: isOpen ? cards : folded ? [] : cards.map(() => '?' as const),
          shown,
          folded,
          in_hand: cards.length > 0,
          all_in: isIn(player) && !stack,
          net,
          hand: isOpen ? player.hand : null,
        };
      },
      ...(seat !== null && {
        me: {
          to_call: toCall(game, seat),
          min_to: leastRaise(game, seat),
          max_to: mostRaise(game, seat),
          can_check: !toCall(game, seat),
          can_raise: canRaise(game, seat),
          can_rebuy: table.isPlaying && !refuseRebuy(table, seat),
          wallet: mode === 'free' ? house.bank.owned(user) : null,
        },
      }),
    };
  },

  play({ game, seats, random }, seat) {
    const { bot } = seats[seat]!;
    if (bot) return chooseMove(game, seat, bot, random);
    // A seat without a computer level makes the same choice as timeUp: check if that costs
    // nothing, else fold.
    return { op: toCall(game, seat) ? 'fold' : 'check' };
  },

  timeUp(table, seat) {
    if (toCall(table.game, seat)) fold(table, seat);
    else act(table, seat, 'check');
  },
};

/** All in, past all betting, or the last ones left: these cards stay in the hand, whoever goes. */
function isBound({ game, phase }: PokerTable, seat: number): boolean {
  const player = game.players[seat]!;
  // With an empty stack there is nothing left to decide, and the last one living has won already.
  // In both cases leaving must not cost the hand.
  const isDecided = !player.stack || livingSeats(game).length < 2;
  return isIn(player) && (phase === 'runout' || (phase === 'betting' && isDecided));
}

// Hands

/** Who could play the next hand. */
const richSeats = ({ game, seats }: PokerTable): number[] =>
  seats.flatMap((seat, place) => {
    // nextHand fills up a computer's stack in a free game, so an empty one doesn't keep it out.
    const isRefilled = game.mode === 'free' && seat?.bot;
    return seat && !seat.hasGotUp && (isRefilled || game.players[place]!.stack) ? place : [];
  });

/**
 * Takes two seats with chips. A match also needs a person among them: when only computers have
 * chips left, it ends.
 */
function isGoingOn(table: PokerTable): boolean {
  const rich = richSeats(table);
  const isWorthIt = table.game.mode === 'free' || rich.some((place) => !table.seats[place]!.bot);
  return rich.length > 1 && isWorthIt;
}

/** A hand's result stands for so long, or as long as before when somebody comes, goes or buys chips. */
function planHand(table: PokerTable, seconds = Math.max(1, table.left(nextHand))): void {
  if (table.phase === 'showdown') table.after(seconds, nextHand, { shown: isGoingOn(table) });
}

function nextHand(table: PokerTable): void {
  const { game, seats, house } = table;
  // Seats of those who got up are freed first; everything below counts only who is still there.
  for (const [place, seat] of seats.entries()) if (seat?.hasGotUp) table.free(place);
  if (!table.taken) return;
  if (game.mode === 'free') {
    for (const [place, seat] of seats.entries()) {
      const player = game.players[place]!;
      // The bank holds people's chips in a free game, so their stack is read from it before each
      // hand. Any other place below the big blind, such as a computer with 15 at blinds of 10 and
      // 20, starts again with the full starting chips.
      if (seat && !seat.bot) player.stack = house.bank.free(seat.user);
      else if (player.stack < game.blinds.big) player.stack = START_CHIPS;
    }
  }
  if (isGoingOn(table)) deal(table);
  else if (game.mode === 'match') endMatch(table);
  else if (table.taken < 2) table.toLobby();
  // Somebody has to buy chips first.
  else table.phase = 'showdown';
}

function endMatch(table: PokerTable): void {
  const { game, seats } = table;
  const places = [...seats.keys()].filter((place) => seats[place]);
  const stackOf = (place: number) => game.players[place]!.stack;
  // The comparison is strict, so of equal stacks the lowest seat wins. The list can't be empty, as
  // nextHand returns before this when no seat is taken.
  const winner = places.reduce((best, place) => (stackOf(place) > stackOf(best) ? place : best));
  game.winner = winner;
  // Whoever went out with the last hand is no longer all in.
  for (const player of game.players) Object.assign(player, { cards: [], last: null, net: 0, hand: null });
  table.finish([winner]);
}

function deal(table: PokerTable): void {
  const { game, random, house, seats } = table;
  const { players, blinds } = game;
  table.newHand();
  const dealt = richSeats(table);
  const deck = shuffled(DECK, random);
  // Every place gets a fresh record with only stack and rebuys carried over. Places that aren't
  // dealt in keep no cards and so have no part in the hand.
  for (const [place, { stack, rebuys }] of players.entries()) {
    players[place] = { ...newPlayer(stack), rebuys };
    if (!dealt.includes(place)) continue;
    players[place].cards = deck.splice(0, 2);
    const { user, bot } = seats[place]!;
    // The whole stack is reported to the bank as staked while the hand runs. fold lowers that to
    // what was really put in, and payOut sets it to zero.
    if (game.mode === 'free' && !bot) house.bank.stake(table, user, stack);
  }
  // The blinds are posted on the new player records, so this has to follow the loop above.
  const [small, big] = moveButton(table, dealt);
  put(players[small]!, blinds.small);
  put(players[big]!, blinds.big);
  // The bet to match is the full big blind, whatever its poster could put in, and the first raise
  // has to be at least as large again.
  Object.assign(game, {
    deck,
    board: [],
    street: 'preflop',
    handNumber: game.handNumber + 1,
    bigBlind: big,
    currentBet: blinds.big,
    raise: blinds.big,
    abandoned: [],
    results: [],
    isUncontested: false,
  });
  table.phase = 'betting';
  table.turnTo(null);
  // The pause grows with the number of hands dealt: five players wait 0.4 + 0.6 = 1 second before
  // the first one speaks.
  table.pause(0.4 + 0.12 * dealt.length, speak);
}

/** Gives who posts the blinds. Of two players the button posts the small one, and nobody the big one twice in a row. */
function moveButton(table: PokerTable, dealt: readonly number[]): [small: number, big: number] {
  const { game, random } = table;
  const next = (seat: number) => table.next(seat, [...dealt]);
  const smallOf = (button: number) => (dealt.length > 2 ? next(button) : button);
  if (game.button === null) game.button = anyOf(dealt, random);
  else {
    game.button = next(game.button);
    // Say 0 had the button, 1 the small blind and 2 the big one, and 0 drops out. The button would
    // go to 1, who as one of two posts the small blind, and 2 would post the big one again. So the
    // button moves on to 2, and 1 posts the big blind.
    if (next(smallOf(game.button)) === game.bigBlind) game.button = next(game.button);
  }
  const small = smallOf(game.button);
  return [small, next(small)];
}

// Betting

/** The first one of a round. */
const speak = (table: PokerTable): void =>
  goOn(table, table.game.street === 'preflop' ? table.game.bigBlind : table.game.button!);

/** The next one after this seat who has a choice; without one the round is over. */
function goOn(table: PokerTable, seat: number): void {
  const { game } = table;
  // Goes once round the table from the next seat on; the seat itself comes last.
  const order = game.players.map((_, place) => (seat + 1 + place) % SEATS);
  const next = order.find((place) => mustAct(game, place));
  if (next !== undefined && livingSeats(game).length > 1) return table.turnTo(next, TURN_SECONDS);
  // Without a turn nobody can move during the pause, and goOnWithout leaves the pending endRound
  // alone.
  table.turnTo(null);
  table.pause(0.7, endRound);
}

/**
 * Call it after the chips are in: an empty stack turns whatever the move was into an all-in.
 */
function act(table: PokerTable, seat: number, last: PokerMove): void {
  const player = table.game.players[seat]!;
  player.hasActed = true;
  player.last = player.stack ? last : 'all_in';
  goOn(table, seat);
}

function raise(table: PokerTable, seat: number, to: number): void {
  const { game } = table;
  const player = game.players[seat]!;
  const last = game.currentBet ? 'raise' : 'bet';
  // A short all-in doesn't lower the next raise. After a raise of 60 to 100, going all in to 130
  // adds only 30, and the least raise stays 60. This needs the old current bet, so it comes before
  // the next line.
  game.raise = Math.max(game.raise, to - game.currentBet);
  game.currentBet = to;
  put(player, to - player.bet);
  act(table, seat, last);
}

/** Whoever gets up folds out of turn, too. */
function fold(table: PokerTable, seat: number): void {
  const { game, house, seats } = table;
  const player = game.players[seat]!;
  // Makes folding harmless for a seat that is already out, which leaving relies on.
  if (!isIn(player)) return;
  player.folded = true;
  player.last = 'fold';
  if (game.mode === 'free' && !seats[seat]!.bot) house.bank.stake(table, seats[seat]!.user, player.staked);
  goOnWithout(table);
}

/** Somebody is out of the hand: perhaps nobody has a choice any more. */
function goOnWithout(table: PokerTable): void {
  const { game, turn } = table;
  // During a pause or without a turn the next step is already planned and looks at the players
  // itself.
  if (turn === null || table.isPaused) return;
  // If somebody else folded out of turn, the one on turn keeps it, unless that leaves a single
  // player.
  if (livingSeats(game).length < 2 || !mustAct(game, turn)) goOn(table, turn);
}

function endRound(table: PokerTable): void {
  const { game } = table;
  for (const player of game.players) {
    Object.assign(player, { bet: 0, hasActed: false });
    // Fold and all-in hold for the rest of the hand; other moves belong to the round that just
    // ended.
    if (player.last !== 'fold' && player.last !== 'all_in') player.last = null;
  }
  Object.assign(game, { currentBet: 0, raise: game.blinds.big });
  const living = livingSeats(game).map((place) => game.players[place]!);
  game.isUncontested = living.length < 2;
  if (game.isUncontested || game.street === 'river') return payOut(table);
  // Betting takes two players with chips. If two of three are all in, the third has nobody to bet
  // against, so the cards are shown and the board runs out.
  if (living.filter(({ stack }) => stack).length > 1) {
    dealStreet(game);
    return table.pause(0.7, speak);
  }
  table.phase = 'runout';
  for (const player of living) player.shown = true;
  table.pause(1.2, runOut);
}

/** Nobody can bet any more: one street after the other. */
function runOut(table: PokerTable): void {
  // Checked before dealing, so the pause after the river card leaves it on view before the chips
  // move.
  if (table.game.street === 'river') return payOut(table);
  dealStreet(table.game);
  table.pause(1.2, runOut);
}

/**
 * Must not be called on the river, as no street follows; every caller checks that first. Hands of
 * folded players are named as well, since they may still look at their own or show them.
 */
function dealStreet(game: Poker): void {
  game.street = STREETS[STREETS.indexOf(game.street) + 1]!;
  game.board = [...game.board, ...game.deck.splice(0, BOARD[game.street] - game.board.length)];
  for (const player of game.players) {
    if (player.cards.length) player.hand = bestHand([...player.cards, ...game.board]);
  }
}

// The end of a hand

function payOut(table: PokerTable): void {
  const { game, house, seats } = table;
  const { players } = game;
  const stakes = stakesOf(game);
  const back = unmatched(stakes);
  // Pots are shared one by one, as a player with a short stake can win only those that the stake
  // reaches.
  game.results = potsOf(stakes).map((pot) => shareOut(game, pot.amount, pot.seats));
  if (back) game.results.push({ winners: [back.seat], amount: back.amount, refund: true });
  // The net result starts at minus the stake and grows with each share: 100 put in and 250 won
  // gives 150. A refund cancels its part of the stake the same way.
  for (const player of players) player.net = -player.staked;
  for (const { winners, amount } of game.results) {
    // Three winners of 100 get 34, 33 and 33, so no chip is lost. The order of the winners matters
    // here and comes from shareOut.
    for (const [place, seat] of winners.entries()) {
      // Chips that can't be shared go to the first ones.
      const share = Math.floor(amount / winners.length) + Number(place < amount % winners.length);
      players[seat]!.stack += share;
      players[seat]!.net += share;
    }
  }
  if (!game.isUncontested) for (const place of livingSeats(game)) players[place]!.shown = true;

  // Whoever was dealt no cards doesn't count as having played this hand.
  const people = seats.flatMap((seat, place) =>
    seat && !seat.bot && players[place]!.cards.length ? { user: seat.user, net: players[place]!.net } : [],
  );
  for (const { user, net } of game.mode === 'free' ? people : []) {
    // The stake is released first, then the bank books the net result, not the whole winnings.
    house.bank.stake(table, user, 0);
    house.bank.change(user, net);
  }
  const usersOf = (some: typeof people) => some.map(({ user }) => user);
  if (people.length) house.count('poker_el', usersOf(people), usersOf(people.filter(({ net }) => net > 0)));
  table.phase = 'showdown';
  table.turnTo(null);
  planHand(table, game.isUncontested ? 4 : 7);
}

/** Who of these seats wins a pot. The first one after the button comes first. */
function shareOut(game: Poker, amount: number, seats: readonly number[]): PokerResult {
  // A pot with one seat left needs no comparison, and the board may still be short in that case.
  if (seats.length < 2) return { winners: [...seats], amount, refund: false };
  const worths = new Map(
    seats.map((place) => [place, worthOf([...game.players[place]!.cards, ...game.board])]),
  );
  const highest = Math.max(...worths.values());
  // The seat behind the button has distance 0, the button itself the largest one.
  const distance = (place: number) => (place - game.button! - 1 + SEATS) % SEATS;
  const winners = seats
    .filter((place) => worths.get(place) === highest)
    .toSorted((a, b) => distance(a) - distance(b));
  return { winners, amount, refund: false, hand: handNameOf(highest) };
}

// Coming, and buying chips

/** A computer's seat first, the richest one's; its cards are out of the hand, and one plays from the next one on. */
function joinGame(table: PokerTable, wanted: number | undefined, userId: string): void {
  const { game, seats, house } = table;
  const { players } = game;
  const isFree = game.mode === 'free';
  const own = seats.find((seat) => seat?.user === userId);
  // Somebody who got up in a free game and comes back before the seat is freed simply keeps it,
  // with cards and stack as they are.
  if (own && isFree) {
    delete own.hasGotUp;
    return planHand(table);
  }
  // Whoever has left a match can't come back into it: the list of places stays empty and the
  // request is refused. A wanted place narrows the list to that one.
  const hasLeft = !isFree && table.formerSeat(userId) !== undefined;
  const places = [...seats.keys()].filter((place) => !hasLeft && (wanted ?? place) === place);
  // A computer that is bound to the hand can't be replaced, nor in a match one without chips, as
  // the newcomer takes over its stack.
  const [computer] = places
    .filter((place) => seats[place]?.bot && !isBound(table, place) && (isFree || players[place]!.stack))
    .toSorted((a, b) => players[b]!.stack - players[a]!.stack);
  const place = computer ?? places.find((free) => !seats[free]);
  if (place === undefined) throw invalid('Oyun sürüyor; bitince oturabilirsin.');

  const { staked, stack } = players[place]!;
  // What the computer has put into the running hand must stay in the pots though its record is
  // replaced, so the amount moves to abandoned. At the showdown the chips are paid already, and
  // only the results that name this seat go.
  if (table.phase === 'showdown') {
    game.results = game.results.filter(({ winners }) => !winners.includes(place));
  } else if (staked) game.abandoned.push(staked);
  // In a match the newcomer inherits the computer's stack or brings the starting chips to an empty
  // seat. In a free game the bank decides.
  const matchStack = computer === undefined ? START_CHIPS : stack;
  players[place] = newPlayer(isFree ? house.bank.free(userId) : matchStack);
  table.seat(place, userId, { waiting: true });
  // The replaced computer may have been on turn, or its going may leave just one player.
  goOnWithout(table);
  planHand(table);
}

/**
 * Gives the refusal back instead of throwing it, since the view asks the same question to offer
 * the button.
 */
function refuseRebuy({ game, phase, house, seats }: PokerTable, seat: number): Error | undefined {
  const player = game.players[seat]!;
  if (phase !== 'showdown' && isIn(player)) return invalid('El bitince yenileyebilirsin.');
  const hasChips =
    game.mode === 'free' ? !house.bank.canRebuy(seats[seat]!.user, game.blinds.big) : player.stack > 0;
  if (hasChips) return invalid('Fişin bitmedi.');
  if (game.mode === 'free') return undefined;
  if (!game.rebuy) return invalid('Bu masada yeniden alım kapalı.');
  return player.rebuys < MAX_REBUYS ? undefined : invalid('Yeniden alım hakkın bitti.');
}
