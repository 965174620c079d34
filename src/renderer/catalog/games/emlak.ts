/** What `renderer/games/boards/emlak` says. */
export const emlak = {};
