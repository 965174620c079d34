/*
 * Shows a running auction: the deed, the highest bid and bidder, the time left and, for a seated
 * player who may act, buttons to bid or fold. The panel keeps no state: a button sends its action
 * through act, and the next state brings the new bid.
 */
import { Gavel } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { squarePrice } from '../../../../domain/games/emlak-board.ts';
import type { EmlakState } from '../../../../domain/games/emlak.ts';
import { translate, translateRich } from '../../../core/translate.ts';
import type { Act } from '../../kit/index.ts';
import { DeedCard, EmlakBigButton, EmlakButton, EmlakPanelFrame, SeatText } from './blocks.tsx';
import { formatLira } from './names.ts';

interface AuctionPanelProps {
  s: EmlakState;
  act: Act;
  deadlineAt: number | null;
}

const BID_STEPS = [10, 50, 100];
/**
 * Lower limit for the length that counts as a full timer bar.
 */
const LEAST_TOTAL_MS = 5000;

export function AuctionPanel({ s, act, deadlineAt }: AuctionPanelProps) {
  const { me, seats, turn_ms } = s;
  // Requires a running auction; the panel must not be rendered without one.
  const { sq, bid, bidder, folded } = s.auction!;
  const { seat, can, bid_min: least = 10 } = me;
  // A watcher has no seat and counts as not folded; the buttons check the seat separately.
  const hasFolded = seat !== null && folded[seat];
  // A bid of 30 with a least of 40 offers 40, 80 and 130. The least can lift several steps to the
  // same amount, and the set then keeps one button for it.
  const amounts = new Set(BID_STEPS.map((step) => Math.max(least, (bidder === null ? 0 : bid) + step)));
  return (
    <EmlakPanelFrame className="auction">
      <span className="caps">
        <Gavel size={14} aria-hidden />
        {translate('AÇIK ARTIRMA')}
      </span>
      <DeedCard map={s.map} sq={sq} compact />
      <strong key={bid} className="sum">
        {bidder === null ? '—' : formatLira(bid)}
      </strong>
      <p>
        {bidder === null
          ? translate('Henüz teklif yok · liste fiyatı {n}', { n: formatLira(squarePrice(sq)) })
          : bidder === seat
            ? translate('En yüksek teklif senin')
            : translateRich('{name} veriyor', { name: <SeatText s={s} seat={bidder} /> })}
      </p>
      <TimerBar deadlineAt={deadlineAt} total={Math.max(LEAST_TOTAL_MS, turn_ms)} />
      {seat !== null && !hasFolded && bidder !== seat && can && (
        <div className="choices">
          {[...amounts].map((amount) => (
            <EmlakBigButton
              key={amount}
              disabled={!can.bid || amount > (seats[seat]?.cash ?? 0)}
              onClick={() => act({ op: 'bid', amount })}
            >
              {formatLira(amount)}
            </EmlakBigButton>
          ))}
          <EmlakButton disabled={!can.fold} onClick={() => act({ op: 'fold' })}>
            {translate('Çekil')}
          </EmlakButton>
        </div>
      )}
      {hasFolded && !seats[seat]?.bankrupt && <p>{translate('Çekildin; sonucu izliyorsun.')}</p>}
    </EmlakPanelFrame>
  );
}

/** Empties over the time left: one movement for each deadline. */
export function TimerBar({ deadlineAt, total }: { deadlineAt: number | null; total: number }) {
  const bar = useRef<HTMLElement>(null);
  // Tied to the deadline and total, so other renders do not restart the movement. A null deadline
  // starts none.
  useEffect(() => {
    if (deadlineAt === null) return;
    // The deadline is on the clock of performance.now(), not the time of day. One that has passed
    // gives 0 and an empty bar.
    const left = Math.max(0, deadlineAt - performance.now());
    // With 3000 ms left of 12000 the bar starts at a quarter. More time than the total starts it
    // full, and it still takes all the time left to empty.
    const start = `scaleX(${Math.min(1, left / total)})`;
    // It takes the place of the last one.
    bar.current!.animate([{ transform: start }, { transform: 'scaleX(0)' }], {
      duration: left,
      fill: 'forwards',
    });
  }, [deadlineAt, total]);
  return (
    <span className="timer" aria-hidden>
      <i ref={bar} />
    </span>
  );
}
