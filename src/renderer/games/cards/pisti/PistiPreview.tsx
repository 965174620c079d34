/** Its picture in the picker. */
export const PistiPreview = () => null;
