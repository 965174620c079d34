/** Keeps the process free for everybody when much is asked of it at once. */

/** So long requests may take before frames, timers and other connections get their turn. */
const MOST_MS = 15;

/** When this round of the event loop began to work on requests. */
let since: number | undefined;
const waiting: (() => void)[] = [];

/** To be awaited before any larger piece of work: first come, first served. */
export async function nextTurn(): Promise<void> {
  if (since === undefined) {
    since = performance.now();
    setImmediate(nextRound);
  }
  if (!waiting.length && performance.now() - since < MOST_MS) return;
  await new Promise<void>((resolve) => waiting.push(resolve));
}

/** Lets one go on; what else has come meanwhile is between it and the next. */
function nextRound(): void {
  since = undefined;
  const next = waiting.shift();
  if (!next) return;
  since = performance.now();
  setImmediate(nextRound);
  next();
}
