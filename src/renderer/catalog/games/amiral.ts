/** What `renderer/games/boards/amiral` says. */
export const amiral = {};
