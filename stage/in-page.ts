/**
 * What the stage puts into every page: the preload script runs in a world of its own, and the page sees only
 * what that script exposes. Each exported function is sent to the browser as text, so it uses nothing but its
 * arguments and what a page has.
 */

type Call = (...args: unknown[]) => unknown;

interface WorldLink {
  /** Hands a value to the other world; functions, promises and errors cross as well. */
  pack(value: unknown): unknown;
  unpack(value: unknown): unknown;
  call(number: number, args: unknown[]): unknown;
  offer(name: string, value: Call): void;
  ask(name: string, ...args: unknown[]): unknown;
}

/** Runs once in each of the two worlds. They share no objects, only events, which are synchronous. */
export function linkWorlds(own: string, other: string): WorldLink {
  // The numbers are places in the `functions` list of the world that packed the value, so they
  // mean something only when sent back there.
  interface Packed {
    $call?: number;
    $promise?: number;
    $error?: string;
  }
  // Entries are added but not removed, so a number stays valid as long as the world lives.
  const functions: Call[] = [];
  const offered: Record<string, number> = {};
  // One slot is enough because events are synchronous: `call` reads it as soon as its dispatch
  // returns. In nested calls the outer answer is dispatched last, so it is the one the outer call
  // finds.
  let answer: { value?: unknown; error?: string; offered?: Record<string, number> } = {};

  const keep = (value: Call) => functions.push(value) - 1;
  const isPlain = (value: unknown): value is Record<string, unknown> =>
    typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

  function pack(value: unknown): unknown {
    if (typeof value === 'function') return { $call: keep(value as Call) };
    if (value instanceof Promise) {
      // A promise crosses as a function that takes `resolve` and `reject`. The other world calls
      // it at once with two functions of its own, and these are called back when the promise
      // settles.
      return { $promise: keep((resolve, reject) => void value.then(resolve as Call, reject as Call)) };
    }
    if (value instanceof Error) return { $error: value.message };
    if (Array.isArray(value)) return value.map(pack);
    // Only objects made directly from `Object` are copied field by field; others, such as typed
    // arrays, are handed on as they are.
    if (isPlain(value))
      return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, pack(item)]));
    return value;
  }
  function unpack(value: unknown): unknown {
    if (Array.isArray(value)) return value.map(unpack);
    if (!isPlain(value)) return value;
    const { $call, $promise, $error } = value as Packed;
    if ($call !== undefined) return (...args: unknown[]) => call($call, args);
    // This calls across while still unpacking, so that the new promise is tied to the original
    // before anyone sees it.
    if ($promise !== undefined) return new Promise((done, failed) => call($promise, [done, failed]));
    if ($error !== undefined) return new Error($error);
    // The receiver gets a copy, so a change to it could not reach the other world; freezing keeps
    // anyone from relying on one.
    return Object.freeze(Object.fromEntries(Object.entries(value).map(([key, item]) => [key, unpack(item)])));
  }
  function call(number: number, args: unknown[]): unknown {
    // The other world's listener has run, and its answer is in `answer`, before this returns.
    dispatchEvent(new CustomEvent(`stage-${other}`, { detail: { number, args: args.map(pack) } }));
    const { value, error } = answer;
    if (error !== undefined) throw new Error(error);
    return unpack(value);
  }

  // Serves the calls that the other world makes into this one.
  addEventListener(`stage-${own}`, (event) => {
    const { number, args } = (event as CustomEvent<{ number: number; args: unknown[] }>).detail;
    let detail: typeof answer;
    try {
      // Number -1 asks what this world offers.
      detail = number === -1 ? { offered } : { value: pack(functions[number]!(...args.map(unpack))) };
    } catch (error) {
      // An exception in an event listener does not reach the code that dispatched the event, so
      // its message is sent as data and `call` throws it again over there.
      detail = { error: (error as Error).message };
    }
    dispatchEvent(new CustomEvent(`stage-answer-${other}`, { detail }));
  });
  addEventListener(
    `stage-answer-${own}`,
    (event) => void (answer = (event as CustomEvent<typeof answer>).detail),
  );

  return {
    pack,
    unpack,
    call,
    // Offering a name again replaces the number behind it.
    offer: (name, value) => void (offered[name] = keep(value)),
    ask(name, ...args) {
      // The names are fetched anew for each question, so something offered after the link was made
      // is found too.
      dispatchEvent(new CustomEvent(`stage-${other}`, { detail: { number: -1, args: [] } }));
      return call(answer.offered![name]!, args);
    },
  };
}

/** The page's own world: takes what the preload script exposes, and asks the host before a screen is shared. */
export function setUpPage(link: WorldLink): void {
  link.offer('expose', (name, api) => {
    // A property defined this way is neither writable nor configurable: the page can't replace it,
    // and exposing another value under the same name throws, which travels back to the preload
    // script.
    Object.defineProperty(globalThis, name as string, { value: api, enumerable: true });
  });
  const devices = navigator.mediaDevices as MediaDevices | undefined;
  // The original is taken before it is replaced below, and bound because it needs `devices` as its
  // `this`.
  const share = devices?.getDisplayMedia.bind(devices);
  // `mediaDevices` is missing where the page is not a secure context; there is nothing to wrap
  // then.
  if (!devices || !share) return;
  devices.getDisplayMedia = async (options) => {
    const isGranted = await (link.ask('shareScreen', !!options?.video, !!options?.audio) as Promise<boolean>);
    // The same kind of error that a browser gives when the user refuses, so the page's own
    // handling of it runs.
    if (!isGranted) throw new DOMException('Permission denied', 'NotAllowedError');
    return share({ video: options?.video ?? true });
  };
}

/** What the host sends to a page. */
export type ToPage =
  | { kind: 'event'; channel: string; args: unknown[]; ports: number[] }
  | { kind: 'answer'; id: number; value?: unknown; error?: string }
  | { kind: 'port'; port: number; data: string };

/** What a page sends to the host. */
export interface FromPage {
  /**
   * `invoke` and `share` wait for an answer with the same id; `send` does not.
   */
  kind: 'send' | 'invoke' | 'share';
  id: number;
  channel: string;
  args: unknown[];
}

/** The preload script's world. Returns what `require('electron')` gives there. */
export function setUpPreload(link: WorldLink): object {
  type Listener = (event: { ports: MessagePort[] }, ...args: unknown[]) => void;
  const scope = globalThis as unknown as {
    stageHost(json: string): void;
    stageReceive(message: ToPage): void;
  };
  const listeners = new Map<string, Listener[]>();
  // Questions without an answer yet, by the id of their message.
  const waiting = new Map<number, { resolve: Call; reject: Call }>();
  // The near ends of the channels made for the host's ports, by the host's number.
  const ports = new Map<number, MessagePort>();
  let lastId = 0;

  // Arguments cross as JSON, so only what JSON can hold arrives. Returns the id, which `ask` needs
  // to match the answer.
  const post = (kind: FromPage['kind'], channel: string, args: unknown[]) => {
    const message: FromPage = { kind, id: ++lastId, channel, args };
    scope.stageHost(JSON.stringify(message));
    return message.id;
  };
  const ask = (kind: FromPage['kind'], channel: string, args: unknown[]) =>
    new Promise((resolve, reject) => {
      // The message leaves before its entry is stored, because `post` supplies the key. The answer
      // must therefore come later, not from within `stageHost`.
      waiting.set(post(kind, channel, args), { resolve, reject });
    });

  scope.stageReceive = (message) => {
    if (message.kind === 'answer') {
      const { resolve, reject } = waiting.get(message.id)!;
      waiting.delete(message.id);
      if (message.error === undefined) resolve(message.value);
      else reject(new Error(message.error));
    } else if (message.kind === 'port') {
      // `atob` gives one letter for each byte: `aGk=` becomes `hi`, and then the bytes 104 and
      // 105.
      const bytes = Uint8Array.from(atob(message.data), (letter) => letter.charCodeAt(0));
      ports.get(message.port)?.postMessage(bytes);
    } else {
      const received = message.ports.map((number) => {
        // Each port number gets a real channel: listeners receive `port2`, and later `port`
        // messages with that number are posted into `port1`.
        const { port1, port2 } = new MessageChannel();
        ports.set(number, port1);
        return port2;
      });
      // `on` and `removeListener` store new arrays instead of changing this one, so a listener may
      // remove itself during the loop without another being skipped.
      for (const listener of listeners.get(message.channel) ?? []) {
        listener({ ports: received }, ...message.args);
      }
    }
  };
  // The page gets the promise of the host's answer through the link, as `setUpPage` expects.
  link.offer('shareScreen', (video, audio) => ask('share', '', [video, audio]));

  const ipcRenderer = {
    send: (channel: string, ...args: unknown[]) => void post('send', channel, args),
    invoke: (channel: string, ...args: unknown[]) => ask('invoke', channel, args),
    on(channel: string, listener: Listener) {
      listeners.set(channel, [...(listeners.get(channel) ?? []), listener]);
    },
    removeListener(channel: string, listener: Listener) {
      const rest = [...(listeners.get(channel) ?? [])];
      // For an unknown listener `lastIndexOf` gives -1, and `>>> 0` turns that into 4294967295,
      // past the end, so nothing is removed. A plain -1 would remove the last listener.
      rest.splice(rest.lastIndexOf(listener) >>> 0, 1);
      listeners.set(channel, rest);
    },
  };
  const contextBridge = {
    // Runs `expose` in the page's world at once, so `setUpPage` must have offered it before the
    // preload script gets here.
    exposeInMainWorld: (name: string, api: object) => void link.ask('expose', name, api),
  };
  const webFrame = {
    factor: 1,
    setZoomFactor: (factor: number) => void (webFrame.factor = factor),
    getZoomFactor: () => webFrame.factor,
  };
  return { contextBridge, ipcRenderer, webFrame };
}
