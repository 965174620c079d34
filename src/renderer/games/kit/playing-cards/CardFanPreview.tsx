import type { Card } from '../../../../domain/games/cards.ts';
import { PlayingCard } from './PlayingCard.tsx';

/** Some cards in a fan: the picture of a card game in the picker. */
export const CardFanPreview = ({ cards }: { cards: readonly Card[] }) => (
  <span className="flex">
    {cards.map((code, place) => {
      const fromMiddle = place - (cards.length - 1) / 2;
      const style = {
        marginLeft: place ? -24 : 0,
        transform: `translateY(${4 * Math.abs(fromMiddle)}px) rotate(${9 * fromMiddle}deg)`,
      };
      return <PlayingCard key={code} code={code} width={40} style={style} />;
    })}
  </span>
);
