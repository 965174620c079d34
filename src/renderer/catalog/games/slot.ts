/** What `renderer/games/cards/slot` says. */
export const slot = {};
