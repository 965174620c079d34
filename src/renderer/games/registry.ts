/** All games, with the words that the picker shows for them. */
import type { GameKind } from '../../domain/records.ts';
import type { TextKey } from '../catalog/index.ts';
import { amiral } from './boards/amiral/index.ts';
import { ciz } from './boards/ciz/index.ts';
import { dama } from './boards/dama/index.ts';
import { emlak } from './boards/emlak/index.ts';
import { kelime } from './boards/kelime/index.ts';
import { okey } from './boards/okey/index.ts';
import { okeyNormal } from './boards/okey_normal/index.ts';
import { satranc } from './boards/satranc/index.ts';
import { tavla } from './boards/tavla/index.ts';
import { vampir } from './boards/vampir/index.ts';
import { batak } from './cards/batak/index.ts';
import { blackjack } from './cards/blackjack/index.ts';
import { king } from './cards/king/index.ts';
import { pisti } from './cards/pisti/index.ts';
import { poker } from './cards/poker/index.ts';
import { renk } from './cards/renk/index.ts';
import { slot } from './cards/slot/index.ts';
import type { Game } from './kit/game.ts';

/**
 * The ids tie a game to its heading in PICKER_GROUPS.
 */
type PickerGroup = 'kart' | 'sans' | 'tas' | 'parti';

/**
 * What a game's own folder exports, joined with the words for the picker. The words live here, so
 * that a game's folder needs to know nothing of the picker.
 */
export interface GameCatalogEntry extends Game {
  /**
   * Comes from the key in the table below, so the two can't differ.
   */
  kind: GameKind;
  /**
   * The Turkish text is itself the key for the translation: whoever rewords it here changes the
   * key too.
   */
  title: TextKey;
  /**
   * A whole phrase such as '5–12 kişi', not a pair of numbers.
   */
  players: TextKey;
  blurb: TextKey;
  group: PickerGroup;
}

/**
 * The Record type demands an entry for every GameKind and refuses unknown ones, so a new kind
 * doesn't compile until it has its words here. Each game's own fields are spread last and would
 * win over a word of the same name. Mind the two okey games: the kind 'okey' is titled '101 Okey',
 * while plain 'Okey' is 'okey_normal'. The order of the entries is not that of the picker, which
 * gameKindOrder gives.
 */
const games: Record<GameKind, Omit<GameCatalogEntry, 'kind'>> = {
  vampir: {
    title: 'Vampir Köylü',
    players: '5–12 kişi',
    group: 'parti',
    blurb: 'Gizli roller: gece vampirler avlanır, gündüz köy konuşup oylar. Doktor, gözcü, avcı, soytarı.',
    ...vampir,
  },
  slot: {
    title: 'Slot',
    players: '1–8 kişi',
    group: 'sans',
    blurb: '5 makara, 20 hat: wild, bedava çevirme, risk ve ortak jackpot. Herkes kendi makinesinde.',
    ...slot,
  },
  emlak: {
    title: 'Emlak Kralı',
    players: '2–6 kişi',
    group: 'tas',
    blurb: 'Şehirleri kap, ev ve otel dik, takasla pazarlık yap; süre bitince en zengin kazanır.',
    ...emlak,
  },
  amiral: {
    title: 'Amiral Battı',
    players: '2 kişi',
    group: 'tas',
    blurb: 'Gemilerini diz, rakibin donanmasını batır. İsabet ettiren yeniden atar.',
    ...amiral,
  },
  satranc: {
    title: 'Satranç',
    players: '2 kişi',
    group: 'tas',
    blurb: 'Saatli satranç: 3+2, 5+0 ya da 10+0. Bilgisayarla da oynanır.',
    ...satranc,
  },
  king: {
    title: 'King',
    players: '4 kişi',
    group: 'kart',
    blurb: '20 el: 2 koz, 3 ceza seç; rıfkıdan kaç.',
    ...king,
  },
  batak: {
    title: 'İhaleli Batak',
    players: '4 kişi',
    group: 'kart',
    blurb: 'Tekli ya da eşli; ihaleyi al, kozu seç, tuttur.',
    ...batak,
  },
  renk: {
    title: 'Renk Eşle',
    players: '2–6 kişi',
    group: 'kart',
    blurb: 'Rengi ya da sayıyı eşle; atla, yön değiştir, +2, +4. Son kartı söylemeyi unutma!',
    ...renk,
  },
  poker: {
    title: 'Texas Hold’em',
    players: '2–8 kişi',
    group: 'kart',
    blurb: 'Kör bahis, flop, turn, river; yan potlar ve all-in. Maç ya da kalıcı cüzdanla serbest masa.',
    ...poker,
  },
  kelime: {
    title: 'Kelime Avı',
    players: '1–6 kişi',
    group: 'parti',
    blurb: 'Sözcük avı: aynı sözcüğü herkes birlikte çözer. Tek başına da oynanır.',
    ...kelime,
  },
  dama: {
    title: 'Dama',
    players: '2 kişi',
    group: 'tas',
    blurb: 'Türk daması: zorunlu alış, uçan dama. Bilgisayarla da oynanır.',
    ...dama,
  },
  tavla: {
    title: 'Tavla',
    players: '2 kişi',
    group: 'tas',
    blurb: 'Mars’lı Türk tavlası; 3, 5 ya da 7 sayıya maç. Bilgisayarla da oynanır.',
    ...tavla,
  },
  ciz: {
    title: 'Çiz ve Tahmin Et',
    players: '2–10 kişi',
    group: 'parti',
    blurb: 'Sırayla çiz, diğerleri yazarak bilsin; hızlı bilen kazanır.',
    ...ciz,
  },
  okey_normal: {
    title: 'Okey',
    players: '2–4 kişi',
    group: 'tas',
    blurb: 'Klasik okey: 14 taşı diz, 15.’yi atıp bit. Bilgisayarla da oynanır.',
    ...okeyNormal,
  },
  blackjack: {
    title: 'Blackjack',
    players: '1–5 kişi',
    group: 'kart',
    blurb: 'Krupiyeye karşı 21. Böl, ikiye katla; hedefe ilk ulaşan kazanır.',
    ...blackjack,
  },
  pisti: {
    title: 'Pişti',
    players: '2–4 kişi',
    group: 'kart',
    blurb: 'Valeyle topla, tek karta pişti yap. Bilgisayarla da oynanır.',
    ...pisti,
  },
  okey: {
    title: '101 Okey',
    players: '2–4 kişi',
    group: 'tas',
    blurb: 'Tekli ya da eşli; 101 aç, işle, okeyle bitir. Bilgisayarla da oynanır.',
    ...okey,
  },
};

/**
 * Built once, when the module loads, so entries keep their identity and can be compared by
 * reference. Object.entries gives its keys as plain strings, hence the cast; it holds because the
 * keys of games are checked against GameKind. The order follows the table above, with 'vampir'
 * first.
 */
export const gameCatalog: readonly GameCatalogEntry[] = Object.entries(games).map(([kind, game]) => ({
  kind: kind as GameKind,
  ...game,
}));

/**
 * Takes any string, because a kind may come from an address or from a table of a later version. An
 * unknown one, such as 'bilardo' or an empty string, gives undefined, and the caller must have an
 * answer to that. Searching the list also keeps inherited names out: 'constructor' finds nothing
 * here, while games['constructor'] would find something.
 */
export const findGame = (kind: string): GameCatalogEntry | undefined =>
  gameCatalog.find((game) => game.kind === kind);

/**
 * The groups in a fixed order, with their headings. Unlike the table of games, this list isn't
 * checked for completeness: a new PickerGroup without a row here still compiles.
 */
export const PICKER_GROUPS: readonly { id: PickerGroup; label: TextKey }[] = [
  { id: 'kart', label: 'Kart oyunları' },
  { id: 'sans', label: 'Şans oyunları' },
  { id: 'tas', label: 'Taş ve tahta' },
  { id: 'parti', label: 'Kelime ve parti' },
];

/** The order within a group. */
export const gameKindOrder: readonly GameKind[] = [
  'slot',
  'blackjack',
  'poker',
  'pisti',
  'batak',
  'king',
  'renk',
  'okey',
  'okey_normal',
  'emlak',
  'tavla',
  'satranc',
  'dama',
  'amiral',
  'vampir',
  'kelime',
  'ciz',
];
