/** What the end of a hand says and shows. */
import type { Card } from '../../../../domain/games/cards.ts';
import type { PokerHand, PokerResult, PokerState } from '../../../../domain/games/poker.ts';
import { translateWithContext } from '../../../core/translate.ts';
import { formatNumber } from '../../kit/index.ts';

const HAND_NAMES = {
  high_card: 'Yüksek kart',
  pair: 'Per',
  two_pair: 'Döper',
  trips: 'Üçlü',
  straight: 'Kent',
  flush: 'Renk',
  full_house: 'Ful',
  quads: 'Kare',
  straight_flush: 'Floş',
  royal_flush: 'Royal floş',
} as const;

const BIG_HANDS: ReadonlySet<PokerHand | undefined> = new Set<PokerHand>([
  'full_house',
  'quads',
  'straight_flush',
  'royal_flush',
]);

export const handName = (hand: PokerHand): string => translateWithContext('poker', HAND_NAMES[hand]);

/** Payments to winners: chips that went back to their owner are none. */
export const wonPots = ({ phase, results }: PokerState): PokerResult[] =>
  phase === 'showdown' ? results.filter(({ refund }) => !refund) : [];

export const winnersOf = (state: PokerState): ReadonlySet<number> =>
  new Set(wonPots(state).flatMap(({ winners }) => winners));

/** The five cards that have won the main pot, where hands were compared. */
export function bestFiveSet(state: PokerState): ReadonlySet<string> | undefined {
  const compared = state.uncontested ? undefined : wonPots(state).find(({ hand }) => hand);
  const best: Card[] | undefined = compared && state.seats[compared.winners[0]!]?.hand?.best;
  return best && new Set(best);
}

const BIG_WIN = 10;

/** A big win of mine, or a big hand of anybody. */
export function pokerCelebration(state: PokerState): { key: string; text: string } | undefined {
  const { me, seats, blinds } = state;
  const net = state.phase === 'showdown' && me.seat !== null ? seats[me.seat]!.net : 0;
  if (net >= BIG_WIN * blinds.big) return { key: 'win', text: `+${formatNumber(net)}` };
  const big = wonPots(state).find(({ hand }) => BIG_HANDS.has(hand));
  return big && { key: 'hand', text: `${handName(big.hand!)}!` };
}
