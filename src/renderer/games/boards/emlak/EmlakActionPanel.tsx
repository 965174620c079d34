/** The one card in the middle of the board: what the turn waits for. What can be done the server tells. */
import { Briefcase, Dices, Gavel, LockKeyhole, PartyPopper, Ticket, TicketsPlane } from 'lucide-react';
import { useRef, useState } from 'react';
import { JAIL_FINE, squarePrice } from '../../../../domain/games/emlak-board.ts';
import type { EmlakCardDraw, EmlakMap, EmlakState } from '../../../../domain/games/emlak.ts';
import { translate, translateRich } from '../../../core/translate.ts';
import { type Act, useFocusOnTurn } from '../../kit/index.ts';
import { AuctionPanel } from './AuctionPanel.tsx';
import {
  DeedCard,
  DeedPriceTable,
  EmlakBigButton,
  EmlakButton,
  EmlakPanelFrame,
  SeatText,
} from './blocks.tsx';
import { chanceCardText, formatLira } from './names.ts';
import { TradeOfferPanel } from './TradeOfferPanel.tsx';

interface EmlakActionPanelProps {
  s: EmlakState;
  act: Act;
  /** The chance card on the table. */
  card: EmlakCardDraw | null;
  deadlineAt: number | null;
  /** Opens the editor of offers; true for a counter-offer. */
  onTrade(counter: boolean): void;
  /** Opens what I own. */
  onSheet(): void;
}

export function EmlakActionPanel(props: EmlakActionPanelProps) {
  // Only step gets a default, so a state without one is handled as waiting for a throw.
  const { s, act, card, deadlineAt, onTrade } = props;
  const { phase, step = 'roll', turn, me, trade, auction, buy } = s;
  const box = useRef<HTMLDivElement>(null);
  const isMine = turn !== null && turn === me.seat;
  // The key is false outside of play and while a chance card lies on the table. Otherwise it is
  // built from step, turn, trade and number of throws, so a second throw in the same turn gives a
  // new key even if the step has the same name as before.
  useFocusOnTurn(box, phase === 'playing' && !card && `${step} ${turn} ${trade?.id} ${s.rolls}`);

  // The order of these checks is the order of priority: a trade that concerns me covers a chance
  // card, and a card covers whatever the step would show. Moving a line changes what a player sees
  // when two of them hold at once.
  const panel = () => {
    if (phase !== 'playing') return null;
    // Seat 0 is a real seat, so a watcher is told by null and not by a falsy value. Seats outside
    // of the trade fall through and go on seeing the card or the step.
    if (trade && me.seat !== null && (trade.from === me.seat || trade.to === me.seat)) {
      return <TradeOfferPanel s={s} trade={trade} me={me.seat} act={act} onCounter={() => onTrade(true)} />;
    }
    // The key makes a new view for each drawn card, even when the same card comes up twice in a
    // row.
    if (card) return <ChanceCardView key={card.n} map={s.map} card={card} s={s} />;
    // Auction and purchase are shown to watchers too, not just to the seat whose turn it is. Each
    // needs both its step and its data; with one of them missing, control falls to the last line.
    if (step === 'auction' && auction) return <AuctionPanel s={s} act={act} deadlineAt={deadlineAt} />;
    if (step === 'buy' && buy !== null) return <BuyPanel s={s} sq={buy} mine={isMine} act={act} />;
    // The remaining steps are shown to the player on turn alone, and only when the state lists
    // what they can do. Handing over me.can separately gives TurnPanel a type without null.
    return isMine && me.can ? <TurnPanel {...props} can={me.can} /> : null;
  };
  // The box is rendered even when the panel is null, so the ref given to useFocusOnTurn stays
  // attached while panels come and go.
  return (
    <div ref={box} className="panel">
      {panel()}
    </div>
  );
}

/**
 * The props of the whole panel plus a proven can, so that TurnPanel needn't test for null before
 * each button.
 */
type TurnPanelProps = EmlakActionPanelProps & { can: NonNullable<EmlakState['me']['can']> };

/**
 * Picks the panel by step. The buttons only send an op through act or open the sheet; nothing here
 * changes the game state, so the next panel comes with the next state.
 */
function TurnPanel({ s, act, can, onSheet }: TurnPanelProps) {
  const { step = 'roll', seats, me, debt } = s;
  // The seat can't be null here: the one caller renders this panel only if turn is a number equal
  // to me.seat.
  const seat = seats[me.seat!];
  switch (step) {
    case 'roll':
      // Being held is told by the type, since jail may be 0: that is the first try, shown as 1/3,
      // while 2 is shown as 3/3. A plain truth test would give a player on the first try the
      // ordinary throw button.
      if (typeof seat?.jail !== 'number') return <RollButton text={translate('Zar at')} act={act} />;
      return (
        <EmlakPanelFrame tone="ember">
          <LockKeyhole size={24} aria-hidden />
          <h3>{translate('Nezarettesin')}</h3>
          <p>
            {translate('Çift atarsan çıkarsın. Deneme {n}/3; üçüncüde de olmazsa cezayı ödeyip ilerlersin.', {
              n: seat.jail + 1,
            })}
          </p>
          <div className="choices">
            <EmlakBigButton onClick={() => act({ op: 'roll' })}>
              <Dices size={18} aria-hidden />
              {translate('Çift dene')}
            </EmlakBigButton>
            <EmlakButton disabled={!can.fine} onClick={() => act({ op: 'fine' })}>
              {translate('{n} öde', { n: formatLira(JAIL_FINE) })}
            </EmlakButton>
            {can.jail_card && (
              <EmlakButton onClick={() => act({ op: 'jail_card' })}>
                <Ticket size={16} aria-hidden />
                {translate('Kartı kullan')}
              </EmlakButton>
            )}
          </div>
        </EmlakPanelFrame>
      );
    case 'act':
      // After a double the throw takes the place of the end button, but only while can.roll holds
      // as well. In all other cases the end button is shown, greyed out until can.end is set.
      if (s.again && can.roll) return <RollButton text={translate('Çift! Yeniden at')} act={act} />;
      return (
        <EmlakBigButton disabled={!can.end} onClick={() => act({ op: 'end' })}>
          {translate('Sırayı bitir')}
        </EmlakBigButton>
      );
    // The panel only explains the choice and offers to skip it. The city itself is picked on the
    // board, so there is no confirming button here.
    case 'festival':
      return (
        <EmlakPanelFrame>
          <PartyPopper size={24} aria-hidden />
          <h3>{translate('Festival senin şehrinde!')}</h3>
          <p>
            {translate('Parlayan şehirlerinden birini seç: kirası başka bir festival açılana dek iki katı.')}
          </p>
          <EmlakButton onClick={() => act({ op: 'skip_festival' })}>{translate('Festival açma')}</EmlakButton>
        </EmlakPanelFrame>
      );
    // As with the festival, the target is a square on the board; the one button here is for
    // staying.
    case 'travel':
      return (
        <EmlakPanelFrame>
          <TicketsPlane size={24} aria-hidden />
          <h3>{translate('Nereye uçalım?')}</h3>
          <p>{translate('Tahtadan bir kare seç. Uçuşta Başlangıç’tan geçmiş sayılmazsın.')}</p>
          <EmlakButton onClick={() => act({ op: 'stay' })}>{translate('Burada kal')}</EmlakButton>
        </EmlakPanelFrame>
      );
    case 'debt':
      // Besides narrowing the type for the amount below, this check is what DebtTargetText relies
      // on when it reads s.debt without a test of its own.
      if (!debt) return null;
      // Paying is disabled until can.pay_debt is set, while the sheet for selling and mortgaging
      // and the way into bankruptcy stay open, so a player short of cash always has something to
      // press.
      return (
        <EmlakPanelFrame tone="ember">
          <span className="caps">{translate('BORÇ')}</span>
          <strong className="sum">{formatLira(debt.amount)}</strong>
          <p>
            <DebtTargetText s={s} />
          </p>
          <p>{translate('Paran: {n}', { n: formatLira(seat?.cash ?? 0) })}</p>
          <div className="choices">
            <EmlakBigButton disabled={!can.pay_debt} onClick={() => act({ op: 'pay_debt' })}>
              {translate('Öde')}
            </EmlakBigButton>
            <EmlakButton onClick={onSheet}>
              <Briefcase size={16} aria-hidden />
              {translate('Sat / ipotek et')}
            </EmlakButton>
            <BankruptButton act={act} />
          </div>
        </EmlakPanelFrame>
      );
    // Steps without a panel of their own, such as wait, end here and leave the box empty.
    default:
      return null;
  }
}

const RollButton = ({ text, act }: { text: string; act: Act }) => (
  <EmlakBigButton big onClick={() => act({ op: 'roll' })}>
    <Dices size={20} aria-hidden />
    {text}
  </EmlakBigButton>
);

interface BuyPanelProps {
  s: EmlakState;
  sq: number;
  /** It is my turn. */
  mine: boolean;
  act: Act;
}

/**
 * Everyone sees the deed and its prices; only the lower part differs between the buyer and those
 * who wait.
 */
function BuyPanel({ s, sq, mine, act }: BuyPanelProps) {
  const can = mine && s.me.can;
  // Declining sends the same op with auctions on or off; auction_on changes just the label and
  // icon. It is never disabled, so a buyer without enough cash can still go on, and is told below
  // the buttons about mortgaging.
  return (
    <EmlakPanelFrame className="buy">
      <DeedCard map={s.map} sq={sq} compact />
      <DeedPriceTable sq={sq} compact />
      {can ? (
        <>
          <div className="choices">
            <EmlakBigButton disabled={!can.buy} onClick={() => act({ op: 'buy' })}>
              {translate('Satın al · {n}', { n: formatLira(squarePrice(sq)) })}
            </EmlakBigButton>
            <EmlakButton onClick={() => act({ op: 'decline' })}>
              {s.auction_on ? (
                <>
                  <Gavel size={16} aria-hidden />
                  {translate('Açık artırma')}
                </>
              ) : (
                translate('Alma')
              )}
            </EmlakButton>
          </div>
          {!can.buy && <p className="short">{translate('Paran yetmiyor: ipotek edip para bulabilirsin.')}</p>}
        </>
      ) : (
        <p>{translateRich('{name} düşünüyor…', { name: <SeatText s={s} seat={s.turn} /> })}</p>
      )}
    </EmlakPanelFrame>
  );
}

/**
 * Must be rendered only while there is a debt, as TurnPanel does. A kind other than player or each
 * is worded as owed to the bank.
 */
function DebtTargetText({ s }: { s: EmlakState }) {
  const { kind, to } = s.debt!;
  if (kind === 'player') return translateRich('{name} adlı oyuncuya', { name: <SeatText s={s} seat={to} /> });
  return kind === 'each' ? translate('Herkese') : translate('Bankaya');
}

/** Asks once. */
export function BankruptButton({ act }: { act: Act }) {
  // The first click only arms the button and changes its text, the second sends the op. This lives
  // in the component, so a button that is unmounted and shown again starts unarmed.
  const [isArmed, setArmed] = useState(false);
  return (
    <EmlakButton danger onClick={() => (isArmed ? act({ op: 'bankrupt' }) : setArmed(true))}>
      {isArmed ? translate('Evet, iflas et') : translate('İflas et')}
    </EmlakButton>
  );
}

/**
 * The draw carries only an id; title and body are looked up for the current map, so the same id
 * may read differently on another one. The status role lets screen readers announce the card
 * without moving the focus.
 */
function ChanceCardView({ map, card, s }: { map: EmlakMap; card: EmlakCardDraw; s: EmlakState }) {
  const { title, body } = chanceCardText(card.id, map);
  return (
    <div role="status" className="chance-card">
      <small>{translateRich('ŞANS · {name}', { name: <SeatText s={s} seat={card.seat} /> })}</small>
      <em aria-hidden>?</em>
      <strong>{title}</strong>
      <p>{body}</p>
    </div>
  );
}
