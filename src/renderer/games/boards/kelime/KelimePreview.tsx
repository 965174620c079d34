/** Its picture in the picker. */
export const KelimePreview = () => null;
