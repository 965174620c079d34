/**
 * For tests of host modules in plain Node: the stage plays the framework (`vi.mock('electron', …)` in the test), and
 * this plays the main window's page.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { app, ipcMain, type BrowserWindow } from 'electron';
import { afterAll, vi } from 'vitest';
import { getCurrentTest } from 'vitest/suite';
import type { EventData, RequestAnswers, SendChannel } from '../bridge/channels.ts';
import { host } from './host.ts';
import { machine } from './machine.ts';

const root = path.join(import.meta.dirname, '../..');
const ownPage = { senderFrame: { url: 'app://korva/index.html', parent: null } };

// Also on Windows: who plays another system says so.
machine.platform = 'linux';

/** Windows doesn't start the scripts that play its programs. */
function needScripts(): void {
  if (process.platform === 'win32') getCurrentTest()?.context.skip();
}

const folders: string[] = [];
afterAll(() => folders.forEach((folder) => rmSync(folder, { recursive: true, force: true })));

/** Waits for what other processes do first. */
export const eventually = (check: () => void | Promise<void>): Promise<void> => vi.waitFor(check);

/** An empty folder for the user's files. */
export function freshFolder(): string {
  const folder = newFolder();
  app.setPath('userData', folder);
  return folder;
}

/** Plays Windows with a helper that speaks all its modes. */
export function playWindows(): { heard: string } {
  needScripts();
  machine.platform = 'win32';
  machine.helperPath = path.join(root, 'stage/helper.mjs');
  const heard = path.join(freshFolder(), 'heard');
  process.env.KORVA_HELPER_LOG = heard;
  writeFileSync(heard, '');
  return { heard };
}

/** Puts a script in front of a system tool. */
export function playTool(name: string, script: string): void {
  needScripts();
  const folder = newFolder();
  writeFileSync(path.join(folder, name), `#!/bin/sh\n${script}\n`, { mode: 0o755 });
  process.env.PATH = `${folder}${path.delimiter}${process.env.PATH}`;
}

export function playPage() {
  const events: [channel: string, ...data: unknown[]][] = [];
  const ports: Electron.MessagePortMain[] = [];
  const window = {
    isFocused: false,
    isAudible: false,
  };
  host.win = {
    isDestroyed: () => false,
    isFocused: () => window.isFocused,
    isMinimized: () => false,
    webContents: {
      send: (channel: string, ...data: unknown[]) => void events.push([channel, ...data]),
      postMessage: (_: string, __: unknown, sent: Electron.MessagePortMain[]) => void ports.push(...sent),
      isCurrentlyAudible: () => window.isAudible,
      setBackgroundThrottling() {},
    },
  } as unknown as BrowserWindow;
  return {
    window,
    ports,
    /** What the page was sent, oldest first. */
    heard: <C extends keyof EventData>(channel: C) =>
      events.filter(([name]) => name === channel).map(([, ...data]) => data as unknown as EventData[C]),
    send: (channel: SendChannel, ...args: unknown[]) => void ipcMain.emit(channel, ownPage, ...args),
    ask: <C extends keyof RequestAnswers>(channel: C, ...args: unknown[]) =>
      (ipcMain as unknown as { answer(...args: unknown[]): Promise<RequestAnswers[C]> }).answer(
        channel,
        ownPage,
        args,
      ),
  };
}

function newFolder(): string {
  const folder = mkdtempSync(path.join(tmpdir(), 'korva-test-'));
  folders.push(folder);
  return folder;
}
