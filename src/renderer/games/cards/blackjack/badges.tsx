/*
 * Draws the small labels on hands: the running total during play and, once the round is settled,
 * the outcome with what was won. BlackjackHandBadge chooses between the two and leaves the total
 * to HandTotalBadge, which also serves the dealer's row.
 */
import type { BlackjackHand, BlackjackOutcome } from '../../../../domain/games/blackjack.ts';
import type { TextKey } from '../../../catalog/index.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translateWithContext } from '../../../core/translate.ts';
import { formatChipsShort } from '../../kit/index.ts';
import { netWin } from './hands.ts';

/**
 * The Record type demands a text for each outcome, so a new outcome doesn't compile until it has
 * one here.
 */
const OUTCOME_BADGES: Readonly<Record<BlackjackOutcome, TextKey>> = {
  blackjack: 'Blackjack!',
  win: 'Kazandı',
  push: 'Berabere',
  lose: 'Kaybetti',
  bust: 'Battı',
  surrender: 'Teslim',
};

interface HandTotalBadgeProps {
  value: number;
  soft?: boolean;
  bust?: boolean;
  muted?: boolean;
}

/**
 * A soft total counts an ace as 11, so the other reading is 10 lower: 17 appears as 7/17. A total
 * of 21 gets its own class.
 */
export const HandTotalBadge = ({ value, soft = false, bust = false, muted = false }: HandTotalBadgeProps) => (
  <b className={joinClassNames('total', { bust, muted, full: value === 21 })}>
    {soft ? `${value - 10}/${value}` : value}
  </b>
);

interface BlackjackHandBadgeProps {
  hand: BlackjackHand;
  settled: boolean;
  small?: boolean;
}

/** What a hand counts, and at the end how it went. */
export function BlackjackHandBadge({ hand, settled, small = false }: BlackjackHandBadgeProps) {
  // A settled hand without an outcome still shows its total, and one without cards shows no
  // number. A blackjack leaves its total out, since it can only be 21.
  const { outcome, total, soft, cards, doubled } = hand;
  // Only a gain above 0 is written out, so a push or a loss has no amount.
  const won = netWin(hand);
  return (
    <span className={joinClassNames('hand-badge', { small })}>
      {settled && outcome ? (
        <b className={`outcome ${outcome}`}>
          <span>
            {translateWithContext('blackjack', OUTCOME_BADGES[outcome])}
            {outcome !== 'blackjack' && ` · ${total}`}
          </span>
          {won > 0 && ` +${formatChipsShort(won)}`}
        </b>
      ) : (
        cards.length > 0 && <HandTotalBadge value={total} soft={soft} bust={total > 21} />
      )}
      {doubled && <b className="pill gold">×2</b>}
    </span>
  );
}
