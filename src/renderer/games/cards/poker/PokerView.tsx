/*
 * Chooses what a poker player or onlooker sees: the lobby before the game, and otherwise the table
 * with a bar below it. That bar changes with the viewer's role, from a seat button for onlookers
 * to the betting controls on one's own turn and a status line the rest of the time. Operations go
 * out through the one act function made for the channel.
 */
import { Coins, Eye } from 'lucide-react';
import type { PokerState } from '../../../../domain/games/poker.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { Button } from '../../../shell/kit/index.ts';
import {
  type Act,
  actIn,
  FeltTable,
  formatNumber,
  type GameViewProps,
  SeatButton,
  SecondsLeft,
  TurnText,
  useCountdown,
  useLiveAfterMount,
} from '../../kit/index.ts';
import './poker.css';
import { PokerActionBar } from './PokerActionBar.tsx';
import { PokerLobby } from './PokerLobby.tsx';
import { PokerTable } from './PokerTable.tsx';
import { usePokerSounds } from './use-poker-sounds.ts';

export function PokerView({ channelId, game, wide }: GameViewProps<PokerState>) {
  const { state, deadlineAt } = game;
  const act = actIn(channelId);
  const live = useLiveAfterMount();
  // Hooks come before the return for the lobby, so their order stays the same when the phase
  // changes. It also lets live and the sounds carry over from lobby to table.
  usePokerSounds(state);
  if (state.phase === 'lobby') return <PokerLobby state={state} act={act} />;
  return (
    <div className={joinClassNames('poker', state.me.seat !== null && 'seated')}>
      <FeltTable>
        <PokerTable state={state} deadlineAt={deadlineAt} wide={wide} live={live} act={act} />
      </FeltTable>
      <PokerStatusBar state={state} deadlineAt={deadlineAt} act={act} />
    </div>
  );
}

interface PokerStatusBarProps {
  state: PokerState;
  deadlineAt: number | null;
  act: Act;
}

function PokerStatusBar({ state, deadlineAt, act }: PokerStatusBarProps) {
  const { phase, seats, turn, me, mode, start_chips } = state;
  // Handles onlookers first; everything below, PokerStatusText included, relies on the seat not
  // being null.
  if (me.seat === null) {
    const isOver = phase === 'game_end';
    return (
      <div className="game-bar">
        <span className="line grow">{isOver ? translate('Maç bitti.') : translate('İzliyorsun.')}</span>
        <SeatButton state={state} act={act} />
      </div>
    );
  }
  if (phase === 'betting' && turn === me.seat) {
    return <PokerActionBar state={state} act={act} deadlineAt={deadlineAt} />;
  }
  const own = seats[me.seat]!;
  // Offered at showdown to a player who still holds cards and hasn't shown them.
  const canShow = phase === 'showdown' && own.cards.length > 0 && !own.shown;
  // The same number labels both kinds of rebuy: it is the starting stack, not what the player has
  // now.
  const n = formatNumber(start_chips);
  return (
    <div className="game-bar">
      <PokerStatusText state={state} deadlineAt={deadlineAt} />
      {phase === 'betting' && turn !== null && <SecondsLeft deadlineAt={deadlineAt} />}
      <span className="grow" />
      {canShow && (
        <Button size="sm" variant="secondary" onClick={() => act({ op: 'show' })}>
          <Eye size={16} aria-hidden />
          {translate('Göster')}
        </Button>
      )}
      {me.can_rebuy && (
        <Button size="sm" onClick={() => act({ op: 'rebuy' })}>
          <Coins size={16} aria-hidden />
          {mode === 'free' ? translate('Cüzdanı yenile ({n})', { n }) : translate('Yeniden al ({n})', { n })}
        </Button>
      )}
      {!canShow && !me.can_rebuy && (
        <span className="info">{translate('Fişin: {n}', { n: formatNumber(own.stack) })}</span>
      )}
      <SeatButton state={state} act={act} />
    </div>
  );
}

function PokerStatusText({ state, deadlineAt }: Pick<PokerStatusBarProps, 'state' | 'deadlineAt'>) {
  const { phase, seats, turn, me, paused } = state;
  // The deadline is counted down just at showdown, where it announces the next hand. In other
  // phases null is passed.
  const seconds = useCountdown(phase === 'showdown' ? deadlineAt : null);
  const own = seats[me.seat!]!;
  const isIn = own.in_hand && !own.folded;
  const onTurn = turn === null ? null : seats[turn];
  // The first match wins, so waiting for the next hand comes before showdown and runout. The
  // dealing text is for players still in the hand; others fall through to null even while paused.
  const text =
    phase === 'game_end'
      ? translate('Maç bitti.')
      : own.waiting
        ? translate('Sonraki elde katılırsın.')
        : phase === 'showdown'
          ? seconds === null
            ? translate('El bitti.')
            : translate('Yeni el {n} sn', { n: seconds })
          : phase === 'runout'
            ? translate('Kartlar açılıyor…')
            : isIn && paused
              ? translate('Kartlar dağıtılıyor…')
              : null;
  // With no text of its own, the line tells whose turn it is. It can't be the viewer's, because
  // PokerStatusBar shows the action bar then.
  if (text === null && onTurn) return <TurnText userId={onTurn.user} isMine={false} />;
  return <span className="line">{text ?? translate('Bekleniyor…')}</span>;
}
