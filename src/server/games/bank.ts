/**
 * The chips of everybody, the same in all servers. What is stored is always what somebody owns if the server stops
 * now: stakes leave it only when their hand is settled.
 */
import { turkishDay } from '../core/times.ts';
import { invalid } from '../core/errors.ts';
import type { Id } from '../../domain/records.ts';

export const START_CHIPS = 1000;
export const DAILY_BONUS = 500;

export interface Purse {
  chips: number;
  /** The last day on which the bonus was taken. */
  bonus_day: string;
}

/** Where purses are kept. */
interface Purses {
  read(userId: Id): Purse;
  write(userId: Id, purse: Purse): void;
}

interface Stake {
  amount: number;
  /** Won already, but nobody has seen it yet. */
  unseen: number;
}

export class Bank {
  readonly #purses: Purses;
  /** What is in play, by person and table: somebody may have left one in the middle of a hand. */
  readonly #stakes = new Map<Id, Map<object, Stake>>();

  constructor(purses: Purses) {
    this.#purses = purses;
  }

  /** All that somebody owns, what is in play included. */
  owned(userId: Id): number {
    return this.#purses.read(userId).chips;
  }

  /** What can still be staked. */
  free(userId: Id): number {
    return Math.max(0, this.owned(userId) - this.#sum(userId, 'amount'));
  }

  /** What others would learn too early from all that somebody owns. */
  unseen(userId: Id): number {
    return this.#sum(userId, 'unseen');
  }

  #sum(userId: Id, part: keyof Stake): number {
    return [...(this.#stakes.get(userId)?.values() ?? [])].reduce((sum, stake) => sum + stake[part], 0);
  }

  /** So much of somebody's chips is in play at this table now; 0 gives them back. */
  stake(table: object, userId: Id, amount: number, unseen = 0): void {
    const own = this.#stakes.get(userId) ?? new Map<object, Stake>();
    if (amount) own.set(table, { amount, unseen });
    else own.delete(table);
    if (own.size) this.#stakes.set(userId, own);
    else this.#stakes.delete(userId);
  }

  /** Won or lost: the stored balance changes by so much. */
  change(userId: Id, by: number): void {
    const purse = this.#purses.read(userId);
    this.#purses.write(userId, { ...purse, chips: Math.max(0, purse.chips + by) });
  }

  /** A table ends: what is still in play there goes back. */
  release(table: object): void {
    for (const userId of this.#stakes.keys()) this.stake(table, userId, 0);
  }

  canRebuy(userId: Id, leastBet: number): boolean {
    return this.owned(userId) < leastBet;
  }

  /** New chips for who can't pay the least bet any more. */
  rebuy(userId: Id, leastBet: number): void {
    if (!this.canRebuy(userId, leastBet)) throw invalid('Fişin bitmedi.');
    this.#purses.write(userId, { ...this.#purses.read(userId), chips: START_CHIPS });
  }

  isBonusReady(userId: Id): boolean {
    return this.#purses.read(userId).bonus_day < turkishDay();
  }

  takeBonus(userId: Id): void {
    if (!this.isBonusReady(userId)) throw invalid('Bunu şimdi yapamazsın.');
    this.change(userId, DAILY_BONUS);
    this.#purses.write(userId, { ...this.#purses.read(userId), bonus_day: turkishDay() });
  }
}
