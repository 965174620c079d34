/** Its picture in the picker. */
export const ChessPreview = () => null;
