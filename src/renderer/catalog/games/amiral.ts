/** What `renderer/games/boards/amiral` says. */
export const amiral = {
  'AMİRAL BATTI': 'SEA BATTLE',
  '2 kişi · 10×10 deniz, 5 gemi': '2 players · a 10×10 sea, 5 ships',
  'Gemilerini diz: 1 uçak gemisi (5), 1 savaş gemisi (4), 2 kruvazör (3), 1 muhrip (2). Gemiler birbirine değemez.':
    'Place your ships: 1 carrier (5), 1 battleship (4), 2 cruisers (3), 1 destroyer (2). Ships can’t touch.',
  'Sırayla rakibin denizine ateş et. İsabet ettiren yeniden atar, ıskalayınca sıra geçer.':
    'Take turns firing at the enemy sea. A hit lets you fire again; a miss passes the turn.',
  'Batan geminin çevresi kendiliğinden boş işaretlenir. Bütün gemileri ilk batıran kazanır.':
    'The cells around a sunk ship are marked as empty. The first to sink all ships wins.',

  'Uçak gemisi': 'Carrier',
  'Savaş gemisi': 'Battleship',
  Kruvazör: 'Cruiser',
  Muhrip: 'Destroyer',

  gemi: 'ship',
  isabet: 'hit',
  boş: 'empty',
  DONANMAN: 'YOUR FLEET',
  'RAKİP DONANMA': 'ENEMY FLEET',
  'RAKİP DENİZİ': 'ENEMY SEA',
  'DENİZ {n}': 'SEA {n}',

  'Gemilerini diz': 'Place your ships',
  Hazırsın: 'You’re ready',
  'Gemiyi sürükle; seçili gemiye tıkla ya da R ile döndür. Gemiler birbirine değemez, çapraz da.':
    'Drag a ship; click the selected one or press R to rotate it. Ships can’t touch, not even at corners.',
  'Rakip hazır olunca savaş başlar.': 'The battle begins when your opponent is ready.',
  Döndür: 'Rotate',
  'Rastgele diz': 'Place at random',
  'Hazırı kaldır': 'Not ready yet',
  'Diziyor…': 'Placing…',
  'Gemiler diziliyor': 'Ships are being placed',

  '{n} gemi yüzüyor': { one: '{n} ship afloat', other: '{n} ships afloat' },
  '{n} atış': { one: '{n} shot', other: '{n} shots' },
  '%{n} isabet': '{n}% accuracy',
  '{ship} battı!': '{ship} sunk!',
  'Sıra sende: ateş et': 'Your turn: fire',
  'İsabet! Yeniden ateş et': 'A hit! Fire again',
  '{name} nişan alıyor': '{name} is aiming',
  'Kazandın! Rakip donanma battı.': 'You won! The enemy fleet is sunk.',
  'Denize bak': 'Look at the sea',
};
