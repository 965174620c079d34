/** What `renderer/games/boards/satranc` says. */
export const satranc = {};
