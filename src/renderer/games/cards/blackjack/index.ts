/*
 * Hands the full blackjack view and its preview to defineGame as one definition.
 */
import { defineGame } from '../../kit/game.ts';
import { BlackjackPreview } from './BlackjackPreview.tsx';
import { BlackjackView } from './BlackjackView.tsx';

export const blackjack = defineGame({ View: BlackjackView, Preview: BlackjackPreview });
