/** What `renderer/games/boards/emlak` says. */
export const emlak = {
  'Grubunda bina var': 'There are buildings in its group',
  'Paran yetmiyor: ipotek edip para bulabilirsin.': 'You don’t have enough money: a mortgage can bring some.',
};
