import type { RenkCard as Card, RenkColor } from '../../../../domain/games/renk.ts';
import { RenkCard } from './RenkCard.tsx';

interface RenkFanProps {
  cards: readonly [Card, RenkColor?][];
  width: number;
  /** Pixels that each card lies over the one before. */
  overlap: number;
  /** Degrees from one to the next. */
  tilt: number;
  /** Pixels that the outer ones lie lower. */
  drop: number;
}

export const RenkFan = ({ cards, width, overlap, tilt, drop }: RenkFanProps) => (
  <span className="renk-fan" aria-hidden>
    {cards.map(([code, chosen], place) => {
      const fromMiddle = place - (cards.length - 1) / 2;
      const style = {
        marginLeft: place ? -overlap : 0,
        transform: `translateY(${drop * Math.abs(fromMiddle)}px) rotate(${tilt * fromMiddle}deg)`,
      };
      return <RenkCard key={code} code={code} chosen={chosen} width={width} style={style} />;
    })}
  </span>
);

/** Its picture in the picker. */
export const RenkPreview = () => (
  <RenkFan cards={[['r7'], ['gR'], ['W4', 'b']]} width={44} overlap={22} tilt={12} drop={5} />
);
