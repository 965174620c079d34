/*
 * Turns the wins of one spin into a timed sequence. The entries are worked out on each render,
 * while the state holds only a step and the id of the spin it belongs to. A chain of timeouts
 * moves the step on, and the entry to show is looked up from it at the end of the render. Outside
 * the sequence the answer is 'all'.
 */
import { useEffect, useState } from 'react';
import type { SlotSpin } from '../../../../domain/games/slot.ts';

/** What is pointed out: one line, the diamonds, or everything at once. */
export type CycleEntry = number | 'scatter' | 'all';

/**
 * Everything is shown at once for this long, in milliseconds, before the first entry stands alone.
 */
const FIRST_MS = 1600;
const EACH_MS = 1300;
const PASSES = 2;

/** Goes through what a stopped spin has won, twice. */
export function useWinLineCycle(spin: SlotSpin | null): CycleEntry {
  // The lines come in the order of the spin, the diamonds last. The array is new on each render,
  // which is why the effect depends on the id and the count instead: with the array it would start
  // again every time a step is shown.
  const entries: CycleEntry[] = spin
    ? [...spin.lines.map(({ line }) => line), ...(spin.scatter_win > 0 ? (['scatter'] as const) : [])]
    : [];
  const id = spin?.id;
  const count = entries.length;
  const [shown, setShown] = useState<{ id?: number; step: number }>({ step: -1 });
  useEffect(() => {
    // With one entry or none there is nothing to alternate, so no timer is set and 'all' stays.
    if (count < 2) return;
    let step = -1;
    let timer: ReturnType<typeof setTimeout>;
    const next = () => {
      step++;
      // With three entries the steps go from 0 to 5, and step 6 ends it, 1600 + 6 * 1300 = 9400 ms
      // after the start. Then -1 is stored, which brings back 'all', and no further timeout is
      // set.
      const isOver = step === PASSES * count;
      setShown({ id, step: isOver ? -1 : step });
      if (!isOver) timer = setTimeout(next, EACH_MS);
    };
    timer = setTimeout(next, FIRST_MS);
    // The variable holds the latest timeout of the chain, so this stops it wherever it has got to.
    return () => clearTimeout(timer);
  }, [id, count]);
  // The state may still hold a step of the previous spin when a new one is first rendered.
  // Comparing the ids keeps that step from picking an entry of the wrong spin.
  return shown.id === id && shown.step >= 0 && count > 1 ? entries[shown.step % count]! : 'all';
}
