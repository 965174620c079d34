/** Its picture in the picker. */
export const VampirPreview = () => null;
