/** Its picture in the picker. */
export const TavlaPreview = () => null;
