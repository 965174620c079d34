/** Emlak Kralı: what people see of the table. */
import type { GameStateBase } from './common.ts';

export type EmlakState = GameStateBase;
