/** Its picture in the picker. */
export const DamaPreview = () => null;
