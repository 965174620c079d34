/*
 * Turns the difference between two successive trick states into sounds and a spoken play.
 */
import type { TrickState } from '../../../../domain/games/tricks.ts';
import { gameSoundRecipes, sayPlay, useStateChange } from '../../kit/index.ts';
import { cardName } from '../../kit/playing-cards/index.ts';

export const isMyTurn = ({ me, turn }: Pick<TrickState, 'me' | 'turn'>): boolean =>
  me.seat !== null && turn === me.seat;

export const useTrickSounds = (state: TrickState): void =>
  useStateChange(state, (now, before) => {
    // One of these three at most: a new hand wins over a played card, and that over a finished
    // trick.
    if (now.hand_no !== before.hand_no && now.hand_no > 0) gameSoundRecipes.shuffle();
    else if (now.trick.length > before.trick.length) {
      gameSoundRecipes.card();
      const { seat, card } = now.trick.at(-1)!;
      sayPlay(now, seat, cardName(card));
    } else if (now.tricks_done > before.tricks_done) gameSoundRecipes.sweep();
    // Outside the chain, so it can follow a card's sound, but only when the turn becomes mine.
    if (isMyTurn(now) && !isMyTurn(before)) gameSoundRecipes.turn();
  });
