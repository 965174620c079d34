/*
 * Compares each new state with the one before and plays a sound when the phase has changed. Phases
 * without a case, such as 'reveal' and 'hunter', stay silent.
 */
import { teamOf, type VampirState } from '../../../../domain/games/vampir.ts';
import { gameSoundRecipes, useStateChange } from '../../kit/index.ts';

/** Each phase begins with its own sound. */
export const useVampirSounds = (state: VampirState): void =>
  useStateChange(state, (now, before) => {
    // Votes, picks and whispers also change the state, and without this they would repeat the
    // phase's sound.
    if (now.phase === before.phase) return;
    const { dawn, verdict, me, winner } = now;
    switch (now.phase) {
      case 'night':
        return gameSoundRecipes.vampirNight();
      case 'dawn':
        // A night without deaths sounds like an ordinary morning.
        return dawn.deaths.length ? gameSoundRecipes.boom() : gameSoundRecipes.vampirDay();
      case 'day':
        return gameSoundRecipes.vampirDay();
      case 'vote':
        return gameSoundRecipes.vampirBell();
      case 'verdict':
        // A test for a number, since seat 0 is falsy but can be hanged; null means nobody was.
        return typeof verdict?.hanged === 'number' ? gameSoundRecipes.boom() : undefined;
      case 'end':
        // Whoever has no role, such as a watcher, hears the losing sound.
        return me.role && teamOf(me.role) === winner ? gameSoundRecipes.win() : gameSoundRecipes.lose();
    }
  });
