/** Its picture in the picker. */
export const RenkPreview = () => null;
