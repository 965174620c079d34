/*
 * Runs the presence modules against a staged Electron and stub system tools, and checks what the
 * page hears. The activity tests share one setup: each picks a platform, scripts what the process
 * list prints, sends settings as the page would, and waits for the last activity message to match.
 * The music and lock-screen tests set up their own module and compare the sequence of messages.
 * Matching games, counting idle seconds and judging controller input are checked directly through
 * tables of cases.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { app, nativeImage, powerMonitor } from 'electron';
import { beforeAll, expect, test, vi } from 'vitest';
import { news } from '../host.ts';
import { machine } from '../machine.ts';
import { eventually, freshFolder, playPage, playTool, playWindows } from '../testing.ts';
import { setupActivity } from './activity.ts';
import { matchGame } from './games.ts';
import { idleSeconds, setupIdle } from './idle.ts';
import { setupListening } from './listening.ts';
import { padActivity, type Pad } from './pad-activity.ts';

vi.mock('electron', () => import('../../../stage/electron.ts'));
// Once for the whole file: the activity tests below rely on these handlers and don't register them
// again.
beforeAll(setupActivity);

// Near misses must stay unknown: fc25.exe is a game, fc2025.exe is not. A name that every
// JavaScript object inherits, such as constructor, must not be found either.
test.each([
  ['cs2.exe', 'Counter-Strike 2'],
  ['fc25.exe', 'EA SPORTS FC 25'],
  ['f1_24.exe', 'F1 24'],
  ['fm.exe', 'Football Manager'],
  ['cyberpunk2077.exe', 'Cyberpunk 2077'],
  // As Linux cuts it.
  ['cyberpunk2077.e', 'Cyberpunk 2077'],
  ['fm2024.exe', 'Football Manager 2024'],
  ['fc2025.exe', undefined],
  ['constructor', undefined],
])('%s is %s', (exe, title) => expect(matchGame(exe)).toBe(title));

test('tells the game that runs, a hidden one only when there is no other', async () => {
  const running = freshFolder();
  // The stub reads the file at each call, so rewriting it with run() changes what the next scan
  // sees.
  playTool('ps', `cat "${running}/names"`);
  const run = (...names: string[]) => writeFileSync(`${running}/names`, names.join('\n'));
  machine.platform = 'linux';
  const page = playPage();
  const last = () => page.heard('activity:changed').at(-1)?.[0];

  run('systemd', 'dota2.exe', 'factorio');
  // Dota 2 comes first in the list, yet Factorio is told because Dota 2 is hidden.
  page.send('activity:games', { hidden: ['Dota 2'], custom: [{ exe: 'Oyunum', name: ' Benim Oyunum ' }] });
  page.send('activity:enable', true);
  await eventually(() => expect(last()).toMatchObject({ name: 'Factorio' }));
  run('dota2.exe');
  page.send('activity:games', { hidden: ['Dota 2'] });
  await eventually(() => expect(last()).toMatchObject({ name: 'Dota 2', hidden: true }));
  // Showing a hidden game again must not restart its clock; toEqual also demands that the hidden
  // mark is gone.
  const startedAt = last()!.started_at;
  page.send('activity:games', {});
  await eventually(() => expect(last()).toEqual({ name: 'Dota 2', started_at: startedAt }));
  // Process names arrive in lower case, so the custom entry has to match whatever its case. The
  // overlong entry before it must not spoil it.
  run('oyunum');
  page.send('activity:games', {
    custom: [
      { exe: 'x'.repeat(261), name: 'x' },
      { exe: 'Oyunum', name: ' Benim ' },
    ],
  });
  await eventually(() => expect(last()).toMatchObject({ name: 'Benim' }));
  page.send('activity:enable', false);
  // No waiting here: switching off has to be told at once.
  expect(last()).toBeNull();
  expect(await page.ask('activity:windows')).toEqual([{ exe: 'oyunum', title: '' }]);
});

test('on Windows a game comes with its icon, and no program’s name becomes part of a command', async () => {
  machine.platform = 'win32';
  const asked = path.join(freshFolder(), 'asked');
  playTool('cmd', `echo '"CS2.exe","1","Console","1","9 K"'`);
  // Logs its arguments, but not its environment. With KORVA_EXE set it answers the icon query with
  // a path, otherwise the window query with a single object instead of a list.
  playTool(
    'powershell',
    `echo "$*" >> "${asked}"
    if [ -n "$KORVA_EXE" ]; then echo "C:/$KORVA_EXE"
    else echo '{"ProcessName":"Not Defteri","MainWindowTitle":"Ş"}'; fi`,
  );
  const icon = vi
    .spyOn(app, 'getFileIcon')
    .mockResolvedValue(nativeImage.createFromDataURL('data:image/png;base64,aGk='));
  const page = playPage();
  page.send('activity:games', {});
  page.send('activity:enable', true);
  await eventually(() =>
    expect(page.heard('activity:changed').at(-1)?.[0]).toMatchObject({
      name: 'Counter-Strike 2',
      icon_data: 'aGk=',
    }),
  );
  expect(icon).toHaveBeenCalledWith('C:/cs2.exe', { size: 'large' });
  expect(await page.ask('activity:windows')).toEqual([{ exe: 'not defteri.exe', title: 'Ş' }]);
  // The icon was looked up by now, so this shows that the name travelled in the environment alone.
  expect(readFileSync(asked, 'utf8')).not.toContain('cs2');
  page.send('activity:enable', false);
});

test('tells the music, its cover when that arrives, and its end', async () => {
  playWindows();
  const page = playPage();
  setupListening();
  page.send('listening:enable', true);
  await eventually(() => expect(page.heard('listening:changed')).toHaveLength(3));
  const [[track], [covered], [end]] = page.heard('listening:changed');
  expect(track).toMatchObject({ app: 'Spotify', title: 'Gülpembe', artist: 'Barış Manço', thumb: '' });
  // The cover comes in a second message that repeats the whole track, not only the picture.
  expect(covered).toEqual({ ...track, thumb: 'aGk=', thumb_type: 'image/png' });
  expect(end).toBeNull();
  page.send('listening:enable', false);
});

// The most recent sign of life wins: 700 s without system input but 30 s since the controller
// gives 30. Fractions are dropped, 100.9 to 100, and a negative system value becomes 0.
test.each([
  [700, 30, 0, 30],
  [700, 0, 100.9, 100],
  [5, 30, 100, 5],
  [-1, 0, 0, 0],
])('idle for %s s, controller %s s ago, voice %s s ago: %s s', (system, pad, voice, seconds) => {
  const now = 1e9;
  // Zero stands for no such input at all, so it becomes the timestamp 0 instead of now.
  const time = (ago: number) => (ago ? now - ago * 1000 : 0);
  expect(idleSeconds(system, time(pad), time(voice), now)).toBe(seconds);
});

test('a locked screen means away until it is unlocked or the user speaks', async () => {
  // Before setupIdle, so that timers it starts run on the fake clock.
  vi.useFakeTimers();
  machine.platform = 'linux';
  const page = playPage();
  setupIdle();
  const told = () => page.heard('presence:idle').flat();
  powerMonitor.emit('lock-screen');
  // A second lock without an unlock between them must not be told twice.
  powerMonitor.emit('lock-screen');
  await vi.advanceTimersByTimeAsync(61_000);
  expect(told()).toEqual([true]);
  powerMonitor.emit('unlock-screen');
  expect(told()).toEqual([true, false]);

  powerMonitor.emit('lock-screen');
  // Speaking ends the absence although no unlock event came.
  page.send('presence:active');
  await vi.advanceTimersByTimeAsync(61_000);
  expect(told()).toEqual([true, false, true, false]);

  // A new page hasn't heard it.
  powerMonitor.emit('lock-screen');
  news.emit('newPage');
  await vi.advanceTimersByTimeAsync(61_000);
  expect(told()).toEqual([true, false, true, false, true, true]);
  vi.useRealTimers();
});

// With the standard mapping a deflected stick counts even when it doesn't move. On other
// controllers only a change counts, and that needs an earlier sample with the same number of
// values.
test.each([
  ['a stick that rests askew', 'standard', [0.4], [0.4], true],
  ['the same on an unknown controller', '', [0.4], [0.4], false],
  ['a stick that moved', '', [0.4], [0.1], true],
  ['a controller that is new', '', [0.9], undefined, false],
  ['one with other values than before', '', [0.9], [0, 0], false],
])('%s counts as playing: %s', (_, mapping, axes, before, isActive) => {
  const pad: Pad = { index: 0, id: 'x', mapping, axes, buttons: [] };
  const samples: Record<string, number[]> = before ? { '0:x': before } : {};
  expect(padActivity([pad], samples)).toBe(isActive);
  // The sample is stored whatever the verdict, so the next call compares with the latest values.
  expect(samples).toEqual({ '0:x': axes });
});
