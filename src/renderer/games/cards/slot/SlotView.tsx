/*
 * Draws the slot hall for one channel: one machine with its reels, meters and overlays, and below
 * it the list of occupied machines. The state already holds a spin's result while its reels still
 * turn, so the view hangs on one flag: useStoppedSpin compares the id of the machine's last spin
 * with the id that SlotReels hands to onStop. Until the two match, the credit, the win and the
 * overlays are held back. The controls appear for one's own seat, while another's machine can be
 * watched.
 */
import { useCallback, useState } from 'react';
import type { SlotSeat, SlotSpin, SlotState } from '../../../../domain/games/slot.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { translate } from '../../../core/translate.ts';
import { Button } from '../../../shell/kit/index.ts';
import { actIn, FeltTable, type GameViewProps } from '../../kit/index.ts';
import { FreeSpinOverlay } from './celebrations.tsx';
import { SitButton, SlotLobby, SlotWatchers, WatchingBanner } from './hall.tsx';
import './slot.css';
import { SlotControls } from './SlotControls.tsx';
import { FreeSpinBar, SlotHeader, SlotMessage, SlotMeters } from './SlotDisplay.tsx';
import { SlotGamblePanel } from './SlotGamblePanel.tsx';
import { SlotPaytable } from './SlotPaytable.tsx';
import { SlotReels } from './SlotReels.tsx';
import { useJackpotFeedSound, useSpinResultSound } from './use-slot-sounds.ts';
import { useWinLineCycle } from './use-win-line-cycle.ts';

export function SlotView({ channelId, game }: GameViewProps<SlotState>) {
  const { state, deadlineAt } = game;
  const { seats, me, bets } = state;
  const act = actIn(channelId);
  const meId = ClientStore((store) => store.me?.id);
  // Null means no choice, so shownMachine falls back to my own machine. Picking my own row in the
  // hall stores null too.
  const [watched, setWatched] = useState<number | null>(null);
  const [hasPaytable, setPaytable] = useState(false);
  const [isGambling, setGambling] = useState(false);
  // A count and not a flag, so that a second press also reaches SlotReels as a changed value.
  const [slams, setSlams] = useState(0);

  const shown = shownMachine(state, watched);
  const seat = shown === null ? null : seats[shown]!;
  // Without the null check an empty hall would count as mine, since shown and me.seat are then
  // both null.
  const mine = me.seat !== null && shown === me.seat;
  // The user is part of the key because a seat can change hands: the reels then mount anew and the
  // newcomer's last spin counts as stopped.
  const key = seat ? `${shown}:${seat.user}` : 'none';
  const spin = seat?.last ?? null;
  const { hasStopped, stop } = useStoppedSpin(key, spin);
  const spinning = !hasStopped;
  // Whoever spins on while a card is shown wants to see the reels.
  if (isGambling && (!mine || spinning)) setGambling(false);
  const entry = useWinLineCycle(spinning ? null : spin);
  useSpinResultSound(mine ? spin : null, hasStopped);
  useJackpotFeedSound(state, meId);

  // The seat's balance already includes what the spin credited, which would give the result away.
  // With a balance of 4240 and 300 credited, 3940 is shown until the reels stand.
  const balance = seat ? seat.balance - (spinning ? spin!.credited : 0) : me.balance;
  const isFree = seat !== null && hasFreeLook(seat, spinning);
  const bet = seat?.bet ?? bets[0]!;
  return (
    <div className="slot">
      <FeltTable className={joinClassNames('cabinet', isFree && 'free')}>
        <SlotHeader state={state} mine={mine} act={act} onPaytable={() => setPaytable(true)} />
        {isFree ? (
          <FreeSpinBar
            state={state}
            seat={seat}
            won={seat.free.won - (spinning && spin!.free ? spin!.win : 0)}
          />
        ) : (
          <SlotMessage spin={spinning ? null : spin} seat={seat} entry={entry} />
        )}
        <div className="stage">
          <SlotReels
            key={key}
            state={state}
            spin={spin}
            spinning={spinning}
            turbo={seat?.turbo ?? false}
            slams={slams}
            entry={entry}
            onStop={stop}
            hasSound={mine || !seat}
          />
          {!seat && <SlotLobby state={state} act={act} />}
          {seat && !spinning && <FreeSpinOverlay key={`over ${key}`} state={state} seat={seat} />}
          {isGambling && mine && (
            <SlotGamblePanel
              seat={seat!}
              state={state}
              deadlineAt={deadlineAt}
              act={act}
              onClose={() => setGambling(false)}
            />
          )}
          {seat && !mine && <WatchingBanner seat={seat} />}
        </div>
        <SlotMeters balance={balance} win={seat && !spinning ? winOf(seat, isFree) : 0} bet={bet} />
        {hasPaytable && <SlotPaytable state={state} bet={bet} onClose={() => setPaytable(false)} />}
      </FeltTable>
      {mine && (
        <SlotControls
          state={state}
          seat={seat!}
          spinning={spinning}
          balance={balance!}
          isGambling={isGambling}
          act={act}
          onSlam={() => setSlams((count) => count + 1)}
          onGamble={() => setGambling(true)}
        />
      )}
      {seat && !mine && (
        <div className="game-bar console">
          {me.seat === null ? (
            <SitButton state={state} act={act} />
          ) : (
            <Button className="golden" onClick={() => setWatched(null)}>
              {translate('Makineme dön')}
            </Button>
          )}
        </div>
      )}
      <SlotWatchers
        state={state}
        meId={meId}
        shown={shown}
        onWatch={(index) => setWatched(index === me.seat ? null : index)}
      />
    </div>
  );
}

/** The one that is watched, else mine, else the first with somebody at it. */
function shownMachine({ seats, me }: SlotState, watched: number | null): number | null {
  // If the watched player has left, the choice falls through, but the index stays stored: the view
  // returns there once somebody sits down at it.
  if (watched !== null && seats[watched]) return watched;
  const first = seats.findIndex(Boolean);
  // Seat 0 is a real seat, hence ?? and not ||. In an empty hall findIndex gives -1, which becomes
  // null and brings up the lobby.
  return me.seat ?? (first < 0 ? null : first);
}

/** Whether the spin's end has been seen. A machine that one has just come to counts as stopped. */
function useStoppedSpin(key: string, spin: SlotSpin | null) {
  const [stopped, setStopped] = useState({ key, id: spin?.id });
  // Set during rendering, so React renders again with the new machine before it goes on to the
  // children. An effect would let them see a spin in progress first.
  if (stopped.key !== key) setStopped({ key, id: spin?.id });
  const stop = useCallback((id: number) => setStopped({ key, id }), [key]);
  return { hasStopped: !spin || stopped.key !== key || stopped.id === spin.id, stop };
}

/**
 * The stage changes together with the result, so fs_intro has to wait for the reels; otherwise the
 * colours would announce the free spins early.
 */
const hasFreeLook = ({ stage }: SlotSeat, spinning: boolean): boolean =>
  stage === 'free' || stage === 'fs_outro' || (stage === 'fs_intro' && !spinning);

/**
 * What the win meter shows once the reels stand. During a gamble it is the amount at stake, in the
 * free look the last spin alone, and otherwise what was paid. A paid of 0 after a lost gamble
 * counts and shows 0; just a missing one falls back to win plus jackpot, such as 250 + 0.
 */
function winOf({ stage, pending, paid, last }: SlotSeat, isFree: boolean): number {
  if (!last) return 0;
  if (stage === 'gamble') return pending;
  const total = last.win + last.jackpot;
  return isFree ? total : (paid ?? total);
}
