/** Runs before the page in the main window and gives it `window.korva`, its only way to the host. */
import { contextBridge, ipcRenderer, webFrame, type IpcRendererEvent } from 'electron';
import { APP_AUDIO_PORT, EVENTS, PENDING_LINK, REQUESTS, SENDS } from './channels.ts';
import { APP_AUDIO_MESSAGE, type KorvaBridge, type Unsubscribe } from './korva.ts';

/**
 * Takes each signature from `KorvaBridge` by name, so a bridge member that no channel map or line
 * below supplies fails to compile in `korva`.
 */
type Member<Names extends object> = Pick<KorvaBridge, keyof Names & keyof KorvaBridge>;

const sends = members<typeof SENDS>(
  SENDS,
  (channel) =>
    (...args) =>
      ipcRenderer.send(channel, ...args),
);
const requests = members<typeof REQUESTS>(
  REQUESTS,
  (channel) =>
    (...args) =>
      ipcRenderer.invoke(channel, ...args),
);
const events = members<typeof EVENTS>(
  EVENTS,
  (channel) => (listener) => subscribe(channel, listener as Listener),
);

const korva: KorvaBridge = {
  platform: process.platform,
  ...sends,
  ...requests,
  ...events,
  // Handled here without a message to the host: 3 becomes 1.5, and 0.2 becomes 0.67.
  setZoom: (factor) => webFrame.setZoomFactor(Math.min(1.5, Math.max(0.67, factor))),
  // Must stand after `...events`, whose plain `onDeepLink` it replaces. It subscribes before it
  // asks for the pending link, so a link that comes during the request isn't missed.
  onDeepLink(listener) {
    const unsubscribe = events.onDeepLink(listener);
    void ipcRenderer.invoke(PENDING_LINK).then((link: string | null) => link !== null && listener(link));
    return unsubscribe;
  },
};

contextBridge.exposeInMainWorld('korva', korva);

// A port can't cross with a callback's data, but a window message takes it along.
ipcRenderer.on(APP_AUDIO_PORT, (event) => window.postMessage(APP_AUDIO_MESSAGE, '*', [...event.ports]));

type Listener = (...data: unknown[]) => void;

/**
 * The casts hide from the compiler whether `make` fits the signatures; each map must go with its
 * own kind of sender.
 */
function members<Names extends object>(
  channels: Names,
  make: (channel: string) => (...args: unknown[]) => unknown,
): Member<Names> {
  const made = Object.entries(channels).map(([name, channel]) => [name, make(channel as string)]);
  return Object.fromEntries(made) as Member<Names>;
}

function subscribe(channel: string, listener: Listener): Unsubscribe {
  // Keeps Electron's event object from the page. Being new for each subscription, it lets
  // `removeListener` end just this one.
  const own = (_: IpcRendererEvent, ...data: unknown[]) => listener(...data);
  ipcRenderer.on(channel, own);
  return () => void ipcRenderer.removeListener(channel, own);
}
