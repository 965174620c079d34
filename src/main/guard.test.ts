/*
 * Checks who may call the host: an address counts by its whole origin, and a call has to come from
 * the top frame of an own page. Refusals are remembered in the module between calls, so the counts
 * in the second test build on the steps before them.
 */
import { ipcMain } from 'electron';
import { expect, test, vi } from 'vitest';
import { handleIpc, isAppUrl, onIpc, setIpcRejectLogger } from './guard.ts';

vi.mock('electron', () => import('../../stage/electron.ts'));

test.each([
  ['app://korva/index.html', true],
  ['blob:app://korva/1f0e', true],
  ['app://korva.evil/index.html', false],
  ['app://evil@korva.evil/', false],
  ['https://korva/index.html', false],
  ['about:blank', false],
  ['korva', false],
  ['', false],
  [undefined, false],
])('%s belongs to the program: %s', (url, isOwn) => expect(isAppUrl(url)).toBe(isOwn));

test('only the own top page is heard, and each refusal is told once', async () => {
  const refused = vi.fn();
  const heard = vi.fn();
  setIpcRejectLogger(refused);
  onIpc('window:minimize', heard);
  handleIpc('app:version', () => '1.2.3');
  const frame = (url: string, parent: object | null = null) => ({ senderFrame: { url, parent } });
  const ask = (event: object) =>
    (ipcMain as unknown as { answer(...args: unknown[]): Promise<string> }).answer('app:version', event, []);

  ipcMain.emit('window:minimize', frame('app://korva/'), 1, 2);
  expect(heard.mock.calls).toEqual([[1, 2]]);
  expect(await ask(frame('app://korva/'))).toBe('1.2.3');

  // The address is right, but a parent makes this an embedded frame, so it is refused.
  ipcMain.emit('window:minimize', frame('app://korva/', {}));
  ipcMain.emit('window:minimize', { senderFrame: null });
  await expect(ask(frame('https://evil/'))).rejects.toThrow('izin yok');
  await expect(ask(frame('https://evil/'))).rejects.toThrow('izin yok');
  expect(heard).toHaveBeenCalledTimes(1);
  expect(refused.mock.calls).toEqual([
    ['window:minimize', 'app://korva/'],
    ['window:minimize', ''],
    ['app:version', 'https://evil/'],
  ]);

  // Three refusals are on record, and new ones are added while the record holds 200 or fewer: 198
  // more fit, which gives 201 calls.
  for (let at = 0; at < 300; at++) ipcMain.emit('window:minimize', frame(`https://evil/${at}`));
  expect(refused).toHaveBeenCalledTimes(201);
});
