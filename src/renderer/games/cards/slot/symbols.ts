import type { TextKey } from '../../../catalog/index.ts';

/** What the symbols are called, in the order of their numbers. */
export const SLOT_SYMBOLS: readonly TextKey[] = [
  'Kiraz',
  'Limon',
  'Portakal',
  'Erik',
  'Üzüm',
  'Çan',
  'BAR',
  'Yedi',
  'Wild',
  'Elmas',
];

export const SEVEN = 7;

/** One for each line, in their order. */
export const SLOT_LINE_COLORS =
  '#ffd84a #ff5a5a #5ad1ff #7dff6a #ff8af0 #ffa23a #9d8bff #3affc8 #ff6f9f #c6ff4a #4a9dff #ffcf8a #e07dff #6affea #ff7a3a #b2ffb0 #ffe3f0 #8affff #ffd0a0 #c9b6ff'.split(
    ' ',
  );

const TIERS: readonly (readonly [times: number, label: TextKey])[] = [
  [50, 'SÜPER KAZANÇ'],
  [25, 'MEGA KAZANÇ'],
  [10, 'BÜYÜK KAZANÇ'],
];

/** How a win is called that is many times its bet. */
export const winTierLabel = (amount: number, bet: number): TextKey | undefined =>
  TIERS.find(([times]) => amount / Math.max(1, bet) >= times)?.[1];
