/*
 * Puts together the shared table of the trick games: the other seats around it, the trick in the
 * middle, my hand below, the score sheet above it and the status bar under it. The game passes its
 * own parts in as nodes and functions, and this code decides when they are shown. All seats are
 * turned so that mine is at the bottom. The only state held here is whether the score sheet is
 * open; the rest comes from the game's state, and a played card goes out through act.
 */
import { Table2, X } from 'lucide-react';
import { type ReactNode, useRef, useState } from 'react';
import type { TrickState } from '../../../../domain/games/tricks.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { IconButton } from '../../../shell/kit/index.ts';
import {
  type Act,
  FeltTable,
  type GameViewProps,
  SeatButton,
  SecondsLeft,
  TurnText,
  useFocusOnTurn,
  useSize,
  useTurnBegins,
} from '../../kit/index.ts';
import { HandFan } from './HandFan.tsx';
import { relativeSeat } from './layout.ts';
import { TrickScoreLine, TrickSeatPlate } from './seats.tsx';
import { TrickCentre } from './TrickCentre.tsx';
import './trick.css';
import { isMyTurn } from './use-trick-sounds.ts';

interface TrickTableProps {
  game: GameViewProps<TrickState>['game'];
  act: Act;
  wide: boolean;
  /** Milliseconds of the whole time limit that runs now. */
  turnMs: number;
  /** Whose turn it is, in the phases of the game's own. */
  status: ReactNode;
  info: string;
  /** In the corner: what is played. */
  contract: ReactNode;
  /** What I have to choose, and what the others read meanwhile. */
  panel: ReactNode;
  waiting: ReactNode;
  /**
   * Called for each taken seat, with its number at the table and not its place as seen from mine.
   */
  badges(seat: number): ReactNode;
  /** The mark of a seat's pair. */
  dot?(seat: number): ReactNode;
  scores: ReactNode;
  /** What lies over the table. */
  children: ReactNode;
}

/** The table of four that batak and king are played at. */
export function TrickTable({
  game,
  act,
  wide,
  turnMs,
  panel,
  waiting,
  badges,
  dot,
  ...rest
}: TrickTableProps) {
  const { state, deadlineAt } = game;
  const { seats, me, turn, phase } = state;
  // Measured for the card width of a table that isn't wide. At 500 by 450 pixels that is 0.12 *
  // 500 = 60. At a height of 250 it is 0.2 * 250 = 50, as the limit by height goes below the least
  // width of 58 too.
  const felt = useRef<HTMLDivElement>(null);
  const own = useRef<HTMLDivElement>(null);
  const { width, height } = useSize(felt);
  // In a panel they grow with the table.
  const cardWidth = wide ? 80 : Math.min(80, 0.2 * height, Math.max(58, 0.12 * width));
  const [hasScores, setHasScores] = useState(false);
  // A spectator has no seat and looks from seat 0. To test for a spectator use me.seat, as base
  // can't tell one from the player at seat 0.
  const base = me.seat ?? 0;
  // Null for a spectator, and then neither the panel nor a hand is rendered.
  const mine = me.seat === null ? null : seats[me.seat];
  const myTurn = isMyTurn(state);
  const isOver = phase === 'hand_end' || phase === 'game_end';
  // Closes the scores when my turn begins, and keeps them closed while a hand or game is over,
  // when the results are shown. The hook has to stand first in the condition: behind isOver or
  // hasScores it would be skipped in some renders, which React doesn't allow. Asking for hasScores
  // keeps the update during rendering from repeating itself.
  if ((useTurnBegins(myTurn) || isOver) && hasScores) setHasScores(false);
  // What a seat needs to show its time. All seats get the same deadline; only the one on turn has
  // turn set.
  const clock = (seat: number) => ({ turn: turn === seat, deadlineAt, total: turnMs });
  useFocusOnTurn(own, myTurn && `${phase} ${state.tricks_done}`);

  return (
    <>
      <FeltTable ref={felt} className={joinClassNames('tricks', wide && 'wide')}>
        <div className={joinClassNames('table', { over: isOver, choosing: panel })}>
          {seats.map(
            (seat, index) =>
              seat &&
              index !== me.seat && (
                <TrickSeatPlate
                  key={index}
                  index={index}
                  rel={relativeSeat(index, base)}
                  seat={seat}
                  dot={dot?.(index)}
                  {...clock(index)}
                >
                  {badges(index)}
                </TrickSeatPlate>
              ),
          )}
          {rest.contract}
          <TrickCentre state={state} base={base} cardWidth={0.825 * cardWidth} />
          {!myTurn && waiting && <div className="waiting">{waiting}</div>}
          {mine && (
            <div ref={own} className="own">
              {myTurn && panel}
              <div data-seat={me.seat} className="me">
                <TrickScoreLine seat={mine} dot={dot?.(base)} {...clock(base)}>
                  {badges(base)}
                </TrickScoreLine>
                <HandFan
                  cards={me.hand ?? []}
                  legal={me.legal ?? []}
                  myTurn={myTurn && phase === 'playing'}
                  onPlay={(card) => act({ op: 'play', card })}
                  cardWidth={cardWidth}
                  dealKey={state.hand_no}
                />
              </div>
            </div>
          )}
        </div>
        {rest.children}
        {hasScores && (
          <div role="dialog" aria-label={translate('Puan çizelgesi')} className="glass sheet">
            <header>
              <h3>{translate('Puan çizelgesi')}</h3>
              <IconButton label={translate('Kapat')} onClick={() => setHasScores(false)}>
                <X size={18} aria-hidden />
              </IconButton>
            </header>
            {rest.scores}
          </div>
        )}
      </FeltTable>
      <TableStatusBar
        state={state}
        deadlineAt={isOver ? null : deadlineAt}
        status={rest.status}
        info={rest.info}
        act={act}
      >
        <IconButton
          label={translate('Puan çizelgesi')}
          active={hasScores}
          onClick={() => setHasScores(!hasScores)}
        >
          <Table2 size={18} aria-hidden />
        </IconButton>
      </TableStatusBar>
    </>
  );
}

interface TableStatusBarProps extends Pick<TrickTableProps, 'status' | 'info' | 'act'> {
  state: TrickState;
  /**
   * Null once the hand or the game is over, though the game itself may still have a deadline then.
   */
  deadlineAt: number | null;
  /** Before the button that leaves. */
  children: ReactNode;
}

/**
 * During play the bar names whoever is on turn. In all other cases it has a line of its own, to
 * which the game's status is added; so a status given while somebody is on turn in 'playing' isn't
 * seen.
 */
function TableStatusBar({ state, deadlineAt, status, info, act, children }: TableStatusBarProps) {
  const { phase, seats, turn } = state;
  // Nobody is on turn between the last card of a trick and the next lead; the bar then says that
  // the trick is being gathered.
  const onTurn = turn === null ? null : seats[turn];
  return (
    <div className="game-bar trick-bar">
      {phase === 'playing' && onTurn ? (
        <TurnText userId={onTurn.user} isMine={isMyTurn(state)} />
      ) : (
        <span className={joinClassNames('line', isMyTurn(state) && 'mine')}>
          {phase === 'playing' && translate('El toplanıyor')}
          {phase === 'hand_end' && translate('El bitti')}
          {phase === 'game_end' && translate('Oyun bitti')}
          {status}
        </span>
      )}
      <SecondsLeft deadlineAt={deadlineAt} />
      <span className="info">{info}</span>
      {children}
      <SeatButton state={state} act={act} leaveLabel={translate('Masadan kalk (yerine bilgisayar oynar)')} />
    </div>
  );
}
