/** For tests of what overlaps: something else happens while a step is being done, or right after it. */
import { onTestFinished } from 'vitest';

export const MOMENTS = ['during', 'after'] as const;
export type Moment = (typeof MOMENTS)[number];

/** Lets it happen when this asynchronous step of an object is done for the nth time. */
export function at(when: Moment, steps: object, name: string, happens: () => void, nth = 1): void {
  type Step = (this: unknown, ...args: unknown[]) => Promise<unknown>;
  const target = steps as Record<string, Step>;
  const usual = target[name]!;
  let calls = 0;
  target[name] = async function (...args) {
    calls += 1;
    const isNow = calls === nth;
    const doing = usual.apply(this, args);
    // As in life, it is another turn of the page's own loop.
    if (isNow && when === 'during') setTimeout(happens);
    const answer = await doing;
    if (isNow && when === 'after') happens();
    return answer;
  };
  onTestFinished(() => void (target[name] = usual));
}
