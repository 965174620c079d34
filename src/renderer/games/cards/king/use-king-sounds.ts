/*
 * Turns changes between two king states into sounds for a chosen game, a finished hand and a
 * finished game.
 */
import type { KingState } from '../../../../domain/games/king.ts';
import { gameSoundRecipes, isEndNew, useStateChange } from '../../kit/index.ts';

export const useKingSounds = (state: KingState): void =>
  useStateChange(state, (now, before) => {
    const { game, history, me, winners } = now;
    if (game && !before.game) gameSoundRecipes.flip();
    const log = history.at(-1);
    if (log && isEndNew(now, before, 'hand_end')) {
      // For a spectator the null seat reads undefined, so neither comparison holds and the hand
      // ends silently.
      const score = log.scores[me.seat!]!;
      if (score > 0) gameSoundRecipes.chips();
      else if (score < 0 && log.game === 'rifki') gameSoundRecipes.lose();
    }
    if (isEndNew(now, before)) {
      if (winners.includes(me.seat!)) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    }
  });
