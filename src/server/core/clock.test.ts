/*
 * Of 1900 rows, 1200 are old and go in portions of 500: the change leaves 1400, then later turns
 * delete 500 and 200, and the short last portion ends the work at 700.
 */
import { expect, test, vi } from 'vitest';
import { makeKorva } from '../server.ts';
import { deleteOld } from './clock.ts';

test('of very much that is old some goes at once and the rest soon', async () => {
  const korva = makeKorva();
  const days = [...Array<string>(1200).fill('2020'), ...Array<string>(700).fill('2030')];
  korva.db.run('CREATE TABLE visits (day TEXT)');
  korva.db.run('INSERT INTO visits SELECT value FROM json_each(?)', JSON.stringify(days));
  const left = () => korva.db.all('SELECT 1 FROM visits').length;
  korva.change(() => deleteOld(korva, 'visits', 'day < ?', '2025'));
  expect(left()).toBeGreaterThan(700);
  await vi.waitFor(() => expect(left()).toBe(700));
});
