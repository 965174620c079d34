/** What `renderer/games/cards/king` says. */
export const king = {
  KING: 'KING',
  '4 kişi · 20 el · en yüksek toplam kazanır': '4 players · 20 hands · the highest total wins',
  'Her el sırası gelen elini görüp oyunu seçer ve ilk eli açar. Herkes 2 koz, 3 ceza seçer; her ceza en çok iki kez oynanır.':
    'Each hand, the next player sees their cards, chooses the game and leads. Everybody chooses 2 trump games and 3 penalties; each penalty is played twice at most.',
  'Rengi izlemek zorunlu; kozda renk yoksa koz atılır. Kupa almaz ve rıfkıda kupa kırılmadan kupayla açılmaz.':
    'Follow suit; in a trump game, play a trump if you can’t. In “No hearts” and “Rıfkı” hearts can’t be led before they are broken.',
  'Rıfkıda renk yoksa kupa papazı atılmak zorunda. Ceza kartlarının hepsi alınınca el erken biter.':
    'In “Rıfkı” the king of hearts has to go when you can’t follow suit. A hand ends once all its penalty cards are taken.',

  Koz: 'Trumps',
  'El almaz': 'No tricks',
  'Kupa almaz': 'No hearts',
  'Erkek almaz': 'No men',
  'Kız almaz': 'No queens',
  Rıfkı: 'Rıfkı',
  'Son iki': 'Last two',
  'Her el +50': 'Each trick +50',
  'Her el −50': 'Each trick −50',
  'Her kupa −30': 'Each heart −30',
  'Her papaz ve vale −60': 'Each king and jack −60',
  'Her kız −100': 'Each queen −100',
  'Kupa papazı −320': 'King of hearts −320',
  'Son iki elin her biri −180': 'Each of the last two tricks −180',
  EL: 'T',

  'Oyununu seç': 'Choose your game',
  '{name} oyunu seçiyor…': '{name} is choosing the game…',
  'Koz hakkın {k} · Ceza hakkın {c}': 'Trump games {k} · Penalties {c}',
  '{n} kaldı': '{n} left',
  'Koz rengini seç': 'Choose the trump suit',
  Geri: 'Back',
  Seçiyor: 'Choosing',
  'Kupa kırılmadı': 'Hearts not broken',

  'Rıfkı sende!': 'You got Rıfkı!',
  'Rıfkı: {name}': 'Rıfkı: {name}',
  Seçen: 'Chose the game',
  'king|Oyun': 'Game',
  'K{k} C{c}': 'T{k} P{c}',
  'Kalan koz / ceza hakkı': 'Trump games / penalties left',
  oynanıyor: 'being played',
  'Kalan cezalar': 'Penalties left',
};
