/** Its picture in the picker. */
export const EmlakPreview = () => null;
