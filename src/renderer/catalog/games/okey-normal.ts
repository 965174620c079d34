/** What `renderer/games/boards/okey_normal` says. */
export const okeyNormal = {};
