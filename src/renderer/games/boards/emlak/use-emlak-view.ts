/*
 * Keeps the tilt and rotation of the board in React state and writes each choice to local storage,
 * from where the next mount reads it back.
 */
import { useState } from 'react';
import { isPlainObject, readLocal, writeLocal } from '../../../core/stores/local-data.ts';
import type { Rotation } from './layout.ts';

export interface EmlakViewPrefs {
  tilt: boolean;
  rot: Rotation;
}

const KEY = 'korva.emlak.view';

/** How this device looks at the board, at every table. */
export function useEmlakView(): [EmlakViewPrefs, (view: EmlakViewPrefs) => void] {
  const [view, setView] = useState(readView);
  const choose = (next: EmlakViewPrefs) => {
    setView(next);
    writeLocal(KEY, next);
  };
  return [view, choose];
}

function readView(): EmlakViewPrefs {
  const kept = readLocal(KEY);
  const { tilt, rot } = isPlainObject(kept) ? kept : {};
  // What is stored may be missing or malformed, so each field is checked. Tilt is on unless it is
  // exactly false; a rotation of 5 or "2" becomes 0.
  return { tilt: tilt !== false, rot: rot === 1 || rot === 2 || rot === 3 ? rot : 0 };
}
