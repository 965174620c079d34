/*
 * Registers the pişti view and its preview as one game definition.
 */
import { defineGame } from '../../kit/game.ts';
import { PistiPreview } from './PistiPreview.tsx';
import { PistiView } from './PistiView.tsx';

export const pisti = defineGame({ View: PistiView, Preview: PistiPreview });
