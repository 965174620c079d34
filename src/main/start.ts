/** Everything that the host does once the framework is ready: each line is one concern with a file of its own. */
import { app } from 'electron';
import { askForMicrophone, setupCamera } from './camera.ts';
import { diag, setupDiag } from './diag.ts';
import { setupDownloads } from './downloads.ts';
import { setIpcRejectLogger } from './guard.ts';
import { host } from './host.ts';
import { setupHotkeys } from './hotkeys/hotkeys.ts';
import { setupOverlay } from './overlay/overlay.ts';
import { serveRenderer } from './page-server.ts';
import { setupPermissions } from './permissions.ts';
import { seedAutostart, setupPrefs } from './prefs.ts';
import { setupActivity } from './presence/activity.ts';
import { setupIdle } from './presence/idle.ts';
import { setupListening } from './presence/listening.ts';
import { setupRelaunch } from './relaunch.ts';
import { setupAppAudio } from './sharing/app-audio.ts';
import { setupGameShare } from './sharing/game-share.ts';
import { setupScreenShare } from './sharing/screen-share.ts';
import { setupTimerResolution } from './sharing/timer-resolution.ts';
import { setupLanguage } from './texts.ts';
import { setupTray } from './tray/tray.ts';
import { setupUpdater } from './updates/updater.ts';
import { setupAppMenu } from './window/app-menu.ts';
import { setupAttention } from './window/attention.ts';
import { setupBadge } from './window/badge.ts';
import { setupDeepLinks } from './window/deep-links.ts';
import { createWindow, setupMainWindow, showWindow } from './window/main-window.ts';
import { setupPopouts } from './window/popouts.ts';
import { setupSpellcheck } from './window/spellcheck.ts';
import { setupVoiceState } from './window/voice-state.ts';

/**
 * The order matters at both ends: logging stands before the rest can report anything, and the
 * window comes after the setups that its page talks to. The two awaits hold back everything below
 * them, so no window opens until both have settled.
 */
export async function start(): Promise<void> {
  seedAutostart();
  await setupDiag();
  // Set before the setups below register their channels, so that a rejected call can be logged
  // from the first one on.
  setIpcRejectLogger((channel, url) => diag('ipc.rejected', { channel, url }));
  // Listens before the window exists, so that the loss of its page process is noticed too.
  followProcesses();
  await askForMicrophone();

  // Comes before createWindow, because the window's page is loaded from what this serves.
  serveRenderer();
  setupPermissions();
  setupDownloads();
  setupPrefs();
  setupLanguage();
  setupRelaunch();

  setupAppMenu();
  setupMainWindow();
  setupDeepLinks();
  setupPopouts();
  setupAttention();
  setupBadge();
  setupSpellcheck();
  setupVoiceState();

  setupScreenShare();
  setupCamera();
  setupAppAudio();
  setupGameShare();
  setupTimerResolution();

  setupActivity();
  setupListening();
  setupIdle();
  setupOverlay();
  setupHotkeys();
  setupUpdater();
  setupTray();

  // Last, so that the page finds every channel answered.
  createWindow();
  // Set only after createWindow has returned, so whoever reads it as true can count on every setup
  // above having run.
  host.started = true;
  // macOS sends this when the program is activated, for example by a click on its Dock icon.
  app.on('activate', showWindow);
}

/**
 * Both events end in one log entry, 'child.gone'. The details of a lost page carry no type of
 * their own, so 'page' is added to tell it from other processes.
 */
function followProcesses(): void {
  const log = (details: { reason: string }) => {
    // A process that ended normally is no news and isn't logged.
    if (details.reason !== 'clean-exit') diag('child.gone', details);
  };
  app.on('child-process-gone', (_, details) => log(details));
  app.on('render-process-gone', (_, __, details) => log({ ...details, type: 'page' } as { reason: string }));
}
