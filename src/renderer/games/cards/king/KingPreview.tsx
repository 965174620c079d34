/** Its picture in the picker. */
export const KingPreview = () => null;
