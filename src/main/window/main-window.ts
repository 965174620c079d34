/*
 * Makes the main window, shows and hides it, and passes on what happens to it and its page.
 * createWindow leaves the window hidden until its page is ready; then the restore mode or the way
 * the program was started decides whether it appears. Requests to show it come from the page or as
 * `show` news, and both end in showWindow, which makes a new window when there is none. `host.win`
 * and `host.winHidden` tell the rest of the program about it, and `newPage` news makes the others
 * forget the page that was there before.
 */
import path from 'node:path';
import { BrowserWindow, type BrowserWindowConstructorOptions } from 'electron';
import { diag } from '../diag.ts';
import { onIpc, handleIpc, RENDERER_URL } from '../guard.ts';
import { host, liveWin, news, NOT_IN_VOICE, sendToPage } from '../host.ts';
import { isMac, machine } from '../machine.ts';
import { appPrefs, launchedHidden } from '../prefs.ts';
import { redact } from '../redact.ts';
import { wordsOf } from '../run-tool.ts';
import { consumeRestoreMode } from '../updates/markers.ts';
import { stopAttention } from './attention.ts';
import { applyOverlay } from './badge.ts';
import { showContextMenu } from './context-menu.ts';
import { keepInside } from './links.ts';
import { initialBounds, LEAST, trackWindow } from './main-window-place.ts';
import { recoverRenderer } from './page-crashes.ts';
import { developmentIcon, letPopoutsOpen } from './popouts.ts';
import { applyVoiceState } from './voice-state.ts';

/**
 * Starting hidden is for the first window alone: one made later was asked for, so it appears.
 */
let firstWindow = true;
/** The user asked for the window while the program was still starting at login. */
let isCalled = false;
news.once('show', () => void (isCalled = true));
/** A hidden window can't be maximised without showing it, so it waits for that. */
let maximizeOnShow = false;

export function setupMainWindow(): void {
  onIpc('window:minimize', () => liveWin()?.minimize());
  onIpc('window:close', () => liveWin()?.close());
  onIpc('window:show', showWindow);
  onIpc('window:toggle-maximize', () => {
    const window = liveWin();
    if (window?.isMaximized()) window.unmaximize();
    else window?.maximize();
  });
  handleIpc('window:is-maximized', () => liveWin()?.isMaximized() ?? false);
  news.on('show', showWindow);
}

/** Brings the main window to the front; makes it again when it was closed. */
export function showWindow(): void {
  const window = liveWin();
  if (!window) {
    // Before the start is complete nothing is made here; `isCalled` remembers the wish for
    // createWindow.
    if (host.started && !host.quitting) createWindow();
    return;
  }
  host.winHidden = false;
  if (window.isMinimized()) window.restore();
  maximizeIfWanted(window);
  if (!window.isVisible()) window.show();
  window.focus();
}

export function createWindow(): void {
  const { bounds, isMaximized } = initialBounds();
  const window = new BrowserWindow({
    ...bounds,
    minWidth: LEAST.width,
    minHeight: LEAST.height,
    show: false,
    backgroundColor: '#1b1c21',
    title: 'KORVA',
    ...frame(),
    ...developmentIcon(),
    webPreferences: {
      preload: path.join(machine.codeFolder, 'preload.cjs'),
      contextIsolation: true,
      sandbox: true,
      nodeIntegration: false,
      backgroundThrottling: true,
      spellcheck: true,
    },
  });
  host.win = window;
  host.winHidden = true;
  // Comes after `host.win` is set, so that the listeners already meet the new window: the call
  // state is reset, pop-outs close and links wait until the page asks.
  news.emit('newPage');
  maximizeOnShow = isMaximized;
  // Must come before followWindow: listeners run in the order they were added, so the place is
  // saved while a closing window is still visible, before it is hidden in the tray.
  trackWindow(window, isMaximized);

  const restored = consumeRestoreMode();
  // A restore mode overrides the rest: 'shown' gives false, another mode true. Without one, the
  // window stays hidden if it is the first, nobody asked for it and the program was launched
  // hidden.
  host.startedHidden = restored ? restored !== 'shown' : firstWindow && !isCalled && launchedHidden();
  firstWindow = false;
  window.once('ready-to-show', () => {
    if (restored === 'minimized') {
      // Set before minimising, since the `minimize` listener may send the window to the tray and
      // set it to true again.
      host.winHidden = false;
      window.minimize();
    } else if (!host.startedHidden) {
      showWindow();
    }
  });

  followWindow(window);
  followPage(window);
  letPopoutsOpen(window);
  keepInside(window);
  window.loadURL(RENDERER_URL).catch((error: unknown) => diag('renderer.load-failed', wordsOf(error)));
}

/** The page draws its own title bar; macOS keeps its three buttons. */
const frame = (): BrowserWindowConstructorOptions =>
  isMac() ? { titleBarStyle: 'hiddenInset', trafficLightPosition: { x: 14, y: 12 } } : { frame: false };

function followWindow(window: BrowserWindow): void {
  window.on('minimize', () => {
    diag('window', 'minimize');
    if (host.hasTray && appPrefs().minimizeToTray) hide(window);
    news.emit('aside');
  });
  window.on('restore', () => {
    diag('window', 'restore');
    // A window that started minimised can be restored from the taskbar without showWindow, so the
    // postponed maximising is done here too.
    maximizeIfWanted(window);
    applyOverlay();
  });
  window.on('hide', () => {
    diag('window', 'hide');
    news.emit('aside');
  });
  window.on('show', () => {
    diag('window', 'show');
    applyOverlay();
  });
  window.on('focus', () => {
    stopAttention();
    applyOverlay();
  });
  window.on('maximize', () => sendToPage('window:maximized', true));
  window.on('unmaximize', () => sendToPage('window:maximized', false));
  window.on('close', (event) => {
    // The window really closes when the program quits or installs, when there is no tray to bring
    // it back from, or when the user doesn't want it kept there.
    if (host.quitting || host.isInstalling || !host.hasTray || !appPrefs().closeToTray) return;
    event.preventDefault();
    hide(window);
  });
  window.on('closed', () => {
    news.emit('windowClosed');
    // When a newer window has taken its place, neither that window nor its call may be touched.
    if (host.win !== window) return;
    host.win = null;
    applyVoiceState(NOT_IN_VOICE);
  });
}

function followPage(window: BrowserWindow): void {
  const { webContents } = window;
  webContents.on('did-navigate', () => news.emit('newPage'));
  webContents.on('console-message', ({ level, message }) => {
    if (level !== 'error' && level !== 'warning') return;
    const text = redact(message);
    console.log(`[arayüz:${level}]`, text);
    diag(`console.${level}`, text.slice(0, 2000));
  });
  webContents.on('render-process-gone', (_, details) => {
    console.error(`[arayüz çöktü] ${details.reason}`);
    diag('renderer.gone', details);
    // Told before the recovery, so the call has ended and the pop-outs are gone by the time the
    // page loads again.
    news.emit('newPage');
    recoverRenderer(window, details.reason);
  });
  webContents.on('context-menu', (_, clicked) => showContextMenu(window, clicked));
  window.on('unresponsive', () => diag('renderer.unresponsive'));
  window.on('responsive', () => diag('renderer.responsive'));
}

function hide(window: BrowserWindow): void {
  host.winHidden = true;
  // macOS would leave a black screen where a full-screen window was.
  if (isMac() && window.isFullScreen()) {
    // Leaving full screen takes a while on macOS, so hiding waits for its end.
    window.once('leave-full-screen', () => window.hide());
    window.setFullScreen(false);
  } else {
    window.hide();
  }
}

function maximizeIfWanted(window: BrowserWindow): void {
  if (!maximizeOnShow) return;
  // Cleared first, so it happens once and a later choice of the user stands.
  maximizeOnShow = false;
  window.maximize();
}
