/** What `npm start` does around the window. */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { chromium, expect, test } from '@playwright/test';
import { LOCAL_PORT } from '../src/domain/address.ts';
import { createServer } from '../src/server/server.ts';
import { onPath } from '../tools/browser.mjs';

test('the server outlives its window, is started once only, and ends with whoever started it', async () => {
  const folder = mkdtempSync(path.join(tmpdir(), 'korva-start-'));
  const opened = path.join(folder, 'opened');
  // In place of Electron: asks for a restart the first time, then ends like a second start of the program.
  const script = `#!/bin/sh\necho "$@" >> '${opened}'\n[ $(wc -l < '${opened}') -gt 1 ] || exit 75\n`;
  writeFileSync(path.join(folder, 'electron'), script, { mode: 0o755 });

  const env = {
    ...process.env,
    DISPLAY: ':0',
    ELECTRON_OVERRIDE_DIST_PATH: folder,
    KORVA_DATA: path.join(folder, 'data'),
    KORVA_PORT: '0',
    // As built already.
    KORVA_SERVER: `http://localhost:${LOCAL_PORT}`,
    npm_lifecycle_event: 'start',
  };
  // As npm does it, with a shell in between.
  const command = `'${process.execPath}' --import tsx tools/start.ts; exit`;
  let output = '';
  const run = () => {
    // Should the test fail, nobody else ends it.
    const child = spawn('sh', ['-c', command], { env, timeout: 60_000 });
    child.stdout.on('data', (text: Buffer) => void (output += text.toString()));
    return child;
  };
  const start = run();
  await expect.poll(() => output, { timeout: 50_000 }).toContain('The desktop window has closed.');
  expect(readFileSync(opened, 'utf8')).toBe('.\n.\n');

  const [address] = /http:\S+/.exec(output)!;
  expect(await (await fetch(address)).text()).toContain('KORVA');
  await once(run(), 'close');
  expect(output).toContain('Korva runs already');
  expect(readFileSync(opened, 'utf8')).toBe('.\n.\n.\n');

  start.kill('SIGTERM');
  // The server holds the output open.
  await once(start, 'close');
  rmSync(folder, { recursive: true });
});

for (const [what, settings, reason] of [
  ['can’t keep its data', { KORVA_DATA: import.meta.filename }, /^Korva can't use the data in .*: .*\n$/],
  ['finds a wrong setting', { KORVA_NAME: 'https://korva.example' }, /^KORVA_NAME has to be .*\n$/],
] as const)
  test(`a start that ${what} says so in one line`, async () => {
    const start = spawn(process.execPath, ['--import', 'tsx', 'tools/start.ts'], {
      env: { ...process.env, KORVA_SERVER: `http://localhost:${LOCAL_PORT}`, ...settings },
    });
    let output = '';
    start.stderr.on('data', (text: Buffer) => void (output += text.toString()));
    expect(await once(start, 'close')).toEqual([1, null]);
    expect(output).toMatch(reason);
  });

test('from other computers an ordinary browser warns, and lets people go on', async () => {
  const korva = await createServer({ host: '0.0.0.0', pageFolder: 'dist/page', log: console.error });
  // Without a window of any kind there is no warning either.
  const browser = await chromium.launch({ channel: 'chromium', executablePath: onPath('chromium') });
  const page = await browser.newPage();
  await expect(page.goto(`https://127.0.0.1:${korva.securePort}`)).rejects.toThrow();
  await page.locator('#details-button').click();
  await page.getByRole('link', { name: 'Proceed' }).click();
  await expect(page).toHaveTitle('KORVA');
  await browser.close();
  await korva.close();
});
