/** Updates on Windows: electron-updater finds, downloads and installs them from the feed that the build names. */
import type { AppUpdater } from 'electron-updater';
import { app } from 'electron';
import { diag } from '../diag.ts';
import { wordsOf } from '../run-tool.ts';
import { failedVersion } from './markers.ts';
import { logDownloaded, setManual, setStatus, updateStatus } from './status.ts';
import type { SystemUpdates } from './updater.ts';
import { newer } from './versions.ts';

let feed: Promise<AppUpdater> | undefined;

export const windowsUpdates: SystemUpdates = {
  firstCheckMs: 1500,
  stuckMs: 30_000,
  setup() {
    feed = load();
    feed.catch(() => {});
  },
  async check(isAsked) {
    try {
      const found = await (await feed!).checkForUpdates();
      // A download that fails is told as an event.
      found?.downloadPromise?.catch(() => {});
      const version = found?.updateInfo.version;
      if (isAsked && version && newer(version, app.getVersion()) && updateStatus().state === 'idle') {
        setStatus({ state: 'downloading', version, percent: 0 });
      }
    } catch (error) {
      // The feed tells its failures as events too; what remains is that it could not be loaded.
      if (isAsked && updateStatus().state !== 'error') fail(wordsOf(error));
    }
  },
  install: () => void feed!.then((updater) => updater.quitAndInstall(true, true)),
  forgetInstall() {},
};

async function load(): Promise<AppUpdater> {
  try {
    const { autoUpdater } = await import('electron-updater');
    return follow(autoUpdater);
  } catch (error) {
    fail(wordsOf(error));
    throw error;
  }
}

function follow(updater: AppUpdater): AppUpdater {
  const log = (event: string) => (message?: unknown) => diag(event, wordsOf(message, 2000));
  updater.autoDownload = true;
  updater.autoInstallOnAppQuit = true;
  updater.logger = { info() {}, warn: log('updater.warn'), error: log('updater.error') };
  updater.on('update-available', ({ version }) => {
    diag('update.available', version);
    setStatus({ state: 'downloading', version, percent: 0 });
  });
  updater.on('download-progress', ({ percent }) => {
    const status = updateStatus();
    const version = status.state === 'downloading' ? status.version : '';
    setStatus({ state: 'downloading', version, percent: Math.round(percent) });
  });
  updater.on('update-downloaded', ({ version }) => {
    logDownloaded(version);
    const hasFailed = version === failedVersion();
    // Or it would be tried again at every end of the program, and end the start that follows.
    updater.autoInstallOnAppQuit = !hasFailed;
    if (hasFailed) setManual(version);
    else setStatus({ state: 'ready', version });
  });
  updater.on('error', ({ message }) => fail(message));
  return updater;
}

function fail(message: string): void {
  diag('update.error', message);
  const { state } = updateStatus();
  if (state !== 'ready' && state !== 'installing') setStatus({ state: 'error', message });
}
