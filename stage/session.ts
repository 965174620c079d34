/** What a host sets for all its pages: who answers them, and what they may do. */
import { EventEmitter } from 'node:events';
import { fromBrowser, toBrowser } from './addresses.ts';
import { devTools } from './browser.ts';
import type { WebContents } from './contents.ts';

type Handler = (event: object, ...args: unknown[]) => unknown;

class IpcMain extends EventEmitter {
  /**
   * Kept apart from the emitter's listeners: a channel has at most one handler, and what it
   * returns is the answer.
   */
  readonly #handlers = new Map<string, Handler>();

  handle(channel: string, handler: Handler): void {
    if (this.#handlers.has(channel)) throw new Error(`'${channel}' has a handler already`);
    this.#handlers.set(channel, handler);
  }
  removeHandler = (channel: string): void => void this.#handlers.delete(channel);

  /**
   * Being async, it turns a missing handler, or one that throws, into a rejected promise for the
   * caller.
   */
  async answer(channel: string, event: object, args: unknown[]): Promise<unknown> {
    const handler = this.#handlers.get(channel);
    if (!handler) throw new Error(`No handler registered for '${channel}'`);
    return handler(event, ...args);
  }
}

export const ipcMain = new IpcMain();

class Protocol {
  /**
   * Keys carry the colon, as in `app:`, to match what `answer` cuts from the address.
   */
  readonly #handlers = new Map<string, (request: Request) => Response | Promise<Response>>();
  registerSchemesAsPrivileged(): void {}
  handle = (scheme: string, handler: (request: Request) => Response | Promise<Response>): void =>
    void this.#handlers.set(`${scheme}:`, handler);

  async answer(url: string, method: string): Promise<Response> {
    const handler = this.#handlers.get(/^\w+:/.exec(url)?.[0] ?? '');
    // `Request` takes no unknown schemes before Node 22 in some builds, so only what handlers read is given.
    return handler ? handler({ url, method, headers: new Headers() } as Request) : Response.error();
  }
}

export const protocol = new Protocol();

/**
 * Replies through a callback and so may take its time, while a `Check` must return its verdict at
 * once.
 */
type Ask = (
  contents: WebContents,
  permission: string,
  answer: (isGranted: boolean) => void,
  details: object,
) => void;
type Check = (contents: WebContents, permission: string, origin: string, details: object) => boolean;
type Share = (request: object, answer: (streams: { video?: unknown } | null) => void) => void;

/** What Chromium calls a permission, what the host is asked, and for which media. */
const permissions: [name: string, permission: string, mediaTypes?: string[]][] = [
  ['microphone', 'media', ['audio']],
  ['camera', 'media', ['video']],
  ['notifications', 'notifications'],
  ['clipboard-write', 'clipboard-sanitized-write'],
  ['clipboard-read', 'clipboard-read'],
  ['geolocation', 'geolocation'],
  ['local-network', 'local-network'],
  ['loopback-network', 'loopback-network'],
];

class Session extends EventEmitter {
  readonly protocol = protocol;
  /**
   * Keeps the arguments of the last call in `headerRule` and applies nothing to requests by
   * itself.
   */
  readonly webRequest = { onBeforeSendHeaders: (...rule: unknown[]) => void (this.headerRule = rule) };
  headerRule: unknown[] = [];
  isSpellCheckerEnabled = true;
  spellCheckerLanguages: string[] = [];
  availableSpellCheckerLanguages = ['en-US', 'tr'];
  /**
   * Until the host sets handlers, every permission is granted, but sharing a screen is refused.
   */
  #ask: Ask = (_, __, answer) => answer(true);
  #check: Check = () => true;
  #share: Share | null = null;

  setPermissionRequestHandler = (handler: Ask): void => void (this.#ask = handler);
  setPermissionCheckHandler = (handler: Check): void => void (this.#check = handler);
  setDisplayMediaRequestHandler = (handler: Share | null): void => void (this.#share = handler);
  setSpellCheckerEnabled = (on: boolean): void => void (this.isSpellCheckerEnabled = on);
  setSpellCheckerLanguages = (languages: string[]): void => void (this.spellCheckerLanguages = languages);
  addWordToSpellCheckerDictionary(): void {}

  /** The browser can't ask while a page waits, so the host is asked for everything before the page loads. */
  async settlePermissions(contents: WebContents, requestingUrl: string): Promise<void> {
    // Other addresses, such as `about:blank` or `data:`, are left with what the browser already
    // has.
    if (!/^(app|https?):/.test(requestingUrl)) return;
    // `URL` gives an `app:` address the origin `null`, so the address is put into the browser's
    // form first. The browser is told that form, while the host's handlers see the one from
    // `fromBrowser`.
    const origin = new URL(toBrowser(requestingUrl)).origin;
    for (const [name, permission, mediaTypes] of permissions) {
      const details = { requestingUrl, securityOrigin: fromBrowser(origin), isMainFrame: true, mediaTypes };
      // The check comes first, and when it says no the request handler is not called. Permissions
      // are settled one after another, so a handler that does not answer holds up the rest.
      const isGranted =
        this.#check(contents, permission, fromBrowser(origin), details) &&
        (await new Promise<boolean>((resolve) => this.#ask(contents, permission, resolve, details)));
      const setting = isGranted ? 'granted' : 'denied';
      // Microphone and camera are both `media` to the host and differ only in `mediaTypes`, but
      // each is set on its own here.
      await devTools().send('Browser.setPermission', { permission: { name }, setting, origin });
    }
  }

  /** Choosing a source is only recorded: the browser always shares its own test picture. */
  askForScreen(frame: { origin: string } | null, [video, audio]: [boolean, boolean]): Promise<boolean> {
    const request = {
      frame,
      securityOrigin: frame?.origin,
      videoRequested: video,
      audioRequested: audio,
      userGesture: true,
    };
    return new Promise((resolve) => {
      // Only an answer with a video source counts as consent: null, or streams without `video`,
      // resolves to false.
      if (this.#share) this.#share(request, (streams) => resolve(!!streams?.video));
      else resolve(false);
    });
  }

  startDownload(url: string, contents: WebContents): void {
    const item = {
      dialog: {} as object,
      getURL: () => url,
      getURLChain: () => [url],
      // The last part of the path, decoded: `/files/a%20b.txt` gives `a b.txt`. The query is not
      // part of it.
      getFilename: () => decodeURIComponent(new URL(url).pathname.split('/').pop() ?? ''),
      // Keeps the options on the item, where a test can read them; no dialog opens.
      setSaveDialogOptions: (options: object) => void (item.dialog = options),
    };
    // Listeners run before `emit` returns, so options that they set at once are on the item by
    // then.
    this.emit('will-download', {}, item, contents);
  }
}

export const session = { defaultSession: new Session() };
