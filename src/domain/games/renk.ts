/** Renk Eşle: its cards, and what people see of the table. */
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

/** Red, yellow, green, blue. */
export const RENK_COLOR_ORDER = ['r', 'y', 'g', 'b'] as const;
/** Numbers, skip, reverse and draw two. */
export const RENK_VALUES = ['0', '1', '2', '3', '4', '5', '6', '7', '8', '9', 'S', 'R', 'D'] as const;

export type RenkColor = (typeof RENK_COLOR_ORDER)[number];
type RenkValue = (typeof RENK_VALUES)[number];
/** "W" and "W4" have no colour until they are played. */
export type RenkCard = `${RenkColor}${RenkValue}` | 'W' | 'W4';
/** What a person sees of a card: "?" is its back. */
export type RenkCardCode = RenkCard | '?';

export const isWildCard = (code: RenkCardCode): code is 'W' | 'W4' => code === 'W' || code === 'W4';

export interface RenkSeat extends GameSeat {
  /** Cards in hand. */
  count: number;
  total: number;
  /** Has called the last card. */
  called: boolean;
  /** Once the round is over. */
  round?: RenkRound;
}

export interface RenkRound {
  /** What was left in hand, and what it is worth. */
  hand: RenkCard[];
  hand_points: number;
  /** What the winner gets for it all. */
  points: number;
}

export interface RenkEvent {
  kind: 'play' | 'draw' | 'pass' | 'caught';
  /** Who did it. */
  seat: number;
  /** Only when one was played. */
  card?: RenkCard;
  /** Who draws how many cards because of it. */
  victim: number | null;
  n: number;
}

interface RenkMe extends GameMe {
  hand?: RenkCard[];
  /** In the order of the hand. */
  playable?: boolean[];
  /** Has drawn in this turn. */
  drawn?: boolean;
  can_draw?: boolean;
  can_pass?: boolean;
  can_call?: boolean;
  called?: boolean;
}

export interface RenkState extends GameStateBase<RenkSeat, RenkMe> {
  phase: 'lobby' | 'playing' | 'round_end' | 'game_end';
  round: number;
  /** 0: a single round decides. */
  target: number;
  stacking: boolean;
  /** Cards that whoever is on turn owes. */
  stack: number;
  turn_ms: number;
  /** 1 is to the next seat. */
  direction: 1 | -1;
  reverses: number;
  /** To be matched. */
  color: RenkColor;
  last: RenkEvent | null;
  /** The upper cards, top last. */
  pile: RenkCard[];
  deck: number;
  /** Cards played in this round: the number of the top one. */
  plays: number;
  paused: boolean;
  /** The round ended without a card to draw. */
  locked: boolean;
  /** Who can be caught without the call, and the time left for it. */
  exposed: { seat: number; ms: number } | null;
  round_winner: number | null;
  winner: number | null;
}
