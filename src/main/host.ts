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
  window: null as BrowserWindow | null,
  /** The main window is hidden: in the tray, or not shown yet. */
  isHidden: true,
  /** The main window was made without being shown. */
  startedHidden: false,
  /** Everything is set up; from now on a missing window may be made again. */
  isStarted: false,
  /** The program is on its way out; never goes back to false. */
  isQuitting: false,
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

export const liveWindow = (): BrowserWindow | null =>
  host.window && !host.window.isDestroyed() ? host.window : null;

export const windowMode = (): 'hidden' | 'minimized' | 'shown' => {
  const window = liveWindow();
  if (!window || host.isHidden) return 'hidden';
  return window.isMinimized() ? 'minimized' : 'shown';
};

export function sendToPage<C extends keyof EventData>(channel: C, ...data: EventData[C]): void {
  liveWindow()?.webContents.send(channel, ...data);
}
