/** What `renderer/games/cards/trick` says: batak and king. */
export const trick = {
  Maça: 'Spades',
  Kupa: 'Hearts',
  Karo: 'Diamonds',
  Sinek: 'Clubs',
  'Kozu seç': 'Choose trumps',
  'Koz kırılmadı': 'Trumps not broken',
  'Elindeki kartlar': 'Your cards',
  'El toplanıyor': 'The trick is being taken',
  'trick|{n} el': { one: '{n} trick', other: '{n} tricks' },
  '{n}/{total}. el': 'Hand {n}/{total}',
  'Puan çizelgesi': 'Score table',
};
