/*
 * Chooses the sounds for a change of the 101 table by comparing the new state with the one before.
 * One change can play several: the move, my turn and an end are checked independently.
 */
import type { Okey101State } from '../../../../domain/games/okey.ts';
import { gameSoundRecipes, isEndNew, isTurnNew, useStateChange } from '../../kit/index.ts';
import { hasWon } from './Okey101Results.tsx';

const ON_TABLE = ['open', 'meld', 'add'];

export const useOkey101Sounds = (state: Okey101State): void =>
  useStateChange(state, (now, before) => {
    const { last, me, finish } = now;
    if (last && moveKey(now) !== moveKey(before)) {
      // A penalty is checked first, so a penalised meld sounds like a loss and not like chips.
      if (last.penalty) gameSoundRecipes.lose();
      else if (ON_TABLE.includes(last.kind)) gameSoundRecipes.chips();
      else gameSoundRecipes.tile();
    }
    if (isTurnNew(now, before)) gameSoundRecipes.turn();
    // Without a finish the left side is undefined, which does not equal a watcher's null seat.
    if (isEndNew(now, before, 'hand_end') && finish?.seat === me.seat) gameSoundRecipes.win();
    if (isEndNew(now, before)) {
      if (hasWon(now)) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    }
  });

/** Names the last move; empty without one. */
const moveKey = ({ last, pile, melds }: Okey101State): string =>
  last ? [last.seat, last.kind, last.tile?.i, pile, melds.length].join(':') : '';
