/** Blackjack: the rules. */
import {
  type BlackjackHand,
  type BlackjackMode,
  type BlackjackOutcome,
  type BlackjackState,
  cardValue,
  countCards,
  BLACKJACK_TURN_MS,
} from '../../domain/games/blackjack.ts';
import { type Card, DECK } from '../../domain/games/cards.ts';
import type { Id } from '../../domain/records.ts';
import { invalid } from '../core/errors.ts';
import { DAILY_BONUS, START_CHIPS } from './bank.ts';
import { type Engine, move } from './engine.ts';
import type { Table } from './table.ts';

const SEATS = 5;
const DECKS = 6;
const SHOE = DECKS * DECK.length;
/**
 * The shoe is renewed before a deal once it holds this many cards or fewer: at 79 the round is
 * still dealt from it, at 78 it is not.
 */
const CUT = 78;
const CHIPS = [10, 25, 100, 500, 1000, 5000] as const;
const MIN_BET = 10;
const MAX_BET = 5000;
/**
 * In a match a tenth of the target caps the bet, so these give 250, 500 and 1000. A target that
 * does not divide by ten would let 'max' make a broken bet.
 */
const TARGETS = [2500, 5000, 10_000] as const;
/**
 * A pair may be split while its player has three hands or fewer, which makes at most three splits
 * in a round.
 */
const MOST_HANDS = 4;

/** Seconds. */
const TO_BET = 15;
const TO_INSURE = 10;
/**
 * The shared constant is in milliseconds, the table's timers count in seconds.
 */
const TO_PLAY = BLACKJACK_TURN_MS / 1000;
const PER_CARD = 0.3;
const DEALERS_CARD = 0.7;
const SHUFFLE = 2;
const RESULT_STANDS = 6;
const CHAMPION_STANDS = 10;
/** Nobody's next bet takes the others' result away before they have seen it. */
const RESULT_IS_READ = 2;

/**
 * `done` means that nothing more is decided on the hand, not that its result is known. Outcome and
 * payout come in `settleRound`, except that a surrender writes its outcome at once.
 */
interface Hand {
  cards: Card[];
  bet: number;
  doubled: boolean;
  done: boolean;
  /**
   * Set on both halves of a split: 21 with two cards is then an ordinary 21 and no blackjack.
   */
  split: boolean;
  outcome?: BlackjackOutcome;
  payout?: number;
}

/**
 * A number is added to the bet that already lies there; 'max' and 'repeat' replace it.
 */
type Bet = number | 'max' | 'repeat';

/**
 * This belongs to the seat: `freeSeat` puts a new one in its place, while the chips of a match are
 * kept by user in `purses`.
 */
interface Player {
  /** For the next deal; then the hands have it. */
  bet: number;
  isReady: boolean;
  /**
   * Stays true after the settlement until `clearTable`, so whoever asks whether chips are still at
   * stake must look at the phase too.
   */
  isInRound: boolean;
  hands: Hand[];
  active: number;
  /**
   * Zero both after a no and before any answer, which is why `hasChosen` is kept apart from it.
   */
  insurance: number;
  /** Has said yes or no to it. */
  hasChosen: boolean;
  /**
   * What was really staked at the last deal, after the cut to the balance.
   */
  lastBet: number;
  /** Let the last deal pass. */
  isPassing: boolean;
}

interface Blackjack {
  mode: BlackjackMode;
  target: number;
  /**
   * Set when a round wins the match, and until `clearTable` begins a new one no bet is taken.
   */
  champion: Id | null;
  /** The chips of the match belong to the person, also after getting up. */
  purses: Record<Id, number>;
  /** Who has had a bet in the match. */
  inMatch: Id[];
  /** In no order: each card is drawn by lot. */
  shoe: Card[];
  discards: Card[];
  shuffles: number;
  dealer: Card[];
  isOpen: boolean;
  /**
   * One entry for each seat, taken or not, so the seat number is the index.
   */
  players: Player[];
}

type BlackjackTable = Table<Blackjack>;

const newPlayer = (): Player => ({
  bet: 0,
  isReady: false,
  isInRound: false,
  hands: [],
  active: 0,
  insurance: 0,
  hasChosen: false,
  lastBet: 0,
  isPassing: false,
});
/**
 * `flat` makes a new array, so drawing cards out of the shoe does not take them out of the shared
 * `DECK`.
 */
const fullShoe = (): Card[] => Array.from({ length: DECKS }, () => DECK).flat();

/**
 * 'settled' is among them because a bet for the next round can be laid while the last result still
 * lies there.
 */
const toBet = ['waiting', 'betting', 'settled'];
const toPlay = { phases: ['playing'], onTurn: true };

/**
 * A round goes from 'waiting' to 'betting' with the first bet, then through 'dealing', 'insurance'
 * if the dealer shows an ace, 'playing', 'dealer' and 'settled', and back to 'waiting'. The moves
 * change a hand or a bet and then call `lookAtBets`, `endInsuranceWhenChosen` or `goOn`, which
 * decide whether the round moves on. Timers call the same steps when nobody acts.
 */
export const blackjack: Engine<Blackjack, BlackjackState> = {
  seats: SEATS,
  players: 1,
  firstPhase: 'waiting',
  peopleOnly: true,

  create: () => ({
    mode: 'match',
    target: 5000,
    champion: null,
    purses: {},
    inMatch: [],
    shoe: fullShoe(),
    discards: [],
    shuffles: 0,
    dealer: [],
    isOpen: false,
    players: Array.from({ length: SEATS }, newPlayer),
  }),

  /** Whoever goes in the middle of a round stands, and the seat waits for the result. */
  leaving(table, seat) {
    const player = table.game.players[seat]!;
    if (isPlayedOut(table, player)) return freeSeat(table, seat);
    // Counts as an answer to the insurance, so the others need not wait for somebody who is gone.
    player.hasChosen = true;
    // This is enough even in the middle of the deal: `dealCard` still fills the hand to two cards,
    // and `goOn` passes over it later.
    for (const hand of player.hands) hand.done = true;
    // May start the playing itself and give the turn to another seat. The line below then finds
    // that it is not this seat's turn and does not go on a second time.
    if (table.phase === 'insurance') endInsuranceWhenChosen(table);
    if (table.phase === 'playing' && table.turn === seat) goOn(table);
  },

  moves: {
    leave: move({
      make(table: BlackjackTable, seat) {
        if (!isPlayedOut(table, table.game.players[seat]!)) throw invalid('Bunu şimdi yapamazsın.');
        table.leave(seat);
      },
    }),
    config: move({
      // One setting at a time: if there is a mode, the target is not read.
      read: (fields) =>
        fields.has('mode')
          ? { mode: fields.oneOf('mode', ['match', 'free']) }
          : { target: fields.oneOf('target', TARGETS) },
      forAll: true,
      make(table: BlackjackTable, seat, { mode, target }) {
        const { game, phase } = table;
        if (seat < 0) throw invalid('Önce masaya otur.');
        // The target may still change while bets lie there, the mode may not, because it throws
        // away the purses those bets were measured against.
        if (phase !== 'waiting' && (mode || phase !== 'betting'))
          throw invalid('Oyun sürüyor; bitince değiştirebilirsin.');
        if (target) {
          game.target = target;
          // A lower target lowers the cap under bets already laid: 800 laid at a target of 10,000
          // becomes 500 at 5000.
          for (const player of game.players) player.bet = Math.min(player.bet, maxBet(game));
        } else if (mode && mode !== game.mode) {
          game.mode = mode;
          startMatch(game);
        } else return false;
      },
    }),

    bet: move({
      read: (fields) => fields.oneOf('amount', CHIPS),
      phases: toBet,
      repeats: true,
      make(table: BlackjackTable, seat, amount) {
        // `read` lets every chip through, but a match may cap lower: with a target of 2500 the cap
        // is 250, so the 500 chip is refused although it exists.
        if (amount > maxBet(table.game)) throw invalid('Bilinmeyen hamle.');
        bet(table, seat, amount);
      },
    }),
    bet_max: move({ phases: toBet, make: (table: BlackjackTable, seat) => bet(table, seat, 'max') }),
    bet_repeat: move({ phases: toBet, make: (table: BlackjackTable, seat) => bet(table, seat, 'repeat') }),
    bet_clear: move({
      phases: toBet,
      make(table: BlackjackTable, seat) {
        const { game, phase } = table;
        const player = game.players[seat]!;
        if (player.isReady) throw invalid('Bunu şimdi yapamazsın.');
        player.bet = 0;
        // While the result stands, `lookAtBets` would find no bet, set the phase to 'waiting' and
        // take the result away.
        if (phase !== 'settled') lookAtBets(table);
      },
    }),
    ready: move({
      phases: ['betting'],
      make(table: BlackjackTable, seat) {
        const player = table.game.players[seat]!;
        if (player.isReady || player.bet < MIN_BET) throw invalid('Bunu şimdi yapamazsın.');
        player.isReady = true;
        // Deals at once if this was the last seat waited for, so somebody alone does not sit out
        // the clock.
        lookAtBets(table);
      },
    }),

    insure: move({
      phases: ['insurance'],
      make(table: BlackjackTable, seat) {
        const player = table.game.players[seat]!;
        if (!canInsure(player)) throw invalid('Bunu şimdi yapamazsın.');
        const cost = insuranceCost(player);
        if (cost > balanceOf(table, seat)) throw invalid('Yeterli fişin yok.');
        // Has to be written before `hold`, which adds up bets and insurance anew from the player.
        player.insurance = cost;
        player.hasChosen = true;
        hold(table, seat);
        endInsuranceWhenChosen(table);
      },
    }),
    no_insurance: move({
      phases: ['insurance'],
      make(table: BlackjackTable, seat) {
        const player = table.game.players[seat]!;
        if (!canInsure(player)) throw invalid('Bunu şimdi yapamazsın.');
        player.hasChosen = true;
        endInsuranceWhenChosen(table);
      },
    }),

    hit: move({
      ...toPlay,
      // From 21 on the drawn card closes the hand and `goOn` moves to the next one; below that it
      // comes back to the same hand for another turn.
      make(table: BlackjackTable, seat) {
        draw(table, handInPlay(table, seat));
        goOn(table);
      },
    }),
    stand: move({ ...toPlay, make: stand }),
    double: move({
      ...toPlay,
      make(table: BlackjackTable, seat) {
        const hand = handInPlay(table, seat);
        // Only the number of cards counts, so a hand that came from a split can be doubled as
        // well.
        if (hand.cards.length !== 2) throw invalid('Bunu şimdi yapamazsın.');
        if (!canStakeAgain(table, seat)) throw invalid('Yeterli fişin yok.');
        // The check above needs the old bet and `hold` needs the new one: with a bet of 100
        // another 100 must be there, then 200 are held.
        hand.bet *= 2;
        hand.doubled = true;
        hold(table, seat);
        draw(table, hand);
        // A doubled hand gets one card and no more, however low its total is.
        hand.done = true;
        goOn(table);
      },
    }),
    split: move({
      ...toPlay,
      make(table: BlackjackTable, seat) {
        if (!isPair(table, seat)) throw invalid('Bunu şimdi yapamazsın.');
        if (!canStakeAgain(table, seat)) throw invalid('Yeterli fişin yok.');
        split(table, seat);
        goOn(table);
      },
    }),
    surrender: move({
      ...toPlay,
      make(table: BlackjackTable, seat) {
        if (!canSurrender(table, seat)) throw invalid('Bunu şimdi yapamazsın.');
        const hand = handInPlay(table, seat);
        // Written now, since the cards can no longer tell: `outcomeOf` keeps it, and the dealer
        // does not draw for this hand.
        hand.outcome = 'surrender';
        hand.done = true;
        goOn(table);
      },
    }),

    rebuy: move({
      make(table: BlackjackTable, seat) {
        const { game, house } = table;
        const { user } = table.seats[seat]!;
        if (game.mode === 'free') return house.bank.rebuy(user, MIN_BET);
        // The purse still contains the chips in play, so somebody who has staked everything is not
        // broke before the round is lost.
        if (purseOf(game, user) >= MIN_BET) throw invalid('Fişin bitmedi.');
        // Replaces the rest instead of adding to it: 5 chips left over are gone.
        game.purses[user] = START_CHIPS;
      },
    }),
    bonus: move({
      make(table: BlackjackTable, seat) {
        if (table.game.mode !== 'free') throw invalid('Bunu şimdi yapamazsın.');
        table.house.bank.takeBonus(table.seats[seat]!.user);
      },
    }),
  },

  view(table, { seat }) {
    const { game, phase, house } = table;
    const { mode, target, dealer, isOpen } = game;
    // The second card stays covered until `turnHole`. The total sent along is counted from this
    // list too, so it cannot give the card away.
    const seen = dealer.map((card, place) => (place === 1 && !isOpen ? '?' : card));
    return {
      mode,
      target,
      targets: [...TARGETS],
      champion: game.champion,
      chips: CHIPS.filter((chip) => chip <= maxBet(game)),
      min_bet: MIN_BET,
      max_bet: maxBet(game),
      start_chips: START_CHIPS,
      daily_bonus: DAILY_BONUS,
      shoe_total: SHOE,
      shoe: game.shoe.length,
      cut: CUT,
      discards: game.discards.length,
      shuffles: game.shuffles,
      dealer: { cards: seen, total: countCards(seen).total, open: isOpen },
      // In a round the stakes of all hands are shown, also while settled; a bet laid by then for
      // the next round reaches only its owner, as `next_bet`.
      seats(index) {
        const player = game.players[index]!;
        return {
          bet: player.isInRound ? stakedOn(player.hands) : player.bet,
          insurance: player.insurance,
          balance: balanceOf(table, index),
          ready: player.isReady,
          in_round: player.isInRound,
          active: player.active,
          hands: player.hands.map((hand) => describeHand(hand, phase === 'settled')),
        };
      },
      ...(seat !== null && {
        me: {
          balance: balanceOf(table, seat),
          bonus_ready: mode === 'free' && house.bank.isBonusReady(table.seats[seat]!.user),
          last_bet: game.players[seat]!.lastBet,
          ...(phase === 'settled' && { next_bet: game.players[seat]!.bet }),
          ...choicesOf(table, seat),
        },
      }),
    };
  },

  timeUp: stand,

  settle(table) {
    // Must come before the clearing, which would throw the hands away unpaid. The timers that the
    // settlement starts are stopped again by `clearTable`.
    playOut(table);
    clearTable(table);
  },
};

const maxBet = ({ mode, target }: Blackjack): number => (mode === 'match' ? target / 10 : MAX_BET);

const describeHand = (hand: Hand, isSettled: boolean): BlackjackHand => {
  // A surrendered hand has its outcome long before the others, and it is held back until the round
  // is settled.
  const { outcome, payout, ...rest } = hand;
  return { ...rest, ...countCards(hand.cards), ...(isSettled && { outcome, payout }) };
};

function choicesOf(table: BlackjackTable, seat: number) {
  const player = table.game.players[seat]!;
  const isInsuring = table.phase === 'insurance' && canInsure(player);
  const isOnTurn = table.phase === 'playing' && table.turn === seat;
  // `isOnTurn` has to come first: without it `handInPlay` could look for a hand that is not there.
  const canStake = isOnTurn && canStakeAgain(table, seat);
  // The same checks as in the moves, so what is offered is what will be accepted. Even money is
  // insurance on a blackjack: with a bet of 100 and 50 for insurance, 250 come back whether the
  // dealer has a blackjack (100 + 150) or not (250 + 0), a gain of 100 both times.
  return {
    can_insure: isInsuring,
    even_money: isInsuring && isBlackjack(player.hands[0]!),
    insurance_cost: isInsuring ? insuranceCost(player) : 0,
    can_double: canStake && handInPlay(table, seat).cards.length === 2,
    can_split: canStake && isPair(table, seat),
    can_surrender: isOnTurn && canSurrender(table, seat),
  };
}

// Chips: a match has its own, else they are everybody's own ones

const purseOf = ({ purses }: Blackjack, user: Id): number => purses[user] ?? START_CHIPS;

const stakedOn = (hands: readonly Hand[]): number => hands.reduce((sum, { bet: staked }) => sum + staked, 0);

/** What is in play; nothing once it is settled. */
const inPlay = (table: BlackjackTable, player: Player): number =>
  player.isInRound && table.phase !== 'settled' ? stakedOn(player.hands) + player.insurance : 0;

/**
 * What can still be staked. A match purse is not touched during the round, so the stakes are taken
 * off here: 1000 with a bet of 100 and 50 for insurance leaves 850.
 */
function balanceOf(table: BlackjackTable, seat: number): number {
  const { game, house } = table;
  const { user } = table.seats[seat]!;
  if (game.mode === 'free') return house.bank.free(user);
  return purseOf(game, user) - inPlay(table, game.players[seat]!);
}

/** Nobody can stake the same chips elsewhere; they stay theirs until the round is settled. */
function hold(table: BlackjackTable, seat: number): void {
  if (table.game.mode !== 'free') return;
  // The bank gets the whole sum in play and not the difference, so this has to follow each change
  // of a bet or an insurance.
  table.house.bank.stake(table, table.seats[seat]!.user, inPlay(table, table.game.players[seat]!));
}

function startMatch(game: Blackjack): void {
  // Empty purses are full ones: `purseOf` gives the starting chips to whoever has no entry.
  Object.assign(game, { purses: {}, inMatch: [], champion: null });
}

// Bets

function bet(table: BlackjackTable, seat: number, amount: Bet): void {
  const { game, phase } = table;
  const player = game.players[seat]!;
  const isSettled = phase === 'settled';
  if (game.champion) throw invalid('Bir saniye…');
  if (player.isReady) throw invalid('Bunu şimdi yapamazsın.');
  const next = nextBet(table, seat, player.bet, amount);
  const refusal = betRefusal(table, seat, next);
  if (refusal) throw invalid(refusal);
  // Asks about the others in the last round, not about those who merely sit here.
  const isAlone = game.players.every((other) => other === player || !other.isInRound);
  player.bet = next;
  // The bet is kept, and `openForBets` begins the next round with it when its time comes.
  if (isSettled && !isAlone && table.left(openForBets)) return;
  // Clearing keeps the new bet but sets the phase to 'waiting', which `lookAtBets` needs to start
  // the clock.
  if (isSettled) clearTable(table);
  lookAtBets(table);
}

const mostToBet = (table: BlackjackTable, seat: number): number =>
  Math.min(balanceOf(table, seat), maxBet(table.game));

/** What somebody's bet becomes. */
function nextBet(table: BlackjackTable, seat: number, before: number, amount: Bet): number {
  if (amount === 'max') return mostToBet(table, seat);
  // Somebody who bet 500 last time and has 300 left repeats with 300.
  if (amount === 'repeat') return Math.min(table.game.players[seat]!.lastBet, mostToBet(table, seat));
  return before + amount;
}

function betRefusal(table: BlackjackTable, seat: number, next: number): string | undefined {
  // With fewer than 10 chips the answer is about the chips whatever was asked for. A repeat
  // without any earlier bet comes to 0 and fails on the line below.
  if (next > balanceOf(table, seat) || balanceOf(table, seat) < MIN_BET) return 'Yeterli fişin yok.';
  return next > maxBet(table.game) || next < MIN_BET ? 'Bunu şimdi yapamazsın.' : undefined;
}

/** The result has been read: whoever has bet meanwhile begins the next round. */
function openForBets(table: BlackjackTable): void {
  // Without a bet the result stays until its own timer clears it or somebody bets after all.
  if (!table.game.players.some((player) => player.bet)) return;
  clearTable(table);
  lookAtBets(table);
}

/** After each change of the bets: the first one starts the clock, and the deal comes once all are ready. */
function lookAtBets(table: BlackjackTable): void {
  const { game, players } = table;
  const isBet = players.some((seat) => game.players[seat]!.bet);
  if (!isBet) {
    table.phase = 'waiting';
    return table.stop(deal);
  }
  // Only the step out of 'waiting' starts the clock, so later bets do not prolong it. The phase
  // must therefore be set after this line.
  if (table.phase === 'waiting') table.after(TO_BET, deal, { shown: true });
  table.phase = 'betting';
  const isWaitedFor = (seat: number) => {
    const { bet: own, isReady, isPassing } = game.players[seat]!;
    // Whoever has a bet is waited for until ready. Whoever has none is waited for only if they
    // could afford one and did not let the last deal pass.
    return !isReady && (own > 0 || (!isPassing && balanceOf(table, seat) >= MIN_BET));
  };
  if (!players.some(isWaitedFor)) deal(table);
}

// The round

function deal(table: BlackjackTable): void {
  const { game, players } = table;
  // The last player to be ready brings the deal forward, and the timer would otherwise deal a
  // second time.
  table.stop(deal);
  for (const seat of players) {
    const player = game.players[seat]!;
    // What they had may have gone elsewhere since.
    const staked = Math.min(player.bet, balanceOf(table, seat));
    player.bet = 0;
    player.isReady = false;
    player.isInRound = staked >= MIN_BET;
    player.isPassing = !player.isInRound;
    if (!player.isInRound) continue;
    player.lastBet = staked;
    player.hands = [{ cards: [], bet: staked, doubled: false, done: false, split: false }];
    const { user } = table.seats[seat]!;
    if (!game.inMatch.includes(user)) game.inMatch.push(user);
  }
  // Every bet may have fallen below the minimum by now, and then there is nobody to deal to.
  if (!inRound(table).length) {
    table.phase = 'waiting';
    return;
  }
  table.phase = 'dealing';
  for (const seat of inRound(table)) hold(table, seat);
  if (game.shoe.length > CUT) return table.after(PER_CARD, dealCard);
  // The last round's cards have left the table by now, so a whole new shoe doubles none that are
  // in play.
  game.shoe = fullShoe();
  game.discards = [];
  game.shuffles++;
  table.after(SHUFFLE, dealCard);
}

const inRound = ({ game, players }: BlackjackTable): number[] =>
  players.filter((seat) => game.players[seat]!.isInRound);

function drawCard({ game, random }: BlackjackTable): Card {
  return game.shoe.splice(random(game.shoe.length), 1)[0]!;
}

function draw(table: BlackjackTable, hand: Hand): void {
  hand.cards.push(drawCard(table));
  // A 21 closes the hand already in the deal, so a blackjack never gets a turn.
  if (countCards(hand.cards).total >= 21) hand.done = true;
}

/** One after the other in seat order, then the dealer, and all of it again. */
function dealCard(table: BlackjackTable): void {
  const { game } = table;
  const hands = inRound(table).map((seat) => game.players[seat]!.hands[0]!);
  // One card for each call. While the dealer has none, the first hand without a card is next; when
  // all have one, the dealer gets one, and then hands with one card are next again.
  const next = hands.find(({ cards }) => cards.length <= game.dealer.length);
  if (next) draw(table, next);
  else game.dealer.push(drawCard(table));
  if (game.dealer.length < 2) return table.after(PER_CARD, dealCard);
  if (game.dealer[0]![0] !== 'A') return table.after(PER_CARD, lookAtHole);
  table.phase = 'insurance';
  table.after(TO_INSURE, lookAtHole, { shown: true });
  // Everybody may have left during the deal. The timer has to be set before, as `lookAtHole` stops
  // it.
  endInsuranceWhenChosen(table);
}

const canInsure = ({ isInRound, hasChosen }: Player): boolean => isInRound && !hasChosen;
/**
 * Rounded down: 12 for a bet of 25. The first hand is the only one here, since splitting comes
 * later.
 */
const insuranceCost = ({ hands }: Player): number => Math.floor(hands[0]!.bet / 2);

function endInsuranceWhenChosen(table: BlackjackTable): void {
  if (!inRound(table).some((seat) => canInsure(table.game.players[seat]!))) lookAtHole(table);
}

/** With an ace or a ten on the table the dealer looks at the closed card: a blackjack ends the round. */
function lookAtHole(table: BlackjackTable): void {
  // The last answer may come before the time is up, and the timer must not open the playing again.
  table.stop(lookAtHole);
  if (isDealersBlackjack(table.game)) return turnHole(table);
  table.phase = 'playing';
  goOn(table);
}

/**
 * Two cards exactly: a 21 that the dealer drew to is no blackjack and does not pay the insurance.
 */
const isDealersBlackjack = ({ dealer }: Blackjack): boolean =>
  dealer.length === 2 && countCards(dealer).total === 21;
const isBlackjack = ({ cards, split: isSplit }: Hand): boolean =>
  !isSplit && cards.length === 2 && countCards(cards).total === 21;
const isBust = ({ cards }: Hand): boolean => countCards(cards).total > 21;

// Decisions

const handInPlay = ({ game }: BlackjackTable, seat: number): Hand => {
  const { hands, active } = game.players[seat]!;
  return hands[active]!;
};

/**
 * For a double or a split the bet has to be there once more, beside all that is already staked.
 */
const canStakeAgain = (table: BlackjackTable, seat: number): boolean =>
  balanceOf(table, seat) >= handInPlay(table, seat).bet;

function isPair(table: BlackjackTable, seat: number): boolean {
  const { cards } = handInPlay(table, seat);
  const [first, second] = cards;
  const hasRoom = table.game.players[seat]!.hands.length < MOST_HANDS;
  // The values are compared, not the faces.
  return hasRoom && cards.length === 2 && cardValue(first!) === cardValue(second!);
}

function canSurrender(table: BlackjackTable, seat: number): boolean {
  // Gone after a split and after the first card drawn.
  const { hands } = table.game.players[seat]!;
  return hands.length === 1 && hands[0]!.cards.length === 2;
}

function stand(table: BlackjackTable, seat: number): void {
  handInPlay(table, seat).done = true;
  goOn(table);
}

function split(table: BlackjackTable, seat: number): void {
  const player = table.game.players[seat]!;
  const hand = handInPlay(table, seat);
  // Has to be asked before the cards are parted and new ones come.
  const isAces = hand.cards[0]![0] === 'A';
  // The copy takes over the bet, and `pop` leaves one card in each hand: two eights for 100 become
  // two hands of 100 each.
  const second: Hand = { ...hand, cards: [hand.cards.pop()!], split: true };
  hand.split = true;
  // Right behind the first half, so it is the next one played.
  player.hands.splice(player.active + 1, 0, second);
  hold(table, seat);
  for (const each of [hand, second]) {
    draw(table, each);
    // Split aces get one card each and are closed with it, whatever the total.
    each.done ||= isAces;
  }
}

/** To the next hand that somebody can play, or to the dealer. */
function goOn(table: BlackjackTable): void {
  // Starts from the first seat each time. Closed hands are skipped, so it finds the same hand
  // again until that one is done.
  for (const seat of inRound(table)) {
    const player = table.game.players[seat]!;
    const next = player.hands.findIndex(({ done }) => !done);
    if (next < 0) continue;
    player.active = next;
    return table.turnTo(seat, TO_PLAY);
  }
  turnHole(table);
}

// The dealer, and what comes back

function turnHole(table: BlackjackTable): void {
  table.turnTo(null);
  table.phase = 'dealer';
  table.game.isOpen = true;
  table.after(DEALERS_CARD, playDealer);
}

/**
 * Runs once for each card, with a pause between them, and settles when no more is needed. After a
 * dealer's blackjack it settles at once.
 */
function playDealer(table: BlackjackTable): void {
  if (!mustDealerDraw(table)) return settleRound(table);
  table.game.dealer.push(drawCard(table));
  table.after(DEALERS_CARD, playDealer);
}

function mustDealerDraw(table: BlackjackTable): boolean {
  const { game } = table;
  const hands = inRound(table).flatMap((seat) => game.players[seat]!.hands);
  // A dealer with 12 does not draw if every hand is bust, surrendered or a blackjack: no further
  // card could change what they get.
  const isOpen = (hand: Hand) => !hand.outcome && !isBust(hand) && !isBlackjack(hand);
  return countCards(game.dealer).total < 17 && hands.some(isOpen);
}

function outcomeOf(hand: Hand, dealer: readonly Card[]): BlackjackOutcome {
  if (hand.outcome) return hand.outcome;
  // Before any look at the dealer: a bust hand is lost even if the dealer goes over 21 too.
  if (isBust(hand)) return 'bust';
  const hasDealerBlackjack = dealer.length === 2 && countCards(dealer).total === 21;
  if (isBlackjack(hand)) return hasDealerBlackjack ? 'push' : 'blackjack';
  // Beats a 21 of three cards or of a split hand as well, which would otherwise be a push.
  if (hasDealerBlackjack) return 'lose';
  const [own, theirs] = [countCards(hand.cards).total, countCards(dealer).total];
  if (theirs > 21 || own > theirs) return 'win';
  return own === theirs ? 'push' : 'lose';
}

/** What comes back for each chip of the bet. */
const PAYS: Record<BlackjackOutcome, number> = {
  blackjack: 2.5,
  win: 2,
  push: 1,
  surrender: 0.5,
  lose: 0,
  bust: 0,
};

function settleRound(table: BlackjackTable): void {
  const { game, house } = table;
  const played = inRound(table);
  const winners = played.filter((seat) => {
    const player = game.players[seat]!;
    const { user } = table.seats[seat]!;
    // Has to be read before the phase is 'settled', from when on nothing counts as in play.
    const staked = inPlay(table, player);
    // The insurance comes back with twice its price: 150 for 50.
    let back = isDealersBlackjack(game) ? 3 * player.insurance : 0;
    for (const hand of player.hands) {
      hand.outcome = outcomeOf(hand, game.dealer);
      // Broken chips are dropped: a blackjack on 25 pays 62, not 62.5.
      hand.payout = Math.floor(hand.bet * PAYS[hand.outcome]);
      hand.done = true;
      back += hand.payout;
    }
    if (game.mode === 'free') {
      house.bank.stake(table, user, 0);
      // The stake was only held and never taken off, so the account changes by the difference
      // alone.
      house.bank.change(user, back - staked);
    } else game.purses[user] = purseOf(game, user) + back - staked;
    // Over all hands and the insurance together: whoever loses 100 and gets 150 for an insurance
    // of 50 is even and has not won.
    return back > staked;
  });
  const usersOf = (seats: number[]) => seats.map((seat) => table.seats[seat]!.user);
  house.count('blackjack_el', usersOf(played), usersOf(winners));
  // Before the search for a champion, so that `balanceOf` takes no stakes off purses that are
  // already settled.
  table.phase = 'settled';
  const champion = game.mode === 'match' ? findChampion(table) : undefined;
  // Compared with undefined because the champion may sit on seat 0.
  if (champion !== undefined) {
    game.champion = table.seats[champion]!.user;
    house.count('blackjack', game.inMatch, [game.champion]);
  } else table.after(RESULT_IS_READ, openForBets);
  table.after(game.champion ? CHAMPION_STANDS : RESULT_STANDS, clearTable, { shown: true });
}

/** Who has reached the target; of several the richest. */
function findChampion(table: BlackjackTable): number | undefined {
  const there = table.players.filter((seat) => balanceOf(table, seat) >= table.game.target);
  // With equal purses the one who comes first in `players` wins, since the sort keeps their order.
  return there.toSorted((a, b) => balanceOf(table, b) - balanceOf(table, a))[0];
}

/** The cards go to the tray, and the next round can begin. */
function clearTable(table: BlackjackTable): void {
  const { game } = table;
  // A bet can bring the clearing forward, and neither timer may then fall into the next round.
  table.stop(clearTable);
  table.stop(openForBets);
  game.discards.push(
    ...game.dealer,
    ...game.players.flatMap(({ hands }) => hands.flatMap(({ cards }) => cards)),
  );
  game.dealer = [];
  game.isOpen = false;
  for (const player of game.players) {
    const { bet: next, lastBet, isPassing } = player;
    // Only what concerns the next deal is kept.
    Object.assign(player, newPlayer(), { bet: next, lastBet, isPassing });
  }
  if (game.champion) startMatch(game);
  table.phase = 'waiting';
  // Seats of those who left in the middle of the round. Their cards are in the tray already and
  // their hands empty, so none goes there twice.
  for (const [seat, person] of table.seats.entries()) if (person?.hasLeft) freeSeat(table, seat);
}

const isPlayedOut = ({ phase }: BlackjackTable, { isInRound }: Player): boolean =>
  !isInRound || phase === 'settled';

function freeSeat(table: BlackjackTable, seat: number): void {
  const { game } = table;
  const { hands } = game.players[seat]!;
  game.discards.push(...hands.flatMap(({ cards }) => cards));
  // The new player has no hands, so a later `clearTable` does not put these cards into the tray
  // again.
  game.players[seat] = newPlayer();
  table.free(seat);
  // The one who goes may have had the only bet, or been the last one waited for.
  if (table.phase === 'betting') lookAtBets(table);
}

/** The rest of a round at once, as if everybody stood. */
function playOut(table: BlackjackTable): void {
  if (!['dealing', 'insurance', 'playing', 'dealer'].includes(table.phase)) return;
  const { game } = table;
  const hands = inRound(table).flatMap((seat) => game.players[seat]!.hands);
  // The deal may have been broken off halfway; every hand needs its two cards before it can be
  // compared.
  for (const hand of hands) while (hand.cards.length < 2) draw(table, hand);
  while (game.dealer.length < 2) game.dealer.push(drawCard(table));
  while (!isDealersBlackjack(game) && mustDealerDraw(table)) game.dealer.push(drawCard(table));
  settleRound(table);
}
