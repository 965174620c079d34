/*
 * Joins the view and the picker's picture into one game definition.
 */
import { defineGame } from '../../kit/game.ts';
import { KelimePreview } from './KelimePreview.tsx';
import { KelimeView } from './KelimeView.tsx';

export const kelime = defineGame({ View: KelimeView, Preview: KelimePreview });
