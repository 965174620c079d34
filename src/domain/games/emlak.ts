/** Emlak Kralı: what people see of the table. Money is in whole lira, squares count from 0 to 39. */
import type { Id } from '../records.ts';
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

export const TRADE_ANSWER_MS = 30_000;

export type EmlakMap = 'tr' | 'world';
export type EmlakStep = 'roll' | 'act' | 'buy' | 'auction' | 'festival' | 'travel' | 'debt' | 'wait';

export interface EmlakSeat extends GameSeat {
  cash: number;
  /** With all that they own. */
  worth: number;
  pos: number;
  /** Failed tries so far; null when free. */
  jail: number | null;
  jail_cards: number;
  bankrupt: boolean;
}

export interface EmlakCell {
  /** The owner's seat. */
  o: number | null;
  /** Houses; 5 is a hotel. */
  l: number;
  /** Mortgaged. */
  m: boolean;
  /** The rent now; for a company what the dice are multiplied by. 0 when there is none. */
  r: number;
}

export interface EmlakMove {
  seat: number;
  kind: 'roll' | 'jail' | 'travel' | 'card';
  from: number;
  to: number;
  /** Negative backwards. */
  steps: number;
}

export interface EmlakAuction {
  sq: number;
  bid: number;
  bidder: number | null;
  /** By seat: has left the auction. */
  folded: boolean[];
}

/** What one player hands over and gets. */
export interface EmlakDeal {
  give: number[];
  get: number[];
  give_cash: number;
  get_cash: number;
}

export interface EmlakTrade extends EmlakDeal {
  id: number;
  from: number;
  to: number;
  /** Left for the answer. */
  ms: number;
  counters: number;
  max_counters: number;
}

export interface EmlakDebt {
  amount: number;
  kind: 'player' | 'each' | 'bank';
  to: number | null;
}

export interface EmlakCardDraw {
  id: number;
  seat: number;
  /** Rises with every draw. */
  n: number;
}

type EmlakLogKind =
  | 'roll'
  | 'salary'
  | 'buy'
  | 'rent'
  | 'pay'
  | 'gain'
  | 'card'
  | 'jail'
  | 'free'
  | 'build'
  | 'sell'
  | 'mortgage'
  | 'unmortgage'
  | 'auction'
  | 'trade'
  | 'bankrupt'
  | 'festival'
  | 'pot'
  | 'travel';

export interface EmlakLogEntry {
  n: number;
  k: EmlakLogKind;
  seat?: number;
  to?: number;
  sq?: number;
  amount?: number;
  /** The dice. */
  a?: number;
  b?: number;
  /** A chance card's number. */
  card?: number;
  why?: 'doubles' | 'sent';
  how?: 'doubles' | 'card' | 'fine';
  level?: number;
}

export interface EmlakStanding {
  seat: number;
  user: Id;
  worth: number;
  bankrupt: boolean;
}

export type EmlakCan = Record<
  'roll' | 'fine' | 'jail_card' | 'end' | 'buy' | 'bid' | 'fold' | 'pay_debt' | 'trade',
  boolean
>;

export interface EmlakManageEntry {
  sq: number;
  build: boolean;
  sell: boolean;
  mortgage: boolean;
  unmortgage: boolean;
}

interface EmlakMe extends GameMe {
  can?: EmlakCan;
  /** One for each own square. */
  manage?: EmlakManageEntry[];
  festival_options?: number[];
  bid_min?: number;
}

export interface EmlakOptions {
  map: EmlakMap;
  /** Minutes; 0 plays on until one is left. */
  limit: number;
  start_cash: number;
  auction_on: boolean;
  pot_on: boolean;
}

export interface EmlakState extends GameStateBase<EmlakSeat, EmlakMe>, EmlakOptions {
  phase: 'lobby' | 'playing' | 'game_end';
  /** What the turn waits for. */
  step?: EmlakStep;
  turn_ms: number;
  /** Left of the match; 0 in its last lap, null without a limit. */
  ends_ms: number | null;
  final_round: boolean;
  board: (EmlakCell | null)[];
  /** The city whose rent is doubled. */
  festival: number | null;
  pot: number;
  dice: [number, number] | null;
  /** These two rise with every throw and every move. */
  rolls: number;
  moves: number;
  move: EmlakMove | null;
  /** Has thrown a double and throws again. */
  again: boolean;
  buy: number | null;
  auction: EmlakAuction | null;
  trade: EmlakTrade | null;
  debt: EmlakDebt | null;
  card: EmlakCardDraw | null;
  /** The last ones, oldest first. */
  log: EmlakLogEntry[];
  /** At the end, the winner first. */
  standings: EmlakStanding[];
}
