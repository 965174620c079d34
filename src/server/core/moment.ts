import { newToken } from './secrets.ts';
import { inMemory } from './in-memory.ts';
import type { Korva } from './korva.ts';

/** A server that starts again may count to the same numbers. */
const start = inMemory(newToken);

/**
 * Stays the same as long as nothing is stored and no event is sent. Answers and the first frame of a connection carry
 * it, so that a page knows whether it missed anything between the two.
 */
export const momentOf = (korva: Korva): string => `${start(korva)}.${korva.db.changes}.${korva.hub.events}`;
