/*
 * Names a piece letter in the user's language, with or without its colour. Upper and lower case
 * share a name; only the case tells the colour.
 */
import { translate, translateWithContext } from '../../../core/translate.ts';
import { pieceColor } from './board.ts';

/** Of either colour. */
export function pieceName(piece: string): string {
  // Built at each call, so the names follow translate at that moment.
  const names: Record<string, string> = {
    p: translate('Piyon'),
    n: translateWithContext('satranç', 'At'),
    b: translate('Fil'),
    r: translate('Kale'),
    q: translate('Vezir'),
    k: translate('Şah'),
  };
  return names[piece.toLowerCase()]!;
}

export const pieceWithColor = (piece: string): string =>
  `${pieceColor(piece) === 'w' ? translate('Beyaz') : translate('Siyah')} ${pieceName(piece)}`;
