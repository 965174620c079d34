/** What `renderer/games/cards/renk` says. */
export const renk = {};
