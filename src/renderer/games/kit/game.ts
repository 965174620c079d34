import type { ComponentType } from 'react';
import type { AnyGameState } from '../../../domain/games/common.ts';
import type { GameOp, Id } from '../../../domain/records.ts';
import { type HeldGameTable, sendGameAction } from '../../core/games/index.ts';

/** What the panel gives a game's view. */
export interface GameViewProps<State extends AnyGameState = AnyGameState> {
  channelId: Id;
  game: Omit<HeldGameTable, 'state'> & { state: State };
  /** The panel has the room of the main area. */
  wide: boolean;
}

export interface Game {
  View: ComponentType<GameViewProps>;
  /** Its picture in the picker, up to 92 px high. */
  Preview: ComponentType;
}

/** A view knows its own game's states; the panel gives each only the tables of its kind. */
export const defineGame = <State extends AnyGameState>(
  game: Omit<Game, 'View'> & { View: ComponentType<GameViewProps<State>> },
): Game => game as Game;

/** Sends a move. Its effect comes with the next state, a refusal as a toast. */
export type Act = (op: GameOp) => void;

export const actIn =
  (channelId: Id): Act =>
  (op) =>
    sendGameAction(channelId, op);
