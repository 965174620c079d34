/** Vampir Köylü: the rules. */
import type { Engine } from './engine.ts';

/** Null: no table of it can be opened yet. */
export const vampir: Engine<object> | null = null;
