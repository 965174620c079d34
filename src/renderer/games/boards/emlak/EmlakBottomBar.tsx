import { ArrowLeftRight, Box, Briefcase, RotateCw, Square } from 'lucide-react';
import { useState } from 'react';
import type { EmlakState } from '../../../../domain/games/emlak.ts';
import type { Id } from '../../../../domain/records.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { IconButton, Tooltip } from '../../../shell/kit/index.ts';
import {
  type Act,
  SeatButton,
  SecondsLeft,
  TakeSeatButton,
  useCountdown,
  usePlayerInfo,
} from '../../kit/index.ts';
import type { Rotation } from './layout.ts';
import { emlakSquareName } from './names.ts';
import { tradePartners } from './TradeEditor.tsx';
import type { EmlakViewPrefs } from './use-emlak-view.ts';

interface EmlakBottomBarProps {
  s: EmlakState;
  meId: Id | undefined;
  act: Act;
  deadlineAt: number | null;
  /**
   * The current view belongs to the caller; the bar only proposes a changed copy.
   */
  view: EmlakViewPrefs;
  setView(view: EmlakViewPrefs): void;
  /** Opens what I own. */
  onSheet(): void;
  /**
   * Called only while canTrade holds, as the button is disabled otherwise.
   */
  onTrade(): void;
}

export function EmlakBottomBar(props: EmlakBottomBarProps) {
  const { s, meId, act, deadlineAt, view, setView, onSheet, onTrade } = props;
  const { phase, step, seats, turn, me, trade, ends_ms } = s;
  const isPlaying = phase === 'playing';
  const isSeated = me.seat !== null;
  // Compares users, not seats: it is mine when the seat on turn is held by my user id.
  const isMine = isPlaying && turn !== null && seats[turn]?.user === meId;
  // Hooks must run on each render, also when nobody is on turn. Index -1 then finds no seat, and
  // the lookup is made without a real user.
  const { name } = usePlayerInfo(seats[turn ?? -1]?.user ?? '');
  // The right to trade isn't enough; there must also be a partner to trade with, or the editor
  // would open with nobody to choose.
  const canTrade = Boolean(me.can?.trade) && tradePartners(s).length > 0;
  // The step's countdown is hidden while a token moves and while a trade is open. The match clock
  // is keyed by ends_ms because it reads its time only when mounted. Turning the board goes 0, 1,
  // 2, 3 and back to 0. During play someone without a seat is offered the seats of bots that
  // aren't bankrupt; everyone else gets the ordinary seat button.
  return (
    <div className="game-bar">
      <span className={joinClassNames('line', isMine && 'mine')}>{statusText(s, name, isMine)}</span>
      {isPlaying && step !== 'wait' && !trade && <SecondsLeft deadlineAt={deadlineAt} />}
      <span className="info">
        {isPlaying && ends_ms !== null && <MatchClock key={ends_ms} ms={ends_ms} isLast={s.final_round} />}
      </span>
      {isSeated && isPlaying && (
        <>
          <IconButton label={translate('Mülklerim')} onClick={onSheet}>
            <Briefcase size={18} aria-hidden />
          </IconButton>
          <Tooltip
            label={canTrade ? translate('Takas öner') : translate('Takas yalnızca kendi sıranda önerilir')}
          >
            <button
              type="button"
              className="kit-icon-button"
              aria-label={translate('Takas öner')}
              disabled={!canTrade}
              onClick={onTrade}
            >
              <ArrowLeftRight size={18} aria-hidden />
            </button>
          </Tooltip>
        </>
      )}
      <IconButton
        label={view.tilt ? translate('Düz görünüm') : translate('2.5D görünüm')}
        onClick={() => setView({ ...view, tilt: !view.tilt })}
      >
        {view.tilt ? <Square size={18} aria-hidden /> : <Box size={18} aria-hidden />}
      </IconButton>
      <IconButton
        label={translate('Tahtayı döndür')}
        onClick={() => setView({ ...view, rot: ((view.rot + 1) % 4) as Rotation })}
      >
        <RotateCw size={18} aria-hidden />
      </IconButton>
      {isSeated || !isPlaying ? (
        <SeatButton state={s} act={act} />
      ) : (
        <TakeSeatButton seats={seats.filter((seat) => seat?.bot && !seat.bankrupt)} act={act} />
      )}
    </div>
  );
}

/**
 * An open trade hides the step's text for everyone, so its check must stay before the switch.
 */
function statusText(s: EmlakState, name: string, isMine: boolean): string {
  const { phase, step = 'roll', seats, turn, trade, buy, auction, map } = s;
  if (phase !== 'playing') return translate('Oyun bitti');
  if (trade) return translate('Takas teklifi bekleniyor');
  // The square comes from the purchase or else from the auction. The ?? keeps a square with index
  // 0, and undefined means the step has no square to name.
  const sq = buy ?? auction?.sq;
  const place = sq === undefined ? '' : emlakSquareName(map, sq);
  switch (step) {
    case 'wait':
      return isMine ? translate('Piyonun ilerliyor…') : translate('{name} ilerliyor…', { name });
    case 'buy':
      return isMine
        ? translate('{place} senin olsun mu?', { place })
        : translate('{name}, {place} için düşünüyor', { name, place });
    case 'auction':
      return translate('Açık artırma: {place}', { place });
    case 'festival':
      return isMine
        ? translate('Festival şehrini seç')
        : translate('{name} festival şehrini seçiyor', { name });
    case 'travel':
      return isMine ? translate('Uçacağın kareyi seç') : translate('{name} uçacağı yeri seçiyor', { name });
    case 'debt':
      return isMine
        ? translate('Borcunu öde ya da iflas et')
        : translate('{name} borcu için para arıyor', { name });
    case 'act':
      // Only the player on turn learns whether a double calls for another throw; the others read
      // the same line in both cases.
      if (!isMine) return translate('{name} hamlesini bitiriyor', { name });
      return s.again ? translate('Çift attın: yeniden at') : translate('Bina yap, takas öner ya da bitir');
    // Covers roll, a missing step and any step not listed above. The jail count is tested by type
    // because 0 also means held, and only the others are told about it.
    default:
      if (isMine) return translate('Sıra sende: zar at');
      return typeof seats[turn ?? -1]?.jail === 'number'
        ? translate('{name} nezarette', { name })
        : translate('{name} zar atacak', { name });
  }
}

/** What is left of the match; to be made anew with each new time. */
function MatchClock({ ms, isLast }: { ms: number; isLast: boolean }) {
  // The remaining time is turned into a fixed end once, on the first render. Adding ms anew on
  // each render would push the end ahead for ever, and a changed ms alone has no effect here,
  // hence the key at the caller.
  const [end] = useState(() => performance.now() + ms);
  // Counted even when the last round replaces the clock, since a hook can't be skipped. 125
  // seconds are shown as 2:05, and a missing value as 0:00.
  const seconds = useCountdown(end) ?? 0;
  return isLast ? (
    <Tooltip label={translate('Süre doldu: bu tur son tur')}>
      <b className="last-lap">{translate('SON TUR')}</b>
    </Tooltip>
  ) : (
    <Tooltip label={translate('Maçın kalan süresi')}>
      <span>
        {Math.floor(seconds / 60)}:{String(seconds % 60).padStart(2, '0')}
      </span>
    </Tooltip>
  );
}
