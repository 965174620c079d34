/** A new row turns over letter by letter; what follows from it waits for that. */
import { useEffect, useState } from 'react';
import type { TextKey } from '../../../catalog/index.ts';
import { translate } from '../../../core/translate.ts';

export const FLIP_STAGGER_MS = 240;
export const FLIP_MS = 460;
export const KELIME_REVEAL_MS = FLIP_STAGGER_MS * 4 + FLIP_MS;

/** The row that has just come, until the next change; not what was there before. */
export function useNewRow(round: number, count: number): number | null {
  const [last, setLast] = useState<{ round: number; count: number; row: number | null }>({
    round,
    count,
    row: null,
  });
  if (last.round === round && last.count === count) return last.row;
  const row = last.round === round && count === last.count + 1 ? last.count : null;
  setLast({ round, count, row });
  return row;
}

const PRAISES: readonly TextKey[] = ['Dahi!', 'Muhteşem!', 'Harika!', 'Güzel!', 'İyi!', 'Kıl payı!'];
const PRAISE_MS = 1400;

/** Celebrates a word that has just been found, once its row has turned over. */
export function usePraise(newRow: number | null, round: number, isSolved: boolean) {
  const [praise, setPraise] = useState<{ id: string; text: string } | null>(null);
  const tries = isSolved && newRow !== null ? newRow + 1 : 0;
  useEffect(() => {
    if (!tries) return;
    const show = () =>
      setPraise({ id: `${round}:${tries}`, text: translate(PRAISES[tries - 1] ?? 'Buldun!') });
    const timers = [
      setTimeout(show, KELIME_REVEAL_MS),
      setTimeout(() => setPraise(null), KELIME_REVEAL_MS + PRAISE_MS),
    ];
    return () => {
      timers.forEach(clearTimeout);
      setPraise(null);
    };
  }, [tries, round]);
  return praise;
}
