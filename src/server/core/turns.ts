/** Keeps the process free for everybody when much is asked of it at once. */

/**
 * So much work requests may cause before frames, timers and other connections get their turn, in microseconds. It counts
 * what the process itself has done: another one that keeps the computer busy changes no order.
 */
const MOST_WORK = 15_000;

/** When this round of the event loop began to work on requests. */
let start: NodeJS.CpuUsage | undefined;
const waiting: (() => void)[] = [];

/** To be awaited before any larger piece of work: first come, first served. */
export async function nextTurn(): Promise<void> {
  if (!start) {
    start = process.cpuUsage();
    setImmediate(nextRound);
  }
  const { user, system } = process.cpuUsage(start);
  if (!waiting.length && user + system < MOST_WORK) return;
  await new Promise<void>((resolve) => waiting.push(resolve));
}

/** Lets one go on; what else has come meanwhile is between it and the next. */
function nextRound(): void {
  const next = waiting.shift();
  start = next && process.cpuUsage();
  if (!next) return;
  setImmediate(nextRound);
  next();
}
