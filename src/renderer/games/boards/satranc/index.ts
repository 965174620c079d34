/*
 * Registers the chess view and its preview as one game definition.
 */
import { defineGame } from '../../kit/game.ts';
import { ChessPreview } from './ChessPreview.tsx';
import { SatrancView } from './SatrancView.tsx';

export const satranc = defineGame({ View: SatrancView, Preview: ChessPreview });
