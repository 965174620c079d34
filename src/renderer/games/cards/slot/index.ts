/*
 * Joins the slot's view and its preview into one game definition.
 */
import { defineGame } from '../../kit/game.ts';
import { SlotPreview } from './SlotPreview.tsx';
import { SlotView } from './SlotView.tsx';

export const slot = defineGame({ View: SlotView, Preview: SlotPreview });
