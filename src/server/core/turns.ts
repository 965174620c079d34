/** Keeps the process free for everybody when much is asked of it at once. */

/**
 * So much work requests may cause before frames, timers and other connections get their turn, in microseconds. It counts
 * what the process itself has done: another one that keeps the computer busy changes no order.
 */
const MOST_WORK = 10_000;

/** When this round of the event loop began to work on requests. */
let start: NodeJS.CpuUsage | undefined;
/** Those who wait, by whom they belong to. */
const waiting = new Map<string, (() => void)[]>();

/** To be awaited before any larger piece of work. People take turns: who asks a lot at once waits for themselves. */
export async function nextTurn(who: string): Promise<void> {
  if (!start) {
    start = process.cpuUsage();
    setImmediate(nextRound);
  }
  const { user, system } = process.cpuUsage(start);
  if (!waiting.size && user + system < MOST_WORK) return;
  await new Promise<void>((resolve) => {
    const own = waiting.get(who);
    if (own) own.push(resolve);
    else waiting.set(who, [resolve]);
  });
}

/** Lets one go on; what else has come meanwhile is between it and the next. */
function nextRound(): void {
  const [first] = waiting;
  start = first && process.cpuUsage();
  if (!first) return;
  const [who, [next, ...others]] = first;
  waiting.delete(who);
  if (others.length) waiting.set(who, others);
  setImmediate(nextRound);
  next!();
}

/** Does somebody's work in its order. Others have their turn in between, however much it is. */
export function takingTurns(who: string): (work: () => void) => void {
  let last = Promise.resolve();
  return (work) => {
    last = last.then(() => nextTurn(who)).then(work);
  };
}
