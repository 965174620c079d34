/*
 * Shows an open trade to either of its two players, in the same two columns for both: what the
 * viewer would get and what they would hand over. The receiver can accept, reject or, while
 * counters are left, answer with one; the sender can only take the offer back. Those answers go
 * out through act, except the counter, which is left to the parent through onCounter.
 */
import { ArrowLeftRight } from 'lucide-react';
import { useState } from 'react';
import {
  type EmlakMap,
  type EmlakState,
  type EmlakTrade,
  TRADE_ANSWER_MS,
} from '../../../../domain/games/emlak.ts';
import { translate, translateRich } from '../../../core/translate.ts';
import type { Act } from '../../kit/index.ts';
import { TimerBar } from './AuctionPanel.tsx';
import { EmlakBigButton, EmlakButton, EmlakPanelFrame, SeatText, SquareChip } from './blocks.tsx';
import { formatLira } from './names.ts';

interface TradeOfferPanelProps {
  s: EmlakState;
  trade: EmlakTrade;
  /** My seat. */
  me: number;
  act: Act;
  onCounter(): void;
}

export function TradeOfferPanel({ s, trade, me, act, onCounter }: TradeOfferPanelProps) {
  // Whoever is not the receiver is treated as the sender, so me has to be one of the two seats.
  const isForMe = trade.to === me;
  // Both are named from the sender's side, as in the trade, and swap columns with the viewer. If
  // 200 is offered for square 6, the receiver sees 200 as the gain and 6 as the loss, and the
  // sender the reverse.
  const given = { cash: trade.give_cash, props: trade.give };
  const wanted = { cash: trade.get_cash, props: trade.get };
  const name = <SeatText s={s} seat={isForMe ? trade.from : trade.to} />;
  return (
    <EmlakPanelFrame className="offer">
      <span className="caps">
        <ArrowLeftRight size={14} aria-hidden />
        {isForMe ? translate('TAKAS TEKLİFİ') : translate('TEKLİFİN GİTTİ')}
      </span>
      <p>
        {isForMe
          ? translateRich('{name} sana teklif ediyor', { name })
          : translateRich('{name} yanıtlıyor…', { name })}
      </p>
      <div className="sides">
        <TradeSide title={translate('Alacakların')} map={s.map} side={isForMe ? given : wanted} tone="good" />
        <TradeSide title={translate('Vereceklerin')} map={s.map} side={isForMe ? wanted : given} tone="bad" />
      </div>
      <AnswerTime key={`${trade.id} ${trade.ms}`} ms={trade.ms} />
      <div className="choices">
        {isForMe ? (
          <>
            <EmlakBigButton onClick={() => act({ op: 'trade_accept' })}>
              {translate('Kabul et')}
            </EmlakBigButton>
            {trade.counters < trade.max_counters && (
              <EmlakButton onClick={onCounter}>{translate('Karşı teklif')}</EmlakButton>
            )}
            <EmlakButton danger onClick={() => act({ op: 'trade_reject' })}>
              {translate('Reddet')}
            </EmlakButton>
          </>
        ) : (
          <EmlakButton onClick={() => act({ op: 'trade_cancel' })}>
            {translate('Teklifi geri çek')}
          </EmlakButton>
        )}
      </div>
    </EmlakPanelFrame>
  );
}

/** Begins anew with each offer and each new time. */
function AnswerTime({ ms }: { ms: number }) {
  // The end is fixed once, on mount: 12000 ms left at clock 5000 gives 17000. Computed on each
  // render it would keep moving away. The caller's key, made of the offer's id and its ms, mounts
  // a fresh one when either changes.
  const [deadlineAt] = useState(() => performance.now() + ms);
  return <TimerBar deadlineAt={deadlineAt} total={TRADE_ANSWER_MS} />;
}

interface TradeSideProps {
  title: string;
  map: EmlakMap;
  side: { cash: number; props: readonly number[] };
  tone: 'good' | 'bad';
}

/**
 * The text for nothing appears only when a side has neither cash nor squares. A cash of 0 beside
 * squares is left out.
 */
const TradeSide = ({ title, map, side: { cash, props }, tone }: TradeSideProps) => (
  <div className={tone}>
    <h4>{title}</h4>
    {!cash && !props.length && <small>{translate('Hiçbir şey')}</small>}
    {props.map((sq) => (
      <SquareChip key={sq} map={map} sq={sq} />
    ))}
    {cash > 0 && <b>{formatLira(cash)}</b>}
  </div>
);
