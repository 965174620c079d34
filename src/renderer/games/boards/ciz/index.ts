/*
 * Joins the table view and its preview into one game definition.
 */
import { defineGame } from '../../kit/game.ts';
import { CizPreview } from './CizPreview.tsx';
import { CizView } from './CizView.tsx';

export const ciz = defineGame({ View: CizView, Preview: CizPreview });
