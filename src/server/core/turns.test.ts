import { expect, test } from 'vitest';
import { nextTurn } from './turns.ts';

test('whoever has asked for a lot lets the others go first', async () => {
  const order: string[] = [];
  const ask = (who: string) => nextTurn(who).then(() => order.push(who));
  await nextTurn('ayse');
  const start = process.cpuUsage();
  while (process.cpuUsage(start).user < 50_000);
  await Promise.all([ask('ayse'), ask('ayse'), ask('ayse'), ask('can')]);
  expect(order).toEqual(['can', 'ayse', 'ayse', 'ayse']);
});
