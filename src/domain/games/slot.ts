/** Slot machines: what people see of the table. */
import type { GameStateBase } from './common.ts';

export type SlotState = GameStateBase;
