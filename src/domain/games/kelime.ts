/** Kelime Avı: what people see of the table. */
import type { GameStateBase } from './common.ts';

export type KelimeState = GameStateBase;
