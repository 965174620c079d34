import { uiLocale } from '../../core/translate.ts';

const inLanguage = new Intl.NumberFormat(uiLocale);
const inTurkish = new Intl.NumberFormat('tr-TR');

/** An amount as the interface's language writes it. */
export const formatNumber = (n: number): string => inLanguage.format(n);

/** Chips with a dot between the thousands, in every language. */
export const formatPoints = (n: number): string => inTurkish.format(n);
