/*
 * Draws three overlapping cards in a small fan, with a pill for the trump suit beside them.
 */
import type { Card } from '../../../../domain/games/cards.ts';
import { translate } from '../../../core/translate.ts';
import { PlayingCard } from '../../kit/playing-cards/index.ts';
import { SuitIcon } from '../trick/index.ts';
import './batak.css';

const CARDS: readonly Card[] = ['Ks', 'As', 'Qs'];

/** Its picture in the picker. */
export const BatakPreview = () => (
  <span className="batak-preview">
    {CARDS.map((code, place) => {
      // Gives -1, 0 and 1: the outer cards tilt by 10 degrees to either side and sit 4 pixels
      // lower than the middle one.
      const fromMiddle = place - 1;
      const style = {
        marginLeft: place ? -26 : 0,
        transform: `translateY(${4 * Math.abs(fromMiddle)}px) rotate(${10 * fromMiddle}deg)`,
      };
      return <PlayingCard key={code} code={code} width={44} style={style} />;
    })}
    <span className="pill">
      <SuitIcon suit="s" size={9} />
      <b>{translate('KOZ')}</b>
    </span>
  </span>
);
