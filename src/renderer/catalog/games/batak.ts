/** What `renderer/games/cards/batak` says. */
export const batak = {};
