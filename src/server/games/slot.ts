/** Slot machines: the rules. */
import type { Engine } from './engine.ts';

/** Null: no table of it can be opened yet. */
export const slot: Engine<object> | null = null;
