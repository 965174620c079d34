import { useState } from 'react';

/**
 * The row that Enter takes, by its place. It stays the same row when others come before it; with another question it is
 * the first again.
 */
export function useChosenRow(keys: readonly string[], question: string): [number, (place: number) => void] {
  const [chosen, setChosen] = useState({ question, key: keys[0] });
  const place = chosen.question === question && chosen.key !== undefined ? keys.indexOf(chosen.key) : -1;
  if (place < 0 && (chosen.question !== question || chosen.key !== keys[0])) {
    setChosen({ question, key: keys[0] });
  }
  return [Math.max(0, place), (next) => setChosen({ question, key: keys[next] })];
}
