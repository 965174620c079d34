/** What `renderer/games/cards/pisti` says. */
export const pisti = {
  PİŞTİ: 'PİŞTİ',
  '2–4 kişi · {n} sayıya ulaşan kazanır': '2–4 players · the first to reach {n} points wins',
  'Yerdeki üst kartla aynı değeri ya da valeyi atan yerdeki bütün kartları alır.':
    'Play the rank of the top card, or a jack, and take the whole pile.',
  'Yerde tek kart varken aynısını atmak pişti: 10 puan; valeye valeyle pişti 20 puan.':
    'Matching a single card is a pişti: 10 points; a jack on a jack is worth 20.',
  'As ve vale 1, sinek ikili 2, karo onlu 3, en çok kart alan 3 puan.':
    'Aces and jacks 1, two of clubs 2, ten of diamonds 3, most cards 3 points.',

  'Destede {n} kart': { one: '{n} card in the deck', other: '{n} cards in the deck' },
  '{n} kart aldı': { one: 'takes {n} card', other: 'takes {n} cards' },
  'Yerde {n}': '{n} on the table',
  'pişti +{n}': 'pişti +{n}',
  'PİŞTİ! +10': 'PİŞTİ! +10',
  'PİŞTİ! +20': 'PİŞTİ! +20',
  'As/Vale': 'A/J',
};
