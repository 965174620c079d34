/** Batak: the rules. */
import {
  type BatakBid,
  type BatakGoal,
  type BatakHandLog,
  type BatakState,
  BATAK_TRUMP_MS,
} from '../../domain/games/batak.ts';
import { TRICK_CARD_MS } from '../../domain/games/tricks.ts';
import { type Card, rankOf, type Suit, suitOf, SUITS } from '../../domain/games/cards.ts';
import { invalid } from '../core/errors.ts';
import { anyOf, bestOf, type Engine, move } from './engine.ts';
import type { Table } from './table.ts';
import {
  beats,
  bestPlay,
  cardToWin,
  deal,
  endHand,
  forAll,
  IN_HAND,
  leads,
  newTricks,
  ofSuit,
  playMove,
  PLAYERS,
  takeTrick,
  toPlay,
  type Tricks,
  trickSeat,
  trickView,
} from './tricks.ts';

const BID_SECONDS = TRICK_CARD_MS / 1000;
const TRUMP_SECONDS = BATAK_TRUMP_MS / 1000;
/**
 * The targets on offer: how many hands are played, or the total at which the game ends.
 */
const OPTIONS: Record<BatakGoal, readonly number[]> = { hands: [5, 10, 15], points: [31, 51, 101] };
const FIRST_TARGETS: Record<BatakGoal, number> = { hands: 10, points: 51 };

/**
 * teams, goal and target last from hand to hand; bids, passed and high belong to one auction and
 * are cleared by startHand.
 */
interface Batak extends Tricks<BatakHandLog> {
  teams: boolean;
  goal: BatakGoal;
  target: number;
  /** By seat: the last bid of this auction. */
  bids: (number | null)[];
  /**
   * By seat: who has passed is out for the rest of this auction.
   */
  passed: boolean[];
  /**
   * Null until somebody bids. After the auction it stays as the contract, by which scoreHand
   * settles the hand.
   */
  high: BatakBid | null;
}

type BatakTable = Table<Batak>;

export const batak: Engine<Batak, BatakState> = {
  seats: PLAYERS,
  players: PLAYERS,
  leaving: 'computer',

  create: () => ({
    ...newTricks(),
    teams: false,
    goal: 'hands',
    target: FIRST_TARGETS.hands,
    bids: forAll(null),
    passed: forAll(false),
    high: null,
  }),

  start(table) {
    // Only the state of the tricks is replaced, so the options chosen before the start still hold.
    Object.assign(table.game, newTricks());
    startHand(table);
  },

  options: {
    teams({ game }, fields) {
      game.teams = fields.flag('teams');
    },
    goal({ game }, fields) {
      const goal = fields.oneOf('goal', ['hands', 'points']);
      // The target must come from the list of the new goal. Without one the goal's default is set,
      // so a change from 15 hands to points gives 51 and not a leftover 15.
      const target = fields.has('target') ? fields.oneOf('target', OPTIONS[goal]) : FIRST_TARGETS[goal];
      Object.assign(game, { goal, target });
    },
  },

  moves: {
    bid: move({
      read: (fields) => fields.integer('n', { min: 1, max: IN_HAND }),
      phases: ['bidding'],
      onTurn: true,
      make(table: BatakTable, seat, n) {
        const { game } = table;
        // The range above is fixed, but the lowest bid depends on the auction: after a 7 it is 8.
        if (n < leastBid(game)) throw invalid('Bunu şimdi yapamazsın.');
        game.bids[seat] = n;
        game.high = { seat, n };
        goOnBidding(table, seat);
      },
    }),
    pass: move({
      phases: ['bidding'],
      onTurn: true,
      make(table: BatakTable, seat) {
        const { game } = table;
        // Everybody else is out without a bid. One more pass would leave no contract and nobody to
        // give the turn to.
        if (mustBid(game)) throw invalid('Bunu şimdi yapamazsın.');
        game.passed[seat] = true;
        goOnBidding(table, seat);
      },
    }),
    trump: move({
      read: (fields) => fields.oneOf('suit', SUITS),
      phases: ['trump'],
      onTurn: true,
      make(table: BatakTable, seat, suit) {
        table.game.trump = table.game.shut = suit;
        table.phase = 'playing';
        // The winner of the auction leads the first trick.
        toPlay(table, seat);
      },
    }),
    play: playMove(legalCards, endTrick),
  },

  view({ game, phase, turn, isLobby }, { seat }) {
    const { teams, goal, target, high, hands, bids, passed } = game;
    // Without a seat there is no "me" below. Legal cards are listed only for the person whose turn
    // it is.
    const isMyTurn = seat !== null && turn === seat;
    return {
      ...trickView(game, isLobby),
      teams,
      goal,
      target,
      options: OPTIONS,
      min_bid: minBid(game),
      max_bid: IN_HAND,
      high,
      // Partners sit opposite each other: seats 0 and 2 are team 0, seats 1 and 3 team 1.
      seats: (index) => ({
        ...trickSeat(game, index),
        team: teams ? ((index % 2) as 0 | 1) : null,
        bid: bids[index]!,
        passed: passed[index]!,
      }),
      ...(seat !== null && {
        me: {
          hand: hands[seat],
          legal: isMyTurn && phase === 'playing' ? legalCards(game, seat) : [],
          must_bid: isMyTurn && phase === 'bidding' && mustBid(game),
        },
      }),
    };
  },

  play({ game, phase, random }, seat, level) {
    const hand = game.hands[seat]!;
    if (phase === 'bidding') {
      // The computer bids no more than the least allowed, so it goes up one step at a time until
      // the hand isn't worth it.
      const n = leastBid(game);
      const worth = Math.max(...SUITS.map((suit) => tricksWith(hand, suit, game.teams)));
      // With a hand worth 6 and a least bid of 6, the easy level passes and the others bid. Who
      // must bid does so whatever the hand is worth, since a pass would be refused.
      const isWorthIt = n <= worth - (level === 'easy' ? 1 : 0);
      return isWorthIt || mustBid(game) ? { op: 'bid', n } : { op: 'pass' };
    }
    if (phase === 'trump') {
      return { op: 'trump', suit: bestOf(SUITS, (suit) => tricksWith(hand, suit, game.teams), random) };
    }
    const legal = legalCards(game, seat);
    return { op: 'play', card: level === 'easy' ? anyOf(legal, random) : cardToWin(game, legal, random) };
  },
};

const minBid = ({ teams }: Batak): number => (teams ? 7 : 5);
const leastBid = (game: Batak): number => (game.high ? game.high.n + 1 : minBid(game));

/** All others have passed, and nobody has bid. */
const mustBid = ({ high, passed }: Batak): boolean => !high && passed.filter(Boolean).length === PLAYERS - 1;

function startHand(table: BatakTable): void {
  const { game, random } = table;
  table.newHand();
  deal(game, random);
  Object.assign(game, { bids: forAll(null), passed: forAll(false), high: null });
  table.phase = 'bidding';
  // The first bid moves on by a seat with each hand: hand 1 opens at seat 0, hand 2 at seat 1,
  // hand 5 at seat 0 again.
  table.turnTo((game.handNo - 1) % PLAYERS, BID_SECONDS);
}

function goOnBidding(table: BatakTable, seat: number): void {
  const { high, passed } = table.game;
  const bidders = table.players.filter((place) => !passed[place]);
  // One person left is not enough: after three passes without a bid, the last one still gets a
  // turn to make it. A bid of 13 ends the auction at once, as nothing can go above it.
  if (high && (bidders.length === 1 || high.n === IN_HAND)) {
    table.phase = 'trump';
    table.turnTo(high.seat, TRUMP_SECONDS);
  } else table.turnTo(table.next(seat, bidders), BID_SECONDS);
}

/** Suit first, then trumps, and higher than what lies there whoever can; a trumped trick is beaten with trumps only. */
function legalCards(game: Batak, seat: number): Card[] {
  const hand = game.hands[seat]!;
  const [first] = game.trick;
  if (!first) return leads(game, hand);
  const { trump } = game;
  const best = bestPlay(game).card;
  const suited = ofSuit(hand, suitOf(first.card));
  const trumps = ofSuit(hand, trump);
  const allowed = suited.length ? suited : trumps.length ? trumps : hand;
  // On 7h Th a hand with Kh 9h 3h may play only the king. On 7h 2s with spades as trumps no heart
  // is higher, so the list is empty and all hearts of the hand stay allowed.
  const higher = allowed.filter((card) => beats(card, best, trump));
  return higher.length ? higher : allowed;
}

function endTrick(table: BatakTable): void {
  const { winner } = takeTrick(table.game);
  // The trick just taken is counted already: after the thirteenth the hand is scored, before that
  // the winner leads.
  if (table.game.done < IN_HAND) toPlay(table, winner);
  else scoreHand(table);
}

function scoreHand(table: BatakTable): void {
  const { game } = table;
  // Play begins only after an auction that ended with a bid, so high is set here.
  const { seat: bidder, n: bid } = game.high!;
  const tricks = [...game.taken];
  // Both partners carry the sum of their team: 5, 2, 4 and 2 tricks become 9, 4, 9 and 4.
  const side = tricks.map((own, seat) => (game.teams ? own + tricks[(seat + 2) % PLAYERS]! : own));
  const made = side[bidder]! >= bid;
  const isBidders = (seat: number) => seat === bidder || (game.teams && seat % 2 === bidder % 2);
  // Only the bidding side can lose points. With 9 tricks for a bid of 10 both partners get -10,
  // while a made bid scores the tricks taken and not the bid.
  const scores = side.map((taken, seat) => (isBidders(seat) && !made ? -bid : taken));
  const log = { hand: game.handNo, bidder, bid, trump: game.trump!, made, tricks, scores };
  endHand(table, log, startHand, isLastHand);
}

const isLastHand = ({ goal, target, handNo, totals }: Batak): boolean =>
  goal === 'hands' ? handNo >= target : totals.some((total) => total >= target);

/** About how many tricks a hand takes with this trump, partners' help included. */
function tricksWith(hand: readonly Card[], trump: Suit, teams: boolean): number {
  // For example, alone with spades as trumps, A K and four more spades, A and two more hearts, K
  // and three more diamonds and no club: 2 + 1 + 1 + 2 for the spades, 1 for the ace of hearts,
  // 0.5 for the king and 1 for the missing suit make 8.5.
  let tricks = teams ? 4 : 2;
  for (const suit of SUITS) {
    const cards = ofSuit(hand, suit);
    const has = (rank: string) => cards.some((card) => rankOf(card) === rank);
    if (has('A')) tricks++;
    // Trumps are dealt with first, so having none of them doesn't count as a missing suit. A king
    // without another card of its suit adds nothing.
    if (suit === trump) tricks += (has('K') ? 1 : 0) + Math.max(0, cards.length - 4);
    else if (!cards.length) tricks++;
    else if (has('K') && cards.length > 1) tricks += 0.5;
  }
  return tricks;
}
