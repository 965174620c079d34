/** What `renderer/games/boards/okey` says. */
export const okey = {};
