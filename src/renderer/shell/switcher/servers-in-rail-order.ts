import type { Server } from '../../../domain/records.ts';
import { buildRailEntries, railLayoutStore } from '../rail/index.ts';

/** The servers as the user has arranged them in the rail, those in folders included. */
export const serversInRailOrder = (
  servers: readonly Server[],
  items = railLayoutStore.getState().items,
): Server[] =>
  buildRailEntries(items, servers).flatMap((entry) =>
    entry.kind === 'server' ? [entry.server] : entry.servers,
  );
