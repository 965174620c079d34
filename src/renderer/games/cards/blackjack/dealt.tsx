import { type RefObject, useRef } from 'react';
import type { BlackjackHand } from '../../../../domain/games/blackjack.ts';
import type { CardCode } from '../../../../domain/games/cards.ts';
import { useDealIn } from '../../kit/index.ts';
import { PlayingCard } from '../../kit/playing-cards/index.ts';
import { cardSpacing } from './hands.ts';

/** Where cards come from, and whether they fly by now: those of the first moment lie there already. */
export interface Dealing {
  live: RefObject<boolean>;
  shoe: RefObject<HTMLElement | null>;
}

interface DealtCardProps extends Dealing {
  code: CardCode;
  width: number;
  index: number;
  /** So much of the card before it can be seen. */
  offset: number;
  /** It lay on the table before, in another hand. */
  isMoved?: boolean;
}

export function DealtCard({ code, width, index, offset, live, shoe, isMoved = false }: DealtCardProps) {
  const ref = useRef<HTMLSpanElement>(null);
  useDealIn(ref, () => (live.current && !isMoved ? shoe.current : null));
  const place = index && { marginLeft: offset - width, top: -1.5 * index };
  return (
    <span ref={ref} data-dealt={width} style={{ zIndex: index, ...place }}>
      <PlayingCard code={code} width={width} />
    </span>
  );
}

interface HandCardsProps extends Dealing {
  hand: BlackjackHand;
  width: number;
}

export const HandCards = ({ hand: { cards, split }, width, live, shoe }: HandCardsProps) => (
  <span className="dealt">
    {cards.map((code, index) => (
      <DealtCard
        key={index}
        code={code}
        width={width}
        index={index}
        offset={cardSpacing(width, cards.length)}
        isMoved={split && index === 0}
        live={live}
        shoe={shoe}
      />
    ))}
  </span>
);
