/** Çiz ve Tahmin Et: the rules. */
import type { Engine } from './engine.ts';

/** Null: no table of it can be opened yet. */
export const ciz: Engine<object> | null = null;
