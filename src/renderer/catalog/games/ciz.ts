/** What `renderer/games/boards/ciz` says. */
export const ciz = {};
