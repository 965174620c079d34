import { EventEmitter } from 'node:events';
import { pathToFileURL } from 'node:url';
import { app, HostEvent, windows } from './app.ts';
import { devTools, onPopup, openPage } from './browser.ts';
import { WebContents } from './contents.ts';
import { screen } from './records.ts';

interface Bounds {
  x: number;
  y: number;
  width: number;
  height: number;
}

interface Options extends Partial<Bounds> {
  show?: boolean;
  alwaysOnTop?: boolean;
  webPreferences?: { preload?: string };
}

type State = 'normal' | 'minimized' | 'maximized';

let lastId = 0;
let focusedId = 0;

export class BrowserWindow extends EventEmitter {
  static getAllWindows = (): BrowserWindow[] => [...windows] as BrowserWindow[];
  static getFocusedWindow = (): BrowserWindow | null =>
    BrowserWindow.getAllWindows().find((window) => window.isFocused()) ?? null;
  static fromWebContents = (contents: WebContents): BrowserWindow | null =>
    BrowserWindow.getAllWindows().find((window) => window.webContents === contents) ?? null;

  readonly id = ++lastId;
  readonly webContents: WebContents;
  /** What was set and has no effect here, by the method's name. */
  readonly told: Record<string, unknown[]> = {};

  #bounds: Bounds;
  #state: State = 'normal';
  #isVisible: boolean;
  #isDestroyed = false;
  #isOnTop: boolean;
  #changes: Promise<unknown>;

  /** A window that a page opened brings its page along. */
  constructor(options: Options = {}, opened?: { targetId: string; sessionId: string }) {
    super();
    const { width = 800, height = 600 } = options;
    const area = screen.getPrimaryDisplay().workArea;
    const { x = area.x + (area.width - width) / 2, y = area.y + (area.height - height) / 2 } = options;
    this.#bounds = { x, y, width, height };
    this.#isVisible = options.show ?? true;
    this.#isOnTop = options.alwaysOnTop ?? false;
    this.webContents = new WebContents(options.webPreferences?.preload);
    windows.add(this);

    const page = opened ? Promise.resolve(opened) : openPage(width, height);
    this.#changes = page.then(({ targetId, sessionId }) => {
      devTools().on(
        'Target.detachedFromTarget',
        (gone) => gone.sessionId === sessionId && this.#closedByPage(),
      );
      devTools().on('Inspector.detached', () => this.#closedByPage(), sessionId);
      return this.webContents.attach(targetId, sessionId);
    });
    this.#changes.catch((error: unknown) => console.error('[stage]', error));
    this.webContents.once('did-finish-load', () => this.emit('ready-to-show', {}));
    if (!this.#isVisible) this.#apply({ windowState: 'minimized' });
    else this.focus();
  }

  loadURL = (url: string): Promise<void> => this.webContents.loadURL(url);
  loadFile = (file: string): Promise<void> => this.webContents.loadURL(pathToFileURL(file).href);
  isVisible = (): boolean => this.#isVisible;
  isMinimized = (): boolean => this.#state === 'minimized';
  isMaximized = (): boolean => this.#state === 'maximized';
  isFullScreen = (): boolean => false;
  isFocused = (): boolean => focusedId === this.id;
  isDestroyed = (): boolean => this.#isDestroyed;
  isAlwaysOnTop = (): boolean => this.#isOnTop;
  setAlwaysOnTop = (on: boolean): void => void (this.#isOnTop = on);
  getMediaSourceId = (): string => `window:${this.id}:0`;
  getNormalBounds = (): Bounds => ({ ...this.#bounds });
  getBounds = (): Bounds =>
    this.#state === 'maximized' ? { ...screen.getPrimaryDisplay().workArea } : { ...this.#bounds };

  setBounds(bounds: Partial<Bounds>): void {
    const before = this.#bounds;
    this.#bounds = { ...before, ...bounds };
    const { x, y, width, height } = this.#bounds;
    this.#apply({ left: x, top: y, width, height });
    if (x !== before.x || y !== before.y) this.emit('move', {});
    if (width !== before.width || height !== before.height) this.emit('resize', {});
  }

  show(): void {
    this.showInactive();
    this.focus();
  }
  showInactive(): void {
    if (this.#isVisible) return;
    this.#isVisible = true;
    this.#apply({ windowState: 'normal' });
    this.emit('show', {});
  }
  hide(): void {
    if (!this.#isVisible) return;
    this.#isVisible = false;
    this.#apply({ windowState: 'minimized' });
    this.#blur();
    this.emit('hide', {});
  }
  focus(): void {
    if (this.isFocused() || this.#isDestroyed) return;
    BrowserWindow.getFocusedWindow()?.blur();
    focusedId = this.id;
    this.emit('focus', {});
    app.emit('browser-window-focus', {}, this);
  }
  blur = (): void => this.#blur();

  minimize = (): void => this.#enter('minimized', 'minimize');
  restore = (): void => this.#enter('normal', 'restore');
  maximize(): void {
    this.#isVisible = true;
    this.#enter('maximized', 'maximize');
  }
  unmaximize = (): void => this.#enter('normal', 'unmaximize');

  close(): void {
    if (this.#isDestroyed) return;
    const event = new HostEvent();
    this.emit('close', event);
    if (!event.defaultPrevented) this.destroy();
  }
  destroy(): void {
    if (this.#isDestroyed) return;
    void this.#changes.then(() => this.webContents.closeTarget());
    this.#closed();
  }

  #record(name: string) {
    return (...args: unknown[]): void => void (this.told[name] = args);
  }
  flashFrame = this.#record('flashFrame');
  setOverlayIcon = this.#record('setOverlayIcon');
  setIgnoreMouseEvents = this.#record('setIgnoreMouseEvents');
  setVisibleOnAllWorkspaces = this.#record('setVisibleOnAllWorkspaces');
  moveTop = this.#record('moveTop');
  removeMenu = this.#record('removeMenu');

  #enter(state: State, event: string): void {
    if (this.#state === state) return;
    this.#state = state;
    this.#apply({ windowState: state });
    if (state === 'minimized') this.#blur();
    this.emit(event, {});
  }
  #blur(): void {
    if (!this.isFocused()) return;
    focusedId = 0;
    this.emit('blur', {});
    app.emit('browser-window-blur', {}, this);
  }
  #apply(bounds: object): void {
    this.#changes = this.#changes
      .then(async () => {
        const { targetId } = this.webContents;
        const { windowId } = await devTools().send('Browser.getWindowForTarget', { targetId });
        await devTools().send('Browser.setWindowBounds', { windowId, bounds });
      })
      .catch(() => {});
  }
  #closedByPage(): void {
    if (this.#isDestroyed) return;
    this.emit('close', new HostEvent());
    this.#closed();
  }
  #closed(): void {
    this.#isDestroyed = true;
    this.#blur();
    windows.delete(this);
    this.webContents.gone();
    this.emit('closed', {});
    app.windowClosed();
  }
}

onPopup(({ openerId, frameId, targetId, sessionId }) => {
  const opener = WebContents.fromDevToolsTargetId(openerId);
  const request = opener?.openRequest;
  const answer = request && opener.openHandler(request);
  if (answer?.action !== 'allow') {
    // Both pages wait in one process: one that is closed while it waits would keep its opener waiting for ever.
    void devTools().send('Runtime.runIfWaitingForDebugger', undefined, sessionId);
    void devTools().send('Target.closeTarget', { targetId });
    return;
  }
  const options = (answer.overrideBrowserWindowOptions ?? {}) as Options;
  const window = new BrowserWindow(options, { targetId, sessionId });
  window.webContents.opener = opener!.frame(frameId);
  window.setBounds(window.getBounds());
  opener!.emit('did-create-window', window, { url: request!.url, frameName: request!.frameName, options });
});
