/*
 * Compares each new state with the one before and plays the sounds that follow from the
 * difference: a throw, my turn to roll, a won hand, the end of the match. Step sounds are played
 * here under reduced motion, because the animation that otherwise times them does not run then.
 */
import type { TavlaState } from '../../../../domain/games/tavla.ts';
import { gameSoundRecipes, isEndNew, prefersReducedMotion, useStateChange } from '../../kit/index.ts';
import { animatedSteps, isStepPrefix } from './steps.ts';

/** Checkers sound with their movement, and here only when nothing moves. */
export const useTavlaSounds = (state: TavlaState): void =>
  useStateChange(state, (now, before) => {
    const { me, turn, result, winner } = now;
    if (now.rolls !== before.rolls && now.dice) gameSoundRecipes.dice();
    if (prefersReducedMotion()) playSteps(now, before);
    const canRoll = now.phase === 'playing' && now.stage === 'roll' && me.seat !== null && turn === me.seat;
    if (canRoll && (before.turn !== turn || before.stage !== 'roll')) gameSoundRecipes.turn();
    const isGameOver = now.phase === 'hand_end' && before.phase === 'playing';
    if (isGameOver && me.seat !== null && result?.winner === me.seat) gameSoundRecipes.chips();
    if (isEndNew(now, before, 'match_end')) {
      if (winner === me.seat) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    }
  });

function playSteps(now: TavlaState, before: TavlaState): void {
  const [shown, old] = [animatedSteps(now), animatedSteps(before)];
  // With one step known and three now, the last two are new. An undo leaves nothing here and stays
  // silent, and several steps together make one sound.
  const added = shown.steps.slice(old.steps.length);
  if (shown.owner !== old.owner || !added.length || !isStepPrefix(old.steps, shown.steps)) return;
  if (added.some(({ hit }) => hit)) gameSoundRecipes.hit();
  else gameSoundRecipes.checker();
}
