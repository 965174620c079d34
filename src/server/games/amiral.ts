/** Amiral Battı: the rules. */
import type { Engine } from './engine.ts';

/** Null: no table of it can be opened yet. */
export const amiral: Engine<object> | null = null;
