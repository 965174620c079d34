/*
 * Joins the batak view and its preview into one game.
 */
import { defineGame } from '../../kit/game.ts';
import { BatakPreview } from './BatakPreview.tsx';
import { BatakView } from './BatakView.tsx';

export const batak = defineGame({ View: BatakView, Preview: BatakPreview });
