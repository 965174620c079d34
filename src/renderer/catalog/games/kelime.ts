/** What `renderer/games/boards/kelime` says. */
export const kelime = {};
