import type { DamaState } from '../../../../domain/games/dama.ts';
import { gameSoundRecipes, isEndNew, isTurnNew, useStateChange } from '../../kit/index.ts';

/** The moves themselves sound with their movement. */
export const useDamaSounds = (state: DamaState): void =>
  useStateChange(state, (now, before) => {
    if (isTurnNew(now, before)) gameSoundRecipes.turn();
    if (!isEndNew(now, before)) return;
    if (now.winner === null) gameSoundRecipes.chip();
    else if (now.winner === now.me.seat) gameSoundRecipes.win();
    else gameSoundRecipes.lose();
  });
