/*
 * Picks the sounds by comparing each new state with the one before, so a sound marks a change and
 * not a condition that merely lasts.
 */
import type { BatakState } from '../../../../domain/games/batak.ts';
import { gameSoundRecipes, isEndNew, useStateChange } from '../../kit/index.ts';
import { isMySide } from './teams.tsx';

export const useBatakSounds = (state: BatakState): void =>
  useStateChange(state, (now, before) => {
    const { phase, high, trump, history, me, winners } = now;
    // The first bid counts too: with no earlier high bid the optional chain gives undefined, which
    // differs from every number.
    const isRaised = high !== null && high.n !== before.high?.n;
    if (phase === 'bidding' && before.phase === 'bidding' && isRaised) gameSoundRecipes.chip();
    if (trump && !before.trump) gameSoundRecipes.flip();
    const log = history.at(-1);
    // Who hasn't bid wins with a failed contract.
    if (log && isEndNew(now, before, 'hand_end') && isMySide(now, log.bidder) === log.made) {
      gameSoundRecipes.chips();
    }
    if (isEndNew(now, before)) {
      if (winners.includes(me.seat!)) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    }
  });
