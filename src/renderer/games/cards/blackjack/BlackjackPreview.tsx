/*
 * Shows an ace and a king, which together make a blackjack, as a small fan.
 */
import { CardFanPreview } from '../../kit/playing-cards/index.ts';

export const BlackjackPreview = () => <CardFanPreview cards={['As', 'Kh']} />;
