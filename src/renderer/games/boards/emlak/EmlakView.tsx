/*
 * Shows the lobby before the game and the table from then on. The table holds what is open on
 * screen: the portfolio, the deed of a square, the trade editor and the seat in focus. Game state
 * flows down from s to the board, panels and bars, and presses come back either as act messages or
 * as changes to this local state. A turn that begins, a debt or an offer is noticed during render,
 * where it opens or closes sheets in a fixed order.
 */
import { useRef, useState } from 'react';
import { EMLAK_BOARD, squarePrice, TRAVEL_SQUARE } from '../../../../domain/games/emlak-board.ts';
import type { EmlakState } from '../../../../domain/games/emlak.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { ClientStore } from '../../../core/store/index.ts';
import {
  type Act,
  actIn,
  BurstText,
  FeltTable,
  type GameViewProps,
  useSize,
  useTurnBegins,
} from '../../kit/index.ts';
import './emlak.css';
import { EmlakActionPanel } from './EmlakActionPanel.tsx';
import { EmlakBoard } from './EmlakBoard.tsx';
import { EmlakBottomBar } from './EmlakBottomBar.tsx';
import { EmlakEventLog } from './EmlakEventLog.tsx';
import { EmlakLobby } from './EmlakLobby.tsx';
import { EmlakResults } from './EmlakResults.tsx';
import { EmlakSeatPanels } from './EmlakSeatPanels.tsx';
import { PortfolioSheet, SquareSheet } from './sheets.tsx';
import { TradeEditor } from './TradeEditor.tsx';
import { useChanceCard, useEmlakBursts, useEmlakSounds, useLandingPulse } from './use-emlak-events.ts';
import { useEmlakView } from './use-emlak-view.ts';

export function EmlakView({ channelId, game, wide }: GameViewProps<EmlakState>) {
  const { state } = game;
  const act = actIn(channelId);
  const meId = ClientStore(({ me }) => me?.id);
  // Called before the phase is tested, so the hook lives on when the lobby gives way to the table.
  useEmlakSounds(state, meId);
  return state.phase === 'lobby' ? (
    <EmlakLobby s={state} act={act} />
  ) : (
    <EmlakTable s={state} deadlineAt={game.deadlineAt} wide={wide} act={act} meId={meId} />
  );
}

interface EmlakTableProps {
  s: EmlakState;
  deadlineAt: number | null;
  wide: boolean;
  act: Act;
  meId: string | undefined;
}

/** With room for the seats and the events beside the board. */
const SIDE_WIDTH = 940;

function EmlakTable({ s, deadlineAt, wide, act, meId }: EmlakTableProps) {
  const { phase, step, turn, me, trade } = s;
  const table = useRef<HTMLDivElement>(null);
  // Measures the table element and not the window, and needs the caller's wide flag as well.
  const isSide = useSize(table).width >= SIDE_WIDTH && wide;
  const [view, setView] = useEmlakView();
  const burst = useEmlakBursts(s);
  const pulse = useLandingPulse(s);
  const card = useChanceCard(s);

  const [isSheetOpen, setSheetOpen] = useState(false);
  // null means closed. counter tells an answer to the open offer from a new one.
  const [editor, setEditor] = useState<{ counter: boolean } | null>(null);
  // Holds a square's index, and 0 is an index, so it is compared with null and not tested for
  // truth.
  const [deed, setDeed] = useState<number | null>(null);
  const [focus, setFocus] = useState<number | null>(null);

  const isPlaying = phase === 'playing';
  const isMine = isPlaying && turn !== null && turn === me.seat;
  const owes = isMine && step === 'debt';
  const closeSheets = () => {
    setSheetOpen(false);
    setEditor(null);
    setDeed(null);
  };
  // State set during render makes React render again before it paints, so an old sheet doesn't
  // flash up over the new turn. Such a call needs a condition that becomes false afterwards, or
  // the renders would never end.
  if (useTurnBegins(isMine)) closeSheets();
  const [didOwe, setDidOwe] = useState(false);
  if (owes !== didOwe) {
    setDidOwe(owes);
    if (owes) setSheetOpen(true);
    else closeSheets();
  }
  // An offer to me lies open until I cover it myself.
  const offered = trade && trade.to === me.seat ? trade.id : null;
  // Remembers the offer already dealt with, by id. A new one closes the sheets once, and they can
  // then be opened over it; an offer that goes away leaves them as they are.
  const [seenOffer, setSeenOffer] = useState(offered);
  if (offered !== seenOffer) {
    setSeenOffer(offered);
    if (offered !== null) closeSheets();
  }
  // Asking whether something is open stops the repetition, since closeSheets sets state on each
  // call.
  if (!isPlaying && (isSheetOpen || editor || deed !== null)) closeSheets();
  // A counter can't outlive the offer it answers. An editor for a new offer stays open.
  if (editor?.counter && !trade) setEditor(null);

  const selectable = selectableSquares(s, isMine);
  // A press on a selectable square sends the choice; elsewhere it opens the deed, if the square
  // has a price. Squares are selectable in the festival and travel steps alone, so whatever is not
  // festival here is travel.
  const choose = (sq: number) => {
    if (selectable?.has(sq)) act({ op: step === 'festival' ? 'festival' : 'travel', sq });
    else if (squarePrice(sq)) setDeed(sq);
  };
  const purses = (
    <EmlakSeatPanels
      s={s}
      meId={meId}
      deadlineAt={deadlineAt}
      focus={focus}
      onFocus={setFocus}
      vertical={isSide}
    />
  );
  return (
    <div ref={table} className={joinClassNames('emlak', isSide && 'side')}>
      <FeltTable className="cloth">
        {!isSide && purses}
        <div className="board-box">
          <EmlakBoard
            map={s.map}
            board={s.board}
            seats={s.seats}
            festival={s.festival}
            pot={s.pot}
            dice={s.dice}
            rolls={s.rolls}
            move={s.move}
            moves={s.moves}
            rot={view.rot}
            tilt={view.tilt}
            turn={isPlaying ? turn : null}
            selectable={selectable}
            dimFor={focus}
            pulse={pulse}
            onCell={choose}
            overlay={
              <EmlakActionPanel
                s={s}
                act={act}
                card={card}
                deadlineAt={deadlineAt}
                onTrade={(counter) => setEditor({ counter })}
                onSheet={() => setSheetOpen(true)}
              />
            }
          />
          {burst && <BurstText {...burst} />}
        </div>
        {isSide && (
          <div className="beside">
            {purses}
            <EmlakEventLog s={s} max={12} />
          </div>
        )}
        {phase === 'game_end' && <EmlakResults s={s} meId={meId} act={act} />}
      </FeltTable>
      <EmlakBottomBar
        s={s}
        meId={meId}
        act={act}
        deadlineAt={deadlineAt}
        view={view}
        setView={setView}
        onSheet={() => setSheetOpen(true)}
        onTrade={() => setEditor({ counter: false })}
      />
      {!isSide && <EmlakEventLog s={s} max={4} />}

      {isSheetOpen && me.seat !== null && (
        <PortfolioSheet s={s} act={act} onClose={() => setSheetOpen(false)} onDeed={setDeed} />
      )}
      {deed !== null && <SquareSheet s={s} sq={deed} act={act} onClose={() => setDeed(null)} />}
      {editor && me.seat !== null && (
        <TradeEditor s={s} act={act} counter={editor.counter} onClose={() => setEditor(null)} />
      )}
    </div>
  );
}

function selectableSquares({ step, me }: EmlakState, isMine: boolean): ReadonlySet<number> | null {
  if (isMine && step === 'festival') return new Set(me.festival_options);
  if (!isMine || step !== 'travel') return null;
  return new Set([...EMLAK_BOARD.keys()].filter((sq) => sq !== TRAVEL_SQUARE));
}
