/** What covers the reels when there is something to celebrate. */
import { type CSSProperties, type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import type { SlotSeat, SlotSpin, SlotState } from '../../../../domain/games/slot.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { formatChips, prefersReducedMotion } from '../../kit/index.ts';
import { JackpotNumber, useCountUpNumber } from './numbers.tsx';
import { FreeSpinMark } from './SlotDisplay.tsx';
import { winTierLabel } from './symbols.ts';

type Tone = 'free' | 'jackpot' | 'gold';

/**
 * Announced as a status because it can't be pressed away; BigWinOverlay is a button instead and
 * draws its own cover.
 */
const SlotOverlay = ({ tone, children }: { tone: Tone; children: ReactNode }) => (
  <div role="status" className={joinClassNames('cover party', tone)}>
    {children}
  </div>
);

/**
 * Shows at most one cover, in this order: start of the free spins, their end, a big win. SlotView
 * mounts it when the reels stand, so nothing here needs to wait for them.
 */
export function FreeSpinOverlay({ state, seat }: { state: SlotState; seat: SlotSeat }) {
  const { stage, last: spin, free } = seat;
  const [skipped, setSkipped] = useState<number>();
  if (stage === 'fs_intro' && spin && spin.award > 0) {
    return (
      <SlotOverlay tone="free">
        <span className="floating">
          <FreeSpinMark />
        </span>
        <b className="number">{spin.award}</b>
        <strong>{translate('BEDAVA ÇEVİRME')}</strong>
        <span className="pill gold">{translate('Tüm kazançlar ×{n}', { n: state.free_mult })}</span>
      </SlotOverlay>
    );
  }
  // Comes before the check for a big win, so a big last free spin gets no cover of its own while
  // this stage lasts.
  if (stage === 'fs_outro') {
    return (
      <SlotOverlay tone="free">
        <strong>{translate('BEDAVA ÇEVİRMELER BİTTİ')}</strong>
        <JackpotNumber value={free.won} ms={1800} start={0} />
        <small>{translate('{n} bedava çevirmede', { n: free.total })}</small>
      </SlotOverlay>
    );
  }
  // Remembers the id and not a flag, so that dismissing one win doesn't suppress the next.
  if (!spin || skipped === spin.id) return null;
  const isBig = spin.jackpot > 0 || winTierLabel(spin.win, spin.bet);
  return isBig ? <BigWinOverlay key={spin.id} spin={spin} onEnd={() => setSkipped(spin.id)} /> : null;
}

/**
 * How long the full amount stays after counting: a big win is covered for 3000 + 1600 ms, a
 * jackpot for 4200 + 1600 ms, unless it is pressed away.
 */
const STAYS_MS = 1600;

function BigWinOverlay({ spin, onEnd }: { spin: SlotSpin; onEnd(): void }) {
  const { jackpot, win, bet } = spin;
  // The caption gives this total in whole multiples of the bet: 6330 at a bet of 200 reads 31.
  const total = win + jackpot;
  const ms = jackpot ? 4200 : 3000;
  const counted = useCountUpNumber(total, ms, 0);
  // The parent passes a new onEnd at each render. As an effect dependency it would restart the
  // timer each time and the cover could outstay its time.
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    const timer = setTimeout(() => end(), ms + STAYS_MS);
    return () => clearTimeout(timer);
  }, [ms]);
  // The title climbs through the tiers along with the counted amount. Below the lowest tier it
  // borrows the final one. That one exists, because without a jackpot this cover is shown just
  // when the win has a tier.
  const title = jackpot ? 'JACKPOT!' : (winTierLabel(counted, bet) ?? winTierLabel(total, bet)!);
  return (
    <button
      type="button"
      aria-label={translate('Kutlamayı geç')}
      className={joinClassNames('cover party', jackpot ? 'jackpot' : 'gold')}
      onClick={onEnd}
    >
      <CoinRain count={jackpot ? 30 : 20} />
      <strong key={title}>{translate(title)}</strong>
      <b className="number">{formatChips(counted)}</b>
      <small>{translate('bahsin {n} katı', { n: formatChips(Math.floor(total / Math.max(1, bet))) })}</small>
    </button>
  );
}

const CoinRain = ({ count }: { count: number }) =>
  prefersReducedMotion() ? null : (
    <span className="coins" aria-hidden>
      {Array.from({ length: count }, (_, k) => {
        // Scattered by remainders of the index and not by chance: the count re-renders this on
        // many frames, and random values would make the coins jump. Coin 3 gets left 11%, width
        // 13, 1459 ms, a delay of 291 ms and a drift of -13px.
        const style = {
          left: `${(k * 37) % 100}%`,
          width: 12 + ((k * 7) % 10),
          animationDuration: `${1300 + ((k * 53) % 700)}ms`,
          animationDelay: `${(k * 97) % 900}ms`,
          '--drift': `${((k * 29) % 40) - 20}px`,
        } as CSSProperties;
        return <i key={k} style={style} />;
      })}
    </span>
  );
