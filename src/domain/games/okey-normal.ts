/** Okey: what people see of the table. */
import type { GameMe, GameSeat, GameStateBase } from './common.ts';
import type { Tile } from './okey-tiles.ts';

export const CLASSIC_TURN_MS = 30_000;

/** What lies before a seat in both okeys. */
export interface OkeySeatBase extends GameSeat {
  total: number;
  /** Tiles in hand; the tiles themselves once the hand is over. */
  count: number;
  hand?: Tile[];
  /** The corner: its top tile, how many lie there, and all of them in their order. */
  discard: Tile | null;
  discards: number;
  history: Tile[];
}

export interface OkeyMeBase extends GameMe {
  hand?: Tile[];
  /** Has drawn or taken in this turn. */
  drawn?: boolean;
  /** Begins the hand, with a tile more and without drawing. */
  first_turn?: boolean;
  /** Whose thrown tile I may take. */
  take_from?: number | null;
}

export interface OkeyLast<Kind extends string> {
  seat: number;
  kind: Kind;
  /** Not of a drawn one. */
  tile?: Tile;
}

export interface OkeyStateBase<
  Seat extends OkeySeatBase = OkeySeatBase,
  Me extends OkeyMeBase = OkeyMeBase,
> extends GameStateBase<Seat, Me> {
  phase: 'lobby' | 'playing' | 'hand_end' | 'game_end';
  hand_no: number;
  /** Tiles left to draw. */
  pile: number;
  indicator: Tile | null;
  okey: Pick<Tile, 'c' | 'n'>;
  last: OkeyLast<string> | null;
  /** Set by the last throw of a hand. */
  finish: { seat: number | null } | null;
}

export interface OkeySeat extends OkeySeatBase {
  /** Points of this hand. */
  delta: number;
}

export interface OkeyFinish {
  /** Null: the pile was empty. */
  seat: number | null;
  /** Threw the okey. */
  okey: boolean;
  pairs: boolean;
  groups: Tile[][];
  tile: Tile | null;
}

export interface OkeyState extends OkeyStateBase<OkeySeat, OkeyMeBase & { can_show?: boolean }> {
  /** What showing the indicator costs the others. */
  rules: { indicator: number };
  start_points: number;
  points_options: readonly number[];
  shown_by: number | null;
  last: OkeyLast<'draw' | 'take' | 'discard' | 'show' | 'finish'> | null;
  finish: OkeyFinish | null;
  /** Who leads when a hand has ended, who has won at the end. */
  winners: number[];
}
