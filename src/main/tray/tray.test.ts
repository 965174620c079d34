/*
 * Checks the dot's pixels by themselves, then the whole tray from the page's messages to the menu.
 * The second test keeps one tray throughout: messages and news change the host's state, each
 * change rebuilds the menu, and the newest template is read back from a spy. Its steps depend on
 * their order, since the state carries over from one to the next.
 */
import { Menu, Tray } from 'electron';
import { expect, test, vi } from 'vitest';
import path from 'node:path';
import { machine } from '../machine.ts';
import { news } from '../host.ts';
import { playPage, freshFolder } from '../testing.ts';
import { setupVoiceState } from '../window/voice-state.ts';
import { setupBadge } from '../window/badge.ts';
import { setStatus } from '../updates/status.ts';
import { paintDot } from './icons.ts';
import { setupTray } from './tray.ts';

vi.mock('electron', () => import('../../../stage/electron.ts'));

test('a dot stands in the corner, with a clear ring around it', () => {
  // At width 16 the radius is 4.32, the ring 1.44 and the centre (11.36, 4.64). Pixel (5, 4) lies
  // 5.86 away, so about 0.4 of it is cleared, and 255 × 0.6 leaves 153.
  const pixels = new Uint8Array(16 * 16 * 4).fill(255);
  paintDot(pixels, 16, 16, [92, 71, 240]);
  const pixel = (x: number, y: number) => Array.from(pixels.subarray((y * 16 + x) * 4, (y * 16 + x) * 4 + 4));
  expect(pixel(11, 4)).toEqual([92, 71, 240, 255]);
  expect(pixel(6, 4)).toEqual([0, 0, 0, 0]);
  expect(pixel(5, 4)).toEqual([153, 153, 153, 153]);
  expect(pixel(0, 15)).toEqual([255, 255, 255, 255]);
});

test('shows the call, what is unread, and how far an update is', () => {
  freshFolder();
  // The icons are read from the 'icons' folder under this one.
  machine.codeFolder = path.join(import.meta.dirname, '..');
  const page = playPage();
  const built = vi.spyOn(Menu, 'buildFromTemplate');
  const listened = vi.spyOn(Tray.prototype, 'on');
  setupVoiceState();
  setupBadge();
  setupTray();
  // Read anew at each call, because every update builds another template.
  const menu = () => built.mock.lastCall![0];
  const item = (label: string) => menu().find((entry) => entry.label === label);
  expect(item('Ses kanalından ayrıl')).toMatchObject({ enabled: false });

  // The text 'true' is not the boolean, so the microphone stays unchecked.
  page.send('voice:state', { connected: true, muted: 'true', deafened: true });
  expect(item('Mikrofonu sustur')).toMatchObject({ checked: false });
  expect(item('Sağırlaştır')).toMatchObject({ checked: true });
  item('Mikrofonu sustur')!.click!({} as Electron.MenuItem, undefined, {} as Electron.KeyboardEvent);
  expect(page.heard('voice:action')).toEqual([['toggle-mute']]);

  page.send('window:badge', { count: 3, label: '3 Ileti' });
  expect(listened.mock.contexts[0]).toMatchObject({ toolTip: 'KORVA — ses bağlı · 3 ıleti' });
  // A new page starts without a call, so leaving is disabled again.
  news.emit('newPage');
  expect(item('Ses kanalından ayrıl')).toMatchObject({ enabled: false });
  setStatus({ state: 'downloading', version: '2.0.0', percent: 42 });
  expect(item('Güncelleme iniyor… %42')).toMatchObject({ enabled: false });

  // An installed program on Linux can't update itself, so it doesn't offer to.
  machine.isPackaged = true;
  setStatus({ state: 'idle' });
  expect(item('Güncellemeleri denetle')).toBeUndefined();
});
