/** Its picture in the picker. */
export const BlackjackPreview = () => null;
