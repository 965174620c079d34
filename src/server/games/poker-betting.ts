/** Poker chips and cards, and who may bet what. */
import type { Card } from '../../domain/games/cards.ts';
import type { PokerHand, PokerMode, PokerMove, PokerResult, PokerStreet } from '../../domain/games/poker.ts';
import type { Stake } from './poker-pots.ts';

export const SEATS = 8;

/** What lies before one seat. */
export interface Player {
  stack: number;
  /** In this round, and in the whole hand. */
  bet: number;
  staked: number;
  /** None for who isn't in the hand. */
  cards: Card[];
  folded: boolean;
  shown: boolean;
  /** In this round. */
  hasActed: boolean;
  last: PokerMove | null;
  net: number;
  hand: { name: PokerHand; best: Card[] } | null;
  rebuys: number;
}

export interface Poker {
  mode: PokerMode;
  blinds: { small: number; big: number };
  rebuy: boolean;

  players: Player[];
  /** What computers had bet whose seat somebody has taken. */
  abandoned: number[];
  deck: Card[];
  board: Card[];
  street: PokerStreet;
  handNumber: number;
  button: number | null;
  bigBlind: number;
  currentBet: number;
  /** The last full raise of the round. */
  raise: number;
  results: PokerResult[];
  isUncontested: boolean;
  winner: number | null;
}

export const newPlayer = (stack = 0): Player => ({
  stack,
  bet: 0,
  staked: 0,
  cards: [],
  folded: false,
  shown: false,
  hasActed: false,
  last: null,
  net: 0,
  hand: null,
  rebuys: 0,
});
export const newPlayers = (stack?: number) => Array.from({ length: SEATS }, () => newPlayer(stack));

export const isIn = ({ cards, folded }: Player): boolean => cards.length > 0 && !folded;

/** Who can still win the hand. */
export const livingSeats = ({ players }: Poker): number[] =>
  players.flatMap((player, place) => (isIn(player) ? place : []));

const rivalsOf = ({ players }: Poker, seat: number): Player[] =>
  players.filter((player, place) => place !== seat && isIn(player));

/** Against players who are all in, only what they have bet counts. */
export function toCall(game: Poker, seat: number): number {
  const player = game.players[seat]!;
  if (!isIn(player)) return 0;
  const rivals = rivalsOf(game, seat);
  const highest = rivals.some(({ stack }) => stack)
    ? game.currentBet
    : Math.max(0, ...rivals.map(({ bet }) => bet));
  return Math.min(player.stack, Math.max(0, highest - player.bet));
}

/** Whoever has acted may raise again only when others have gone up by a full raise since, in one step or in several. */
export function canRaise(game: Poker, seat: number): boolean {
  const player = game.players[seat]!;
  const isOpen = !player.hasActed || game.currentBet - player.bet >= game.raise;
  const hasRival = rivalsOf(game, seat).some(({ stack }) => stack);
  return isIn(player) && isOpen && hasRival && player.stack > toCall(game, seat);
}

export const mostRaise = ({ players }: Poker, seat: number): number =>
  players[seat]!.bet + players[seat]!.stack;

export const leastRaise = (game: Poker, seat: number): number =>
  Math.min(mostRaise(game, seat), game.currentBet + game.raise);

export function mustAct(game: Poker, seat: number): boolean {
  const player = game.players[seat]!;
  if (!isIn(player) || !player.stack) return false;
  return toCall(game, seat) > 0 || (!player.hasActed && rivalsOf(game, seat).some(({ stack }) => stack));
}

export function stakesOf({ players, abandoned }: Poker): Stake[] {
  const left = abandoned.map((amount) => ({ seat: -1, amount, isIn: false }));
  return [...players.map((player, seat) => ({ seat, amount: player.staked, isIn: isIn(player) })), ...left];
}

export function put(player: Player, chips: number): void {
  const paid = Math.min(chips, player.stack);
  player.stack -= paid;
  player.bet += paid;
  player.staked += paid;
}
