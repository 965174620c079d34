/**
 * The list of people in the call that floats over a game: a window that clicks pass through, in a corner of the
 * chosen display. It gives way while a window of the program itself is used there. Windows only.
 */
import path from 'node:path';
import { app, BrowserWindow, screen, type Display } from 'electron';
import { OVERLAY_STATE } from '../../bridge/channels.ts';
import type { OverlayState } from '../../bridge/korva.ts';
import { diag } from '../diag.ts';
import { handleIpc, onIpc } from '../guard.ts';
import { news, sendToPage } from '../host.ts';
import { isWindows, machine } from '../machine.ts';
import { t } from '../texts.ts';
import type { Area } from '../window/bounds.ts';
import { checkOverlayState } from './overlay-state.ts';
import { isAt, overlayRect } from './overlay-rect.ts';

const GUARD_MS = 2000;
/**
 * Moving between two windows brings a blur and a focus; gathered, they lead to one `apply`.
 */
const FOCUS_MS = 50;
const DISPLAYS_MS = 200;

let win: BrowserWindow | undefined;
/**
 * Whether the page of `win` has loaded; before that, nothing is sent or shown.
 */
let ready = false;
/**
 * The newest checked state, which `apply` gets again when the focus, the displays or the overlay's
 * own page change.
 */
let last: OverlayState | undefined;
/** What its page draws and where it stands, so that nothing is done twice. */
let sent = '';
let placed = '';
let lastDisplay = '';
let coveredByKorva = false;
let guard: NodeJS.Timeout | undefined;

export function setupOverlay(): void {
  onIpc('overlay:update', (received) => {
    const state = checkOverlayState(received);
    if (state) apply(state);
  });
  // Sizes are in physical pixels: bounds 1536 wide at a scale of 1.25 give 1920. The id goes out
  // as a string, the form in which `targetDisplay` compares it.
  handleIpc('overlay:displays', () =>
    screen.getAllDisplays().map(({ id, label, bounds, scaleFactor }) => ({
      id: String(id),
      label: label ?? '',
      width: Math.round(bounds.width * scaleFactor),
      height: Math.round(bounds.height * scaleFactor),
      primary: id === screen.getPrimaryDisplay().id,
    })),
  );

  const displaysChanged = gather(DISPLAYS_MS, () => {
    sendToPage('overlay:displays-changed');
    if (!live() || !last?.visible) return;
    // Forgetting the place forces a new `moveTo`, even when the computed rectangle is the same as
    // before.
    placed = '';
    apply(last);
    if (live()?.isVisible()) raise(win!);
  });
  screen.on('display-added', displaysChanged);
  screen.on('display-removed', displaysChanged);
  screen.on('display-metrics-changed', displaysChanged);

  const focusChanged = gather(FOCUS_MS, () => {
    if (last?.visible) apply(last);
  });
  app.on('browser-window-focus', focusChanged);
  app.on('browser-window-blur', focusChanged);
  // A new page hasn't said yet what to draw. Storing the state as invisible also keeps later focus
  // or display changes from bringing the old list back.
  news.on('newPage', () => {
    if (last) apply({ ...last, visible: false });
  });
  news.on('windowClosed', destroyOverlay);
}

function destroyOverlay(): void {
  stopGuard();
  live()?.destroy();
  win = undefined;
  last = undefined;
}

/**
 * Methods of a destroyed window throw, so the window is reached through this check.
 */
const live = (): BrowserWindow | undefined => (win && !win.isDestroyed() ? win : undefined);

/**
 * The one way to show, move or hide the overlay. The state is stored first, even if it can't be
 * drawn yet: `open` returns before its page has loaded, and the load handler then calls this again
 * with `last`.
 */
function apply(state: OverlayState): void {
  last = state;
  if (!state.visible || !isWindows()) {
    stopGuard();
    hide();
    return;
  }
  // One timer at a time, however often the state changes; it doesn't keep the process running.
  guard ??= setInterval(check, GUARD_MS).unref();
  const window = live() ?? open();
  if (!ready) return;

  const display = targetDisplay(state);
  const wasCovered = coveredByKorva;
  coveredByKorva = coversOverlay(BrowserWindow.getFocusedWindow(), display);
  if (coveredByKorva !== wasCovered) diag('overlay.korva-focused', coveredByKorva);
  if (coveredByKorva) {
    hide();
    return;
  }

  // Read before anything moves. A hidden window gets its place and content again before it is
  // shown, so it doesn't appear with an old list.
  const isHidden = !window.isVisible();
  const place = overlayRect(display.bounds, state);
  const where = `${display.id}|${JSON.stringify(place)}`;
  const what = JSON.stringify(state);
  if (isHidden || where !== placed) moveTo(window, place);
  if (isHidden || what !== sent) window.webContents.send(OVERLAY_STATE, state);
  placed = where;
  sent = what;
  if (isHidden) {
    // Showing it without activation leaves the keyboard with the game.
    window.showInactive();
    raise(window);
  }
}

/** Games and drivers move or cover the window; every two seconds it is put back. */
function check(): void {
  if (!last?.visible || !live() || !ready) return;
  // Comes first because a window of the program may have been moved to or from this display
  // without a change of focus. It may also hide the overlay, hence the second look at visibility.
  apply(last);
  const window = live();
  if (!window?.isVisible()) return;
  const want = overlayRect(targetDisplay(last).bounds, last);
  const got = window.getBounds();
  if (!isAt(got, want)) {
    diag('overlay.bounds-fixed', { want, got });
    moveTo(window, want);
  }
  raise(window);
}

function stopGuard(): void {
  clearInterval(guard);
  // Must be cleared as well, or `??=` in `apply` would not start the next timer.
  guard = undefined;
}

function hide(): void {
  if (live()?.isVisible()) win!.hide();
}

function raise(window: BrowserWindow): void {
  window.setAlwaysOnTop(true, 'screen-saver');
  window.moveTop();
}

function moveTo(window: BrowserWindow, want: Area): void {
  window.setBounds(want);
  const got = window.getBounds();
  if (isAt(got, want)) return;
  // Between displays of different scale the first try gets the old scale.
  window.setBounds(want);
  diag('overlay.bounds-retry', { want, got });
}

function targetDisplay({ display }: OverlayState): Display {
  // 'primary' matches no numeric id and so falls through to the primary display, as does the id of
  // a display that has been unplugged.
  const target =
    screen.getAllDisplays().find(({ id }) => String(id) === display) ?? screen.getPrimaryDisplay();
  const { id, bounds, scaleFactor: scale } = target;
  const look = `${id} ${bounds.width} ${bounds.height} ${scale}`;
  // Logged on a change only, since the guard comes by here every two seconds.
  if (look !== lastDisplay) diag('overlay.display', { id, chosen: display, bounds, scale });
  lastDisplay = look;
  return target;
}

function coversOverlay(focused: BrowserWindow | null, display: Display): boolean {
  // No focused window means that another program, such as the game, is in front, so the overlay
  // may stay.
  if (!focused || focused === win || focused.isDestroyed()) return false;
  if (!focused.isVisible() || focused.isMinimized()) return false;
  return screen.getDisplayMatching(focused.getBounds()).id === display.id;
}

function open(): BrowserWindow {
  const window = new BrowserWindow({
    width: 280,
    height: 420,
    show: false,
    transparent: true,
    backgroundColor: '#00000000',
    frame: false,
    hasShadow: false,
    skipTaskbar: true,
    resizable: false,
    movable: false,
    minimizable: false,
    maximizable: false,
    focusable: false,
    alwaysOnTop: true,
    title: t('KORVA bindirme'),
    webPreferences: {
      preload: path.join(machine.codeFolder, 'overlay-preload.cjs'),
      sandbox: true,
      contextIsolation: true,
      backgroundThrottling: false,
      spellcheck: false,
    },
  });
  win = window;
  ready = false;
  // The new page has drawn nothing, so what was sent and placed for an earlier window no longer
  // counts.
  sent = '';
  placed = '';
  window.setIgnoreMouseEvents(true);
  window.setVisibleOnAllWorkspaces(true, { visibleOnFullScreen: true });
  window.on('page-title-updated', (event) => event.preventDefault());
  window.webContents.setWindowOpenHandler(() => ({ action: 'deny' }));
  window.webContents.on('will-navigate', (event) => event.preventDefault());
  // The next change makes a new one.
  window.webContents.on('render-process-gone', () => window.destroy());
  window.webContents.once('did-finish-load', () => {
    ready = true;
    if (last) apply(last);
  });
  window.loadFile(path.join(machine.codeFolder, 'overlay.html')).catch(() => {});
  return window;
}

/** Calls once, a little after the first of several changes. */
function gather(delay: number, call: () => void): () => void {
  let timer: NodeJS.Timeout | undefined;
  return () => {
    // Later calls don't extend the wait: with 200 ms, changes at 0, 60 and 190 lead to one call at
    // 200. The timer is cleared before `call` runs, so a change during it starts a new wait.
    timer ??= setTimeout(() => {
      timer = undefined;
      call();
    }, delay);
  };
}
