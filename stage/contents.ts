/** A page: what the host calls `webContents`. */
import { EventEmitter } from 'node:events';
import { readFileSync } from 'node:fs';
import type { Protocol } from '../node_modules/playwright-core/types/protocol.d.ts';
import { fromBrowser, toBrowser } from './addresses.ts';
import { app, HostEvent } from './app.ts';
import { devTools } from './browser.ts';
import type { EventData } from './devtools.ts';
import { linkWorlds, setUpPage, setUpPreload, type FromPage, type ToPage } from './in-page.ts';
import type { MessagePortMain } from './ports.ts';
import { ipcMain, session } from './session.ts';

interface Frame {
  url: string;
  origin: string;
  parent: Frame | null;
}

interface OpenRequest {
  url: string;
  frameName: string;
  features: string;
  disposition: string;
}

type OpenAnswer = { action: 'deny' } | { action: 'allow'; overrideBrowserWindowOptions?: object };

const pages = new Map<number, WebContents>();
/**
 * Counted across all pages, so a port number is never used twice in this process.
 */
let lastPort = 0;

/**
 * The object exists before its browser page does: `attach` ties the two together, and `loadURL`
 * and `executeJavaScript` wait for that. Browser events come in through `#listen`, messages from
 * the preload world through `#received`, and whatever goes back to it passes through `#toPage`.
 */
export class WebContents extends EventEmitter {
  static fromDevToolsTargetId = (targetId: string): WebContents | undefined =>
    [...pages.values()].find((page) => page.targetId === targetId);

  /**
   * Pages stay in the map after they are gone, so its size only grows and the ids run 1, 2, 3
   * without repeats.
   */
  readonly id = pages.size + 1;
  readonly session = session.defaultSession;
  /**
   * Also the id of the main frame, which is why `mainFrame` looks it up among the frames.
   */
  targetId = '';
  /** The last `window.open` of this page, until its window is there. */
  openRequest: OpenRequest = { url: '', frameName: '', features: '', disposition: 'new-window' };
  openHandler: (request: OpenRequest) => OpenAnswer = () => ({ action: 'allow' });
  isThrottled = true;
  /** The frame whose `window.open` made this page. */
  opener: Frame | null = null;

  readonly #preload: string | undefined;
  /**
   * Resolves at the end of `attach`, so callers may load an address right after making the object.
   */
  readonly #isSetUp: Promise<string>;
  #attach!: (sessionId: string) => void;
  #sessionId = '';
  #isDestroyed = false;
  #isLoading = false;
  /** Where the host itself sends the page: not a navigation of the page. */
  #ordered = '';
  /**
   * The id of the script context in which the preload runs; 0 means there is none now and messages
   * to the page are dropped.
   */
  #preloadWorld = 0;
  readonly #frames = new Map<string, Frame>();
  /**
   * Script contexts by their id, to tell which frame and origin a message came from.
   */
  readonly #worlds = new Map<number, { frameId: string; origin: string }>();

  constructor(preload?: string) {
    super();
    this.#preload = preload;
    this.#isSetUp = new Promise((resolve) => (this.#attach = resolve));
    pages.set(this.id, this);
  }

  get mainFrame(): Frame {
    return this.#frames.get(this.targetId) ?? { url: 'about:blank', origin: 'null', parent: null };
  }

  frame = (id = ''): Frame | null => this.#frames.get(id) ?? null;

  /** Everything is sent before the page may go on, or its first script would come too early. */
  async attach(targetId: string, sessionId: string): Promise<void> {
    // Both ids must be set before `#listen`, which subscribes under the session id and compares
    // frames with the target id.
    this.targetId = targetId;
    this.#sessionId = sessionId;
    this.#listen();
    const worlds = (own: string, other: string) =>
      `(${linkWorlds})(${JSON.stringify(own)}, ${JSON.stringify(other)})`;
    const steps = [this.#send('Page.enable'), this.#send('Runtime.enable'), this.#send('Inspector.enable')];
    if (this.#preload) {
      // The preload's text becomes the body of a function, so `require` gives the same object
      // whatever name it is asked for. The line break before the closing brace keeps a comment on
      // the file's last line from swallowing it.
      const preload = `{
        const electron = (${setUpPreload})(${worlds('preload', 'page')});
        const process = ${JSON.stringify({ platform: process.platform })};
        ((require, module, exports) => {${readFileSync(this.#preload, 'utf8')}\n})(() => electron, { exports: {} }, {});
      }`;
      // The binding exists only in the context named `preload`, so the page's own scripts reach
      // the host only through what links the two worlds. The check `top === self` leaves frames
      // inside the page without either script.
      steps.push(
        this.#send('Runtime.addBinding', { name: 'stageHost', executionContextName: 'preload' }),
        this.#send('Page.addScriptToEvaluateOnNewDocument', {
          source: `if (top === self) (${setUpPage})(${worlds('page', 'preload')})`,
        }),
        this.#send('Page.addScriptToEvaluateOnNewDocument', {
          source: `if (top === self) ${preload}`,
          worldName: 'preload',
        }),
      );
    }
    steps.push(this.#send('Runtime.runIfWaitingForDebugger'));
    await Promise.all(steps);
    this.#attach(sessionId);
  }

  async loadURL(url: string): Promise<void> {
    await this.#isSetUp;
    this.#isLoading = true;
    // Permissions are settled before the page starts, so its first scripts already find them.
    await session.defaultSession.settlePermissions(this, url);
    // Listening starts before the navigation is sent, or a quick load could finish unnoticed and
    // leave this waiting.
    const loaded = new Promise((resolve) => this.once('did-finish-load', resolve));
    this.#ordered = toBrowser(url);
    const { errorText } = await this.#send('Page.navigate', { url: toBrowser(url) });
    if (errorText) throw new Error(`${errorText} loading '${url}'`);
    await loaded;
  }

  send(channel: string, ...args: unknown[]): void {
    this.#toPage({ kind: 'event', channel, args, ports: [] });
  }

  postMessage(channel: string, message: unknown, ports: MessagePortMain[] = []): void {
    // Each port gets a number that stands for it in the page. With `lastPort` at 4, two ports
    // become 5 and 6, and their data later travels as base64 under these numbers.
    const numbers = ports.map((port) => {
      const number = ++lastPort;
      port.on('message', ({ data }: { data: Uint8Array }) =>
        this.#toPage({ kind: 'port', port: number, data: Buffer.from(data).toString('base64') }),
      );
      return number;
    });
    this.#toPage({ kind: 'event', channel, args: [message], ports: numbers });
    // Started only after the event with the numbers is sent, so the page knows a port before its
    // first data arrives.
    for (const port of ports) port.start();
  }

  async executeJavaScript(expression: string): Promise<unknown> {
    await this.#isSetUp;
    // A promise is awaited and its result comes back as a plain value. The expression runs as if
    // the user had acted, for calls that browsers allow only then.
    const options = { expression, awaitPromise: true, returnByValue: true, userGesture: true };
    return (await this.#send('Runtime.evaluate', options)).result.value as unknown;
  }

  getURL = (): string => this.mainFrame.url;
  isLoading = (): boolean => this.#isLoading;
  isDestroyed = (): boolean => this.#isDestroyed;
  isCurrentlyAudible = (): boolean => false;
  setBackgroundThrottling = (on: boolean): void => void (this.isThrottled = on);
  setWindowOpenHandler = (handler: typeof this.openHandler): void => void (this.openHandler = handler);
  /**
   * The page may die before it can answer the command, so a failure of it is ignored.
   */
  forcefullyCrashRenderer = (): void => void this.#send('Page.crash').catch(() => {});
  downloadURL = (url: string): void => this.session.startDownload(url, this);
  replaceMisspelling(): void {}

  close(): void {
    if (!this.#isDestroyed) this.closeTarget();
  }
  /**
   * This only asks the browser to close the page; the object counts as destroyed once `gone` is
   * called.
   */
  closeTarget(): void {
    void devTools()
      .send('Target.closeTarget', { targetId: this.targetId })
      .catch(() => {});
  }

  gone(): void {
    // Makes a second call harmless, so `destroyed` is emitted once.
    if (this.#isDestroyed) return;
    this.#isDestroyed = true;
    this.emit('destroyed', {});
  }

  #send<M extends keyof Protocol.CommandParameters>(method: M, params?: Protocol.CommandParameters[M]) {
    return devTools().send(method, params, this.#sessionId);
  }

  #toPage(message: ToPage): void {
    // Between two documents there is no preload world, and what is sent then is lost, not queued.
    if (this.#isDestroyed || !this.#preloadWorld) return;
    // The message goes as an argument and not as part of the code, so its content needs no
    // escaping. The context may vanish on the way, hence the ignored error.
    void this.#send('Runtime.callFunctionOn', {
      functionDeclaration: '(message) => stageReceive(message)',
      executionContextId: this.#preloadWorld,
      arguments: [{ value: message }],
    }).catch(() => {});
  }

  #listen(): void {
    const on = <M extends keyof Protocol.EventMap>(method: M, listener: (params: EventData<M>) => void) =>
      devTools().on(method, listener, this.#sessionId);

    on('Page.frameNavigated', ({ frame }) => {
      // A frame with a known parent is one inside the page; its navigation is recorded but not
      // reported as `did-navigate`.
      const parent = frame.parentId ? (this.#frames.get(frame.parentId) ?? null) : null;
      const url = fromBrowser(frame.url);
      this.#frames.set(frame.id, { url, origin: fromBrowser(frame.securityOrigin), parent });
      if (!parent) this.emit('did-navigate', {}, url);
    });
    on('Page.loadEventFired', () => {
      // The order is used up with the load, so a later move to the same address by the page itself
      // is put to the listeners again.
      this.#ordered = '';
      this.#isLoading = false;
      this.emit('did-finish-load', {});
    });
    on('Page.windowOpen', ({ url, windowName, windowFeatures }) => {
      const features = windowFeatures.join(',');
      this.openRequest = {
        url: fromBrowser(url),
        frameName: windowName,
        features,
        disposition: 'new-window',
      };
    });
    on('Runtime.executionContextCreated', ({ context }) => {
      const { frameId } = context.auxData as { frameId: string };
      this.#worlds.set(context.id, { frameId, origin: fromBrowser(context.origin) });
      // Each new document brings a new context with a new id, so this is set anew after every
      // navigation of the main frame.
      if (context.name === 'preload' && frameId === this.targetId) this.#preloadWorld = context.id;
    });
    on('Runtime.executionContextsCleared', () => void (this.#preloadWorld = 0));
    on('Runtime.bindingCalled', ({ payload, executionContextId }) =>
      this.#received(JSON.parse(payload) as FromPage, this.#senderOf(executionContextId)),
    );
    on('Runtime.consoleAPICalled', ({ type, args }) => {
      // Simple values are joined as they are, so `'a', 1` gives `a 1`; objects carry no value here
      // and show their description.
      const message = args.map((arg) => String(arg.value ?? arg.description)).join(' ');
      this.emit('console-message', {
        level: type === 'warning' || type === 'error' ? type : 'info',
        message,
      });
    });
    on('Inspector.targetCrashed', () => {
      const details = { reason: 'crashed', exitCode: 5 };
      this.emit('render-process-gone', {}, details);
      app.emit('render-process-gone', {}, this, details);
    });
  }

  /** The browser's own word on who speaks; a page can't choose it. */
  #senderOf(worldId: number): Frame | null {
    const world = this.#worlds.get(worldId);
    const frame = world && this.#frames.get(world.frameId);
    // The context's origin replaces the frame's in a copy, so the stored frame stays as it was.
    // Null means the context or its frame is unknown.
    return frame ? { ...frame, origin: world.origin } : null;
  }

  async #received({ kind, id, channel, args }: FromPage, senderFrame: Frame | null): Promise<void> {
    const event = { sender: this, senderFrame, ports: [] };
    // A `send` expects nothing back. The other kinds get one answer under the same `id`, either a
    // value or an error, so that the caller in the page doesn't wait forever.
    if (kind === 'send') {
      ipcMain.emit(channel, event, ...args);
      return;
    }
    try {
      const value =
        kind === 'share'
          ? await session.defaultSession.askForScreen(senderFrame, args as [boolean, boolean])
          : await ipcMain.answer(channel, event, args);
      this.#toPage({ kind: 'answer', id, value });
    } catch (error) {
      this.#toPage({
        kind: 'answer',
        id,
        error: `Error invoking remote method '${channel}': ${String(error)}`,
      });
    }
  }

  /** Whether the page may go to this address by itself. */
  mayNavigate(address: string, isRedirect: boolean): boolean {
    // Both sides are in the browser's form of the address, so this comes before the conversion
    // below. A redirect is put to the listeners even during a load the host ordered.
    if (!isRedirect && address === this.#ordered) return true;
    const event = new HostEvent();
    const url = fromBrowser(address);
    this.emit(
      isRedirect ? 'will-redirect' : 'will-navigate',
      Object.assign(event, { url, isMainFrame: true }),
      url,
    );
    return !event.defaultPrevented;
  }
}
