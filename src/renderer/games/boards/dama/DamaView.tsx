/*
 * Lays out the whole game from one state object: the lobby before the start, afterwards the board
 * between two seat bars with a status bar below. Everything shown is derived from that state on
 * each render, and nothing is kept here. Moves and buttons go out through one act function bound
 * to the channel. The deadline is handed down beside the state to the parts that show time left.
 */
import { type DamaSeat, type DamaState, DAMA_TURN_MS } from '../../../../domain/games/dama.ts';
import { translate } from '../../../core/translate.ts';
import {
  type Act,
  actIn,
  GameLobby,
  type GameViewProps,
  MoveBurst,
  SeatAvatar,
  SeatButton,
  SeatStatusBadge,
  SecondsLeft,
  TurnText,
} from '../../kit/index.ts';
import { BoardTable, DiscIcon } from '../wood/index.ts';
import './dama.css';
import { DamaBoard } from './DamaBoard.tsx';
import { DamaGameEnd } from './DamaGameEnd.tsx';
import { DamaPreview } from './DamaPreview.tsx';
import { useDamaSounds } from './use-dama-sounds.ts';

/**
 * The sound hook stands before the early return for the lobby: hooks have to run in the same order
 * on each render, and it also has to see the change from lobby to play.
 */
export function DamaView({ channelId, game, wide }: GameViewProps<DamaState>) {
  const { state, deadlineAt } = game;
  const { phase, seats, me, plies, last } = state;
  const act = actIn(channelId);
  useDamaSounds(state);
  if (phase === 'lobby') return <DamaLobby state={state} act={act} />;

  // Whoever plays sits at the bottom. A watcher has a null seat and sees the board from seat 0.
  const bottom = me.seat ?? 0;
  // Gives nothing for an empty seat. The top bar uses 1 - bottom, which works because seats are
  // numbered 0 and 1.
  const bar = (index: number) => {
    const seat = seats[index];
    return seat && <DamaSeatBar state={state} index={index} seat={seat} deadlineAt={deadlineAt} />;
  };
  return (
    <>
      <BoardTable wide={wide} className="wood" top={bar(1 - bottom)} bottom={bar(bottom)}>
        <DamaBoard state={state} act={act} flip={bottom === 1} />
        {phase === 'playing' && (
          <MoveBurst burst={last?.promote ? { text: translate('DAMA!'), id: plies } : null} />
        )}
        {phase === 'game_end' && <DamaGameEnd state={state} act={act} />}
      </BoardTable>
      <DamaStatusBar state={state} deadlineAt={deadlineAt} act={act} />
    </>
  );
}

interface DamaSeatBarProps {
  state: DamaState;
  index: number;
  seat: DamaSeat;
  deadlineAt: number | null;
}

/**
 * Limits the small discs that are drawn; the number beside them still shows the full count.
 */
const MOST_ICONS = 16;

/**
 * The discs of taken pieces have the colour of the other seat, 1 - index, since those are the
 * pieces this player captured.
 */
function DamaSeatBar({ state: { phase, turn, me }, index, seat, deadlineAt }: DamaSeatBarProps) {
  const { men, kings, taken } = seat;
  return (
    <div className="board-seat">
      <SeatAvatar
        userId={seat.user}
        size={28}
        me={index === me.seat}
        turn={phase === 'playing' && turn === index}
        deadlineAt={deadlineAt}
        total={DAMA_TURN_MS}
        className="flat"
      />
      <DiscIcon seat={index} />
      <SeatStatusBadge away={seat.away} waiting={seat.waiting} />
      <span className="pieces">
        {translate('{n} taş kaldı', { n: men + kings })}
        {kings > 0 && <em> · {translate('{n} dama', { n: kings })}</em>}
      </span>
      <span className="far taken-discs" role="img" aria-label={translate('{n} taş aldı', { n: taken })}>
        {Array.from({ length: Math.min(taken, MOST_ICONS) }, (_, place) => (
          <DiscIcon key={place} seat={1 - index} size={13} />
        ))}
        {taken > 0 && <b>{taken}</b>}
      </span>
    </div>
  );
}

interface DamaStatusBarProps {
  state: DamaState;
  deadlineAt: number | null;
  act: Act;
}

/**
 * With this many quiet moves left or fewer, the countdown to a draw replaces the move number.
 */
const SOON_DRAWN = 10;

function DamaStatusBar({ state, deadlineAt, act }: DamaStatusBarProps) {
  const { phase, quiet, quiet_limit, plies } = state;
  const isPlaying = phase === 'playing';
  // With quiet 33 and a limit of 40, 7 are left and the countdown shows. With quiet 0 the move
  // number shows instead: two plies make one move, so 40 plies read as move 21.
  const left = quiet_limit - quiet;
  return (
    <div className="game-bar">
      <DamaTurn state={state} />
      {isPlaying && <SecondsLeft deadlineAt={deadlineAt} />}
      <span className="info">
        {isPlaying && left <= SOON_DRAWN
          ? translate('Berabereliğe {n} hamle', { n: left })
          : translate('{n}. hamle', { n: Math.floor(plies / 2) + 1 })}
      </span>
      <SeatButton state={state} act={act} leaveLabel={translate('Masadan kalk (yerine bilgisayar oynar)')} />
    </div>
  );
}

/**
 * The call to capture is shown just to the player on turn; the others see whose turn it is. Turn
 * is compared with null because seat 0 is falsy.
 */
function DamaTurn({ state: { phase, seats, turn, me } }: { state: DamaState }) {
  const onTurn = phase === 'playing' && turn !== null ? seats[turn] : null;
  if (!onTurn) return <span className="line">{translate('Oyun bitti')}</span>;
  const isMine = turn === me.seat;
  if (!isMine || !me.must_capture) return <TurnText userId={onTurn.user} isMine={isMine} />;
  return <span className="line mine">{translate('Sıra sende: taş almak zorunlu')}</span>;
}

/**
 * The note relies on seat numbers: 0 is white and starts, 1 is black.
 */
const DamaLobby = ({ state, act }: { state: DamaState; act: Act }) => (
  <GameLobby
    state={state}
    act={act}
    className="wood board-lobby"
    art={<DamaPreview />}
    title={translate('DAMA')}
    subtitle={translate('2 kişi · Türk daması, 8×8')}
    least={{ count: 2, text: translate('İki oyuncu gerekiyor.') }}
    note={(seat) => (
      <span className="colour">
        <DiscIcon seat={seat} />
        {seat ? translate('Siyah') : translate('Beyaz (başlar)')}
      </span>
    )}
    rules={[
      translate('Taşlar ileri ve yana gider, geri ve çapraz gitmez; üstünden atlayarak alır.'),
      translate('Taş almak zorunlu; en çok taşı alan yol oynanır.'),
      translate('Son sıraya varan taş dama olur: dört yönde istediği kadar gider, uzaktan alır.'),
    ]}
  />
);
