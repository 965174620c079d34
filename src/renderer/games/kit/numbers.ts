import { uiLocale } from '../../core/translate.ts';

const inLanguage = new Intl.NumberFormat(uiLocale);
const inTurkish = new Intl.NumberFormat('tr-TR');

/** An amount as the interface's language writes it. */
export const formatNumber = (n: number): string => inLanguage.format(n);

/** Points and chips are written the Turkish way in every language: 1.500. */
export const formatPoints = (n: number): string => inTurkish.format(n);
export const formatChips = formatPoints;

/** Whole thousands are written with a K. */
export const formatChipsShort = (amount: number): string =>
  amount >= 1000 && amount % 1000 === 0 ? `${formatChips(amount / 1000)}K` : formatChips(amount);
