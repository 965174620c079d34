import type { PistiState } from '../../../../domain/games/pisti.ts';
import { gameSoundRecipes, isEndNew, isTurnNew, useStateChange } from '../../kit/index.ts';

export const usePistiSounds = (state: PistiState): void =>
  useStateChange(state, (now, before) => {
    const { last, me, winner } = now;
    if (last && playKey(now) !== playKey(before)) {
      if (last.pisti) gameSoundRecipes.pisti();
      else if (last.captured) gameSoundRecipes.chips();
      else gameSoundRecipes.card();
    }
    if (isTurnNew(now, before)) gameSoundRecipes.turn();
    if (isEndNew(now, before)) {
      if (winner === me.seat) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    }
  });

/** Names the last play; empty without one. */
export const playKey = ({ last, pile }: PistiState): string =>
  last ? `${last.seat}:${last.card}:${pile.count}` : '';
