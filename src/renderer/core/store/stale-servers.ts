import type { Id } from '../../../domain/records.ts';

/** Servers whose details may be out of date since the connection was lost; selecting one reloads it. */
export const staleServers = new Set<Id>();
