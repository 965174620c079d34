/** What `renderer/games/boards/tavla` says. */
export const tavla = {
  TAVLA: 'BACKGAMMON',
  '2 kişi · {n} sayıya ulaşan maçı kazanır': '2 players · the first to reach {n} points wins the match',
  Maç: 'Match',
  'Büyük zarı atan başlar. Çift gelirse zar dört kez oynanır.':
    'The higher die begins. Doubles are played four times.',
  'Tek pul açıktır: üstüne gelen kırar. Kırık pul önce bardan girmeli.':
    'A single checker can be hit. A hit checker has to enter from the bar first.',
  'Bütün pullar evdeyken toplanır. Rakip hiç pul toplamadan biterse mars: 2 puan.':
    'Bear off once all checkers are home. If your opponent has borne off none, it’s a gammon: 2 points.',

  'Tavla tahtası': 'Backgammon board',
  Bar: 'Bar',
  Toplananlar: 'Borne off',
  '{n}/15 toplandı': '{n}/15 off',
  'Pip {n}': 'Pips {n}',
  'Büyük zar sende: sen başlıyorsun': 'Your die is higher: you begin',
  '{name} başlıyor': '{name} begins',
  'Oynayacak hamlen yok': 'You have no move',
  '{name} oynayamıyor': '{name} can’t move',
  'Kırık pulunu bardan sok': 'Enter from the bar',
  'Pullarını oyna': 'Move your checkers',
  'Hamlen bitti': 'Your moves are done',
  'Maç bitti': 'The match is over',
  '{n}. oyun · {target} sayıya': 'Game {n} · to {target} points',

  '{n}. OYUN BİTTİ': 'GAME {n} IS OVER',
  'Bu oyunu kazandın': 'You won this game',
  'MARS!': 'GAMMON!',
  'Mars · +{n}': 'Gammon · +{n}',
  'Sonraki oyun {n} sn': 'Next game in {n} s',
  '{n} sayıya': { one: 'To {n} point', other: 'To {n} points' },

  'Zar zaten atıldı.': 'The dice have already been rolled.',
  'Önce zar at.': 'Roll first.',
  'Oynanacak zar kalmadı.': 'No dice are left to play.',
  'Hamlelerin bitmedi.': 'You still have moves to make.',
  'Geri alınacak hamle yok.': 'There is no move to take back.',
  'Geçersiz sayı.': 'Invalid number.',
};
