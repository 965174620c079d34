/*
 * Plays sounds and announces plays whenever the state moves on. A play counts as new when playKey
 * differs from the one before; turn and end of game are checked separately, so one change can set
 * off several sounds.
 */
import type { PistiState } from '../../../../domain/games/pisti.ts';
import { translate } from '../../../core/translate.ts';
import {
  fieldName,
  gameSoundRecipes,
  isEndNew,
  isTurnNew,
  sayPlay,
  useStateChange,
} from '../../kit/index.ts';
import { cardName } from '../../kit/playing-cards/index.ts';

export const usePistiSounds = (state: PistiState): void =>
  useStateChange(state, (now, before) => {
    const { last, me, winner } = now;
    // The pile count is part of the key, so a repeated seat and card still differ if the pile's
    // size has changed.
    if (last && playKey(now) !== playKey(before)) {
      if (last.pisti) gameSoundRecipes.pisti();
      else if (last.captured) gameSoundRecipes.chips();
      else gameSoundRecipes.card();
      const taken = last.captured > 0 && translate('{n} kart aldı', { n: last.captured });
      sayPlay(now, last.seat, fieldName(cardName(last.card), taken));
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
