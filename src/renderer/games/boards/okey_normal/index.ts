/*
 * Joins the table view and its picker picture into one game definition.
 */
import { defineGame } from '../../kit/game.ts';
import { ClassicOkeyPreview } from './ClassicOkeyPreview.tsx';
import { ClassicOkeyView } from './ClassicOkeyView.tsx';

export const okeyNormal = defineGame({ View: ClassicOkeyView, Preview: ClassicOkeyPreview });
