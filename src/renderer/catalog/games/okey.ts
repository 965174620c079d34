/** What `renderer/games/boards/okey` says at tables of 101 okey. */
export const okey = {
  '101 OKEY': '101 OKEY',
  '2–4 kişi · en düşük toplam kazanır': '2–4 players · the lowest total wins',
  'Eşli oyun için dört oyuncu gerekiyor.': 'A team game needs four players.',
  'Seri (aynı renk, ardışık) ve perlerin (aynı sayı, farklı renk) toplamı en az 101 ise ya da 5 çiftin varsa elini açarsın.':
    'Open with runs (one colour, in a row) and sets (one number, different colours) worth at least 101, or with 5 pairs.',
  'Okey her taşın yerine geçer; sahte okey okeyin kendisidir. İşlek taş atmak +101 ceza.':
    'The okey stands for any tile; a false okey is the tile that the okey would be. Discarding a tile that fits a meld costs 101.',
  'Açtıktan sonra masadaki okeyin yerine geçen taşı koyup okeyi alabilirsin.':
    'Once you have opened, you can put the real tile in the place of an okey on the table and take the okey.',
  'Son taşını atan biter: −101; okeyle, çiftten ya da elden bitiş katlar.':
    'Discard your last tile to finish: −101; doubled with the okey, with pairs, and right after opening.',

  'Açılan seri ve perler burada görünür.': 'Runs and sets lie here once somebody opens.',
  '{n} puanlık dizi': { one: 'Meld worth {n} point', other: 'Meld worth {n} points' },
  'Okeyi al ({n} puanlık dizi)': {
    one: 'Take the okey (meld worth {n} point)',
    other: 'Take the okey (meld worth {n} points)',
  },
  'Grupla, işle ya da bir taş at': 'Lay down, add to a meld, or discard a tile',
  'Yandan aldığın taşı bu turda kullan': 'Use the tile you took before your turn ends',
  'Bu taşı bu turda kullanamazsın.': 'You can only take a tile that you can lay down this turn.',
  'Okey ancak son taş olarak atılır': 'The okey can only be discarded as your last tile',
  'Çift aç · {n}/{m}': 'Pairs · {n}/{m}',
  'Elini aç · {n}/{m}': 'Open · {n}/{m}',
  'İndir ({n})': 'Lay down ({n})',
  EŞİN: 'PARTNER',
  AÇTI: 'OPENED',
  'ÇİFT AÇTI': 'OPENED PAIRS',
  'İşlek taş! +{n}': 'It fitted a meld! +{n}',
  'Takım {a} · {b}': 'Team {a} · {b}',

  'Deste bitti': 'The pile ran out',
  '{name} bitirdi ({kinds})': '{name} finished ({kinds})',
  '{name} bitirdi': '{name} finished',
  okeyle: 'with the okey',
  elden: 'right after opening',
  'Takımın: {n}': 'Your team: {n}',
  'Rakip: {n}': 'Opponents: {n}',
  Kalan: 'Left',
  Ceza: 'Penalty',
  'Kalan taşlar': 'Tiles left',
  'Takımın kazandı!': 'Your team won!',
  '{a} ve {b} kazandı': '{a} and {b} won',
  'En düşük toplam kazanır': 'The lowest total wins',
};
