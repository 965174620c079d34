/** Loading a server again behind what is shown of it. */
import type { Id } from '../../../domain/records.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { peek } from './client-store.ts';
import { loadServer } from './load-server.ts';

const RELOAD_DELAY_MS = 250;
const RETRY_DELAY_MS = 10_000;
const serverReloadTimers = new Map<Id, ReturnType<typeof setTimeout>>();

/** Loads a server again after its rights changed; a burst of changes gives one load. */
export function scheduleServerReload(serverId: Id, delay = RELOAD_DELAY_MS): void {
  if (!peek().details[serverId]) return;
  clearTimeout(serverReloadTimers.get(serverId));
  const reload = () => {
    serverReloadTimers.delete(serverId);
    if (peek().details[serverId]) loadQuietly(serverId);
  };
  serverReloadTimers.set(serverId, setTimeout(reload, delay));
}

/** When it fails, what was loaded before stays, and is brought up to date a little later. */
export const loadQuietly = (serverId: Id): void =>
  void loadServer(serverId).catch(() => scheduleServerReload(serverId, RETRY_DELAY_MS));

emptyOnSignOut(() => {
  for (const timer of serverReloadTimers.values()) clearTimeout(timer);
  serverReloadTimers.clear();
});
