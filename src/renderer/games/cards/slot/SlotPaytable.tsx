/*
 * Shows a dialog with the prizes in chips at the given bet, the rules of the special symbols and
 * of the gamble, and a diagram of each pay line. It keeps no state: the amounts are computed on
 * each render from the tables in the game state. Some rule texts carry fixed figures in their
 * wording, such as 20 lines, the 1% jackpot share and the 96% return, so these don't follow a
 * change in the state.
 */
import { X } from 'lucide-react';
import { type ReactNode, useRef } from 'react';
import { SLOT_ROWS, SLOT_SCATTER, SLOT_WILD, type SlotState } from '../../../../domain/games/slot.ts';
import { translate } from '../../../core/translate.ts';
import { IconButton, useBorrowedFocus } from '../../../shell/kit/index.ts';
import { formatChips } from '../../kit/index.ts';
import { SLOT_SYMBOL_IMAGES } from './symbol-art.ts';
import { SEVEN, SLOT_LINE_COLORS, SLOT_SYMBOLS } from './symbols.ts';
import { useEscape } from './use-escape.ts';

interface SlotPaytableProps {
  state: SlotState;
  bet: number;
  onClose(): void;
}

/** What everything pays at this bet, and the rules. */
export function SlotPaytable({ state, bet, onClose }: SlotPaytableProps) {
  // `pay` has a row for each symbol, and the row begins at three of a kind: `prizes[count - 3]`
  // reads index 2 for five. The list is reversed only after mapping, so `sym` still fits its
  // picture and name.
  const { pay, lines, scatter_pay, free_spins, free_mult, jackpot_full_bet, gamble_steps } = state;
  // Line prizes are multiples of the bet per line: a bet of 100 on 20 lines is 5, and a prize of
  // 40 then pays 200.
  const lineBet = bet / lines.length;
  // Unlike `pay`, this table is indexed by the number of diamonds itself, so the slice begins at
  // three and gives the values for 3, 4 and 5.
  const [a, b, c] = scatter_pay.slice(3);
  // Indexed by the number of diamonds too.
  const [x, y, z] = free_spins.slice(3);
  const sheet = useRef<HTMLDivElement>(null);
  useBorrowedFocus(sheet);
  useEscape(sheet, onClose);
  return (
    <div ref={sheet} role="dialog" aria-label={translate('ÖDEME TABLOSU')} className="glass paytable">
      <header>
        <h3>{translate('ÖDEME TABLOSU')}</h3>
        <small>{translate('bahis {n} · hat {m}', { n: formatChips(bet), m: formatChips(lineBet) })}</small>
        <IconButton label={translate('Kapat')} autoFocus onClick={onClose}>
          <X size={18} aria-hidden />
        </IconButton>
      </header>
      <ul className="prizes">
        {pay
          .map((prizes, sym) => (
            <li key={sym}>
              <img src={SLOT_SYMBOL_IMAGES[sym]} alt="" />
              <b>{translate(SLOT_SYMBOLS[sym]!)}</b>
              <dl>
                {[5, 4, 3].map((count) => (
                  <div key={count}>
                    <dt>{count}×</dt>
                    <dd>{formatChips(prizes[count - 3]! * lineBet)}</dd>
                  </div>
                ))}
              </dl>
            </li>
          ))
          .toReversed()}
      </ul>
      <ul className="specials">
        <PaytableRow sym={SLOT_WILD} title={translate('WILD (Taç)')}>
          {translate('Yalnızca 2., 3. ve 4. makarada çıkar; elmas dışındaki her simgenin yerine geçer.')}
        </PaytableRow>
        <PaytableRow sym={SLOT_SCATTER} title={translate('ELMAS (Scatter)')}>
          {translate(
            'Her yerde sayılır. 3, 4, 5 elmas: bahsin {a}, {b}, {c} katı ve {x}, {y}, {z} bedava çevirme. Bedava çevirmede bütün kazançlar ×{m}; yeniden yakalanabilir.',
            { a, b, c, x, y, z, m: free_mult },
          )}
        </PaytableRow>
        <PaytableRow sym={SEVEN} title={translate('JACKPOT')}>
          {translate(
            'Bir hatta 5 Yedi (wild dahil) ortak jackpot’u kazandırır: {n} ve üstü bahiste tamamını, altında bahisle orantılı payını. Her çevirmenin %1’i jackpot’a eklenir.',
            { n: formatChips(jackpot_full_bet) },
          )}
        </PaytableRow>
        <PaytableRow title={translate('RİSK')}>
          {translate(
            'Elle çevirdiğin kazancı alabilir ya da riske girebilirsin: kartın rengini bil ×2, türünü bil ×4. En çok {n} kez; bilemezsen kazanç gider. Otomatik çevirmede kazanç doğrudan bakiyene geçer.',
            { n: gamble_steps },
          )}
        </PaytableRow>
      </ul>
      <h3>{translate('20 HAT')}</h3>
      <ol className="ways">
        {lines.map((rows, line) => (
          <li key={line}>
            <LineDiagram rows={rows} color={SLOT_LINE_COLORS[line]!} />
            {line + 1}
          </li>
        ))}
      </ol>
      <p>
        {translate(
          'Kazanç soldan sağa, ilk makaradan başlayan art arda aynı simgelerdir; her hatta en uzun dizi öder, hatlar toplanır. Kuramsal geri dönüş yaklaşık %96. Fişler sanaldır.',
        )}
      </p>
    </div>
  );
}

interface PaytableRowProps {
  /**
   * Left out for a row without a picture, where an empty span takes its place. The test is against
   * undefined because 0 is a symbol as well.
   */
  sym?: number;
  title: string;
  children: ReactNode;
}

const PaytableRow = ({ sym, title, children }: PaytableRowProps) => (
  <li>
    {sym === undefined ? <span /> : <img src={SLOT_SYMBOL_IMAGES[sym]} alt="" />}
    <p>
      <b>{title}</b>
      {children}
    </p>
  </li>
);

/**
 * `rows` names one row for each reel, and that cell gets the line's colour. Cells are 8 wide at
 * steps of 10, so the fifth reel ends at 4 × 10 + 8 = 48 and the third row at 28, the size of the
 * view box.
 */
const LineDiagram = ({ rows, color }: { rows: number[]; color: string }) => (
  <svg viewBox="0 0 48 28" aria-hidden>
    {rows.flatMap((own, reel) =>
      Array.from({ length: SLOT_ROWS }, (_, row) => (
        <rect
          key={`${reel}${row}`}
          x={10 * reel}
          y={10 * row}
          width="8"
          height="8"
          rx="2"
          fill={row === own ? color : '#ffffff1f'}
        />
      )),
    )}
  </svg>
);
