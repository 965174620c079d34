/** Its picture in the picker. */
export const BatakPreview = () => null;
