/** Its picture in the picker. */
export const CizPreview = () => null;
