/** King: the rules. */
import { type Card, DECK, rankOf, type Suit, suitOf, SUITS } from '../../domain/games/cards.ts';
import {
  KING_CONTRACTS,
  KING_PENALTIES,
  type KingContract,
  type KingHandLog,
  type KingState,
  KING_CHOICE_MS,
} from '../../domain/games/king.ts';
import { invalid } from '../core/errors.ts';
import { anyOf, bestOf, type Engine, move, type Random, type Search } from './engine.ts';
import type { Table } from './table.ts';
import {
  beats,
  bestPlay,
  cardToWin,
  deal,
  endHand,
  forAll,
  heightOf,
  IN_HAND,
  leads,
  newTricks,
  ofSuit,
  playMove,
  PLAYERS,
  putCard,
  takeTrick,
  toPlay,
  type Tricks,
  trickSeat,
  trickView,
} from './tricks.ts';

const CHOICE_SECONDS = KING_CHOICE_MS / 1000;
const HANDS = 20;
const KOZ_EACH = 2;
const PENALTIES_EACH = 3;
const MOST_OF_A_PENALTY = 2;

interface Rules {
  /** Points for one taken trick, told its cards and its number from 1. */
  points(cards: readonly Card[], trick: number): number;
  /** Points in the whole hand: with the last of them it is over. */
  whole: number;
  /** What may not be led before it is broken. */
  shut?: Suit;
}

/** Points for each taken card of a sort. */
const perCard = (points: number, counts: (card: Card) => boolean) => ({
  points: (cards: readonly Card[]) => points * cards.filter(counts).length,
  whole: points * DECK.filter(counts).length,
});

const GAMES: Record<KingContract, Rules> = {
  koz: { points: () => 50, whole: 50 * IN_HAND },
  el_almaz: { points: () => -50, whole: -50 * IN_HAND },
  kupa: { ...perCard(-30, (card) => suitOf(card) === 'h'), shut: 'h' },
  erkek: perCard(-60, (card) => 'KJ'.includes(rankOf(card))),
  kiz: perCard(-100, (card) => rankOf(card) === 'Q'),
  rifki: { ...perCard(-320, (card) => card === 'Kh'), shut: 'h' },
  son_iki: { points: (_, trick) => (trick > IN_HAND - 2 ? -180 : 0), whole: -360 },
};

interface King extends Tricks<KingHandLog> {
  chooser: number;
  game: KingContract | null;
  used: Partial<Record<KingContract, number>>;
  /** By seat: games that they may still choose, and points of this hand. */
  kozLeft: number[];
  penaltiesLeft: number[];
  scores: number[];
}

type KingTable = Table<King>;

const newGame = () => ({
  ...newTricks(),
  chooser: 0,
  game: null,
  used: {},
  kozLeft: forAll(KOZ_EACH),
  penaltiesLeft: forAll(PENALTIES_EACH),
  scores: forAll(0),
});

export const king: Engine<King, KingState> = {
  seats: PLAYERS,
  players: PLAYERS,
  leaving: 'computer',

  create: newGame,

  start(table) {
    Object.assign(table.game, newGame());
    startHand(table);
  },

  moves: {
    choose: move({
      read: (fields) => {
        const game = fields.oneOf('game', KING_CONTRACTS);
        return { game, trump: game === 'koz' ? fields.oneOf('trump', SUITS) : null };
      },
      phases: ['choosing'],
      onTurn: true,
      make(table: KingTable, seat, { game, trump }) {
        if (!choicesOf(table.game, seat).includes(game)) throw invalid('Bunu şimdi yapamazsın.');
        choose(table.game, game, trump);
        table.game.used = { ...table.game.used, [game]: (table.game.used[game] ?? 0) + 1 };
        (game === 'koz' ? table.game.kozLeft : table.game.penaltiesLeft)[seat]!--;
        table.phase = 'playing';
        toPlay(table, seat);
      },
    }),
    play: playMove(legalCards, endTrick),
  },

  view({ game: king, phase, turn, isLobby }, { seat }) {
    const { chooser, game, used, hands, kozLeft, penaltiesLeft, scores } = king;
    const isMyTurn = seat !== null && turn === seat;
    return {
      ...trickView(king, isLobby),
      hands_total: HANDS,
      chooser,
      game,
      limits: { per_game: MOST_OF_A_PENALTY },
      used,
      seats: (index) => ({
        ...trickSeat(king, index),
        koz_left: kozLeft[index]!,
        ceza_left: penaltiesLeft[index]!,
        score: scores[index]!,
      }),
      ...(seat !== null && {
        me: {
          hand: hands[seat],
          legal: isMyTurn && phase === 'playing' ? legalCards(king, seat) : [],
          choices: isMyTurn && phase === 'choosing' ? choicesOf(king, seat) : [],
        },
      }),
    };
  },

  play({ game, phase, random }, seat, level) {
    if (phase === 'choosing') return findGame(game, seat, random);
    const legal = legalCards(game, seat);
    const isCareless = level === 'easy' && random(2) === 0;
    return { op: 'play', card: isCareless ? anyOf(legal, random) : cardFor(game, legal, random) };
  },
};

function choicesOf({ kozLeft, penaltiesLeft, used }: King, seat: number): KingContract[] {
  const penalties = penaltiesLeft[seat]! > 0 ? KING_PENALTIES : [];
  return [
    ...(kozLeft[seat]! > 0 ? (['koz'] as const) : []),
    ...penalties.filter((game) => (used[game] ?? 0) < MOST_OF_A_PENALTY),
  ];
}

function choose(king: King, game: KingContract, trump: Suit | null): void {
  Object.assign(king, { game, trump, shut: trump ?? GAMES[game].shut ?? null });
}

function startHand(table: KingTable): void {
  const { game, random } = table;
  table.newHand();
  deal(game, random);
  Object.assign(game, { chooser: (game.handNo - 1) % PLAYERS, game: null, scores: forAll(0) });
  table.phase = 'choosing';
  table.turnTo(game.chooser, CHOICE_SECONDS);
}

/** Suit first. Without it trumps have to be played, and the king of hearts where it is the one to avoid. */
function legalCards(king: King, seat: number): Card[] {
  const hand = king.hands[seat]!;
  const [first] = king.trick;
  if (!first) return leads(king, hand);
  const suited = ofSuit(hand, suitOf(first.card));
  if (suited.length) return suited;
  const forced = king.game === 'rifki' ? hand.filter((card) => card === 'Kh') : ofSuit(hand, king.trump);
  return forced.length ? forced : hand;
}

/** Counts the trick. Returns who leads next; nobody once the hand is over. */
function score(king: King): number | null {
  const { points, whole } = GAMES[king.game!];
  const { cards, winner } = takeTrick(king);
  const gained = points(
    cards.map(({ card }) => card),
    king.done,
  );
  king.scores = king.scores.map((own, seat) => (seat === winner ? own + gained : own));
  return king.scores.reduce((sum, own) => sum + own) === whole ? null : winner;
}

function endTrick(table: KingTable): void {
  const leader = score(table.game);
  if (leader !== null) return toPlay(table, leader);
  const { handNo: hand, game, trump, chooser, scores } = table.game;
  endHand(table, { hand, game: game!, trump, chooser, scores }, startHand, ({ handNo }) => handNo === HANDS);
}

/** The card of who knows the game; a trick is worth having with trumps only. */
function cardFor(king: King, legal: readonly Card[], random: Random): Card {
  if (king.game === 'koz') return cardToWin(king, legal, random);
  if (!king.trick.length) return bestOf(legal, (card) => -heightOf(card), random);
  const best = bestPlay(king).card;
  const losing = legal.filter((card) => !beats(card, best, null));
  const { points } = GAMES[king.game!];
  // What counts goes first, then what could take a trick later.
  if (losing.length) return bestOf(losing, (card) => heightOf(card) - points([card], 0), random);
  // The last one takes it anyway, with what would take others later; before that somebody may still go higher.
  const sign = king.trick.length === PLAYERS - 1 ? 1 : -1;
  return bestOf(legal, (card) => sign * heightOf(card) + points([card], 0), random);
}

const TRIALS = 20;

/** Plays each game some times with the cards that it can't see dealt by chance, and takes what goes best. */
function* findGame(king: King, seat: number, random: Random): Search {
  const hand = king.hands[seat]!;
  const trump = bestOf(SUITS, (suit) => ofSuit(hand, suit).length, random);
  const gains = new Map<KingContract, number>();
  for (const game of choicesOf(king, seat)) {
    let sum = 0;
    for (let trial = 0; trial < TRIALS; trial++) {
      sum += tryGame({ hand, seat, game, trump: game === 'koz' ? trump : null }, random);
      yield;
    }
    gains.set(game, sum / TRIALS - GAMES[game].whole / PLAYERS);
  }
  const game = bestOf([...gains.keys()], (choice) => gains.get(choice)!, random);
  return { op: 'choose', game, ...(game === 'koz' && { trump }) };
}

interface Trial {
  hand: Card[];
  seat: number;
  game: KingContract;
  trump: Suit | null;
}

/** What the seat scores when it leads to this game. */
function tryGame({ hand, seat, game, trump }: Trial, random: Random): number {
  const king: King = newGame();
  deal(king, random, { seat, hand });
  choose(king, game, trump);
  for (let leader: number | null = seat; leader !== null; leader = score(king)) {
    for (let place = 0; place < PLAYERS; place++) {
      const player = (leader + place) % PLAYERS;
      putCard(king, player, cardFor(king, legalCards(king, player), random));
    }
  }
  return king.scores[seat]!;
}
