/*
 * Checks when an update may install and what the next start makes of it. Tables cover the
 * comparison of versions and the reasons to install, and a test with real marker files covers the
 * return after an update. The last test plays Windows from setup to a failed version, with a
 * played page, feed and clock. It is one sequence on shared module state: each step starts from
 * the status that the one before left behind.
 */
import { EventEmitter } from 'node:events';
import { readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { app, powerMonitor } from 'electron';
import { beforeEach, expect, test, vi } from 'vitest';
import { host, news } from '../host.ts';
import { machine } from '../machine.ts';
import { setupRelaunch } from '../relaunch.ts';
import { playPage, freshFolder } from '../testing.ts';
import { installReason } from './idle-install.ts';
import { consumeRestoreMode, failedVersion } from './markers.ts';
import { updateStatus } from './status.ts';
import { setupUpdater } from './updater.ts';
import { newer } from './versions.ts';

vi.mock('electron', () => import('../../../stage/electron.ts'));
/**
 * Mocks are moved above the rest of the module, so the holder has to be hoisted with them. It
 * gives the test the same feed that windows.ts loads.
 */
const feed = vi.hoisted(() => ({ current: undefined as unknown as FakeFeed }));
vi.mock('electron-updater', () => ({ autoUpdater: (feed.current = new FakeFeed()) }));

/** Plays the package that knows the update feed. */
class FakeFeed extends EventEmitter {
  found = '1.4.0';
  autoInstallOnAppQuit = true;
  /**
   * Emits no event, so a downloading state after a check comes from windows.ts itself, which sets
   * it only when the user asked.
   */
  checkForUpdates = async () => ({ updateInfo: { version: this.found } });
  quitAndInstall = vi.fn();
}

let folder = '';
beforeEach(() => {
  folder = freshFolder();
  vi.spyOn(app, 'getVersion').mockReturnValue('1.3.0');
});

// Parts compare as numbers, so 10 beats 9, and missing parts count as 0. The x becomes NaN, which
// differs from 3 but isn't greater, so the answer is false.
test.each([
  ['1.10.0', '1.9.9', true],
  ['1.3', '1.3.0', false],
  ['2', '1.9.9', true],
  ['1.3.0', '1.3.1', false],
  ['1.x.0', '1.3.0', false],
])('%s is newer than %s: %s', (a, b, isIt) => expect(newer(a, b)).toBe(isIt));

const minute = 60_000;
/**
 * The state that the cases below change: hidden, unlocked, in use, and long past the start.
 */
const away = {
  mode: 'hidden',
  isFocused: false,
  isLocked: false,
  awayMs: 0,
  runningMs: 9 * minute,
  isUnseen: false,
} as const;
// The more visible the window, the more it takes: five minutes away is enough when hidden but not
// when minimised, and a window shown behind others stays untouched even after 99 minutes and a
// lock.
test.each([
  ['just started in the tray', { isUnseen: true, runningMs: minute }, 'launch'],
  ['hidden and in use', {}, undefined],
  ['hidden for five minutes', { awayMs: 5 * minute }, 'away'],
  ['minimised for five minutes', { mode: 'minimized', awayMs: 5 * minute }, undefined],
  ['minimised and locked', { mode: 'minimized', isLocked: true }, 'locked'],
  ['shown behind others', { mode: 'shown', awayMs: 99 * minute, isLocked: true }, undefined],
  ['shown in front', { mode: 'shown', isFocused: true, awayMs: 10 * minute }, 'away'],
] as const)('installs when %s: %s', (_, now, reason) =>
  expect(installReason({ ...away, ...now })).toBe(reason),
);

test('comes back as it was, and remembers a version that did not start', () => {
  const marker = path.join(folder, 'start-hidden-after-update');
  const restore = (text: string) => (writeFileSync(marker, text), consumeRestoreMode());
  expect(restore('{"version":"1.3.0","mode":"minimized"}')).toBe('minimized');
  expect(consumeRestoreMode()).toBeUndefined();
  // 1.4.0 was expected but 1.3.0 runs, so the install counts as failed and no window mode comes
  // back.
  expect(restore('{"version":"1.4.0","mode":"shown"}')).toBeUndefined();
  expect(failedVersion()).toBe('1.4.0');
  // The bare form is no valid JSON, so the whole text is taken as the version and the mode as
  // hidden. As it matches the running version, the failure mark goes too.
  expect(restore('1.3.0\n')).toBe('hidden');
  expect(failedVersion()).toBeUndefined();
});

test('on Windows an update waits for the user, or for nobody to be there', async () => {
  // Has to come before setupUpdater, which picks the system's updates once from these values.
  Object.assign(machine, { platform: 'win32', isPackaged: true });
  vi.useFakeTimers();
  const page = playPage();
  host.winHidden = false;
  setupUpdater();
  // Past the first automatic check at 1500 ms, which must not tell the page anything.
  await vi.advanceTimersByTimeAsync(1600);

  expect(await page.ask('update:check')).toEqual({ state: 'downloading', version: '1.4.0', percent: 0 });
  const updates = feed.current;
  updates.emit('download-progress', { percent: 41.6 });
  updates.emit('update-downloaded', { version: '1.4.0' });
  expect(page.heard('update:status')).toEqual([
    [{ state: 'downloading', version: '1.4.0', percent: 0 }],
    [{ state: 'downloading', version: '1.4.0', percent: 42 }],
    [{ state: 'ready', version: '1.4.0' }],
  ]);

  // Asked for, but the program doesn't end: it is offered again.
  page.send('update:install');
  expect(JSON.parse(readFileSync(path.join(folder, 'start-hidden-after-update'), 'utf8'))).toEqual({
    version: '1.4.0',
    mode: 'shown',
  });
  // Past the 600 ms in which the page can show that the install begins.
  await vi.advanceTimersByTimeAsync(700);
  expect(updates.quitAndInstall).toHaveBeenCalledWith(true, true);
  expect([updateStatus().state, host.isInstalling]).toEqual(['installing', true]);
  // The 30 seconds count from the request, so the install now counts as stuck. Its marker is
  // removed as well, or the next start would take 1.4.0 for a failed version.
  await vi.advanceTimersByTimeAsync(30_000);
  expect([updateStatus().state, host.isInstalling]).toEqual(['ready', false]);
  expect(consumeRestoreMode()).toBeUndefined();
  expect(failedVersion()).toBeUndefined();

  // Restarting installs as well: the installer would end a program that starts beside it.
  updates.quitAndInstall.mockClear();
  const relaunched = vi.spyOn(app, 'relaunch');
  setupRelaunch();
  page.send('app:relaunch');
  await vi.advanceTimersByTimeAsync(30_700);
  expect([updates.quitAndInstall.mock.calls.length, relaunched.mock.calls.length]).toEqual([1, 0]);

  updates.quitAndInstall.mockClear();
  host.winHidden = true;
  Object.assign(powerMonitor, { idleSeconds: 400 });
  for (const hindrance of ['call', 'work', 'sound']) {
    host.voice = { ...host.voice, connected: hindrance === 'call' };
    // Set before the busy message: a message that the work is over looks for a chance to install
    // at once, and the sound must already hinder it.
    page.window.isAudible = hindrance === 'sound';
    page.send('update:busy', hindrance === 'work');
    // Longer than the 60 seconds between two polls, so at least one has looked and declined.
    await vi.advanceTimersByTimeAsync(61_000);
    expect(updates.quitAndInstall, hindrance).not.toHaveBeenCalled();
  }
  page.window.isAudible = false;
  page.send('update:busy', true);
  // A new page clears the work that the old one reported, but doesn't install by itself; the next
  // poll does.
  news.emit('newPage');
  await vi.advanceTimersByTimeAsync(61_000);
  expect(updates.quitAndInstall).toHaveBeenCalled();

  // One that was installed and did not start is left to the user.
  writeFileSync(path.join(folder, 'update-failed'), '1.4.0');
  updates.emit('update-downloaded', { version: '1.4.0' });
  expect([updateStatus().state, updates.autoInstallOnAppQuit]).toEqual(['manual', false]);
  vi.useRealTimers();
});
