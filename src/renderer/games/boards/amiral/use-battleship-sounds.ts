/*
 * Gives each change of the battle its sound and hands a new shot to `sayPlay` in words. Shot, turn
 * and end are tested one after the other against the state before, so a single change can set off
 * several sounds.
 */
import type { AmiralState } from '../../../../domain/games/amiral.ts';
import { translate } from '../../../core/translate.ts';
import {
  fieldName,
  gameSoundRecipes,
  isEndNew,
  isTurnNew,
  sayPlay,
  useStateChange,
  useTimers,
} from '../../kit/index.ts';
import { seaCellName } from './SeaGrid.tsx';
import { shotKey } from './shots.ts';

const SINK_DELAY = 260;

export function useBattleshipSounds(state: AmiralState): void {
  const later = useTimers();
  useStateChange(state, (now, before) => {
    const { last, winner, me } = now;
    // The key holds the count of shots, so a change without a new shot stays silent.
    if (last && shotKey(now) !== shotKey(before)) {
      if (last.hit) gameSoundRecipes.boom();
      else gameSoundRecipes.splash();
      sayPlay(
        now,
        last.seat,
        fieldName(seaCellName(last), last.hit ? translate('isabet') : translate('boş')),
      );
      if (last.sunk) later(() => gameSoundRecipes.sink(), SINK_DELAY);
    }
    if (isTurnNew(now, before)) gameSoundRecipes.turn();
    if (isEndNew(now, before)) {
      if (winner === me.seat) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    }
  });
}
