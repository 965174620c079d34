/** What `renderer/games/boards/okey_normal` says. */
export const okeyNormal = {
  'Okey ancak bitirirken atılır': 'The okey can only be thrown to finish',
  'Bitirmek için 14 taşı seri, per ya da 7 çift olarak diz':
    'To finish, arrange 14 tiles in runs and sets or in 7 pairs',
};
