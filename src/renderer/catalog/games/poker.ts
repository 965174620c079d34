/** What `renderer/games/cards/poker` says. */
export const poker = {};
