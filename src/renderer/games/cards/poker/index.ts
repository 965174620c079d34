/*
 * Joins poker's view and preview into one game definition.
 */
import { defineGame } from '../../kit/game.ts';
import { PokerPreview } from './PokerPreview.tsx';
import { PokerView } from './PokerView.tsx';

export const poker = defineGame({ View: PokerView, Preview: PokerPreview });
