/** What `renderer/games/cards/renk` says. */
export const renk = {
  'RENK EŞLE': 'COLOUR MATCH',
  '2–6 kişi · {n} puana ulaşan kazanır': '2–6 players · the first to reach {n} points wins',
  '2–6 kişi · tek el: elini ilk bitiren kazanır': '2–6 players · one hand: the first to finish it wins',
  'Tek el': 'One hand',
  '+2 / +4 üst üste': 'Stack +2 / +4',
  Açık: 'On',
  'Yerdeki kartla aynı renkte ya da aynı sayı / simgede bir kart at; atamazsan desteden çek.':
    'Match the top card’s colour, or its number or symbol; if you can’t, draw a card.',
  'Atla, yön değiştir, +2; renk seç her zaman atılır, +4 yalnızca o renkten kartın yokken.':
    'Skip, reverse, +2; wild can always be played, +4 only while you have no card of the colour.',
  'İki kartın kalınca “Son kart!” de; demezsen yakalanırsın: 2 ceza kartı.':
    'With two cards left, call “Last card!”, or you may be caught: 2 penalty cards.',
  'Elini ilk bitiren, rakiplerin elinde kalan kartların puanını alır.':
    'The first to finish gets the points for all cards that the others still hold.',

  'renk|Renk seç': 'Wild',
  'Renk seç': 'Choose a colour',
  'Renk seç +4': 'Wild +4',
  atla: 'skip',
  'yön değiştir': 'reverse',

  '+{n} birikti: üstüne koy ya da çek': '+{n} so far: add to it, or draw',
  'Çektiğin kartı at ya da geç': 'Play the card that you drew, or pass',
  Çek: 'Draw',
  '{n} çek': 'Draw {n}',
  '{n} kart çek': { one: 'Draw {n} card', other: 'Draw {n} cards' },
  'Desteden çek ({n} kart)': {
    one: 'Draw from the deck ({n} card)',
    other: 'Draw from the deck ({n} cards)',
  },
  'renk|Geç': 'Pass',
  'SON KART': 'LAST CARD',
  'Son kart!': 'Last card!',
  SÖYLEDİN: 'CALLED',
  'Yakala!': 'Catch!',
  '{name} son kartı söylemedi': '{name} didn’t call their last card',
  'Yakalandı! +{n}': 'Caught! +{n}',
  'El senin!': 'You win the hand!',
  'Elini bitirdi': 'Finished',
  'Çekecek kart kalmadı: elinde en az puan kalan eli aldı.':
    'No cards left to draw: the fewest points in hand win.',

  'Bu kart uymuyor.': 'This card doesn’t match.',
  'Üstüne yalnızca +2 ya da +4 koyabilirsin; koyamıyorsan çek.':
    'You can only add a +2 or +4; if you can’t, draw.',
  'Yalnızca çektiğin kartı atabilirsin.': 'You can only play the card that you drew.',
  "+4'ü yalnızca elinde bu renk yokken atabilirsin.":
    'You can play +4 only while you have no card of this colour.',
  'Bir renk seç.': 'Choose a colour.',
  'Yakalanacak kimse yok.': 'There is nobody to catch.',
  'Zaten söyledin.': 'You have already called it.',
  'Son kart demek için bir kartın kalmalı.': 'You can call only when you are down to your last card.',
  'Zaten çektin: at ya da geç.': 'You have drawn already: play or pass.',
  'Önce bir kart çek.': 'Draw a card first.',
};
