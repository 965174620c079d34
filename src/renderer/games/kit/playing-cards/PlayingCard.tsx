import { type CSSProperties, memo, useState } from 'react';
import { type CardCode, rankOf, suitOf } from '../../../../domain/games/cards.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { CardBack, CardFace } from './CardArt.tsx';
import { cardName } from './card-name.ts';
import './playing-cards.css';

interface PlayingCardProps {
  code: CardCode;
  /** In pixels; a card is 1.4 times as high. */
  width?: number;
  className?: string;
  style?: CSSProperties;
  /** It can't be played now. */
  dim?: boolean;
  /** It can be played, or has won. */
  glow?: boolean;
}

/** Drawn again only when something of it changes: tables have many of them. Give it a `style` that stays the same. */
export const PlayingCard = memo(function PlayingCard({
  code,
  width = 56,
  className,
  style,
  dim = false,
  glow = false,
}: PlayingCardProps) {
  const isUp = code !== '?';
  const hasTurned = useHasChanged(isUp);
  // While it turns face down, what was on it is still to be seen.
  const [face, setFace] = useState(code);
  if (isUp && code !== face) setFace(code);
  return (
    <span
      role="img"
      aria-label={cardName(code)}
      className={joinClassNames('game-card playing-card', { dim, glow }, className)}
      style={{ width, height: 1.4 * width, ...style }}
    >
      <span className={joinClassNames('sides', hasTurned && (isUp ? 'turned-up' : 'turned-down'))}>
        {(isUp || hasTurned) && (
          <svg viewBox="0 0 100 140" className="front" aria-hidden>
            <rect x=".5" y=".5" width="99" height="139" rx="8" fill="#fbf8f1" stroke="#cfc6b4" />
            {face !== '?' && <CardFace rank={rankOf(face)} suit={suitOf(face)} />}
          </svg>
        )}
        {(!isUp || hasTurned) && (
          <svg viewBox="0 0 100 140" className="back" aria-hidden>
            <CardBack />
          </svg>
        )}
      </span>
    </span>
  );
});

/** Most cards never turn over: only those that do have two sides. */
function useHasChanged(isUp: boolean): boolean {
  const [first] = useState(isUp);
  const [hasChanged, setHasChanged] = useState(false);
  if (isUp !== first && !hasChanged) setHasChanged(true);
  return hasChanged;
}
