/** Blackjack: the rules. */
import type { Engine } from './engine.ts';

/** Null: no table of it can be opened yet. */
export const blackjack: Engine<object> | null = null;
