/*
 * Gives a tile its readable name: c 1 with n 5 is "Sarı 5", j wraps that in "Okey (…)", and f is
 * checked first because such a tile is named without colour or number.
 */
import type { Tile } from '../../../../domain/games/okey-tiles.ts';
import type { TextKey } from '../../../catalog/index.ts';
import { translate } from '../../../core/translate.ts';

/** By colour, as tiles count them. */
const TILE_COLOR_NAMES: readonly TextKey[] = ['Kırmızı', 'Sarı', 'Mavi', 'Siyah'];

export function tileLabel({ c, n, j, f }: Tile): string {
  if (f) return translate('Sahte okey');
  const color = translate(TILE_COLOR_NAMES[c]!);
  return j ? translate('Okey ({color} {n})', { color, n }) : `${color} ${n}`;
}
