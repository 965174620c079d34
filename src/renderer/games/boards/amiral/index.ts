/*
 * Hands the view and the preview to defineGame as one game.
 */
import { defineGame } from '../../kit/game.ts';
import { BattleshipPreview } from './BattleshipPreview.tsx';
import { BattleshipView } from './BattleshipView.tsx';

export const amiral = defineGame({ View: BattleshipView, Preview: BattleshipPreview });
