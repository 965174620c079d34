/*
 * Plays the sounds of an okey table by comparing each new state with the one before it. One change
 * can play several: the move first, then the turn, then the end.
 */
import type { OkeyState } from '../../../../domain/games/okey-normal.ts';
import { gameSoundRecipes, isEndNew, isTurnNew, useStateChange } from '../../kit/index.ts';

export const useClassicOkeySounds = (state: OkeyState): void =>
  useStateChange(state, (now, before) => {
    const { last, me, finish, winners } = now;
    // The key holds the pile too, so two like moves still differ: a draw gives `4:0:draw::36`.
    if (last && moveKey(now) !== moveKey(before)) {
      // A finish stays silent here.
      if (last.kind === 'show') gameSoundRecipes.chips();
      else if (last.kind !== 'finish') gameSoundRecipes.tile();
    }
    if (isTurnNew(now, before)) gameSoundRecipes.turn();
    const outcome = (hasWon: boolean) => (hasWon ? gameSoundRecipes.win() : gameSoundRecipes.lose());
    // Seat 0 is a valid winner, hence the test for a number.
    if (isEndNew(now, before, 'hand_end') && typeof finish?.seat === 'number')
      outcome(finish.seat === me.seat);
    if (isEndNew(now, before)) outcome(winners.includes(me.seat!));
  });

/** Names the last move; empty without one. */
const moveKey = ({ hand_no, last, pile }: OkeyState): string =>
  last ? [hand_no, last.seat, last.kind, last.tile?.i, pile].join(':') : '';
