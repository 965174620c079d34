/** What an install leaves for the next start: which version to expect, and how the window was. */
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { app } from 'electron';
import { diag } from '../diag.ts';
import { userFile } from '../machine.ts';
import { newer } from './versions.ts';

export type WindowMode = 'hidden' | 'minimized' | 'shown';

const RESTORE = 'start-hidden-after-update';
const FAILED = 'update-failed';

export const writeRestoreMarker = (version: string, mode: WindowMode): void =>
  writeFileSync(userFile(RESTORE), JSON.stringify({ version, mode }));

/** The install did not end the program: the next start is an ordinary one. */
export const removeRestoreMarker = (): void => rmSync(userFile(RESTORE), { force: true });

/** The version whose install was tried and did not start. */
export function failedVersion(): string | undefined {
  try {
    return readFileSync(userFile(FAILED), 'utf8').trim();
  } catch {
    return undefined;
  }
}

/** How the main window should come back after an update; nothing after any other start. */
export function consumeRestoreMode(): WindowMode | undefined {
  const marker = userFile(RESTORE);
  if (!existsSync(marker)) return undefined;
  try {
    const { version, mode } = parseMarker(readFileSync(marker, 'utf8').trim());
    rmSync(marker);
    const running = app.getVersion();
    if (version === running) {
      rmSync(userFile(FAILED), { force: true });
      return mode;
    }
    if (newer(version, running)) {
      diag('update.install-failed', { expected: version, actual: running, exec: process.execPath });
      writeFileSync(userFile(FAILED), version);
    }
  } catch {}
  return undefined;
}

/** Older versions wrote nothing but the version, and always came back hidden. */
function parseMarker(text: string): { version: string; mode: WindowMode } {
  try {
    const { version, mode } = JSON.parse(text);
    if (typeof version === 'string') {
      return { version, mode: mode === 'minimized' || mode === 'shown' ? mode : 'hidden' };
    }
  } catch {}
  return { version: text, mode: 'hidden' };
}
