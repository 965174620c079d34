/** Its picture in the picker. */
export const BattleshipPreview = () => null;
