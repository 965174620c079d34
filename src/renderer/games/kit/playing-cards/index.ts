/** The cards of all card games. */
export { SUIT_PATHS } from './CardArt.tsx';
export { CardFanPreview } from './CardFanPreview.tsx';
export { cardName } from './card-name.ts';
export { PlayingCard } from './PlayingCard.tsx';
