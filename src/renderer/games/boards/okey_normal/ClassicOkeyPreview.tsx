/** Its picture in the picker. */
export const ClassicOkeyPreview = () => null;
