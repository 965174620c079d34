/*
 * Chooses the one bar that fits the viewer's seat and the phase, and turns each press into an op
 * sent through act. BlackjackActionBar decides by a chain of early returns, so its order matters:
 * no seat first, then insurance, then the own turn, then waiting, and last the betting phases.
 * What is allowed comes from the state, mostly from its me part, and the bars only enable, disable
 * or drop buttons accordingly. No bar changes the bet or the balance itself; they show new values
 * once a new state arrives.
 */
import { Eraser, LogOut, Repeat } from 'lucide-react';
import { type ReactNode, useRef } from 'react';
import type { BlackjackSeat, BlackjackState } from '../../../../domain/games/blackjack.ts';
import type { Id } from '../../../../domain/records.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { Button, IconButton, Tooltip } from '../../../shell/kit/index.ts';
import {
  type Act,
  CasinoChip,
  formatChips,
  gameSoundRecipes,
  SecondsLeft,
  TurnText,
  useCountdown,
  useFocusOnTurn,
} from '../../kit/index.ts';
import { seatHands } from './hands.ts';

interface BarProps {
  state: BlackjackState;
  deadlineAt: number | null;
  act: Act;
}

/**
 * For the bars that can only be reached with a seat, so they need no null check of their own.
 */
interface OwnBarProps extends BarProps {
  seat: BlackjackSeat;
}

/** What I can do now. */
export function BlackjackActionBar({ seat, ...bar }: BarProps & { seat: BlackjackSeat | null }) {
  const { state, deadlineAt, act } = bar;
  const { phase, me, turn, min_bet } = state;
  if (!seat) return <SpectatorBar {...bar} />;
  // Both checks ask for in_round, because a seat taken in the middle of a round has no decision to
  // make in it. Such a seat falls through to the waiting bar below.
  if (seat.in_round && phase === 'insurance') return <InsuranceBar {...bar} />;
  if (seat.in_round && phase === 'playing' && turn === me.seat) return <TurnBar seat={seat} {...bar} />;
  // The settled phase belongs here because chips for the next round can already be laid while the
  // results still show.
  const isBetting = phase === 'waiting' || phase === 'betting' || phase === 'settled';
  // Outside the betting phases this bar offers leaving only to a seat that is not in the round. A
  // player in the round sees the balance instead.
  if (!isBetting) {
    return (
      <ActionBarFrame>
        <RoundStatus state={state} />
        {seat.in_round ? (
          <span className="info">{translate('Fişin: {n}', { n: formatChips(me.balance ?? 0) })}</span>
        ) : (
          <>
            <span className="info">{translate('Bir sonraki elde katılırsın')}</span>
            <LeaveButton act={act} />
          </>
        )}
      </ActionBarFrame>
    );
  }
  // What lies there in the end is the last round's.
  const own = phase === 'settled' ? { ...seat, bet: me.next_bet ?? 0, ready: false } : seat;
  // Too small a balance leads to the rebuy only if nothing is staked: a balance of 5 with no bet
  // gets it when the minimum is 10, while the same balance with a bet down keeps the betting bar.
  // After a round the bet looked at is next_bet, so the old stake can't hide the rebuy.
  if ((me.balance ?? 0) < min_bet && !own.bet) return <RebuyBar {...bar} />;
  return <BettingBar seat={own} state={state} deadlineAt={deadlineAt} act={act} />;
}

const ActionBarFrame = ({ className, children }: { className?: string; children: ReactNode }) => (
  <div className={joinClassNames('game-bar', className)}>{children}</div>
);

const LeaveButton = ({ act }: { act: Act }) => (
  <IconButton label={translate('Masadan kalk')} onClick={() => act({ op: 'leave' })}>
    <LogOut size={18} aria-hidden />
  </IconButton>
);

/**
 * A free seat is a null entry, so every(Boolean) holds only for a full table. The sit op names no
 * seat here, unlike the one sent from an empty place at the table.
 */
const SpectatorBar = ({ state: { seats }, act }: BarProps) =>
  seats.every(Boolean) ? (
    <ActionBarFrame>{translate('Masa dolu; izliyorsun.')}</ActionBarFrame>
  ) : (
    <ActionBarFrame>
      <span className="grow">{translate('İzliyorsun. Masaya oturup oynayabilirsin.')}</span>
      <Button size="sm" onClick={() => act({ op: 'sit' })}>
        {translate('Masaya otur')}
      </Button>
    </ActionBarFrame>
  );

function InsuranceBar({ state: { me }, deadlineAt, act }: BarProps) {
  // A missing cost becomes 0, which disables the insure button just as a cost above the balance
  // does. With a cost of 100 and a balance of 50 only the refusal can be pressed.
  const { can_insure, even_money, insurance_cost: cost = 0, balance = 0 } = me;
  const buttons = useRef<HTMLSpanElement>(null);
  // The hook has to stand before the early return, since hooks must run in the same order on every
  // render. While there is nothing to decide it gets false, and the ref is empty because the
  // buttons aren't drawn.
  useFocusOnTurn(buttons, can_insure ? 'insurance' : false);
  if (!can_insure) {
    return (
      <ActionBarFrame>
        <span className="grow">{translate('Sigorta kararları bekleniyor…')}</span>
        <SecondsLeft deadlineAt={deadlineAt} />
      </ActionBarFrame>
    );
  }
  // Even money and insurance send the same insure op; the flag changes only the question and the
  // button's text.
  return (
    <ActionBarFrame className="asking">
      <span className="grow">
        {even_money
          ? translate('Krupiye as gösteriyor. Blackjack’in var: 1:1 kazancı şimdi al?')
          : translate('Krupiye as gösteriyor. Blackjack’e karşı sigorta (2:1 öder)?')}
      </span>
      <span ref={buttons} className="moves">
        <Button size="sm" disabled={cost <= 0 || cost > balance} onClick={() => act({ op: 'insure' })}>
          {even_money ? translate('Even money') : translate('Sigorta · {n}', { n: formatChips(cost) })}
        </Button>
        <Button size="sm" variant="secondary" onClick={() => act({ op: 'no_insurance' })}>
          {translate('Hayır')}
        </Button>
      </span>
      <SecondsLeft deadlineAt={deadlineAt} />
    </ActionBarFrame>
  );
}

function TurnBar({ seat, state: { me }, deadlineAt, act }: OwnBarProps) {
  const hands = seatHands(seat);
  // A seat without an active index plays its first hand, and the label counts from 1: index 1 of
  // two hands reads 2/2.
  const active = seat.active ?? 0;
  const buttons = useRef<HTMLDivElement>(null);
  // The key joins the active hand with its number of cards, so it changes with each card and each
  // hand: a hit turns "0 2" into "0 3", and moving on to the next split hand changes the first
  // number.
  useFocusOnTurn(buttons, `${active} ${hands[active]?.cards.length}`);
  // A closed move stays visible but disabled, which is how doubling is treated. Splitting and
  // surrendering are left out altogether when they aren't allowed, so they take no room in the
  // usual turn.
  const move = (op: string, text: string, isOpen = true) => (
    <Button
      size="sm"
      variant={op === 'hit' ? 'primary' : 'secondary'}
      disabled={!isOpen}
      onClick={() => act({ op })}
    >
      {text}
    </Button>
  );
  return (
    <ActionBarFrame className="deciding">
      {hands.length > 1 && (
        <span className="mine">{translate('El {n}/{m}', { n: active + 1, m: hands.length })}</span>
      )}
      <div ref={buttons} className="moves">
        {move('hit', translate('Kart çek'))}
        {move('stand', translate('Dur'))}
        {move('double', translate('İkiye katla'), me.can_double)}
        {me.can_split && move('split', translate('Böl'))}
        {me.can_surrender && (
          <Tooltip label={translate('Teslim ol: bahsinin yarısı geri döner')} side="top">
            {move('surrender', translate('Teslim'))}
          </Tooltip>
        )}
      </div>
      <SecondsLeft deadlineAt={deadlineAt} />
    </ActionBarFrame>
  );
}

function RoundStatus({ state: { phase, turn, seats } }: { state: BlackjackState }) {
  // An empty seat or no turn gives undefined, which leads to the general waiting text at the end.
  const onTurn: Id | undefined = turn === null ? undefined : seats[turn]?.user;
  // The two phases of the dealer are tested before the turn, so a turn that is still set can't
  // name a player meanwhile. An in-round player's own turn in play was already caught by TurnBar,
  // hence isMine is false.
  if (phase === 'dealing') return <span className="line">{translate('Kartlar dağıtılıyor…')}</span>;
  if (phase === 'dealer') return <span className="line">{translate('Krupiye oynuyor…')}</span>;
  if (onTurn) return <TurnText userId={onTurn} isMine={false} />;
  return <span className="line">{translate('Bekleniyor…')}</span>;
}

/**
 * The amount on the button is only a label; the op carries none.
 */
const RebuyBar = ({ state: { start_chips = 1000 }, act }: BarProps) => (
  <ActionBarFrame>
    <span className="grow">{translate('Fişlerin bitti.')}</span>
    <Button size="sm" onClick={() => act({ op: 'rebuy' })}>
      {translate('Fişleri yenile ({n})', { n: formatChips(start_chips) })}
    </Button>
    <LeaveButton act={act} />
  </ActionBarFrame>
);

/**
 * In the settled phase the seat that comes in is a copy with the next bet in place of the last one
 * and with ready off, so the controls below need no case of their own for it.
 */
function BettingBar({ seat, state, deadlineAt, act }: OwnBarProps) {
  const { phase, me, min_bet, max_bet, chips } = state;
  const { bet, ready } = seat;
  const { balance = 0, last_bet = 0 } = me;
  const isSettled = phase === 'settled';
  // The limit for the whole bet, not for one more chip. The balance still contains the bet at this
  // point, which is why the purse shows balance minus bet. With a balance of 300, a maximum of 500
  // and 250 laid, the limit is 300: chips of 10 and 25 fit, while 100 would make 350 and is
  // disabled.
  const most = Math.min(balance, max_bet);
  // Only the betting phase passes its deadline on, so a deadline that belongs to another phase
  // isn't shown as the time to the deal.
  const seconds = useCountdown(phase === 'betting' ? deadlineAt : null);
  const row = useRef<HTMLDivElement>(null);
  // Once the player is ready the key is false, as every control in the row is disabled then.
  useFocusOnTurn(row, !ready && 'bet');
  // The deal button stays disabled in the settled phase even when the next bet is high enough:
  // chips can be laid early, but being ready has to wait for the next phase.
  return (
    <ActionBarFrame className="betting">
      <div>
        <span className="purse">
          {translate('Fişin: {n}', { n: formatChips(balance - bet) })}
          {seconds !== null && (
            <small>
              {ready
                ? translate('Diğerleri bekleniyor · {n} sn', { n: seconds })
                : translate('Dağıtıma {n} sn', { n: seconds })}
            </small>
          )}
          {isSettled && bet > 0 && <small>{translate('Yeni bahsin: {n}', { n: formatChips(bet) })}</small>}
        </span>
        <Tooltip label={translate('Bütün fişlerini koy')} side="top">
          <Button
            size="sm"
            variant="secondary"
            disabled={ready || balance < min_bet || bet >= most}
            onClick={() => {
              // The sound comes with the press and doesn't wait for the new state.
              gameSoundRecipes.chips();
              act({ op: 'bet_max' });
            }}
          >
            {translate('HEPSİ')}
          </Button>
        </Tooltip>
        <IconButton
          label={translate('Bahsi temizle')}
          disabled={ready || bet === 0}
          onClick={() => act({ op: 'bet_clear' })}
        >
          <Eraser size={18} aria-hidden />
        </IconButton>
        <IconButton
          label={translate('Son bahsi tekrarla')}
          disabled={ready || last_bet < min_bet}
          onClick={() => act({ op: 'bet_repeat' })}
        >
          <Repeat size={18} aria-hidden />
        </IconButton>
        <LeaveButton act={act} />
      </div>
      <div ref={row}>
        {chips.map((value) => (
          <button
            key={value}
            type="button"
            className="chip"
            aria-label={translate('{n} fiş koy', { n: value })}
            disabled={ready || bet + value > most}
            onClick={() => {
              gameSoundRecipes.chip();
              act({ op: 'bet', amount: value });
            }}
          >
            <CasinoChip value={value} size={chips.length > 4 ? 35 : 38} />
          </button>
        ))}
        <Button
          size="sm"
          className="deal"
          disabled={ready || isSettled || bet < min_bet}
          onClick={() => act({ op: 'ready' })}
        >
          {ready ? translate('Hazır') : translate('Dağıt')}
        </Button>
      </div>
    </ActionBarFrame>
  );
}
