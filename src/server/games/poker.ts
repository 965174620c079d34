/** Texas Hold’em: the rules. */
import type { Engine } from './engine.ts';

/** Null: no table of it can be opened yet. */
export const poker: Engine<object> | null = null;
