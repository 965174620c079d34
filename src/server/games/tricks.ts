/** What batak and king have in common: thirteen cards each, and tricks that somebody takes. */
import { type Card, DECK, rankOf, type Suit, suitOf } from '../../domain/games/cards.ts';
import { type TakenTrick, type TrickPlay, TRICK_CARD_MS } from '../../domain/games/tricks.ts';
import { invalid } from '../core/errors.ts';
import { anyOf, bestOf, move, type Random, shuffled } from './engine.ts';
import type { Step, Table } from './table.ts';

export const PLAYERS = 4;
export const IN_HAND = 13;
const CARD_SECONDS = TRICK_CARD_MS / 1000;

/** A finished hand; `scores` are by seat. */
interface HandLog {
  hand: number;
  scores: number[];
}

/** The memory of a table; lists have an entry for each seat. */
export interface Tricks<Log extends HandLog = HandLog> {
  handNo: number;
  hands: Card[][];
  /** Tricks taken in this hand. */
  taken: number[];
  totals: number[];
  trick: TrickPlay[];
  /** Who takes the full trick that still lies there. */
  wonBy: number | null;
  lastTrick: TakenTrick | null;
  done: number;
  trump: Suit | null;
  /** Not to be led before somebody has played it. */
  shut: Suit | null;
  broken: boolean;
  /** Oldest first. */
  history: Log[];
  winners: number[];
}

export const forAll = <Value>(value: Value): Value[] => Array.from({ length: PLAYERS }, () => value);

const newHand = () => ({
  taken: forAll(0),
  trick: [],
  wonBy: null,
  lastTrick: null,
  done: 0,
  trump: null,
  shut: null,
  broken: false,
});

export const newTricks = () => ({
  handNo: 0,
  hands: forAll<Card[]>([]),
  totals: forAll(0),
  history: [],
  winners: [],
  ...newHand(),
});

/** The next hand. Where others' cards are guessed, one seat has its own. */
export function deal(game: Tricks, random: Random, own?: { seat: number; hand: Card[] }): void {
  const deck = shuffled(own ? DECK.filter((card) => !own.hand.includes(card)) : DECK, random);
  const hands = game.hands.map((_, seat) =>
    seat === own?.seat ? own.hand : deck.splice(0, IN_HAND).toSorted(asHeld),
  );
  Object.assign(game, { handNo: game.handNo + 1, hands, ...newHand() });
}

const RANKS = '23456789TJQKA';
export const heightOf = (card: Card): number => RANKS.indexOf(rankOf(card));

const HELD = 'shcd';
const asHeld = (a: Card, b: Card): number =>
  HELD.indexOf(suitOf(a)) - HELD.indexOf(suitOf(b)) || heightOf(b) - heightOf(a);

export const ofSuit = (cards: readonly Card[], suit: Suit | null): Card[] =>
  cards.filter((card) => suitOf(card) === suit);

/** Whether a card takes what this one would have taken. */
export const beats = (card: Card, best: Card, trump: Suit | null): boolean =>
  suitOf(card) === suitOf(best) ? heightOf(card) > heightOf(best) : suitOf(card) === trump;

/** Whose card takes the trick as it lies. */
export const bestPlay = ({ trick, trump }: Tricks): TrickPlay =>
  trick.reduce((best, play) => (beats(play.card, best.card, trump) ? play : best));

/** What may be led. */
export function leads({ broken, shut }: Tricks, hand: Card[]): Card[] {
  const others = hand.filter((card) => suitOf(card) !== shut);
  return broken || !others.length ? hand : others;
}

export function putCard(game: Tricks, seat: number, card: Card): void {
  game.hands[seat] = game.hands[seat]!.filter((own) => own !== card);
  game.trick = [...game.trick, { seat, card }];
  game.broken ||= suitOf(card) === game.shut;
}

export function takeTrick(game: Tricks): TakenTrick {
  const taken = { cards: game.trick, winner: bestPlay(game).seat };
  game.taken[taken.winner]!++;
  game.done++;
  return Object.assign(game, { trick: [], wonBy: null, lastTrick: taken }).lastTrick;
}

/** The move that both games have. A full trick can be seen for a moment before `endTrick` takes it away. */
export const playMove = <Game extends Tricks>(
  legalCards: (game: Game, seat: number) => Card[],
  endTrick: Step<Game>,
) =>
  move({
    read: (fields) => fields.oneOf('card', DECK),
    phases: ['playing'],
    onTurn: true,
    make(table: Table<Game>, seat, card) {
      const { game } = table;
      if (!game.hands[seat]!.includes(card)) throw invalid('Bu kart elinde yok.');
      if (!legalCards(game, seat).includes(card)) throw invalid('Bunu şimdi yapamazsın.');
      putCard(game, seat, card);
      if (game.trick.length < PLAYERS) return toPlay(table, table.next(seat));
      game.wonBy = bestPlay(game).seat;
      table.turnTo(null);
      table.pause(1, endTrick);
    },
  });

export const toPlay = <Game extends Tricks>(table: Table<Game>, seat: number): void =>
  table.turnTo(seat, CARD_SECONDS);

/** Writes a hand down; then comes the next one, or the end of the game. */
export function endHand<Game extends Tricks>(
  table: Table<Game>,
  log: Game['history'][number],
  startHand: Step<Game>,
  isLastHand: (game: Game) => boolean,
): void {
  const { game } = table;
  // Some hands are over before all cards are played.
  game.hands = forAll([]);
  game.history = [...game.history, log];
  game.totals = game.totals.map((total, seat) => total + log.scores[seat]!);
  table.countHand(highest(log.scores));
  const isLast = isLastHand(game);
  table.endHand('hand_end', isLast ? endGame : startHand, { isLast });
}

function endGame<Game extends Tricks>(table: Table<Game>): void {
  table.game.winners = highest(table.game.totals);
  table.finish(table.game.winners);
}

/** Seats with the highest number. */
const highest = (numbers: readonly number[]): number[] =>
  [...numbers.keys()].filter((seat) => numbers[seat] === Math.max(...numbers));

export const trickView = <Log extends HandLog>(
  { trick, wonBy, lastTrick, done, handNo, trump, broken, history, winners }: Tricks<Log>,
  isLobby: boolean,
) => ({
  trick,
  won_by: wonBy,
  last_trick: lastTrick,
  tricks_done: done,
  hand_no: isLobby ? 0 : handNo,
  trump,
  broken,
  history,
  winners,
});

export const trickSeat = ({ hands, taken, totals }: Tricks, seat: number) => ({
  count: hands[seat]!.length,
  tricks: taken[seat]!,
  total: totals[seat]!,
});

/** For who wants tricks: leads aces, then low cards; wins cheaply when last, otherwise with the best; throws the lowest. */
export function cardToWin(game: Tricks, legal: readonly Card[], random: Random): Card {
  const { trick, trump } = game;
  const worth = (card: Card) => heightOf(card) + (suitOf(card) === trump ? IN_HAND : 0);
  const lowest = (cards: readonly Card[]) => bestOf(cards, (card) => -worth(card), random);
  if (!trick.length) {
    const aces = legal.filter((card) => rankOf(card) === 'A');
    return aces.length ? anyOf(aces, random) : lowest(legal);
  }
  const best = bestPlay(game).card;
  const winning = legal.filter((card) => beats(card, best, trump));
  if (!winning.length) return lowest(legal);
  return trick.length === PLAYERS - 1 ? lowest(winning) : bestOf(winning, worth, random);
}
