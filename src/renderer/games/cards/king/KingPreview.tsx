/*
 * Draws a small fan of three cards with a crown as the picture of king.
 */
import { Crown } from 'lucide-react';
import type { CSSProperties } from 'react';
import type { Card } from '../../../../domain/games/cards.ts';
import { PlayingCard } from '../../kit/playing-cards/index.ts';
import './king.css';

/**
 * Negative margins make the cards overlap. The king needs its zIndex to lie above the jack, which
 * comes later and would otherwise cover it.
 */
const CARDS: readonly { code: Card; width: number; style: CSSProperties }[] = [
  { code: 'Qd', width: 42, style: { transform: 'translateY(4px) rotate(-11deg)' } },
  { code: 'Kh', width: 48, style: { marginLeft: -26, zIndex: 1, transform: 'translateY(-4px)' } },
  { code: 'Jc', width: 42, style: { marginLeft: -26, transform: 'translateY(4px) rotate(11deg)' } },
];

/** Its picture in the picker. */
export const KingPreview = () => (
  <span className="king-preview">
    {CARDS.map((card) => (
      <PlayingCard key={card.code} {...card} />
    ))}
    <Crown size={18} aria-hidden />
  </span>
);
