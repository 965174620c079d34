/** The panel in the corner: whose chips are where. */
import { Gift, Target, Wallet } from 'lucide-react';
import type { ReactNode } from 'react';
import type { BlackjackSeat, BlackjackState } from '../../../../domain/games/blackjack.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, formatChips, formatChipsShort, gameSoundRecipes, usePlayerInfo } from '../../kit/index.ts';

interface PanelProps {
  state: BlackjackState;
  act: Act;
}

/**
 * Filtering drops empty seats and toSorted works on a copy, so the seat order in the state stays
 * untouched. Balances of 900, 6200 and 2800 come out as 6200, 2800, 900; equal balances keep their
 * seat order.
 */
const byBalance = (seats: BlackjackState['seats']): BlackjackSeat[] =>
  seats.filter((seat) => seat !== null).toSorted((a, b) => b.balance - a.balance);

/**
 * The large figure is the viewer's own balance from `me`, with the other seats listed beneath,
 * richest first. The own seat is left out by object identity, which works because byBalance passes
 * on the very objects held in `seats`. A viewer without a seat has `mine` null, so no figure is
 * shown and everyone seated is listed.
 */
export function BlackjackWalletPanel({ state, act }: PanelProps) {
  const { me, seats, daily_bonus: bonus = 500 } = state;
  // Compared with null because seat 0 is a real place and would fail a truthiness test.
  const mine = me.seat === null ? null : seats[me.seat];
  return (
    <div className="glass standing wallet">
      <PanelHeading icon={<Wallet size={14} aria-hidden />}>{translate('CÜZDAN')}</PanelHeading>
      <BlackjackModeToggle state={state} act={act} />
      {mine && <strong>{formatChips(me.balance ?? 0)}</strong>}
      {me.bonus_ready && (
        <button
          type="button"
          className="bonus"
          onClick={() => {
            gameSoundRecipes.chips();
            act({ op: 'bonus' });
          }}
        >
          <Gift size={14} aria-hidden />
          {translate('Günlük +{n}', { n: formatChips(bonus) })}
        </button>
      )}
      <div className="spare">
        {byBalance(seats).map(
          (seat) => seat !== mine && <SeatBalanceLine key={seat.user} seat={seat} isMine={false} />,
        )}
      </div>
    </div>
  );
}

/**
 * Unlike the wallet, the list keeps the viewer's own row and marks it, so that all players can be
 * measured against the same target.
 */
export function BlackjackMatchPanel({ state, act }: PanelProps) {
  const { me, seats, phase, champion, target = 10_000, targets } = state;
  // The target can be changed only by a seated player, before there is a champion, and outside a
  // running round. The buttons also need `targets` in the state; without it just the present
  // target is shown.
  const canChoose = me.seat !== null && !champion && (phase === 'waiting' || phase === 'betting');
  return (
    <div className="glass standing">
      <BlackjackModeToggle state={state} act={act} />
      <PanelHeading icon={<Target size={14} aria-hidden />}>
        {translate('HEDEF')}
        <b>{formatChipsShort(target)}</b>
      </PanelHeading>
      {canChoose && targets && (
        <div role="group" aria-label={translate('Maç hedefi')} className="choice">
          {targets.map((choice) => (
            <button
              key={choice}
              type="button"
              aria-pressed={choice === target}
              onClick={() => choice !== target && act({ op: 'config', target: choice })}
            >
              {formatChipsShort(choice)}
            </button>
          ))}
        </div>
      )}
      <div className="spare">
        {byBalance(seats).map((seat) => (
          <BlackjackMatchRow
            key={seat.user}
            seat={seat}
            target={target}
            isMine={me.seat !== null && seat === seats[me.seat]}
          />
        ))}
      </div>
    </div>
  );
}

const PanelHeading = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <h3 className="felt-caps">
    {icon}
    {children}
  </h3>
);

interface RowProps {
  seat: BlackjackSeat;
  isMine: boolean;
}

/**
 * The bar is stretched along its width by balance over target: 2500 of 10,000 gives 0.25. Balances
 * above the target are held at 1, so that the bar does not outgrow its track.
 */
const BlackjackMatchRow = ({ target, ...row }: RowProps & { target: number }) => (
  <div>
    <SeatBalanceLine {...row} />
    <span className="way">
      <i style={{ scale: `${Math.min(1, row.seat.balance / target)} 1` }} />
    </span>
  </div>
);

/**
 * A component of its own because usePlayerInfo is a hook: it needs one fixed call for each player
 * and cannot run inside the map callbacks of the panels.
 */
function SeatBalanceLine({ seat, isMine }: RowProps) {
  const { name } = usePlayerInfo(seat.user);
  return (
    <p className={joinClassNames(isMine && 'mine')}>
      <span>{name}</span>
      {formatChips(seat.balance)}
    </p>
  );
}

function BlackjackModeToggle({ state: { phase, me, seats, mode }, act }: PanelProps) {
  // One bet on the table is enough to close the choice for everyone, while a bet of 0 or an empty
  // seat does not count. The hidden toggle returns null, so both panels can place it without a
  // check of their own.
  const isOpen = phase === 'waiting' && me.seat !== null && !seats.some((seat) => seat?.bet);
  if (!isOpen || !mode) return null;
  return (
    <div role="group" aria-label={translate('Masa türü')} className="choice">
      {(['match', 'free'] as const).map((choice) => (
        <button
          key={choice}
          type="button"
          aria-pressed={choice === mode}
          onClick={() => choice !== mode && act({ op: 'config', mode: choice })}
        >
          {choice === 'match' ? translate('Maç') : translate('Serbest')}
        </button>
      ))}
    </div>
  );
}
