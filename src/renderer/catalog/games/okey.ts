/** What `renderer/games/boards/okey` says. */
export const okey = {
  'Bu taşı bu turda kullanamazsın.': 'You can’t use this tile in this turn.',
  'Okey ancak son taş olarak atılır': 'The okey can only be thrown as your last tile',
  'Yandan aldığın taşı bu turda kullan': 'Use the tile that you took in this turn',
};
