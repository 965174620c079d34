/*
 * Joins the table view and the picker picture into one game.
 */
import { defineGame } from '../../kit/game.ts';
import { RenkPreview } from './RenkPreview.tsx';
import { RenkView } from './RenkView.tsx';

export const renk = defineGame({ View: RenkView, Preview: RenkPreview });
