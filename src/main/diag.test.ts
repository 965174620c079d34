/*
 * Holds the log to its promises: no secrets, lines in order, seven old days and a daily limit. The
 * last test runs the module on a fresh folder, and its steps build on each other, because the
 * queue, the day and the byte count live in the module between calls. Writing goes on after `diag`
 * returns, so the test polls the file.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, truncateSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { expect, test, vi } from 'vitest';
import { diag, setupDiag } from './diag.ts';
import { redact } from './redact.ts';
import { eventually, freshFolder, playPage } from './testing.ts';

vi.mock('electron', () => import('../../stage/electron.ts'));

test.each([
  ['wss://x/?access_token=abc&caps=1', 'wss://x/?access_token=<gizli>&caps=1'],
  ['"Token=abc" my_token=abc', '"Token=<gizli>" my_token=abc'],
  ['Bearer eyJhbGciOiJI.eyJzdWIiOiIx.c2ln!', 'Bearer <jwt>!'],
  ['eyJhb.eyJzdWIiOiIx.c2ln', 'eyJhb.eyJzdWIiOiIx.c2ln'],
  ['A=ICE-pwd:xyz\\r\\na=ice-ufrag:q', 'a=ice-pwd:<gizli>\\r\\na=ice-ufrag:<gizli>'],
  [`korva://sifre/${'aZ0_-'.repeat(8)}xyz`, 'korva://sifre/<gizli>'],
  ['x-eyJ-eyJhbGciOiJI.eyJzdWIiOiIx.c2ln.eyJ', 'x-<jwt>.eyJ'],
])('writes %s as %s', (line, written) => expect(redact(line)).toBe(written));

test('a long line from outside does not hold the program', () => {
  // A time that grows with the square of its length would be a minute here.
  expect(redact('-eyJ'.repeat(100_000))).toHaveLength(400_000);
});

test('writes every line in order, keeps a week, and stops at the day’s limit', async () => {
  const logs = path.join(freshFolder(), 'logs');
  mkdirSync(logs);
  for (let day = 1; day <= 9; day++) writeFileSync(path.join(logs, `korva-2020-01-0${day}.log`), '');
  writeFileSync(path.join(logs, 'notlar.log'), '');
  const page = playPage();
  // No folder is known before `setupDiag`, so this line waits in the queue and lands ahead of
  // `app.start`.
  diag('early', 1);
  await setupDiag();

  const kept = readdirSync(logs).filter((name) => name.startsWith('korva-2020'));
  expect(kept).toHaveLength(7);
  expect(kept[0]).toBe('korva-2020-01-03.log');
  expect(existsSync(path.join(logs, 'notlar.log'))).toBe(true);

  // 602 entries, cut to 500 before the filter: the number 5 uses up a place, so 500 - 2 = 498
  // `satır` lines remain. The first text has 30,000 characters and shrinks to 20,000.
  page.send('diag:log', ['uzun '.repeat(6000), 5, ...Array.from({ length: 600 }, (_, at) => `satır ${at}`)]);
  diag('late');
  const today = path.join(logs, `korva-${new Date().toISOString().slice(0, 10)}.log`);
  const lines = () => readFileSync(today, 'utf8').trim().split('\n');
  await eventually(() => expect(lines().at(-1)).toMatch(/^\S+Z main late$/));
  const written = lines();
  expect(written[0]).toMatch(/ main early 1$/);
  expect(written[1]).toContain(' main app.start {');
  expect(written[2]).toHaveLength(20_000);
  expect(written.slice(3, -1)).toEqual(Array.from({ length: 498 }, (_, at) => `satır ${at}`));

  // A restart on the same day reads the size from the file.
  truncateSync(today, 40 * 1024 * 1024);
  // A fresh module starts with no day and 0 bytes, so the limit holds here just because the file's
  // size is read.
  vi.resetModules();
  const again = await import('./diag.ts');
  const { ipcMain } = await import('electron');
  ipcMain.removeHandler('diag:open');
  await again.setupDiag();
  again.diag('dropped');
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(readFileSync(today)).toHaveLength(40 * 1024 * 1024);
});
