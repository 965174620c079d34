/** How cards are called, sorted and coloured. */
import {
  isWildCard,
  RENK_COLOR_ORDER,
  RENK_VALUES,
  type RenkCardCode,
  type RenkColor,
} from '../../../../domain/games/renk.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';

/** A bright and a deep shade, and the outline of signs. */
export const RENK_COLORS: Record<RenkColor, { hi: string; lo: string; ink: string }> = {
  r: { hi: '#ff5b67', lo: '#c4163b', ink: '#4a0614' },
  y: { hi: '#ffd84a', lo: '#ec9a06', ink: '#4d3100' },
  g: { hi: '#34e3a0', lo: '#0c9a68', ink: '#053a27' },
  b: { hi: '#5b97ff', lo: '#2546d6', ink: '#0a1a5c' },
};

export function colorName(color: RenkColor): string {
  if (color === 'r') return translate('Kırmızı');
  if (color === 'y') return translate('Sarı');
  return color === 'g' ? translate('Yeşil') : translate('Mavi');
}

/** Hands are sorted by colour, then by value; wild cards come last. */
export function renkSortKey(code: RenkCardCode): number {
  // A hidden card shares 500 with 'W', so the two keep the order they had.
  if (code === '?' || isWildCard(code)) return code === 'W4' ? 501 : 500;
  const [color, value] = code;
  // Each colour has its own hundred, to which the place of the value is added, so no value can
  // carry a card into the next colour.
  return 100 * RENK_COLOR_ORDER.indexOf(color as RenkColor) + RENK_VALUES.findIndex((one) => one === value);
}

export function renkCardLabel(code: RenkCardCode): string {
  if (code === '?') return 'Kapalı kart';
  if (code === 'W') return translateWithContext('renk', 'Renk seç');
  if (code === 'W4') return translate('Renk seç +4');
  // Wild cards have to be dealt with before this split into characters: 'W4' would become 'W' and
  // '4', and colorName would call it blue. 'bD' becomes 'b' and 'D', read as "Mavi +2".
  const [color, value] = code;
  return `${colorName(color as RenkColor)} ${valueName(value!)}`;
}

/**
 * Digits are their own name.
 */
function valueName(value: string): string {
  if (value === 'S') return translate('atla');
  if (value === 'R') return translate('yön değiştir');
  return value === 'D' ? '+2' : value;
}
