/**
 * Keeps the program current without getting in the way: an update installs when the user asks or when nobody is
 * there, and the program comes back as it was. How a system finds and installs updates is in a file of its own.
 */
import { app, powerMonitor, shell } from 'electron';
import type { UpdateStatus } from '../../bridge/korva.ts';
import { diag } from '../diag.ts';
import { handleIpc, onIpc } from '../guard.ts';
import { host, liveWin, news, windowMode } from '../host.ts';
import { isMac, isWindows, machine } from '../machine.ts';
import { wordsOf } from '../run-tool.ts';
import { MAC_DOWNLOAD, WIN_DOWNLOAD } from '../settings.ts';
import { installReason } from './idle-install.ts';
import { macUpdates } from './mac.ts';
import { removeRestoreMarker, writeRestoreMarker } from './markers.ts';
import { isUnderWay, setStatus, updateStatus } from './status.ts';
import { windowsUpdates } from './windows.ts';

const CHECK_EVERY_MS = 600_000;
const FOCUS_CHECK_MS = 180_000;
const AWAY_POLL_MS = 60_000;
const INSTALL_NOTICE_MS = 600;

/** What each system does in its own way. */
export interface SystemUpdates {
  /** Before the first check, in milliseconds. */
  firstCheckMs: number;
  /** How long an install may take to end the program. */
  stuckMs: number;
  setup(): void;
  /** A check that the user asked for also reports its failure. */
  check(isAsked: boolean): Promise<void>;
  /** Installs what is ready; the program ends and comes back. */
  install(): void;
  /** The install did not end the program. */
  forgetInstall(): void;
}

let system: SystemUpdates | undefined;
let startedAt = 0;
let lastCheck = 0;
/** Somebody has looked at a window since the start. */
let seen = false;
/** The page has work that a restart would lose. */
let uploading = false;

export function setupUpdater(): void {
  handleIpc('app:version', () => app.getVersion());
  handleIpc('update:status', updateStatus);
  handleIpc('update:check', checkNow);
  onIpc('update:install', installNow);
  onIpc('update:busy', (busy) => {
    uploading = busy === true;
    if (!uploading) idleHint();
  });
  system = !machine.isPackaged ? undefined : isWindows() ? windowsUpdates : isMac() ? macUpdates : undefined;
  if (!hasUpdates()) setStatus({ state: 'never' });
  if (!system) return;

  startedAt = Date.now();
  system.setup();
  setTimeout(() => void check(), system.firstCheckMs);
  setInterval(() => void check(), CHECK_EVERY_MS);
  setInterval(idleHint, AWAY_POLL_MS);
  app.on('browser-window-focus', () => {
    seen = true;
    if (Date.now() - lastCheck > FOCUS_CHECK_MS) void check();
  });
  powerMonitor.on('lock-screen', idleHint);
  news.on('aside', idleHint);
  // A page that crashed can't say any more that its work is over.
  news.on('newPage', () => void (uploading = false));
  news.on('voice', (now, before) => {
    if (before.connected && !now.connected) idleHint();
  });
  news.on('updateStatus', () => {
    if (updateStatus().state === 'ready') idleHint();
  });
}

/** An installed program on Linux doesn't update itself, so it must not say that it is current. */
export const hasUpdates = (): boolean => !machine.isPackaged || system !== undefined;

/** A check that the user asked for. Returns what it found. */
export async function checkNow(): Promise<UpdateStatus> {
  if (system && !isUnderWay()) {
    if (updateStatus().state === 'error') setStatus({ state: 'idle' });
    await check(true);
  }
  return updateStatus();
}

/** Installs, or opens the download page. Returns whether something really began. */
export function installNow(): boolean {
  const status = updateStatus();
  if (status.state === 'manual') {
    void shell.openExternal(isMac() ? MAC_DOWNLOAD : WIN_DOWNLOAD);
    return true;
  }
  return install('user');
}

async function check(isAsked = false): Promise<void> {
  if (isUnderWay()) return;
  lastCheck = Date.now();
  await system!.check(isAsked);
}

function install(reason: 'user' | 'launch' | 'locked' | 'away'): boolean {
  const status = updateStatus();
  if (!system || status.state !== 'ready' || host.isInstalling) return false;
  const { version } = status;
  diag('update.install', { version, reason, mode: windowMode() });
  try {
    writeRestoreMarker(version, windowMode());
  } catch (error) {
    diag('update.error', wordsOf(error));
    return false;
  }
  // Closing a window now means closing it, not hiding it.
  host.isInstalling = true;
  if (reason === 'user') setStatus({ state: 'installing', version });
  setTimeout(system.install, reason === 'user' ? INSTALL_NOTICE_MS : 0);
  setTimeout(() => {
    diag('update.install-stuck', { version });
    host.isInstalling = false;
    system!.forgetInstall();
    removeRestoreMarker();
    if (updateStatus().state === 'installing') setStatus({ state: 'ready', version });
  }, system.stuckMs).unref();
  return true;
}

function idleHint(): void {
  const window = liveWin();
  if (updateStatus().state !== 'ready' || host.voice.connected || uploading) return;
  if (window?.webContents.isCurrentlyAudible()) return;
  const reason = installReason({
    mode: windowMode(),
    isFocused: window?.isFocused() ?? false,
    isLocked: powerMonitor.getSystemIdleState(1) === 'locked',
    awayMs: powerMonitor.getSystemIdleTime() * 1000,
    runningMs: Date.now() - startedAt,
    isUnseen: host.startedHidden && !seen,
  });
  if (reason) install(reason);
}
