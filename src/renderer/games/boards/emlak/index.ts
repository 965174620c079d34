/*
 * Joins the game's view and its preview into one definition.
 */
import { defineGame } from '../../kit/game.ts';
import { EmlakPreview } from './EmlakPreview.tsx';
import { EmlakView } from './EmlakView.tsx';

export const emlak = defineGame({ View: EmlakView, Preview: EmlakPreview });
