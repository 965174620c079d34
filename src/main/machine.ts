/**
 * What the program runs on and where its files are. Every module asks here, so that tests can rehearse all
 * three systems; the environment is heard only in development builds.
 */
import { existsSync } from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { app } from 'electron';

const development: NodeJS.ProcessEnv = app.isPackaged ? {} : process.env;
const programFolder = app.getAppPath();

export const machine = {
  isPackaged: app.isPackaged,
  platform: (development.KORVA_PLATFORM ?? process.platform) as NodeJS.Platform,
  arch: process.arch as string,
  /** The system's own version text. */
  release: os.release(),
  /** The bundled scripts of the host. */
  codeFolder: path.join(programFolder, 'dist/main'),
  pageFolder: development.KORVA_PAGE_FOLDER ?? path.join(programFolder, 'dist/page'),
  /** A development server's address, used instead of the page folder. */
  pageUrl: development.KORVA_PAGE_URL,
  /** How the program ends when whoever started it should start it again; else it does so itself. */
  restartCode: Number(development.KORVA_RESTART_CODE ?? 0),
  /** The Windows program for what needs the system's own interfaces: sound, keys, media, windows. */
  helperPath:
    development.KORVA_HELPER ??
    (app.isPackaged
      ? path.join(process.resourcesPath, 'native/korva-app-audio.exe')
      : path.join(programFolder, 'resources/win/korva-app-audio.exe')),
};

export const isWindows = (): boolean => machine.platform === 'win32';
export const isMac = (): boolean => machine.platform === 'darwin';
export const hasHelper = (): boolean => isWindows() && existsSync(machine.helperPath);
/** A file that the program keeps for this user. */
export const userFile = (name: string): string => path.join(app.getPath('userData'), name);
