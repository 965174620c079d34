/** What `renderer/games/cards/king` says. */
export const king = {};
