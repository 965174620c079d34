/** What `renderer/games/boards/vampir` says. */
export const vampir = {};
