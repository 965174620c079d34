import { expect, test } from 'vitest';
import { nextTurn } from './turns.ts';

test('whoever asks for a lot has others come in between', async () => {
  const order: string[] = [];
  const ask = (who: string) => nextTurn(who).then(() => order.push(who));
  await nextTurn('ayse');
  const start = process.cpuUsage();
  while (process.cpuUsage(start).user < 50_000);
  await Promise.all([ask('ayse'), ask('ayse'), ask('ayse'), ask('can')]);
  expect(order).toEqual(['ayse', 'can', 'ayse', 'ayse']);
});
