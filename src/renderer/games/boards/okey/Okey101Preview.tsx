/** Its picture in the picker. */
export const Okey101Preview = () => null;
