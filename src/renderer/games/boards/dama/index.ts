/*
 * Joins the table view and the picker picture into one game definition.
 */
import { defineGame } from '../../kit/game.ts';
import { DamaPreview } from './DamaPreview.tsx';
import { DamaView } from './DamaView.tsx';

export const dama = defineGame({ View: DamaView, Preview: DamaPreview });
