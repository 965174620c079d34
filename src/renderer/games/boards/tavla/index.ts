/*
 * Defines tavla as a game from its view and preview.
 */
import { defineGame } from '../../kit/game.ts';
import { TavlaPreview } from './TavlaPreview.tsx';
import { TavlaView } from './TavlaView.tsx';

export const tavla = defineGame({ View: TavlaView, Preview: TavlaPreview });
