/** 101 Okey: what people see of the table. */
import type { OkeyLast, OkeyMeBase, OkeySeatBase, OkeyStateBase } from './okey-normal.ts';
import type { Meld } from './okey-tiles.ts';

export const OKEY101_TURN_MS = 45_000;

/** Not yet, with pairs, or with runs and sets. */
export type Opened = false | 'pairs' | true;

export interface Okey101Seat extends OkeySeatBase {
  opened: Opened;
  /** Once the hand is over. */
  result?: Okey101Result;
}

export interface Okey101Result {
  /** What was left in the hand. */
  left: number;
  /** For thrown tiles that would have fitted. */
  penalty: number;
  score: number;
}

export interface Okey101Me extends OkeyMeBase {
  opened?: Opened;
  /** The tile taken from the side that has to be used in this turn. */
  taken?: number | null;
}

export interface Okey101Finish {
  /** Null: the pile was empty. */
  seat: number | null;
  okey: boolean;
  pairs: boolean;
  /** Opened and finished in one turn. */
  kafa: boolean;
}

export interface Okey101State extends OkeyStateBase<Okey101Seat, Okey101Me> {
  melds: Meld[];
  hands_total: number;
  hands_options: readonly number[];
  /** Who sit across play together. */
  teams: boolean;
  team_totals?: [number, number];
  team_winner?: number | null;
  rules: { open_min: number; pairs_min: number; penalty: number };
  last: (OkeyLast<'draw' | 'take' | 'discard' | 'open' | 'meld' | 'add'> & { penalty?: boolean }) | null;
  finish: Okey101Finish | null;
  winner: number | null;
}
