/*
 * Puts the whole table together: panel, shoe, dealer, seats, the flight of cleared cards, the
 * result and the bar of actions. It holds the refs that these parts share, so cards can travel
 * from the shoe to a hand and from the table to the tray. Everything shown comes from the game's
 * state, and whatever a player does leaves through the one act made for this channel. Sounds and
 * the clearing flight are hooks that watch the same state.
 */
import { Target } from 'lucide-react';
import { type CSSProperties, useRef } from 'react';
import type { BlackjackState } from '../../../../domain/games/blackjack.ts';
import type { Id } from '../../../../domain/records.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { translate } from '../../../core/translate.ts';
import {
  actIn,
  BurstText,
  FeltTable,
  formatChips,
  type GameViewProps,
  useCountdown,
  useLiveAfterMount,
  usePlayerInfo,
} from '../../kit/index.ts';
import { HandTotalBadge } from './badges.tsx';
import { BlackjackActionBar } from './BlackjackActionBar.tsx';
import { BlackjackSeatColumn } from './BlackjackSeatColumn.tsx';
import { BlackjackShoe } from './BlackjackShoe.tsx';
import './blackjack.css';
import { DiscardFlightLayer, useTableClearFlight } from './clear-flight.tsx';
import { DealtCard, type Dealing } from './dealt.tsx';
import { seatHands } from './hands.ts';
import { BlackjackMatchPanel, BlackjackWalletPanel } from './panels.tsx';
import { useBlackjackSounds } from './use-blackjack-sounds.ts';

export function BlackjackView({ channelId, game, wide }: GameViewProps<BlackjackState>) {
  const { state, deadlineAt } = game;
  const { phase, mode, target, seats, me, champion } = state;
  const act = actIn(channelId);
  const meId = ClientStore((store) => store.me?.id);
  useBlackjackSounds(state, meId);
  const live = useLiveAfterMount();
  const shoe = useRef<HTMLSpanElement>(null);
  const tray = useRef<HTMLSpanElement>(null);
  // useTableClearFlight looks for dealt cards within the parent of this layer, so the layer has to
  // stay inside the element that holds both the dealer's row and the places. Moved into a box of
  // its own, it would find no cards.
  const layer = useRef<HTMLDivElement>(null);
  const { flight, endFlight } = useTableClearFlight(state, layer);
  // The same width goes to CSS as a variable and to the parts as a number, because the parts
  // calculate offsets and smaller split hands from it.
  const width = wide ? 70 : 46;
  // Null for a spectator and also for a seat that turns out empty. The action bar takes null as
  // watching.
  const mine = me.seat === null ? null : (seats[me.seat] ?? null);
  const isSettled = phase === 'settled';
  // One blackjack among the hands is enough.
  const hasBlackjack = mine && seatHands(mine).some(({ outcome }) => outcome === 'blackjack');

  // The burst and the end of the match exclude each other through champion, so a match won with a
  // blackjack shows only the final result. The flight layer is keyed by the flight's id: its
  // animation starts on mount, and a second clearing needs a new one.
  return (
    <div className="blackjack-table" style={{ '--card': `${width}px` } as CSSProperties}>
      <FeltTable>
        <div className="head">
          {mode === 'free' && <BlackjackWalletPanel state={state} act={act} />}
          {mode !== 'free' && target && <BlackjackMatchPanel state={state} act={act} />}
          <BlackjackShoe state={state} shoeRef={shoe} trayRef={tray} />
          <BlackjackDealerRow state={state} width={width} live={live} shoe={shoe} />
          <div className="spare">
            <p className="law">
              {translate('BLACKJACK 3’E 2 ÖDER')}
              <small>{translate('KRUPİYE YUMUŞAK 17’DE DURUR')}</small>
            </p>
          </div>
        </div>
        <div className="places">
          {seats.map((_, index) => (
            <BlackjackSeatColumn
              key={index}
              state={state}
              index={index}
              width={width}
              deadlineAt={deadlineAt}
              act={act}
              live={live}
              shoe={shoe}
            />
          ))}
        </div>
        <div ref={layer} className="flights">
          {flight && <DiscardFlightLayer key={flight.id} {...flight} tray={tray} onEnd={endFlight} />}
        </div>
        {isSettled && !champion && hasBlackjack && (
          <BurstText id="blackjack" text={translate('Blackjack!')} />
        )}
        {isSettled && champion && (
          <BlackjackMatchOver
            state={state}
            champion={champion}
            isMe={champion === meId}
            deadlineAt={deadlineAt}
          />
        )}
      </FeltTable>
      <BlackjackActionBar state={state} seat={mine} deadlineAt={deadlineAt} act={act} />
    </div>
  );
}

/**
 * The dealing props are passed on to each card as they are, as in the seat columns.
 */
interface DealerRowProps extends Dealing {
  state: BlackjackState;
  width: number;
}

function BlackjackDealerRow({ state: { dealer, phase }, width, ...dealing }: DealerRowProps) {
  // Until open is set the total is drawn muted and is never marked as bust, whatever its value.
  // The hint to bet needs both an empty row and the waiting phase, so it doesn't flash up between
  // rounds in other phases.
  const { cards, total, open } = dealer;
  // Each card gets the same offset step of 0.42 of its width, 29.4 pixels at a width of 70, and
  // its index to go with it.
  return (
    <div className="house">
      <h3 className="felt-caps">{translate('KRUPİYE')}</h3>
      <div className="row">
        {!cards.length && phase === 'waiting' && <em>{translate('Bahis koyunca el başlar')}</em>}
        <span className="dealt">
          {cards.map((code, index) => (
            <DealtCard
              key={index}
              code={code}
              width={width}
              index={index}
              offset={0.42 * width}
              {...dealing}
            />
          ))}
        </span>
        {cards.length > 0 && (
          <span className="tally">
            <HandTotalBadge value={total} bust={open && total > 21} muted={!open} />
            {phase === 'insurance' && <b className="pill gold">{translate('SİGORTA?')}</b>}
          </span>
        )}
      </div>
    </div>
  );
}

interface MatchOverProps {
  state: BlackjackState;
  champion: Id;
  isMe: boolean;
  deadlineAt: number | null;
}

function BlackjackMatchOver({ state, champion, isMe, deadlineAt }: MatchOverProps) {
  const { name } = usePlayerInfo(champion);
  // Without a running countdown the line about the next match is left out.
  const seconds = useCountdown(deadlineAt);
  // A champion who no longer has a seat has no balance to read. The target of the match stands in
  // then, and 0 if there is none.
  const chips = state.seats.find((seat) => seat?.user === champion)?.balance ?? state.target ?? 0;
  return (
    <div className="glass game-result" role="status">
      <Target size={28} className="emblem" aria-hidden />
      <span className="felt-caps">{translate('MAÇ BİTTİ')}</span>
      <h3>{isMe ? translate('Kazandın!') : translate('{name} kazandı', { name })}</h3>
      <p>{translate('{n} fiş', { n: formatChips(chips) })}</p>
      {seconds !== null && <p>{translate('Yeni maç {n} sn', { n: seconds })}</p>}
    </div>
  );
}
