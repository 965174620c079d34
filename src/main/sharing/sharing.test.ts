/*
 * Checks the sharing modules against a played framework, helper and page instead of a real
 * desktop. The first tables call plain functions: which windows the picker hides, which sound
 * device fits a system, and which window a shared game moves to. The later tests set a module up
 * once and drive it from outside, through page channels or the host's news, while environment
 * variables and mocks decide what it finds. They share the machine, host and process.env objects,
 * so playWindows and playPage have to run before the setup that relies on them.
 */
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { buildSync } from 'esbuild';
import { BrowserWindow, desktopCapturer, nativeImage } from 'electron';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { host, news, NOT_IN_VOICE } from '../host.ts';
import { machine } from '../machine.ts';
import { eventually, freshFolder, playPage, playWindows } from '../testing.ts';
import { setupAppAudio } from './app-audio.ts';
import { ruleFor, target, type OpenWindow } from './game-families.ts';
import { setupGameShare } from './game-share.ts';
import { hiddenWindow } from './hidden-windows.ts';
import { systemAudioDevice } from './screen-share.ts';
import { setupTimerResolution } from './timer-resolution.ts';

// Vitest lifts this call above the imports, so the host modules below load with the played
// framework already in place.
vi.mock('electron', () => import('../../../stage/electron.ts'));
afterEach(() => void vi.useRealTimers());

// A row without a third value gets the id 'window:1:0' from the default parameter. The last row
// shows that a screen stays visible even under a name that hides a window.
test.each([
  ['Program Manager', true],
  ['Program Managers', false],
  ['Game Bar Settings', true],
  ['KORVA · yayın', true],
  ['korva notları', false],
  ['\u200bNVIDIA\u00a0 GeForce Overlay', true],
  ['My overlay', true],
  ['(3) KORVA', true, 'window:7:0'],
  ['(3) KORVA', false, 'window:77:0'],
  ['Program Manager', false, 'screen:0:0'],
])('the picker hides "%s": %s', (name, isHidden, id = 'window:1:0') => {
  // The program's own window is 'window:7:1' here, while the picker lists it as 'window:7:0'. The
  // middle number has to match as a whole: 7 is hidden, 77 is not.
  vi.spyOn(BrowserWindow, 'getAllWindows').mockReturnValue([
    { getMediaSourceId: () => 'window:7:1' } as unknown as BrowserWindow,
  ]);
  expect(hiddenWindow({ id, name, thumbnail: nativeImage.createEmpty() })).toBe(isHidden);
});

// The first two rows stand on both sides of the build limit, 19041 and 19040.
test.each([
  ['win32', '10.0.19041', true, 'loopbackWithoutChrome'],
  ['win32', '10.0.19040', true, 'loopback'],
  ['win32', '10.0.19041', false, undefined],
  ['darwin', '24.0.0', true, undefined],
])('system sound on %s %s, wanted %s: %s', (platform, release, isWanted, device) =>
  expect(systemAudioDevice(platform, release, isWanted)).toBe(device),
);

const open = (id: string, exe?: string, title = ''): OpenWindow => ({ id: `window:${id}:0`, exe, title });

describe('a shared game', () => {
  const launcher = open('1', 'minecraftlauncher.exe');
  const steam = open('2', 'steam.exe');
  const old = open('3', 'cs2.exe');
  test.each([
    ['moves to the game', launcher, [launcher, open('4', 'javaw.exe')], 'window:4:0 game'],
    ['moves back to its launcher', open('4', 'javaw.exe'), [steam, launcher], 'window:1:0 client'],
    [
      'is known by its title',
      open('5', undefined, 'League of Legends (TM) Client'),
      [open('6', undefined, 'League of Legends')],
      'window:6:0 client',
    ],
    ['does not move to a game that was open before', steam, [steam, old], 'window:2:0 client'],
    ['moves to a new game of a launcher', steam, [steam, old, open('7', 'dota2.exe')], 'window:7:0 game'],
    ['is nothing without a family', open('8', 'notepad.exe'), [old], undefined],
  ])('%s', (_, shared, windows, expected) => {
    // The rule is made while steam and cs2.exe are open. That is why cs2.exe doesn't count as a
    // new game in later window lists, but dota2.exe does.
    const rule = ruleFor(shared, [steam, old]);
    const found = rule && target(rule, windows);
    expect(found && `${found.id} ${found.kind}`).toBe(expected);
  });

  // The steps build on each other: each one starts from the window that the step before left as
  // followed. The helper's list names the programs by window number, and the mocked sources say
  // which windows are open.
  test('is followed through its end to the next window', async () => {
    playWindows();
    process.env.KORVA_HELPER_WINDOWS = '1\tSteam.exe\n2\tdota2.exe\n3\tcs2.exe\n';
    const page = playPage();
    const sources = (...names: string[]) =>
      vi
        .spyOn(desktopCapturer, 'getSources')
        .mockResolvedValue(
          names.map((id) => ({ id: `window:${id}:0`, name: '' })) as Electron.DesktopCapturerSource[],
        );
    setupGameShare();
    sources('1');
    expect(await page.ask('gameshare:follow', 'screen:0:0')).toBeNull();
    expect(await page.ask('gameshare:follow', 'window:1:0')).toBe('steam.exe');
    sources('1', '2');
    expect(await page.ask('gameshare:source', 'Dota 2')).toBe('window:2:0');
    // The launcher closes while its game opens.
    expect(await page.ask('gameshare:now')).toEqual({ id: 'window:2:0', kind: 'game' });

    // A window that opens while others are looked up is found by the next look.
    sources('1', '2', '4');
    // This look is left unanswered on purpose. One turn of the event loop lets it begin with the
    // old helper list, and then window 5 appears in both lists.
    const early = page.ask('gameshare:source', 'x');
    await new Promise(setImmediate);
    process.env.KORVA_HELPER_WINDOWS += '5\tcs2.exe\n';
    sources('1', '2', '5');
    await Promise.all([early, page.ask('gameshare:source', 'Counter-Strike 2')]);
    expect(await page.ask('gameshare:source', 'Counter-Strike 2')).toBe('window:5:0');

    // Nothing else opens: the search ends when following does.
    sources('2');
    // With only the followed window open there is nothing to move to, so the question stays
    // pending until the stop message settles it with null.
    const search = page.ask('gameshare:now');
    page.send('gameshare:stop');
    expect(await search).toBeNull();
    expect(await page.ask('gameshare:source', 'VALORANT')).toBeNull();
  });
});

test('an application’s sound starts, stays silent, fails, or gives way to the next', async () => {
  playWindows();
  const page = playPage();
  const start = (id: string) => page.ask('appaudio:start', id);
  machine.codeFolder = freshFolder();
  // The recorder's host is TypeScript, so it is turned into a CommonJS script in the fresh code
  // folder before the setup.
  buildSync({
    entryPoints: [path.join(import.meta.dirname, 'app-audio-host.ts')],
    outfile: path.join(machine.codeFolder, 'app-audio-host.cjs'),
    platform: 'node',
    format: 'cjs',
  });
  setupAppAudio();
  // A screen id and a window number of 21 digits are both turned down, and neither leads to a port
  // for the page.
  expect(await start('screen:1:0')).toBe(false);
  expect(await start(`window:${'1'.repeat(21)}:0`)).toBe(false);
  expect(page.ports).toHaveLength(0);

  // Tried again, because on a busy computer a recorder may take too long to start or to fail.
  const startsSo = (expected: boolean[], ...ids: string[]) =>
    eventually(async () => {
      // Emptied at each try; otherwise ports from a failed attempt would count towards the next
      // one.
      page.ports.length = 0;
      expect(await Promise.all(ids.map(start))).toEqual(expected);
      expect(page.ports).toHaveLength(expected.filter(Boolean).length);
    });
  await startsSo([false], 'window:3:0');
  // Two starts at once for the same window: the earlier one gives way and answers false, the later
  // one wins and brings the single port.
  await startsSo([false, true], 'window:1:0', 'window:1:0');
  const startedAt = Date.now();
  await startsSo([true], 'window:2:0');
  // The answer for window 2 doesn't come at once. The measured time includes repeated tries, so
  // only a lower bound is checked.
  expect(Date.now() - startedAt).toBeGreaterThan(1400);
  page.send('appaudio:stop');
});

test('quick changes of sharing ask for fine timers only as the last one says', async () => {
  const { heard } = playWindows();
  setupTimerResolution();
  // The first change starts a run of the helper, and the other four arrive in the same turn, while
  // it is still busy. They only replace the wish, which ends as on, just what was applied, so one
  // line is heard.
  for (const sharing of [true, false, true, false, true]) {
    const before = host.voice;
    host.voice = { ...NOT_IN_VOICE, sharing };
    news.emit('voice', host.voice, before);
  }
  const told = () => readFileSync(heard, 'utf8').trim().split('\n');
  await eventually(() => expect(told()).toEqual([`--timer ${process.pid} on`]));
});
