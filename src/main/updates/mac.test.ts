/*
 * Runs the macOS updates against real files in a fresh folder, with the network mocked and short
 * shell scripts standing in for the system's tools. The long test loads mac.ts for a played bundle
 * and takes it through a refused signer, a success, a damaged image and an incomplete release. Its
 * steps share one count of failed attempts, so their order matters. The last test bypasses that
 * module: it hands the swap script to the shell and reads the outcome from the report file.
 */
import { spawn, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, readdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { app, net } from 'electron';
import { beforeEach, expect, test, vi } from 'vitest';
import { eventually, freshFolder, playTool } from '../testing.ts';
import { bundlePath, parseSwapResult, SWAP_SCRIPT, swapPaths } from './mac-bundle.ts';

vi.mock('electron', () => import('../../../stage/electron.ts'));

let bundle = '';
let folder = '';
beforeEach(() => {
  folder = freshFolder();
  bundle = path.join(folder, 'KORVA.app');
  mkdirSync(path.join(bundle, 'Contents/MacOS'), { recursive: true });
  writeFileSync(path.join(bundle, 'name'), 'old');
});

// Where no bundle path comes back, mac.ts can't replace the program and offers new versions by
// hand.
test.each([
  ['/Applications/KORVA.app/Contents/MacOS/KORVA', '/Applications/KORVA.app'],
  ['/private/var/AppTranslocation/1/d/KORVA.app/Contents/MacOS/KORVA', undefined],
  ['/usr/bin/korva', undefined],
])('%s runs from %s', (executable, place) => expect(bundlePath(executable)).toBe(place));

test('fetches, checks and stages an update; one that is wrong or from others is tried twice', async () => {
  const image = Buffer.from('disk image');
  const release = {
    version: '1.4.0',
    size: image.length,
    sha256: createHash('sha256').update(image).digest('hex'),
  };
  // The mocked fetch reads this object at each call, so later steps change the server's answer by
  // assigning to it.
  const answers = { release: { x64: release } as object, image };
  vi.spyOn(app, 'getVersion').mockReturnValue('1.3.0');
  vi.spyOn(net, 'fetch').mockImplementation(async (url) =>
    String(url).endsWith('/x64') ? new Response(answers.image) : Response.json(answers.release),
  );
  // The image holds one program; the list of its properties is read from a file there.
  playTool('hdiutil', 'if [ "$1" = attach ]; then mkdir "$8/KORVA.app"; echo "$2" > "$8/KORVA.app/name"; fi');
  // cp would copy into a target folder that exists; this gives the right layout because copyOut
  // removes the staged bundle first.
  playTool('ditto', 'cp -r "$1" "$2"');
  playTool('plutil', 'case "$2" in CFBundleIdentifier) echo app.korva.desktop;; *) echo 1.4.0;; esac');
  // The running program names who signed it; "signer" holds who signed the new one.
  playTool(
    'codesign',
    `case "$1 $2" in
      "-d -r-") echo 'designated => identifier "x" and anchor apple';;
      "--verify -R") [ "$3" = "=$(cat "${folder}/signer")" ];;
    esac`,
  );
  writeFileSync(path.join(folder, 'signer'), 'anchor trusted');
  // Fails on purpose: stageDmg ignores an error while it removes the quarantine mark, so staging
  // has to succeed all the same.
  playTool('xattr', 'exit 1');

  // mac.ts works out its bundle once, while it loads. It has to load afresh under the changed
  // execPath, and status and machine after the same reset, so that the test holds the instances
  // that mac.ts uses.
  vi.resetModules();
  vi.stubGlobal(
    'process',
    Object.assign(Object.create(process), { execPath: `${bundle}/Contents/MacOS/KORVA` }),
  );
  const { macUpdates } = await import('./mac.ts');
  const { updateStatus, setStatus } = await import('./status.ts');
  const { machine } = await import('../machine.ts');
  vi.unstubAllGlobals();
  machine.arch = 'x64';
  // A check resolves while the download still runs, so this waits for the state to move on. The
  // image is removed in the same turn that sets the final state, so it must be gone by then.
  const settled = async () => {
    await macUpdates.check(false);
    await eventually(() => expect(updateStatus().state).not.toBe('downloading'));
    expect(existsSync(path.join(folder, 'update.dmg'))).toBe(false);
    return updateStatus();
  };

  // The signer differs from the running program's requirement: the first failure returns to idle
  // and leaves nothing staged.
  expect(await settled()).toEqual({ state: 'idle' });
  expect(existsSync(swapPaths(bundle).staged)).toBe(false);
  writeFileSync(path.join(folder, 'signer'), 'identifier "x" and anchor apple');
  expect(await settled()).toEqual({ state: 'ready', version: '1.4.0' });
  expect(readdirSync(swapPaths(bundle).staged)).toContain('name');

  setStatus({ state: 'idle' });
  // As long as the announced image, so the size passes and only the digest can refuse it. This is
  // the second failure for 1.4.0, which makes it manual.
  answers.image = Buffer.from('disk imagf');
  expect(await settled()).toEqual({ state: 'manual', version: '1.4.0' });

  // Named, but without what is needed to check it.
  answers.release = { version: '1.5.0' };
  expect(await settled()).toEqual({ state: 'manual', version: '1.5.0' });
});

test('swaps only after the program has ended, and never while it runs again', async () => {
  const { staged, old } = swapPaths(bundle);
  const report = path.join(folder, 'report');
  playTool('open', `echo "$1" > "${folder}/opened"`);
  const swap = (pid: number, limit = 50) => {
    const args = [String(pid), bundle, staged, old, '1', String(limit), report];
    spawnSync('/bin/sh', ['-c', SWAP_SCRIPT, 'korva-update', ...args]);
    return parseSwapResult(readFileSync(report, 'utf8'))?.result;
  };
  const name = () => readFileSync(path.join(bundle, 'name'), 'utf8');
  const stage = () => {
    mkdirSync(staged);
    writeFileSync(path.join(staged, 'name'), 'new');
  };

  // This test's own process is still running, so the wait runs out.
  expect(swap(process.pid, 1)).toBe('timeout');
  const ended = spawn('true');
  await once(ended, 'exit');
  // Nothing is staged yet, so the swap fails and the old program has to stay in place.
  expect([swap(ended.pid!), name()]).toEqual(['failed', 'old']);
  stage();
  expect([swap(ended.pid!), name()]).toEqual(['swapped', 'new']);
  expect([existsSync(old), readFileSync(path.join(folder, 'opened'), 'utf8').trim()]).toEqual([
    false,
    bundle,
  ]);

  stage();
  playTool('ps', `echo "${bundle}/Contents/MacOS/KORVA"`);
  expect(swap(ended.pid!)).toBe('busy');
});
