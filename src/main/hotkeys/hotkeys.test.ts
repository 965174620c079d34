/*
 * Goes from the pure functions to the running feature: tables for accelerators and key codes, one
 * configuration parsed in and out of voice, then a whole call played through with a page and a
 * helper. The steps of that last test build on each other, since the voice state, the registered
 * accelerators and the configuration last sent carry over from one to the next.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { globalShortcut } from 'electron';
import { expect, test, vi } from 'vitest';
import { host, news, NOT_IN_VOICE } from '../host.ts';
import { machine } from '../machine.ts';
import { eventually, freshFolder, playPage, playWindows } from '../testing.ts';
import { validPressAccel, parseHotkeys } from './hotkey-config.ts';
import { setupHotkeys } from './hotkeys.ts';
import { keyId } from './key-ids.ts';

// Vitest moves this call above the imports, so `hotkeys.ts` gets the same replaced `electron` as
// the test.
vi.mock('electron', () => import('../../../stage/electron.ts'));

// 'CommandOrControl++' splits into a modifier and two empty strings, and an empty key is refused.
test.each([
  ['Shift+M', true],
  ['M+Shift', false],
  ['F5', true],
  ['F25', false],
  ['MediaPlayPause', true],
  ['M', false],
  ['Ctrl+Ctrl+M', false],
  ['CommandOrControl+,', true],
  ['CommandOrControl++', false],
  [`Shift+${'x'.repeat(60)}`, false],
  ['', false],
])('%s can be bound: %s', (text, isIt) => expect(validPressAccel(text)).toBe(isIt));

// KeyP is the tenth code of the run from 16, so 16 + 9 = 25; Mouse4 is 65,536 + 4. 'constructor'
// finds nothing because the codes are in a Map, which has no inherited entries.
test.each([
  ['Escape', 1],
  ['Digit0', 11],
  ['KeyP', 25],
  ['KeyV', 47],
  ['CapsLock', 58],
  ['NumpadDecimal', 83],
  ['F12', 88],
  ['F23', 110],
  ['ArrowUp', 0xe048],
  ['Mouse4', 65_540],
  ['Mouse1', undefined],
  ['constructor', undefined],
])('%s is watched as %s', (code, id) => expect(keyId(code)).toBe(id));

test('watches at most four keys, and keys and buttons only in voice', () => {
  const config = {
    inVoice: true,
    hold: { a: 'KeyA', b: 'KeyB', c: 'KeyC', d: 'KeyD', e: 'KeyE', f: 'KeyA', g: 'Mouse4', 'h!': 'KeyA' },
    press: { mute: 'Mouse5', deafen: 'Shift+D', leave: 'D', camera: 5 },
  };
  const { hold, press, accelerators } = parseHotkeys(config, true);
  // `e` would be a fifth key and is dropped, while `f` shares KeyA with `a` and `g` is a button,
  // so neither counts against the limit. The name 'h!' fails the pattern for actions.
  expect([...hold.values()]).toEqual([['a', 'f'], ['b'], ['c'], ['d'], ['g']]);
  expect([[...press], [...accelerators]]).toEqual([[[65_541, ['mute']]], [['deafen', 'Shift+D']]]);
  const outside = parseHotkeys(config, false);
  expect([outside.hold.size, outside.press.size, outside.accelerators.size]).toEqual([0, 0, 1]);
  // A list is refused as a whole; otherwise its index '0' would pass as an action's name.
  expect(parseHotkeys({ hold: ['KeyA'], press: null }, true).hold.size).toBe(0);
});

test('binds what the page wants, and lets go of every key when the call ends', async () => {
  const { heard } = playWindows();
  const page = playPage();
  setupHotkeys();
  expect(globalShortcut.isRegistered('CommandOrControl+Shift+M')).toBe(true);
  (globalShortcut as unknown as { taken: Set<string> }).taken.add('Shift+T');

  const connect = (connected: boolean) => {
    const before = host.voice;
    host.voice = { ...NOT_IN_VOICE, connected };
    news.emit('voice', host.voice, before);
  };
  // Nothing is watched yet: the listener ignores voice changes until a configuration has come.
  connect(true);
  const config = { inVoice: true, hold: { ptt: 'KeyV' }, press: { mute: 'Shift+M', camera: 'Shift+T' } };
  expect(await page.ask('hotkeys:set', config)).toEqual({
    holdGlobal: true,
    status: { mute: 'ok', camera: 'taken' },
  });
  await page.ask('hotkeys:set', config);
  expect(globalShortcut.isRegistered('CommandOrControl+Shift+M')).toBe(false);
  await eventually(() => expect(page.heard('hotkeys:hold')).toEqual([['ptt', true]]));

  page.send('hotkeys:pause', true);
  expect(globalShortcut.isRegistered('Shift+M')).toBe(false);
  page.send('hotkeys:pause', false);
  expect(globalShortcut.isRegistered('Shift+M')).toBe(true);

  connect(false);
  expect(page.heard('hotkeys:hold')).toEqual([
    ['ptt', true],
    ['ptt', false],
  ]);
  // One start and one `w` line, although the configuration was set twice: the same ids aren't sent
  // again, and pausing leaves the helper alone.
  expect(readFileSync(heard, 'utf8')).toBe('--keys\nw 47\n');

  // Accelerators are bound all the same when the system won't start the helper: here, because a file is no folder.
  machine.helperPath = path.join(freshFolder(), 'helper');
  writeFileSync(machine.helperPath, '#!/bin/sh/x\n', { mode: 0o755 });
  connect(true);
  expect(await page.ask('hotkeys:set', { ...config, press: { mute: 'Shift+X' } })).toMatchObject({
    status: { mute: 'ok' },
  });
});
