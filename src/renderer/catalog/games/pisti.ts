/** What `renderer/games/cards/pisti` says. */
export const pisti = {};
