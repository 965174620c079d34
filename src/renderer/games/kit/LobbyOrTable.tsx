/*
 * Chooses between a game's two screens by the phase of its state, so that a game only supplies a
 * Lobby and a Table.
 */
import type { ComponentType } from 'react';
import type { AnyGameState } from '../../../domain/games/common.ts';
import { type Act, actIn, type GameViewProps } from './game.ts';

export interface GameTableProps<State extends AnyGameState> extends Pick<
  GameViewProps<State>,
  'game' | 'wide'
> {
  act: Act;
}

interface LobbyOrTableProps<State extends AnyGameState> extends GameViewProps<State> {
  Lobby: ComponentType<{ state: State; act: Act }>;
  Table: ComponentType<GameTableProps<State>>;
}

/** The lobby until the game begins, then its table. */
export function LobbyOrTable<State extends AnyGameState>(props: LobbyOrTableProps<State>) {
  const { channelId, game, wide, Lobby, Table } = props;
  // Both screens get the channel already bound into `act`; neither is given the channel's id.
  const act = actIn(channelId);
  // Any phase other than 'lobby' shows the table, also one after the game's end.
  return game.state.phase === 'lobby' ? (
    <Lobby state={game.state} act={act} />
  ) : (
    <Table game={game} act={act} wide={wide} />
  );
}
