/** The cards of all card games. */
export { cardName } from './card-name.ts';
export { SUIT_PATHS, SuitPath } from './CardArt.tsx';
export { CardFanPreview } from './CardFanPreview.tsx';
export { PlayingCard, type PlayingCardProps } from './PlayingCard.tsx';
