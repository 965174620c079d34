/** Keeps the process free for everybody when much is asked of it at once. */

/** So long requests may take before frames, timers and other connections get their turn. */
const MOST_MS = 15;

/** When this round of the event loop began to work on requests. */
let since: number | undefined;

/** To be awaited before any larger piece of work. */
export async function nextTurn(): Promise<void> {
  for (;;) {
    if (since === undefined) {
      since = performance.now();
      setImmediate(() => (since = undefined));
    }
    if (performance.now() - since < MOST_MS) return;
    await new Promise((resolve) => setImmediate(resolve));
  }
}
