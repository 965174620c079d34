import { defineGame } from '../../kit/game.ts';
import { Okey101Preview } from './Okey101Preview.tsx';
import { Okey101View } from './Okey101View.tsx';

/**
 * Joins the table and its preview into one game for the kit.
 */
export const okey = defineGame({ View: Okey101View, Preview: Okey101Preview });
