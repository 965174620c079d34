import { useState } from 'react';
import { EMLAK_BOARD, groupSquares } from '../../../../domain/games/emlak-board.ts';
import type { EmlakMap, EmlakState } from '../../../../domain/games/emlak.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { Tooltip } from '../../../shell/kit/index.ts';
import type { Act } from '../../kit/index.ts';
import { EmlakBigButton, EmlakButton, EmlakSheet, SeatText, SquareChip, variables } from './blocks.tsx';
import { formatLira, PAWN_COLORS } from './names.ts';

interface TradeEditorProps {
  s: EmlakState;
  act: Act;
  /** Answers an offer. */
  counter: boolean;
  onClose(): void;
}

/**
 * The empty list returned for other squares vanishes in flatMap, which leaves the indexes of the
 * seat's own squares.
 */
const squaresOf = ({ board }: EmlakState, seat: number): number[] =>
  board.flatMap((cell, sq) => (cell && cell.o === seat ? sq : []));

/**
 * Empty when nobody else is left, in which case partner starts undefined and the send button is
 * disabled.
 */
export const tradePartners = ({ seats, me }: EmlakState): number[] =>
  seats.flatMap((seat, index) => (seat && !seat.bankrupt && index !== me.seat ? index : []));

/** Nobody has built in the square's group. */
const groupUnbuilt = ({ board }: Pick<EmlakState, 'board'>, sq: number): boolean =>
  groupSquares(EMLAK_BOARD[sq]!.group!).every((other) => !board[other]?.l);

export function TradeEditor({ s, act, counter, onClose }: TradeEditorProps) {
  // Needs a seated player; the table mounts the editor only when me.seat is not null.
  const seat = s.me.seat!;
  // Read only for the initial values below, so a later change of s.trade doesn't overwrite the
  // picks.
  const answered = counter ? s.trade : null;
  // In a counter the partner stays whoever made the offer, as the buttons for choosing another are
  // not shown.
  const [partner, setPartner] = useState(answered ? answered.from : tradePartners(s)[0]);
  // An offer is seen from the other side.
  const [pickedMine, setGive] = useState(answered?.get ?? []);
  const [pickedTheirs, setGet] = useState(answered?.give ?? []);
  const [giveCash, setGiveCash] = useState(answered?.get_cash ?? 0);
  const [getCash, setGetCash] = useState(answered?.give_cash ?? 0);
  // While this is open, squares may change hands.
  const give = pickedMine.filter((sq) => canTrade(s, seat, sq));
  // A pick that can't be traded is only hidden here, so it returns if the square becomes free
  // again before the next toggle. A toggle writes the filtered list back and drops it for good.
  const get = pickedTheirs.filter((sq) => canTrade(s, partner, sq));
  const mine = s.seats[seat]?.cash ?? 0;
  // No seat has index -1, so without a partner this is 0.
  const theirs = s.seats[partner ?? -1]?.cash ?? 0;
  // The sum only asks whether anything changes hands, on either side: two squares without money
  // make 2, which is enough. Cash was capped when it was typed but is compared again, as a balance
  // can fall while the editor is open.
  const isWhole = give.length + get.length + giveCash + getCash > 0 && giveCash <= mine && getCash <= theirs;
  const title = counter ? translate('Karşı teklif') : translate('Takas öner');

  const choose = (other: number) => {
    setPartner(other);
    setGet([]);
    setGetCash(0);
  };
  const send = () => {
    const deal = { give, get, give_cash: giveCash, get_cash: getCash };
    // A counter names no partner, a new offer does. The editor closes right after sending, without
    // waiting for an answer.
    act(counter ? { op: 'trade_counter', ...deal } : { op: 'trade', to: partner, ...deal });
    onClose();
  };
  return (
    <EmlakSheet label={translate('Takas öner')} onClose={onClose}>
      <h3>{title}</h3>
      {!counter && (
        <div className="partners">
          {tradePartners(s).map((other) => (
            <button
              key={other}
              type="button"
              aria-pressed={other === partner}
              style={variables({ '--owner': PAWN_COLORS[other]! })}
              onClick={() => choose(other)}
            >
              <SeatText s={s} seat={other} />
            </button>
          ))}
        </div>
      )}
      <div className="sides">
        <TradePicker
          title={translate('Verdiklerin')}
          map={s.map}
          s={s}
          list={squaresOf(s, seat)}
          picked={give}
          onToggle={(sq) => setGive(toggled(give, sq))}
          cash={giveCash}
          maxCash={mine}
          onCash={setGiveCash}
        />
        <TradePicker
          title={translate('İstediklerin')}
          map={s.map}
          s={s}
          list={partner === undefined ? [] : squaresOf(s, partner)}
          picked={get}
          onToggle={(sq) => setGet(toggled(get, sq))}
          cash={getCash}
          maxCash={theirs}
          onCash={setGetCash}
        />
      </div>
      <p className="note">
        {translate('Binası olan gruptan mülk takas edilmez. Teklif beklerken sıranın süresi durur.')}
      </p>
      <footer>
        <EmlakButton onClick={onClose}>{translate('Vazgeç')}</EmlakButton>
        <EmlakBigButton disabled={partner === undefined || !isWhole} onClick={send}>
          {translate('Teklifi gönder')}
        </EmlakBigButton>
      </footer>
    </EmlakSheet>
  );
}

/**
 * Ownership and the group's buildings decide. A mortgage doesn't matter here; such a square is
 * only labelled in the list.
 */
const canTrade = (s: EmlakState, owner: number | undefined, sq: number): boolean =>
  s.board[sq]?.o === owner && groupUnbuilt(s, sq);

/**
 * Returns a new array either way, because React ignores an update that hands back the same
 * reference.
 */
const toggled = (list: readonly number[], sq: number): number[] =>
  list.includes(sq) ? list.filter((other) => other !== sq) : [...list, sq];

interface TradePickerProps {
  title: string;
  map: EmlakMap;
  s: EmlakState;
  list: readonly number[];
  picked: readonly number[];
  onToggle(sq: number): void;
  cash: number;
  maxCash: number;
  onCash(cash: number): void;
}

function TradePicker({ title, map, s, list, picked, onToggle, cash, maxCash, onCash }: TradePickerProps) {
  // Makes a whole number from 0 to maxCash of the typed text. Text that is no number gives NaN,
  // which becomes 0. With maxCash at 500, 12.7 turns into 12, -5 into 0 and 900 into 500.
  const type = (text: string) => onCash(Math.min(maxCash, Math.max(0, Math.floor(Number(text)) || 0)));
  // A cash of 0 is passed to the field as empty text, so the placeholder shows and typing doesn't
  // start behind a zero.
  return (
    <div>
      <h4>{title}</h4>
      <ul>
        {!list.length && <li>{translate('Mülk yok')}</li>}
        {list.map((sq) => {
          // Squares of a group with buildings stay in the list but can't be ticked, and a tooltip
          // gives the reason.
          const isFree = groupUnbuilt(s, sq);
          const row = (
            <label className={joinClassNames(!isFree && 'off')}>
              <input
                type="checkbox"
                checked={picked.includes(sq)}
                disabled={!isFree}
                onChange={() => onToggle(sq)}
              />
              <SquareChip map={map} sq={sq} />
              {s.board[sq]?.m && <small>{translate('İPOTEK')}</small>}
            </label>
          );
          return (
            <li key={sq}>{isFree ? row : <Tooltip label={translate('Grubunda bina var')}>{row}</Tooltip>}</li>
          );
        })}
      </ul>
      <span className="money">
        ₺
        <input
          type="number"
          aria-label={translate('{title}: para', { title })}
          min={0}
          max={maxCash}
          step={10}
          placeholder="0"
          value={cash || ''}
          onChange={({ target }) => type(target.value)}
        />
      </span>
      <small>{translate('en çok {n}', { n: formatLira(maxCash) })}</small>
    </div>
  );
}
