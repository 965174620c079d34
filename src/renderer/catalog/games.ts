/** What `renderer/games` says at every table, and the names of the games. */
export const games = {
  'masa|Oyun': 'Game',
  'Masa seçenekleri': 'Table options',
  'Masayı kapat': 'Close the table',
  'Oyun herkes için biter': 'The game ends for everybody',
  'Oyuncular varken yalnızca açan kapatabilir': 'With players seated, only its opener can close it',
  'Oynamak ve masayı görmek için bu ses kanalına katıl.':
    'Join this voice channel to play and to see the table.',
  'Bu masadaki oyun uygulamanın yeni sürümünde. Güncelleyince oynayabilirsin.':
    'The game at this table comes with a newer version of the app. Update to play it.',
  'Yeni sürüm iniyor; hazır olunca burada yeniden başlatabilirsin.':
    'The new version is downloading; once it’s ready you can restart here.',
  'Güncelle ve yeniden başlat': 'Update and restart',
  'Yeni sürümü indir ({v})': 'Download the new version ({v})',
  'Sayfayı yenile': 'Reload the page',

  'Kanaldakilerle bir masa aç. Yayını izlerken oynanır; fişler sanaldır.':
    'Open a table for everybody in the channel. You can play while you watch a stream; the chips are virtual.',
  '{name} masası aç': 'Open a table of {name}',
  'Kart oyunları': 'Card games',
  'Şans oyunları': 'Games of chance',
  'Taş ve tahta': 'Tiles and boards',
  'Kelime ve parti': 'Words and party',
  '1–5 kişi': '1–5 players',
  '1–6 kişi': '1–6 players',
  '1–8 kişi': '1–8 players',
  '2 kişi': '2 players',
  '2–10 kişi': '2–10 players',
  '2–4 kişi': '2–4 players',
  '2–6 kişi': '2–6 players',
  '2–8 kişi': '2–8 players',
  '4 kişi': '4 players',
  '5–12 kişi': '5–12 players',

  'Vampir Köylü': 'Vampires and Villagers',
  'Gizli roller: gece vampirler avlanır, gündüz köy konuşup oylar. Doktor, gözcü, avcı, soytarı.':
    'Secret roles: vampires hunt at night, the village talks and votes by day. Doctor, seer, hunter, jester.',
  Slot: 'Slots',
  '5 makara, 20 hat: wild, bedava çevirme, risk ve ortak jackpot. Herkes kendi makinesinde.':
    '5 reels, 20 lines: wilds, free spins, double or nothing and a shared jackpot. A machine for everybody.',
  'Emlak Kralı': 'Property King',
  'Şehirleri kap, ev ve otel dik, takasla pazarlık yap; süre bitince en zengin kazanır.':
    'Grab cities, build houses and hotels, trade and haggle; the richest wins when time is up.',
  'Amiral Battı': 'Sea Battle',
  'Gemilerini diz, rakibin donanmasını batır. İsabet ettiren yeniden atar.':
    'Place your ships and sink the other fleet. Who hits fires again.',
  Satranç: 'Chess',
  'Saatli satranç: 3+2, 5+0 ya da 10+0. Bilgisayarla da oynanır.':
    'Chess with clocks: 3+2, 5+0 or 10+0. Computers play too.',
  King: 'King',
  '20 el: 2 koz, 3 ceza seç; rıfkıdan kaç.':
    '20 hands: choose 2 trumps and 3 penalties; beware of the king of hearts.',
  'İhaleli Batak': 'Auction Batak',
  'Tekli ya da eşli; ihaleyi al, kozu seç, tuttur.':
    'Alone or in pairs; win the auction, choose trumps, make your bid.',
  'Renk Eşle': 'Colour Match',
  'Rengi ya da sayıyı eşle; atla, yön değiştir, +2, +4. Son kartı söylemeyi unutma!':
    'Match colour or number; skip, reverse, +2, +4. Don’t forget to call your last card!',
  'Texas Hold’em': 'Texas Hold’em',
  'Kör bahis, flop, turn, river; yan potlar ve all-in. Maç ya da kalıcı cüzdanla serbest masa.':
    'Blinds, flop, turn, river; side pots and all-in. A match, or a free table with your lasting wallet.',
  'Kelime Avı': 'Word Hunt',
  'Sözcük avı: aynı sözcüğü herkes birlikte çözer. Tek başına da oynanır.':
    'Everybody solves the same Turkish word. You can play alone too.',
  Dama: 'Turkish Draughts',
  'Türk daması: zorunlu alış, uçan dama. Bilgisayarla da oynanır.':
    'Captures are forced, kings fly. Computers play too.',
  Tavla: 'Backgammon',
  'Mars’lı Türk tavlası; 3, 5 ya da 7 sayıya maç. Bilgisayarla da oynanır.':
    'Turkish backgammon with gammons; a match to 3, 5 or 7 points. Computers play too.',
  'Çiz ve Tahmin Et': 'Draw and Guess',
  'Sırayla çiz, diğerleri yazarak bilsin; hızlı bilen kazanır.':
    'Take turns to draw while the others type their guesses; the quick win.',
  Okey: 'Okey',
  'Klasik okey: 14 taşı diz, 15.’yi atıp bit. Bilgisayarla da oynanır.':
    'Classic okey: arrange 14 tiles, throw the 15th and finish. Computers play too.',
  Blackjack: 'Blackjack',
  'Krupiyeye karşı 21. Böl, ikiye katla; hedefe ilk ulaşan kazanır.':
    '21 against the dealer. Split, double down; the first to reach the target wins.',
  Pişti: 'Pişti',
  'Valeyle topla, tek karta pişti yap. Bilgisayarla da oynanır.':
    'Sweep with a jack, match a single card for a pişti. Computers play too.',
  '101 Okey': '101 Okey',
  'Tekli ya da eşli; 101 aç, işle, okeyle bitir. Bilgisayarla da oynanır.':
    'Alone or in pairs; open with 101, lay off, finish with the okey. Computers play too.',

  Bilgisayar: 'Computer',
  Kolay: 'Easy',
  'bilgisayar|Orta': 'Normal',
  'BİLGİSAYAR OYNUYOR': 'COMPUTER PLAYS',
  'SONRAKİ ELDE': 'NEXT HAND',
  'Bilgisayarın yerine geç': 'Take over from a computer',
  'Sonraki ele otur': 'Join the next hand',
  Otur: 'Sit down',
  'Bilgisayar ekle': 'Add a computer',
  'Bilgisayarı kaldır': 'Remove the computer',
  'Boş koltuklara bilgisayar': 'Fill empty seats with computers',
  'Masadan kalk': 'Leave the table',
  'Masaya otur': 'Take a seat',
  '{n} oyuncu hazır.': { one: '{n} player ready.', other: '{n} players ready.' },
  Başlat: 'Start',

  'Sıra sende': 'Your turn',
  'Sıra {name} adlı oyuncuda': '{name}’s turn',
  '{n} puan': { one: '{n} point', other: '{n} points' },
  '{n} kart': { one: '{n} card', other: '{n} cards' },
  '{card} oyna': 'Play {card}',
  'El bitti': 'The hand is over',
  '{n}. el bitti': 'Hand {n} is over',
  'Yeni el {n} sn': 'New hand in {n} s',
  '{n}. el · hedef {target}': 'Hand {n} · target {target}',
  Oyuncu: 'Player',
  Kart: 'Cards',
  El: 'Hand',
  Toplam: 'Total',
  'Oyun bitti': 'Game over',
  'OYUN BİTTİ': 'GAME OVER',
  'Kazandın!': 'You won!',
  '{name} kazandı': '{name} won',
  'Yeniden oyna': 'Play again',

  'Bilinmeyen hamle.': 'Unknown move.',
  'Masada değilsin.': 'You aren’t at the table.',
  'Bir saniye…': 'One moment…',
  'Sıra sende değil.': 'It isn’t your turn.',
  'Bu kart elinde yok.': 'You don’t have this card.',
  'Bunu şimdi yapamazsın.': 'You can’t do this now.',
  'Fişin bitmedi.': 'You still have chips.',
  'Zaten masadasın.': 'You’re already at the table.',
  'Bu koltuk dolu.': 'This seat is taken.',
  'Masa dolu.': 'The table is full.',
  'Önce masaya otur.': 'Take a seat first.',
  'Oyun sürüyor; bitince oturabilirsin.': 'A game is on; you can sit down when it ends.',
  'Bu oyunda bilgisayar oyuncu yok.': 'Computers don’t play this game.',
  'Oyun sürüyor.': 'A game is on.',
  'Bu koltukta bilgisayar yok.': 'There is no computer in this seat.',
  'Oyun sürüyor; bitince değiştirebilirsin.': 'A game is on; you can change this when it ends.',
  'Oyun zaten sürüyor.': 'The game is already on.',
  'En az iki oyuncu gerekiyor.': 'At least two players are needed.',
  'En az beş oyuncu gerekiyor.': 'At least five players are needed.',
  'İki oyuncu gerekiyor.': 'Two players are needed.',
  'Dört oyuncu gerekiyor.': 'Four players are needed.',
};
