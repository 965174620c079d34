/*
 * Turns the game's log into sentences. The list takes the newest entries and hands each to
 * emlakEventText, which prepares the names, the square and the amount once and lets the kind of
 * event choose the sentence. Players and squares are put in as elements rather than plain text, so
 * they keep their styling within a translated sentence whatever the word order.
 */
import type { ReactNode } from 'react';
import { EMLAK_BOARD, EXACT_START_BONUS, HOTEL } from '../../../../domain/games/emlak-board.ts';
import type { EmlakLogEntry, EmlakState } from '../../../../domain/games/emlak.ts';
import { translate, translateRich } from '../../../core/translate.ts';
import { SeatName, variables } from './blocks.tsx';
import { chanceCardText, emlakSquareName, formatLira, groupColor } from './names.ts';

/** The last events, the newest first. */
export const EmlakEventLog = ({ s, max }: { s: EmlakState; max: number }) => (
  <ol data-below aria-label={translate('Son olaylar')} aria-live="polite" className="events">
    {s.log
      .slice(-max)
      .toReversed()
      .map((entry) => (
        <li key={entry.n}>{emlakEventText(s, entry)}</li>
      ))}
  </ol>
);

/**
 * Gives null without a square, so it can be built for each entry before it is known whether the
 * sentence uses it. Only cities get a group colour.
 */
const SquareNameText = ({ s, sq }: { s: EmlakState; sq: number | undefined }) =>
  sq === undefined ? null : (
    <b
      className="square"
      style={
        EMLAK_BOARD[sq]?.kind === 'city' ? variables({ '--group': groupColor(EMLAK_BOARD[sq].group) }) : {}
      }
    >
      {emlakSquareName(s.map, sq)}
    </b>
  );

/** Nothing for what only a later server knows. */
export function emlakEventText(s: EmlakState, entry: EmlakLogEntry): ReactNode {
  // Most fields belong to just some kinds of event. The defaults let the parts below be built for
  // all of them, while seat, to, why and how stay undefined, because their absence has a meaning
  // further down.
  const { k, seat, to, amount = 0, a, b, card = 0, why, how, level = 1 } = entry;
  const p = <SeatName s={s} seat={seat} />;
  const o = <SeatName s={s} seat={to} />;
  // Like the other parts, this is only an element and costs nothing visible if the chosen sentence
  // has no place for it.
  const sq = <SquareNameText s={s} sq={entry.sq} />;
  const m = formatLira(amount);
  switch (k) {
    // A double is read from the dice themselves: 3 and 3 get the second wording, 3 and 4 the
    // first.
    case 'roll':
      return a === b
        ? translateRich('{p} {a}+{b} attı · çift!', { p, a, b })
        : translateRich('{p} {a}+{b} attı', { p, a, b });
    // The entry doesn't say why the money came; an amount equal to EXACT_START_BONUS is what marks
    // a landing right on the start. The two sentences can be told apart only while that amount
    // differs from the usual salary.
    case 'salary':
      return amount === EXACT_START_BONUS
        ? translateRich('{p} tam Başlangıç’a geldi: {m}', { p, m })
        : translateRich('{p} maaşını aldı: {m}', { p, m });
    case 'buy':
      return translateRich('{p} {sq} aldı ({m})', { p, sq, m });
    case 'rent':
      return translateRich('{p}, {o} adlı oyuncuya {m} kira ödedi ({sq})', { p, o, m, sq });
    case 'pay':
      return translateRich('{p} {m} ödedi', { p, m });
    case 'gain':
      return translateRich('{p} {m} kazandı', { p, m });
    // Only the title is quoted, looked up by id for the current map, as on the card shown in the
    // middle of the board.
    case 'card':
      return translateRich('{p} şans kartı çekti: {c}', { p, c: <i>{chanceCardText(card, s.map).title}</i> });
    // Three doubles in a row have their own sentence; every other reason shares the general one.
    case 'jail':
      return why === 'doubles'
        ? translateRich('{p} üç kez çift attı: nezarete!', { p })
        : translateRich('{p} nezarete gönderildi', { p });
    // Doubles and card are named by how; whatever else it holds is told as a paid fine.
    case 'free':
      if (how === 'doubles') return translateRich('{p} çift atıp nezaretten çıktı', { p });
      return how === 'card'
        ? translateRich('{p} kartla nezaretten çıktı', { p })
        : translateRich('{p} cezayı ödeyip nezaretten çıktı', { p });
    // The level is the one reached by building. Below HOTEL it is also the number of the house, so
    // level 2 reads as the second house.
    case 'build':
      return level >= HOTEL
        ? translateRich('{p} {sq} üstüne otel dikti', { p, sq })
        : translateRich('{p} {sq} üstüne ev yaptı ({n}. ev)', { p, sq, n: level });
    case 'sell':
      return translateRich('{p} {sq} binasını sattı', { p, sq });
    case 'mortgage':
      return translateRich('{p} {sq} ipotek etti', { p, sq });
    case 'unmortgage':
      return translateRich('{p} {sq} ipoteğini kaldırdı', { p, sq });
    // A missing seat means that nobody bought the square. It is compared with undefined because
    // seat 0 may be the winner.
    case 'auction':
      return seat === undefined
        ? translateRich('{sq} açık artırmada satılmadı', { sq })
        : translateRich('{p} {sq} açık artırmada aldı ({m})', { p, sq, m });
    case 'trade':
      return translateRich('{p} ile {o} takas yaptı', { p, o });
    // With a creditor in the entry, the sentence adds that everything went to that player; without
    // one it ends at the bankruptcy.
    case 'bankrupt':
      return to === undefined
        ? translateRich('{p} iflas etti', { p })
        : translateRich('{p} iflas etti; her şeyi {o} adlı oyuncuya geçti', { p, o });
    case 'festival':
      return translateRich('{p} {sq} festivalini açtı: kira ×2', { p, sq });
    case 'pot':
      return translateRich('{p} festival kasasını aldı: {m}', { p, m });
    case 'travel':
      return translateRich('{p} {sq} karesine uçtu', { p, sq });
    default:
      return null;
  }
}
