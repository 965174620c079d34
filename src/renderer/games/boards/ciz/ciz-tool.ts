/** What I draw with. Colour and size are kept for the next time. */
import { createStore } from '../../../core/create-store.ts';
import { isPlainObject, readLocal, writeLocal } from '../../../core/stores/local-data.ts';
import { CIZ_COLORS } from './strokes.ts';

export interface CizTool {
  /** Of the palette; the eraser leaves it as it is. */
  color: number;
  size: number;
  eraser: boolean;
}

const KEY = 'korva.games.ciz.tool';

export function readCizTool(): CizTool {
  const kept = readLocal(KEY);
  const { color, size } = isPlainObject(kept) ? kept : { color: 0, size: 1 };
  const isColor = typeof color === 'number' && Number.isInteger(color) && color >= 0;
  return {
    color: isColor ? color % CIZ_COLORS.length : 0,
    size: size === 0 || size === 2 ? size : 1,
    eraser: false,
  };
}

export const cizToolStore = createStore<CizTool>(readCizTool);

export function updateCizTool(change: Partial<CizTool>): void {
  cizToolStore.setState(change);
  const { color, size } = cizToolStore.getState();
  writeLocal(KEY, { color, size });
}

export const useCizTool = (): [CizTool, typeof updateCizTool] => [cizToolStore(), updateCizTool];
