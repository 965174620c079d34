/** What the host's modules share: the main window, what the page last reported, and news about both. */
import { EventEmitter } from 'node:events';
import type { BrowserWindow } from 'electron';
import type { EventData } from '../bridge/channels.ts';
import type { DesktopVoiceState } from '../bridge/korva.ts';

export const NOT_IN_VOICE: DesktopVoiceState = {
  muted: false,
  deafened: false,
  connected: false,
  blur: false,
  sharing: false,
};

export const host = {
  win: null as BrowserWindow | null,
  /**
   * The main window is in the tray, or not shown yet. Its events don't tell: macOS also calls a window hidden that
   * others cover, and one that comes back maximised or restored isn't always told as shown.
   */
  winHidden: true,
  /** The main window was made without being shown. */
  startedHidden: false,
  /** Everything is set up; from now on a missing window may be made again. */
  started: false,
  /** The program is on its way out; never goes back to false. */
  quitting: false,
  /** An update is about to close the windows for good. */
  isInstalling: false,
  /** The tray icon exists, so a hidden window can be found again. */
  hasTray: false,
  voice: NOT_IN_VOICE,
  badge: { count: 0, dot: false, label: '' },
};

interface News {
  /** The main window should come to the front, and be made again when it's gone. */
  show: [];
  /** The main window has a new page or lost its old one: from now on nobody listens there. */
  newPage: [];
  voice: [now: DesktopVoiceState, before: DesktopVoiceState];
  badge: [];
  language: [];
  updateStatus: [];
  /** The main window was minimised or hidden. */
  aside: [];
  windowClosed: [];
}

/** Modules listen here instead of calling each other. */
export const news = new EventEmitter<News>();

export const liveWin = (): BrowserWindow | null => (host.win && !host.win.isDestroyed() ? host.win : null);

export const windowMode = (): 'hidden' | 'minimized' | 'shown' => {
  const window = liveWin();
  if (!window || host.winHidden) return 'hidden';
  return window.isMinimized() ? 'minimized' : 'shown';
};

export function sendToPage<C extends keyof EventData>(channel: C, ...data: EventData[C]): void {
  liveWin()?.webContents.send(channel, ...data);
}
