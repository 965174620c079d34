import { expect, test, vi } from 'vitest';
import { nextTurn } from './turns.ts';

test('whoever has asked for a lot lets the others go first, but not all of them', async () => {
  // Other test files work in the same process.
  let work = 0;
  const usage: typeof process.cpuUsage = (since) => ({ user: work - (since?.user ?? 0), system: 0 });
  for (const name of ['cpuUsage', 'threadCpuUsage'].filter((one) => one in process))
    vi.spyOn(process, name as 'cpuUsage').mockImplementation(usage);
  const order: string[] = [];
  const ask = (who: string) => nextTurn(who).then(() => order.push(who));
  await nextTurn('ayse');
  work += 50_000;
  await Promise.all(['can', 'ayse', 'efe'].flatMap((who) => [ask(who), ask(who), ask(who)]));
  expect(order.indexOf('ayse')).toBeLessThan(3);
  expect(order.at(-1)).toBe('ayse');
});
