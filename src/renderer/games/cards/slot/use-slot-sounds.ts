/*
 * Plays the sounds of the slot hall from React effects, after the state has changed. Both hooks
 * keep in a ref what they have already dealt with, so that a repeated render is silent and the ref
 * itself causes no render. Both fill that ref from their first render, so whatever was there when
 * the view opened makes no sound.
 */
import { useEffect, useRef } from 'react';
import type { SlotSpin, SlotState } from '../../../../domain/games/slot.ts';
import type { Id } from '../../../../domain/records.ts';
import { gameSoundRecipes } from '../../kit/index.ts';

/** One sound for what a spin of mine has won, once its reels stand. */
export function useSpinResultSound(spin: SlotSpin | null, hasStopped: boolean): void {
  // Starts with the spin that is there at mounting, so an old result isn't heard again when the
  // game is reopened.
  const handled = useRef(spin?.id);
  // Runs once when the spin arrives and again when its reels stop. The id is marked as handled
  // only in the second case; marked earlier, the result would stay silent.
  useEffect(() => {
    if (!spin || !hasStopped || spin.id === handled.current) return;
    handled.current = spin.id;
    const { win, jackpot, award, bet } = spin;
    // The rarest comes first, as only one sound is played: a jackpot hides the award, and an award
    // hides the win. With a bet of 5, a win of 50 is a big one, 49 an ordinary one, and 0 is
    // silent.
    if (jackpot > 0) gameSoundRecipes.slotJackpot();
    else if (award > 0) gameSoundRecipes.slotFree();
    else if (win >= 10 * bet) gameSoundRecipes.slotBigWin();
    else if (win > 0) gameSoundRecipes.slotWin();
  }, [spin, hasStopped]);
}

/** Somebody else in the hall has won the jackpot. */
export function useJackpotFeedSound({ feed }: SlotState, meId: Id | undefined): void {
  const seen = useRef(feed[0]?.id ?? 0);
  useEffect(() => {
    // Compared with the old mark, so this has to come before the mark is moved in the next
    // statement.
    const news = feed.filter(({ id }) => id > seen.current);
    // The mark only goes up. A feed that comes back empty leaves it alone, and entries already
    // seen don't count as news again.
    seen.current = Math.max(seen.current, feed[0]?.id ?? 0);
    if (news.find(({ user }) => user !== meId)?.kind === 'jackpot') gameSoundRecipes.slotJackpot();
  }, [feed, meId]);
}
