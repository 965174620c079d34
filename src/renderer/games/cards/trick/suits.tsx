/*
 * Shows the four card suits as translated names, drawn icons and a panel of buttons for choosing
 * trumps. TrumpPicker builds one button for each entry of SUITS and hands the pressed suit to
 * onPick; it keeps no choice of its own, so whoever renders it decides what follows.
 */
import type { ReactNode } from 'react';
import { type Suit, SUITS } from '../../../../domain/games/cards.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { SUIT_PATHS } from '../../kit/playing-cards/index.ts';

export function suitName(suit: Suit): string {
  if (suit === 's') return translate('Maça');
  if (suit === 'h') return translate('Kupa');
  // The last suit has no test of its own: whatever is not 's', 'h' or 'd' gets this name.
  return suit === 'd' ? translate('Karo') : translate('Sinek');
}

export const SuitIcon = ({ suit, size = 16 }: { suit: Suit; size?: number }) => (
  <svg
    viewBox="0 0 100 100"
    width={size}
    height={size}
    className={joinClassNames('suit', (suit === 'h' || suit === 'd') && 'red')}
    aria-hidden
  >
    <path d={SUIT_PATHS[suit]} />
  </svg>
);

interface TrumpPickerProps {
  title?: string;
  /** Before the title. */
  back?: ReactNode;
  onPick(suit: Suit): void;
}

/**
 * The default title is translated at each render, not once when the module loads.
 */
export const TrumpPicker = ({ title = translate('Kozu seç'), back, onPick }: TrumpPickerProps) => (
  <div role="group" aria-label={title} className="glass trumps">
    <header>
      {back}
      <h3>{title}</h3>
    </header>
    <div>
      {SUITS.map((suit) => (
        <button key={suit} type="button" onClick={() => onPick(suit)}>
          <SuitIcon suit={suit} size={26} />
          {suitName(suit)}
        </button>
      ))}
    </div>
  </div>
);
