/** What happened in the page, for the host's diagnostics log. Without a host it stays here, for inspection. */

type DiagData = string | Readonly<Record<string, unknown>>;

declare global {
  interface Window {
    /** The newest lines that no host took. Nothing in the page reads it. */
    __korvaDiag?: () => string[];
  }
}

/** As many as the host takes at once. */
const QUEUE_MAX = 500;
const FLUSH_AFTER_MS = 1000;

const diagQueue: string[] = [];
let flushTimer: ReturnType<typeof setTimeout> | undefined;

/** Records one event. `kind` is a dotted name such as "gateway.connect-timeout". Never throws. */
export function diagEvent(kind: string, data?: DiagData): void {
  diagQueue.push(`${new Date().toISOString()} page ${kind}${data === undefined ? '' : ` ${asJson(data)}`}`);
  if (diagQueue.length > QUEUE_MAX) diagQueue.shift();
  flushTimer ??= setTimeout(flush, FLUSH_AFTER_MS);
}

/** Records what nobody caught, and when the page was hidden or offline. Called once, before anything else. */
export function installDiagHooks(): void {
  window.__korvaDiag = () => [...diagQueue];
  window.addEventListener('error', ({ message, filename, lineno }) =>
    diagEvent('error', { message, at: `${filename}:${lineno}` }),
  );
  window.addEventListener('unhandledrejection', ({ reason }) => diagEvent('rejection', { reason }));
  document.addEventListener('visibilitychange', () =>
    diagEvent('visibility', { state: document.visibilityState }),
  );
  window.addEventListener('online', () => diagEvent('network', { online: true }));
  window.addEventListener('offline', () => diagEvent('network', { online: false }));
  window.addEventListener('pagehide', flush);
}

function flush(): void {
  clearTimeout(flushTimer);
  flushTimer = undefined;
  if (window.korva && diagQueue.length > 0) window.korva.diagLog(diagQueue.splice(0));
}

function asJson(data: DiagData): string {
  try {
    return JSON.stringify(data, (_, value: unknown) =>
      value instanceof Error ? (value.stack ?? String(value)) : value,
    );
  } catch {
    return '"(not writable as JSON)"';
  }
}
