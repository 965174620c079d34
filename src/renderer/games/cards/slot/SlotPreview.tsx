/** Its picture in the picker. */
export const SlotPreview = () => null;
