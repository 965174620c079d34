import type { BlackjackHand, BlackjackSeat, BlackjackState } from '../../../../domain/games/blackjack.ts';

/** A seat's hands; a single one may stand on the seat itself. */
export function seatHands(seat: BlackjackSeat): BlackjackHand[] {
  const { hands, cards, total = 0, soft = false, bet, doubled = false, done = false, outcome, payout } = seat;
  if (hands) return hands;
  return cards?.length ? [{ cards, total, soft, bet, doubled, done, split: false, outcome, payout }] : [];
}

/** All cards that lie on the table. */
export const cardCount = ({ dealer, seats }: BlackjackState): number =>
  seats
    .flatMap((seat) => (seat ? seatHands(seat) : []))
    .reduce((sum, { cards }) => sum + cards.length, dealer.cards.length);

/** Many cards lie closer, so that a hand never becomes wider than 2.6 cards. */
export const cardSpacing = (width: number, count: number): number =>
  count > 1 ? Math.min(0.36 * width, (1.6 * width) / (count - 1)) : width;

/** What a hand has won beyond its stake. */
export const netWin = ({ bet, payout = 0, outcome }: BlackjackHand): number =>
  outcome === 'lose' || outcome === 'bust' ? 0 : payout - bet;
