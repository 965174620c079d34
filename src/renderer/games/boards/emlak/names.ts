/** What the board's squares, groups and cards are called, and their colours. */
import {
  CHANCE_CARDS,
  COMPANY_GROUP,
  EMLAK_BOARD,
  EMLAK_SALARY,
  TRANSPORT_GROUP,
} from '../../../../domain/games/emlak-board.ts';
import type { EmlakMap } from '../../../../domain/games/emlak.ts';
import type { TextKey } from '../../../catalog/index.ts';
import { translate, type Values } from '../../../core/translate.ts';
import { formatPoints } from '../../kit/index.ts';

/** Lira with a dot between the thousands, in every language. */
export const formatLira = (amount: number): string => `₺${formatPoints(Math.round(amount))}`;

interface EmlakGroup {
  name: TextKey;
  color: string;
  /** On the colour. */
  ink: string;
}

/**
 * The index is the group's number on the board, 0 to 7, so the order must not change.
 */
export const EMLAK_GROUPS: readonly EmlakGroup[] = [
  { name: 'Kahverengi', color: '#9a6640', ink: '#fff4ea' },
  { name: 'Açık mavi', color: '#7fcdf2', ink: '#0c2b3b' },
  { name: 'Pembe', color: '#e769ac', ink: '#3a0b25' },
  { name: 'Turuncu', color: '#f39343', ink: '#3b1a03' },
  { name: 'Kırmızı', color: '#e8474f', ink: '#ffffff' },
  { name: 'Sarı', color: '#f5cd47', ink: '#3a2c00' },
  { name: 'Yeşil', color: '#36b37e', ink: '#ffffff' },
  { name: 'Lacivert', color: '#3f66da', ink: '#ffffff' },
];
const NEUTRAL = '#8b97ab';

/**
 * An undefined group becomes -1 and finds no entry. Transports and companies find none either, so
 * all of these get the neutral colour.
 */
export const groupColor = (group: number | undefined): string => EMLAK_GROUPS[group ?? -1]?.color ?? NEUTRAL;

/**
 * The two groups without an entry in EMLAK_GROUPS have to be caught first. Any other number
 * outside the list throws here, where groupColor would fall back.
 */
export function groupName(group: number): string {
  if (group === TRANSPORT_GROUP) return translate('Ulaşım');
  if (group === COMPANY_GROUP) return translate('Şirketler');
  return translate(EMLAK_GROUPS[group]!.name);
}

/** By seat. */
export const PAWN_COLORS = ['#ff5d6c', '#3fa7ff', '#ffd23f', '#3ddc97', '#b388ff', '#ff9f43'] as const;

/** By the squares that can be bought, in board order. */
const CITY_NAMES: Record<EmlakMap, readonly TextKey[]> = {
  tr: [
    'Kars',
    'Van',
    'Hızlı Tren',
    'Sivas',
    'Samsun',
    'Trabzon',
    'Kayseri',
    'Elektrik',
    'Gaziantep',
    'Mersin',
    'Feribot',
    'Konya',
    'Adana',
    'Eskişehir',
    'Denizli',
    'Bursa',
    'Çanakkale',
    'Otogar',
    'Kapadokya',
    'Ankara',
    'Su İdaresi',
    'Antalya',
    'Fethiye',
    'Alaçatı',
    'İzmir',
    'Havalimanı',
    'Bodrum',
    'İstanbul',
  ],
  world: [
    'Bakü',
    'Kahire',
    'Hızlı Tren',
    'Atina',
    'Lizbon',
    'Prag',
    'Barselona',
    'Elektrik',
    'Amsterdam',
    'Berlin',
    'Kruvaziyer',
    'Roma',
    'Viyana',
    'Seul',
    'Dubai',
    'Singapur',
    'Hong Kong',
    'Otogar',
    'Sidney',
    'Toronto',
    'Su İdaresi',
    'Los Angeles',
    'Paris',
    'Tokyo',
    'Londra',
    'Havalimanı',
    'New York',
    'İstanbul',
  ],
};
/**
 * The squares with a price, in board order. A square's place in this list is its place in
 * CITY_NAMES: square 5 comes third, after 1 and 3, and so finds 'Hızlı Tren'. If the board gains
 * or loses such a square, both name lists must follow, or all later names shift.
 */
const BOUGHT = EMLAK_BOARD.flatMap(({ price }, sq) => (price ? sq : []));

/**
 * Squares that cannot be bought are named by their kind and are the same on both maps. Only the
 * others depend on the map.
 */
export function emlakSquareName(map: EmlakMap, sq: number): string {
  switch (EMLAK_BOARD[sq]?.kind) {
    case 'start':
      return translate('Başlangıç');
    case 'jail':
      return translate('Nezarethane');
    case 'festival':
      return translate('Festival');
    case 'travel':
      return translate('Seyahat');
    case 'chance':
      return translate('Şans');
    case 'tax':
      // There are two tax squares of the same kind, so the number has to tell them apart: 4 is the
      // income tax, and 38 for example gets the other name.
      return sq === 4 ? translate('Gelir Vergisi') : translate('Lüks Vergisi');
    // Cities, transports and companies end here. For a square off the board indexOf gives -1, no
    // name is found and the text is empty.
    default: {
      const name = CITY_NAMES[map][BOUGHT.indexOf(sq)];
      return name ? translate(name) : '';
    }
  }
}

/**
 * The index is the card's id and must match CHANCE_CARDS entry for entry. In the texts {n} is one
 * amount, {a} and {b} are the amounts for a house and a hotel, and {name} is a square. Each
 * placeholder needs a value from chanceCardText.
 */
const CARD_TEXTS: readonly (readonly [title: TextKey, body: TextKey])[] = [
  ['Yola çık!', 'Başlangıç’a ilerle, {n} al.'],
  ['Hayallerin peşinde', '{name} meydanına ilerle. Başlangıç’tan geçersen maaşını al.'],
  ['Acele et!', 'En yakın ulaşıma ilerle. Sahibi varsa iki kat kira öde.'],
  ['Anahtarı unuttun', 'Üç kare geri git.'],
  ['Yakalandın!', 'Doğruca nezarete git. Başlangıç’tan geçmezsin.'],
  ['Torpil', 'Nezaretten çıkış kartı: sakla, gerekince kullan.'],
  ['Banka hatası', 'Hesabına yanlışlıkla {n} yattı. Senin oldu!'],
  ['Kupon tuttu', 'Maç sonucu bildin: {n} al.'],
  ['Radar cezası', 'Hız sınırını aştın: {n} öde.'],
  ['Doğum günün kutlu olsun', 'Herkes sana {n} hediye eder.'],
  ['Apartman yöneticisi seçildin', 'Herkese {n} ikram parası ver.'],
  ['Bakım zamanı', 'Ev başına {a}, otel başına {b} öde.'],
  ['Emlak vergisi', 'Ev başına {a}, otel başına {b} öde.'],
  ['Festival çağırıyor', 'Festival karesine ilerle.'],
  ['Bavulunu hazırla', 'Seyahat karesine ilerle.'],
  ['Kripto çöktü', 'Gece uyandın, her şey kırmızı: {n} öde.'],
  ['Kripto uçtu', 'Aldığın coin ayı aştı: {n} al.'],
  ['Eski telefon', 'Çekmecedeki telefonu sattın: {n} al.'],
  ['Kaporta hasarı', 'Park ederken direğe sürttün: {n} öde.'],
  ['Sigorta ödedi', 'Komşunun ağacı arabana düştü: {n} al.'],
];

/** A card of a later server reads like the last one. */
export function chanceCardText(id: number, map: EmlakMap): { title: string; body: string } {
  // With twenty texts an id of 99 becomes 19. The card below is looked up by the same number, so
  // that text and amounts belong together.
  const known = CARD_TEXTS[id] ? id : CARD_TEXTS.length - 1;
  const [title, body] = CARD_TEXTS[known]!;
  const card = CHANCE_CARDS[known]!;
  // The salary is the starting value of {n}, for the card that sends a pawn to the start and has
  // no amount of its own. The name is that of square 39 on the current map, İstanbul on either
  // one.
  const values: Values = { n: formatLira(EMLAK_SALARY), name: emlakSquareName(map, 39) };
  // A card with its own amount replaces the salary. Without this line a fine would be shown with
  // the wrong sum.
  if ('amount' in card) values.n = formatLira(card.amount);
  // Cards that charge by building have two amounts. Card 11 reads ₺25 for a house and ₺100 for a
  // hotel.
  if ('hotel' in card) Object.assign(values, { a: formatLira(card.house), b: formatLira(card.hotel) });
  return { title: translate(title), body: translate(body, values) };
}
