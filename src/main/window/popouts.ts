/**
 * Streams in windows of their own. The page opens them empty and fills them itself; the host gives them their
 * place, keeps them on top if wanted, and lets them go nowhere.
 */
import path from 'node:path';
import { screen, type BrowserWindow, type BrowserWindowConstructorOptions } from 'electron';
import { handleIpc, onIpc } from '../guard.ts';
import { news } from '../host.ts';
import { isMac, machine } from '../machine.ts';
import { t } from '../texts.ts';
import {
  fitted,
  hasPosition,
  inside,
  readBounds,
  saveAfterRest,
  writeBounds,
  type Area,
  type SavedBounds,
} from './bounds.ts';
import { openExternal } from './links.ts';

const FILE = 'popout.json';
const POPOUT_PREFIX = 'korva-popout-';
const LEAST = { width: 480, height: 270 };
const CASCADE = 32;

type Saved = SavedBounds & { pinned: boolean };

/** Open pop-outs by what they show. */
const popoutWins = new Map<string, BrowserWindow>();
/** One record for all; read once. */
let saved: Saved | null | undefined;

export const isPopoutPage = (pageId: number | undefined): boolean =>
  [...popoutWins.values()].some((window) => !window.isDestroyed() && window.webContents.id === pageId);

/** A packaged program has its icon in the executable. */
export const developmentIcon = (): BrowserWindowConstructorOptions =>
  machine.isPackaged ? {} : { icon: path.join(machine.codeFolder, 'icons/program.png') };

export function setupPopouts(): void {
  onIpc('popout:pin', (identity, pinned) => {
    const window = popoutOf(identity);
    if (window) pinPopout(window, pinned === true);
  });
  handleIpc('popout:pinned', (identity) => popoutOf(identity)?.isAlwaysOnTop() ?? false);
  // After a crash nothing would fill them any more, not even with a button that closes them.
  news.on('newPage', () => popoutWins.forEach((popout) => popout.destroy()));
}

export function letPopoutsOpen(window: BrowserWindow): void {
  window.webContents.setWindowOpenHandler(({ url, frameName }) => {
    if (url === 'about:blank' && frameName.startsWith(POPOUT_PREFIX)) {
      return { action: 'allow', overrideBrowserWindowOptions: popoutOptions(window) };
    }
    openExternal(url);
    return { action: 'deny' };
  });
  window.webContents.on('did-create-window', (popout, { frameName }) => {
    // An embedded player could fill a window that looks like the program's own.
    const { opener } = popout.webContents;
    if (opener && !opener.parent) adopt(popout, frameName.slice(POPOUT_PREFIX.length));
    else popout.destroy();
  });
}

const popoutOptions = (main: BrowserWindow): BrowserWindowConstructorOptions => ({
  ...popoutBounds(
    savedPopout(),
    CASCADE * (popoutWins.size % 8),
    screen.getAllDisplays().map(({ workArea }) => workArea),
    screen.getDisplayMatching(main.getBounds()).workArea,
  ),
  minWidth: LEAST.width,
  minHeight: LEAST.height,
  frame: false,
  alwaysOnTop: popoutPinned(),
  fullscreenable: true,
  backgroundColor: '#000000',
  title: t('KORVA · yayın'),
  autoHideMenuBar: true,
  ...developmentIcon(),
});

/** Where the last one was, moved a little for each that is open; else in the middle of the main window's display. */
export function popoutBounds(last: SavedBounds | null, step: number, areas: Area[], near: Area): Area {
  const area = last && hasPosition(last) && areas.find((candidate) => showsCorner(last, candidate));
  if (area) {
    const size = fitted(last, area, LEAST);
    return inside({ ...size, x: last.x! + step, y: last.y! + step }, area);
  }
  const width = last?.width ?? Math.round(near.width * 0.6);
  const height = last?.height ?? Math.round((width * 9) / 16);
  const size = fitted({ width, height }, near, LEAST);
  return {
    ...size,
    x: Math.round(near.x + (near.width - size.width) / 2) + step,
    y: Math.round(near.y + (near.height - size.height) / 2) + step,
  };
}

/** Enough of the top left corner is in sight to take hold of the window. */
const showsCorner = ({ x, y }: Area, area: Area): boolean =>
  x + 160 > area.x && x < area.x + area.width - 160 && y >= area.y - 8 && y < area.y + area.height - 40;

function adopt(popout: BrowserWindow, identity: string): void {
  popoutWins.set(identity, popout);
  if (popoutPinned()) popout.setAlwaysOnTop(true, 'floating');
  if (!isMac()) popout.removeMenu();
  // A stream plays on at full rate behind other windows. As an option it would come too late: the page exists.
  popout.webContents.setBackgroundThrottling(false);
  popout.webContents.setWindowOpenHandler(() => ({ action: 'deny' }));
  popout.webContents.on('will-navigate', (event) => event.preventDefault());
  trackPopout(popout);
  popout.on('closed', () => {
    if (popoutWins.get(identity) === popout) popoutWins.delete(identity);
  });
}

/** Keeps the file current. */
function trackPopout(popout: BrowserWindow): void {
  const save = saveAfterRest(() => {
    if (popout.isDestroyed() || popout.isFullScreen() || popout.isMinimized()) return;
    remember({ ...popout.getBounds(), pinned: popout.isAlwaysOnTop() });
  });
  popout.on('move', save.soon);
  popout.on('resize', save.soon);
  popout.on('close', save.now);
}

function pinPopout(popout: BrowserWindow, pinned: boolean): void {
  popout.setAlwaysOnTop(pinned, 'floating');
  remember({ ...popout.getBounds(), pinned });
}

function popoutOf(identity: unknown): BrowserWindow | undefined {
  const popout = typeof identity === 'string' ? popoutWins.get(identity) : undefined;
  return popout?.isDestroyed() ? undefined : popout;
}

/** Whether the last one was kept on top. */
const popoutPinned = (): boolean => savedPopout()?.pinned ?? false;

function savedPopout(): Saved | null {
  if (saved === undefined) {
    const read = readBounds(FILE);
    saved = read ? { ...read, pinned: read.rest.pinned === true } : null;
  }
  return saved;
}

function remember(record: Saved): void {
  saved = record;
  writeBounds(FILE, record);
}
