/** What `renderer/games/boards/dama` says. */
export const dama = {
  DAMA: 'TURKISH DRAUGHTS',
  'DAMA!': 'KING!',
  '2 kişi · Türk daması, 8×8': '2 players · an 8×8 board',
  'Beyaz (başlar)': 'White (begins)',
  'Taşlar ileri ve yana gider, geri ve çapraz gitmez; üstünden atlayarak alır.':
    'Men go forward and sideways, never back or diagonally; they capture by jumping.',
  'Taş almak zorunlu; en çok taşı alan yol oynanır.':
    'Captures are forced; the route that takes the most pieces is played.',
  'Son sıraya varan taş dama olur: dört yönde istediği kadar gider, uzaktan alır.':
    'A man on the last row becomes a king: it goes any distance in four directions and captures from afar.',

  'Dama tahtası': 'Draughts board',
  dama: 'king',
  '{n} taş kaldı': { one: '{n} piece left', other: '{n} pieces left' },
  '{n} dama': { one: '{n} king', other: '{n} kings' },
  '{n} taş aldı': { one: 'Took {n} piece', other: 'Took {n} pieces' },
  'Sıra sende: taş almak zorunlu': 'Your turn: you have to capture',
  'Berabereliğe {n} hamle': { one: '{n} move until a draw', other: '{n} moves until a draw' },
  '{n}. hamle': 'Move {n}',

  'Rakibin taşı kalmadı.': 'The other side has no pieces left.',
  'Rakibin oynayacak hamlesi kalmadı.': 'The other side has no moves left.',
  'İki tarafta da tek dama kaldı.': 'Both sides have a single king left.',
  'Uzun süre taş alınmadı, taş ilerlemedi.': 'For a long time nothing was taken and no man went forward.',

  'Bu hamle olmaz.': 'You can’t make this move.',
  'En çok taşı alan yolu oynamalısın.': 'You have to play the route that takes the most pieces.',
  'Hangi yoldan gideceğini seç.': 'Choose which way to go.',
  'Taş almak zorunlu.': 'You have to capture.',
};
