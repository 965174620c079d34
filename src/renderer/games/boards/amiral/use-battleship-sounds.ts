import type { AmiralState } from '../../../../domain/games/amiral.ts';
import { gameSoundRecipes, isEndNew, isTurnNew, useStateChange, useTimers } from '../../kit/index.ts';
import { shotKey } from './shots.ts';

const SINK_DELAY = 260;

export function useBattleshipSounds(state: AmiralState): void {
  const later = useTimers();
  useStateChange(state, (now, before) => {
    const { last, winner, me } = now;
    if (last && shotKey(now) !== shotKey(before)) {
      if (last.hit) gameSoundRecipes.boom();
      else gameSoundRecipes.splash();
      if (last.sunk) later(() => gameSoundRecipes.sink(), SINK_DELAY);
    }
    if (isTurnNew(now, before)) gameSoundRecipes.turn();
    if (isEndNew(now, before)) {
      if (winner === me.seat) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    }
  });
}
