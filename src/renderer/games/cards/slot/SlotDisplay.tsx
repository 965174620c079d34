/** Everything of the machine that only tells: jackpot, message, meters. */
import { Gift, Info, LogOut } from 'lucide-react';
import type { ReactNode } from 'react';
import { SLOT_SCATTER, type SlotSeat, type SlotSpin, type SlotState } from '../../../../domain/games/slot.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { IconButton } from '../../../shell/kit/index.ts';
import { type Act, formatChips, gameSoundRecipes } from '../../kit/index.ts';
import { JackpotNumber } from './numbers.tsx';
import { SLOT_SYMBOL_IMAGES } from './symbol-art.ts';
import { SEVEN, SLOT_LINE_COLORS, SLOT_SYMBOLS } from './symbols.ts';
import type { CycleEntry } from './use-win-line-cycle.ts';

interface SlotHeaderProps {
  state: SlotState;
  /**
   * Gates the daily bonus and the button for leaving the machine; the pay table stays available
   * without it.
   */
  mine: boolean;
  act: Act;
  onPaytable(): void;
}

export function SlotHeader({ state, mine, act, onPaytable }: SlotHeaderProps) {
  const { lines, jackpot, jackpot_full_bet, daily_bonus, me } = state;
  return (
    <header className="marquee">
      <span className="pill">
        {lines.length} <small>{translate('HAT')}</small>
      </span>
      <div
        className="jackpot"
        title={translate('Bir hatta 5 Yedi jackpot’u kazandırır ({n} ve üstü bahiste tamamını)', {
          n: formatChips(jackpot_full_bet),
        })}
      >
        <img src={SLOT_SYMBOL_IMAGES[SEVEN]} alt="" />
        <span className="felt-caps">{translate('JACKPOT')}</span>
        <JackpotNumber value={jackpot} ms={900} />
      </div>
      <span className="tools">
        {mine && me.bonus_ready && (
          <IconButton
            label={translate('Günlük ödülü al')}
            hint={translate('Günlük ödül: +{n} fiş', { n: formatChips(daily_bonus) })}
            className="bonus"
            onClick={() => {
              // Sounds at the click, without waiting for the state to change.
              gameSoundRecipes.chips();
              act({ op: 'bonus' });
            }}
          >
            <Gift size={18} aria-hidden />
          </IconButton>
        )}
        <IconButton label={translate('Ödeme tablosu ve kurallar')} onClick={onPaytable}>
          <Info size={18} aria-hidden />
        </IconButton>
        {mine && (
          <IconButton label={translate('Makineden kalk')} onClick={() => act({ op: 'leave' })}>
            <LogOut size={18} aria-hidden />
          </IconButton>
        )}
      </span>
    </header>
  );
}

interface SlotMessageProps {
  /** Null while the reels turn. */
  spin: SlotSpin | null;
  /**
   * Null for a viewer without a seat, who is invited to sit down instead of being wished luck.
   */
  seat: SlotSeat | null;
  /**
   * A line's index selects that line's win and 'scatter' the diamonds' win; an entry that matches
   * neither falls back to the total.
   */
  entry: CycleEntry;
}

export const SlotMessage = (props: SlotMessageProps) => (
  <p className="say" role="status">
    {messageOf(props)}
  </p>
);

/**
 * Goes from the special to the general: first no win, then the line named by `entry`, then the
 * diamonds, and at last the total. A null spin counts as no win and has no scatters, so turning
 * reels show only the neutral text.
 */
function messageOf({ spin, seat, entry }: SlotMessageProps): ReactNode {
  // The jackpot is kept apart from `win`: a win of 400 and a jackpot of 9000 are announced as
  // 9400.
  const total = spin ? spin.win + spin.jackpot : 0;
  if (!spin || !total) {
    // Reached only without a win, so two diamonds next to a paying line are not called a near
    // miss.
    if (spin?.scatters === 2) return translate('Az kaldı! Bir elmas daha bedava çevirme getirirdi.');
    return seat ? translate('İyi şanslar!') : translate('Bir makineye otur, makaraları çevir');
  }
  // Line indexes start at 0, hence the `+ 1` in the label below. 'all' and 'scatter' find nothing
  // here.
  const line = spin.lines.find((won) => won.line === entry);
  if (line) {
    return (
      <>
        <span style={{ color: SLOT_LINE_COLORS[line.line] }}>
          {translate('HAT {n}', { n: line.line + 1 })}
        </span>
        {` · ${line.count}× ${translate(SLOT_SYMBOLS[line.sym]!)} · `}
        <b>{formatChips(line.amount)}</b>
      </>
    );
  }
  if (entry === 'scatter' && spin.scatter_win > 0) {
    return (
      <>
        <span className="cyan">{translate('{n} ELMAS', { n: spin.scatters })}</span>
        {' · '}
        <b>{formatChips(spin.scatter_win)}</b>
      </>
    );
  }
  // A jackpot changes the heading only; the amount still includes the other wins of the spin.
  return (
    <>
      {spin.jackpot > 0 ? translate('JACKPOT!') : translate('KAZANDIN')} <b>{formatChips(total)}</b>
    </>
  );
}

interface FreeSpinBarProps {
  state: SlotState;
  seat: SlotSeat;
  /**
   * Passed in apart from the seat, so the caller decides which amount is on show.
   */
  won: number;
}

export function FreeSpinBar({ state: { free_mult }, seat: { free }, won }: FreeSpinBarProps) {
  // The number of the current free spin, kept from passing the total. Of 10 spins, 10 left gives 1
  // rather than 0, 7 left gives 3, and none left gives 10.
  const n = Math.min(free.total, Math.max(1, free.total - free.left));
  return (
    <p className="say free">
      <FreeSpinMark />
      {translate('BEDAVA ÇEVİRME {n} / {total}', { n, total: free.total })}
      <span className="pill gold">×{free_mult}</span>
      {' · '}
      <b>{formatChips(won)}</b>
    </p>
  );
}

/**
 * Without a label the `alt` is empty, which marks the picture as decoration for screen readers.
 */
export const FreeSpinMark = ({ label = '' }: { label?: string }) => (
  <img src={SLOT_SYMBOL_IMAGES[SLOT_SCATTER]} alt={label} className="mark" />
);

interface SlotMetersProps {
  /**
   * Undefined shows a dash, so a missing balance is not mistaken for 0.
   */
  balance: number | undefined;
  win: number;
  bet: number;
}

/**
 * A win above ten times the bet gets the longer time: at a bet of 50, a win of 500 passes 500 ms
 * and a win of 501 passes 1600. The note under the bet assumes 20 lines, so a bet of 100 shows 5
 * per line.
 */
export const SlotMeters = ({ balance, win, bet }: SlotMetersProps) => (
  <dl className="meters">
    <SlotMeter title={translate('BAKİYE')}>{balance === undefined ? '—' : formatChips(balance)}</SlotMeter>
    <SlotMeter title={translate('KAZANÇ')} isGold={win > 0}>
      <JackpotNumber value={win} ms={win > 10 * bet ? 1600 : 500} />
    </SlotMeter>
    <SlotMeter title={translate('BAHİS')} note={translate('hat {n}', { n: formatChips(bet / 20) })}>
      {formatChips(bet)}
    </SlotMeter>
  </dl>
);

interface SlotMeterProps {
  title: string;
  note?: string;
  isGold?: boolean;
  children: ReactNode;
}

const SlotMeter = ({ title, note, isGold, children }: SlotMeterProps) => (
  <div>
    <dt>
      {title} {note && <small>{note}</small>}
    </dt>
    <dd className={joinClassNames(isGold && 'gold')}>{children}</dd>
  </div>
);
