/** What `renderer/games/boards/tavla` says. */
export const tavla = {};
