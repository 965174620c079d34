import type { TrickState } from '../../../../domain/games/tricks.ts';
import { gameSoundRecipes, useStateChange } from '../../kit/index.ts';

export const isMyTurn = ({ me, turn }: Pick<TrickState, 'me' | 'turn'>): boolean =>
  me.seat !== null && turn === me.seat;

export const useTrickSounds = (state: TrickState): void =>
  useStateChange(state, (now, before) => {
    if (now.hand_no !== before.hand_no && now.hand_no > 0) gameSoundRecipes.shuffle();
    else if (now.trick.length > before.trick.length) gameSoundRecipes.card();
    else if (now.tricks_done > before.tricks_done) gameSoundRecipes.sweep();
    if (isMyTurn(now) && !isMyTurn(before)) gameSoundRecipes.turn();
  });
