/** How views turn the difference between two states into sounds. */
import { useLayoutEffect, useRef } from 'react';
import type { AnyGameState, GameStateBase } from '../../../domain/games/common.ts';
import { gameSoundRecipes } from '../../core/sounds/game-sounds.ts';

export { gameSoundRecipes };

/**
 * Calls back with every new state but the first: a view that opens in the middle of a game is silent. What starts to
 * move comes with the state, not a picture later.
 */
export function useStateChange<State>(state: State, onChange: (now: State, before: State) => void): void {
  const last = useRef<State>(undefined);
  useLayoutEffect(() => {
    const before = last.current;
    last.current = state;
    if (before !== undefined && before !== state) onChange(state, before);
  });
}

/** It has just become my turn. */
export const isTurnNew = (now: GameStateBase, before: GameStateBase, playing = 'playing'): boolean =>
  now.me.seat !== null &&
  now.phase === playing &&
  now.turn === now.me.seat &&
  (before.turn !== now.turn || before.phase !== playing);

/** A game that I play in has just ended. */
export const isEndNew = (now: AnyGameState, before: AnyGameState, end = 'game_end'): boolean =>
  now.me.seat !== null && now.phase === end && before.phase !== end;
