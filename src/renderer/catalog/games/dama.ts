/** What `renderer/games/boards/dama` says. */
export const dama = {};
