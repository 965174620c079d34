/*
 * Plays the sounds of the drawing game by comparing each new state with the one before: new feed
 * entries first, then my turn, the reveal and the end.
 */
import type { CizState } from '../../../../domain/games/ciz.ts';
import { gameSoundRecipes, isEndNew, useStateChange } from '../../kit/index.ts';

export const useCizSounds = (state: CizState): void =>
  useStateChange(state, (now, before) => {
    const { feed, me, phase, seats, winners } = now;
    const userId = me.seat === null ? undefined : seats[me.seat]?.user;
    // Feed ids rise, so what is above the last one heard is new; after an empty feed everything
    // above 0 is.
    const lastHeard = before.feed.at(-1)?.id ?? 0;
    for (const { id, kind, user } of feed) {
      if (id <= lastHeard) continue;
      if (kind === 'close') gameSoundRecipes.flip();
      else if (kind === 'correct' && user === userId) gameSoundRecipes.win();
      else if (kind === 'correct') gameSoundRecipes.chips();
    }
    if (phase === 'choosing' && now.turn_id !== before.turn_id && me.drawing) gameSoundRecipes.turn();
    if (phase === 'reveal' && before.phase === 'drawing') gameSoundRecipes.card();
    if (isEndNew(now, before)) {
      // Without a seat this is null, which is no winner: onlookers hear the losing sound.
      if (winners.includes(me.seat!)) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    }
  });
