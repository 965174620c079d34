/*
 * Joins the table view and its preview into one game definition.
 */
import { defineGame } from '../../kit/game.ts';
import { VampirPreview } from './VampirPreview.tsx';
import { VampirView } from './VampirView.tsx';

export const vampir = defineGame({ View: VampirView, Preview: VampirPreview });
