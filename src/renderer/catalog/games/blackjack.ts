/** What `renderer/games/cards/blackjack` says. */
export const blackjack = {};
