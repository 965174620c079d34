/** Its picture in the picker. */
export const PokerPreview = () => null;
