/** 101 Okey: the rules. */
import type { Engine } from './engine.ts';

/** Null: no table of it can be opened yet. */
export const okey: Engine<object> | null = null;
