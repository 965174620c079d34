import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import { freshFolder } from './testing.ts';

vi.mock('electron', () => import('../../stage/electron.ts'));

/** A run of the program: modules read their files once. */
async function run({ platform = 'win32', isPackaged = true } = {}) {
  vi.resetModules();
  const { app } = await import('electron');
  const { machine } = await import('./machine.ts');
  Object.assign(machine, { platform, isPackaged });
  app.setPath('userData', folder);
  const login = vi.spyOn(app, 'setLoginItemSettings').mockClear();
  return { ...(await import('./prefs.ts')), ...(await import('./texts.ts')), login };
}

let folder = '';
const stored = () => JSON.parse(readFileSync(path.join(folder, 'prefs.json'), 'utf8')) as object;

beforeEach(() => void (folder = freshFolder()));

test('a new installation starts at login, until the user says otherwise', async () => {
  const first = await run();
  first.seedAutostart();
  expect(first.login.mock.calls).toEqual([[{ openAtLogin: true, args: ['--autostart'] }]]);
  expect(stored()).toMatchObject({ closeToTray: true, autostartSeeded: true });
  first.setPrefs({ openAtLogin: false });

  rmSync(path.join(folder, 'prefs.json'));
  const second = await run();
  second.seedAutostart();
  expect(second.login).not.toHaveBeenCalled();

  rmSync(path.join(folder, 'autostart-seeded'));
  writeFileSync(path.join(folder, 'prefs.json'), '{ damaged');
  const third = await run();
  third.seedAutostart();
  expect(third.login).not.toHaveBeenCalled();
  expect(existsSync(path.join(folder, 'autostart-seeded'))).toBe(true);
});

test('takes what it knows from a patch and keeps what it does not know in the file', async () => {
  writeFileSync(
    path.join(folder, 'prefs.json'),
    '{"later": 1, "minimizeToTray": true, "closeToTray": 0, "language": null}',
  );
  const { setPrefs, applyHardwareAcceleration, login } = await run({ platform: 'linux' });
  applyHardwareAcceleration();
  const view = setPrefs({
    language: 'de',
    closeToTray: 'no',
    hardwareAcceleration: false,
    openAtLogin: true,
  });
  expect(view).toMatchObject({
    language: 'tr',
    closeToTray: true,
    minimizeToTray: true,
    hardwareAcceleration: false,
    hardwareAccelerationActive: true,
    loginSupported: false,
    openAtLogin: false,
  });
  expect(stored()).toMatchObject({ later: 1, hardwareAcceleration: false });
  expect(login).not.toHaveBeenCalled();

  const next = await run();
  next.applyHardwareAcceleration();
  expect(next.prefsView().hardwareAccelerationActive).toBe(false);
});

test('a change is kept although an earlier save has left what cannot be removed', async () => {
  mkdirSync(path.join(folder, 'prefs.json.tmp'));
  const { setPrefs } = await run();
  setPrefs({ closeToTray: false });
  expect(stored()).toMatchObject({ closeToTray: false });
});

test('speaks the language that the page chose', async () => {
  const { t, setLang, locale } = await run();
  expect(t('Güncelleme iniyor… %{p}', { p: 42 })).toBe('Güncelleme iniyor… %42');
  expect([setLang('EN'), setLang('tr'), setLang('en'), setLang('en')]).toEqual([false, false, true, false]);
  expect(t('Güncelleme iniyor… %{p}', { p: 42 })).toBe('Downloading update… 42%');
  expect(t('Güncellemeyi kur ({v})')).toBe('Install update ({v})');
  expect(t('Güncellemeyi kur ({v})', { v: '{v}' })).toBe('Install update ({v})');
  expect(locale()).toBe('en-US');
  expect(stored()).toMatchObject({ language: 'en' });
});
