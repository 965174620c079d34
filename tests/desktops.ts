/**
 * The desktop program for end-to-end tests: on Electron's own binary where it is installed, else on the stage. Each
 * test has a program of its own with an empty folder.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { _electron, type ElectronApplication, type Page } from '@playwright/test';
import { LOCAL_PORT } from '../src/domain/address.ts';
import { prepareElectron } from '../tools/host.ts';
import { expect, test as base } from './people.ts';

const root = path.join(import.meta.dirname, '..');

export interface Desktop {
  app: ElectronApplication;
  page: Page;
  folder: string;
  logs: string;
  env: Record<string, string>;
}

interface Options {
  /** What the page is: one that does nothing by itself, or Korva's own, which talks to the tests' server. */
  shows: 'nothing' | 'korva';
  /** Added to the environment. */
  settings: Record<string, string>;
  /** Arguments of the start. */
  starts: string[];
}

export const test = base.extend<Options & { desktop: Desktop }, { program: void }>({
  shows: ['nothing', { option: true }],
  settings: [{}, { option: true }],
  starts: [[], { option: true }],
  program: [
    async ({}, use) => {
      await prepareElectron();
      await use();
    },
    { scope: 'worker', auto: true },
  ],
  desktop: async ({ shows, settings, starts, korva }, provide) => {
    const folder = mkdtempSync(path.join(tmpdir(), 'korva-desktop-'));
    const pageFolder = shows === 'korva' ? path.join(root, 'dist/page') : emptyPage(folder);
    const env = { ...process.env, KORVA_USER_DATA: folder, KORVA_PAGE_FOLDER: pageFolder, ...settings };
    // The page was built for a server at this address.
    const toServer = `--host-resolver-rules=MAP localhost:${LOCAL_PORT} ${new URL(korva.url).host}`;
    const app = await _electron.launch({
      args: [...(shows === 'korva' ? [toServer] : []), '.', ...starts],
      cwd: root,
      env: env as Record<string, string>,
    });
    const page = await app.firstWindow();
    await page.waitForURL('**/index.html');
    const logs = await app.evaluate(({ app: program }) => program.getPath('logs'));
    await provide({ app, page, folder, logs, env: env as Record<string, string> });
    await app.close();
    rmSync(folder, { recursive: true, force: true });
  },
});

export { expect };

function emptyPage(folder: string): string {
  const pageFolder = path.join(folder, 'page');
  mkdirSync(pageFolder);
  writeFileSync(path.join(pageFolder, 'index.html'), '<!doctype html><title>KORVA</title><p>merhaba');
  return pageFolder;
}
