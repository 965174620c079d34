/*
 * Registers the king view and its preview as one game definition.
 */
import { defineGame } from '../../kit/game.ts';
import { KingPreview } from './KingPreview.tsx';
import { KingView } from './KingView.tsx';

export const king = defineGame({ View: KingView, Preview: KingPreview });
