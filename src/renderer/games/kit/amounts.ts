const chips = new Intl.NumberFormat('tr-TR');

/** Chips are written the Turkish way in every language: 1.500. */
export const formatChips = (amount: number): string => chips.format(amount);

/** Whole thousands are written with a K. */
export const formatChipsShort = (amount: number): string =>
  amount >= 1000 && amount % 1000 === 0 ? `${formatChips(amount / 1000)}K` : formatChips(amount);
