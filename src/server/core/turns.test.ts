import { expect, test } from 'vitest';
import { nextTurn } from './turns.ts';

test('whoever has asked for a lot lets the others go first, but not all of them', async () => {
  const order: string[] = [];
  const ask = (who: string) => nextTurn(who).then(() => order.push(who));
  await nextTurn('ayse');
  const start = process.cpuUsage();
  while (process.cpuUsage(start).user < 50_000);
  await Promise.all(['can', 'ayse', 'efe'].flatMap((who) => [ask(who), ask(who), ask(who)]));
  expect(order.indexOf('ayse')).toBeLessThan(3);
  expect(order.at(-1)).toBe('ayse');
});
