/*
 * Lays out the whole table for a state: the lobby before a match, otherwise the board between two
 * seat bars, with the controls over it and a status line below. TavlaView works out which seat is
 * at the bottom and hands it down, so that board and controls agree on the sides. State flows only
 * downwards; what the player does leaves through act.
 */
import { type TavlaSeat, type TavlaState, TAVLA_TURN_MS } from '../../../../domain/games/tavla.ts';
import { translate } from '../../../core/translate.ts';
import {
  type Act,
  actIn,
  GameLobby,
  type GameViewProps,
  MoveBurst,
  OptionToggleGroup,
  SeatAvatar,
  SeatButton,
  SeatStatusBadge,
  SecondsLeft,
  TurnText,
} from '../../kit/index.ts';
import { BoardTable, DiscIcon, discName } from '../wood/index.ts';
import { TAVLA_GEOMETRY } from './geometry.ts';
import './tavla.css';
import { TavlaBoard } from './TavlaBoard.tsx';
import { TavlaControls } from './TavlaControls.tsx';
import { TavlaPreview } from './TavlaPreview.tsx';
import { useTavlaSounds } from './use-tavla-sounds.ts';

const RATIO = TAVLA_GEOMETRY.width / TAVLA_GEOMETRY.height;

export function TavlaView({ channelId, game, wide }: GameViewProps<TavlaState>) {
  const { state, deadlineAt } = game;
  const { phase, seats, me, result, game_no } = state;
  const act = actIn(channelId);
  // A hook, so it has to stay above the return for the lobby.
  useTavlaSounds(state);
  if (phase === 'lobby') return <TavlaLobby state={state} act={act} />;

  // A viewer without a seat watches from the side of seat 0. Seat 1 gets its own side at the
  // bottom and a flipped board.
  const bottom = me.seat ?? 0;
  // An empty seat gives null, and the table then has no bar on that side.
  const bar = (index: number) => {
    const seat = seats[index];
    return (
      seat && <TavlaSeatBar state={state} index={index} seat={seat} deadlineAt={deadlineAt} wide={wide} />
    );
  };
  // MoveBurst is keyed by the game number, so each game starts with a fresh one. It gets its text
  // only while a game won with a mars is at its end, and isn't there at all once the match is
  // over.
  return (
    <>
      <BoardTable wide={wide} className="wood" ratio={RATIO} top={bar(1 - bottom)} bottom={bar(bottom)}>
        <TavlaBoard state={state} act={act} view={{ bottom, flip: bottom === 1 }} />
        <div className="tavla-over">
          <TavlaControls state={state} act={act} deadlineAt={deadlineAt} bottom={bottom} />
        </div>
        {phase !== 'match_end' && (
          <MoveBurst
            key={game_no}
            burst={result?.mars && phase === 'hand_end' ? { text: translate('MARS!'), id: 'mars' } : null}
          />
        )}
      </BoardTable>
      <TavlaStatusBar state={state} deadlineAt={deadlineAt} act={act} />
    </>
  );
}

interface TavlaSeatBarProps {
  state: TavlaState;
  /**
   * The seat's number, which is compared with turn and me.seat and colours the disc.
   */
  index: number;
  seat: TavlaSeat;
  deadlineAt: number | null;
  wide: boolean;
}

/**
 * The avatar is not marked as on turn at stage 'done', when the moves are over though turn still
 * names this seat. The count of checkers borne off appears from the first one on, so 6 reads as
 * 6/15.
 */
const TavlaSeatBar = ({ state, index, seat, deadlineAt, wide }: TavlaSeatBarProps) => (
  <div className="board-seat">
    <SeatAvatar
      userId={seat.user}
      size={wide ? 34 : 28}
      me={index === state.me.seat}
      turn={state.phase === 'playing' && state.turn === index && state.stage !== 'done'}
      deadlineAt={deadlineAt}
      total={TAVLA_TURN_MS}
      className="flat"
    />
    <DiscIcon seat={index} size={wide ? 16 : 14} />
    <SeatStatusBadge away={seat.away} waiting={seat.waiting} />
    <span className="far">
      {seat.off > 0 && <span className="pill">{translate('{n}/15 toplandı', { n: seat.off })}</span>}
      <span>{translate('Pip {n}', { n: seat.pips })}</span>
      <b className="tavla-score" role="img" aria-label={translate('{n} puan', { n: seat.score })}>
        {seat.score}
      </b>
    </span>
  </div>
);

interface TavlaStatusBarProps {
  state: TavlaState;
  deadlineAt: number | null;
  act: Act;
}

function TavlaStatusBar({ state, deadlineAt, act }: TavlaStatusBarProps) {
  const { phase, stage, seats, turn, me, game_no, target } = state;
  // Null outside play even if turn is still set, as it can be at the end of a game; the line then
  // tells what is over and not whose turn it is.
  const onTurn = phase === 'playing' && turn !== null ? seats[turn] : null;
  return (
    <div className="game-bar">
      {onTurn && turn !== me.seat ? (
        <TurnText userId={onTurn.user} isMine={false} />
      ) : (
        <span className={onTurn ? 'line mine' : 'line'}>{statusOf(state)}</span>
      )}
      {phase === 'playing' && stage !== 'done' && (
        <SecondsLeft deadlineAt={deadlineAt} total={TAVLA_TURN_MS} />
      )}
      <span className="info">{translate('{n}. oyun · {target} sayıya', { n: game_no, target })}</span>
      <SeatButton state={state} act={act} leaveLabel={translate('Masadan kalk (yerine bilgisayar oynar)')} />
    </div>
  );
}

/** What I have to do, or what is over. */
function statusOf({ phase, stage, bar, me }: TavlaState): string {
  // Must come before the next check, which would also catch the end of the match and call it the
  // end of a game.
  if (phase === 'match_end') return translate('Maç bitti');
  if (phase !== 'playing') return translate('Oyun bitti');
  // From here on the texts speak to the viewer, since TavlaStatusBar shows TurnText when another
  // player is on turn.
  if (stage === 'roll') return translate('Sıra sende: zar at');
  if (stage === 'done') return translate('Hamlen bitti');
  // The bar counts by seat. With [0, 2] seat 1 is told to enter its broken checkers, which has to
  // happen before other moves.
  return bar[me.seat ?? 0]! > 0 ? translate('Kırık pulunu bardan sok') : translate('Pullarını oyna');
}

/**
 * Only someone with a seat gets the choice of points. The toggle keeps no value of its own: it
 * shows state.target and sends a new choice as a config act.
 */
const TavlaLobby = ({ state, act }: { state: TavlaState; act: Act }) => (
  <GameLobby
    state={state}
    act={act}
    className="wood board-lobby"
    art={<TavlaPreview />}
    title={translate('TAVLA')}
    subtitle={translate('2 kişi · {n} sayıya ulaşan maçı kazanır', { n: state.target })}
    least={{ count: 2, text: translate('İki oyuncu gerekiyor.') }}
    note={(seat) => (
      <span className="colour">
        <DiscIcon seat={seat} />
        {discName(seat)}
      </span>
    )}
    options={
      state.me.seat !== null && (
        <OptionToggleGroup
          label={translate('Maç')}
          value={state.target}
          options={state.points_options.map((value) => ({ value, label: value }))}
          onChange={(points) => act({ op: 'config', points })}
        />
      )
    }
    rules={[
      translate('Büyük zarı atan başlar. Çift gelirse zar dört kez oynanır.'),
      translate('Tek pul açıktır: üstüne gelen kırar. Kırık pul önce bardan girmeli.'),
      translate('Bütün pullar evdeyken toplanır. Rakip hiç pul toplamadan biterse mars: 2 puan.'),
    ]}
  />
);
