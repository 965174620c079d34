/** The servers I am in, and the channels in them. */
import type { Id } from '../../../domain/records.ts';
import { restApi } from '../api/index.ts';
import { staleServers } from './stale-servers.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { ClientStore, peek } from './client-store.ts';
import { changeDetails } from './events/event-handlers.ts';
import { withoutServers } from './events/servers.ts';
import { goToPlace } from './go-to-place.ts';
import { loadQuietly } from './reload-server.ts';
import { selectServer } from './selection.ts';
import type { ClientActions } from './types.ts';

/**
 * Adding a server that is already listed changes nothing in the list, but still goes there.
 */
export const addServer: ClientActions['addServer'] = (server) => {
  ClientStore.setState(({ servers }) => ({
    servers: servers.some(({ id }) => id === server.id) ? servers : [...servers, server],
  }));
  goToPlace(server.id);
};

export const removeServer: ClientActions['removeServer'] = (serverId) => {
  staleServers.delete(serverId);
  // The server leaves the list before the next one is chosen, since `selectFirstServer` takes the
  // head of the list and could otherwise pick the one just removed.
  ClientStore.setState((state) => ({
    ...withoutServers(state, [serverId]),
    servers: state.servers.filter(({ id }) => id !== serverId),
  }));
  if (peek().currentServerId === serverId) selectFirstServer();
};

/** After the server that was shown is gone. */
export function selectFirstServer(): void {
  const first = peek().servers[0];
  if (first) void selectServer(first.id);
  else ClientStore.setState({ currentServerId: null });
}

/**
 * When `changeDetails` has nothing to give, the state goes back as it was.
 */
export const patchDetail: ClientActions['patchDetail'] = (serverId, change) =>
  ClientStore.setState((state) => changeDetails(state, serverId, change) ?? state);

/** I have joined a server that the page doesn't know, on another device for instance. */
export async function fetchJoinedServer(serverId: Id): Promise<void> {
  const payload = await restApi.server(serverId).catch(() => null);
  // The list is checked after the wait, because the server may have been added while the request
  // ran, and it must not be there twice. A failed request ends here too, without a word.
  if (!payload || peek().servers.some(({ id }) => id === serverId)) return;
  ClientStore.setState(({ servers }) => ({ servers: [...servers, payload.server] }));
  loadQuietly(serverId);
}

// The marks belong to the account that was signed in, and the set outlives it.
emptyOnSignOut(() => staleServers.clear());
