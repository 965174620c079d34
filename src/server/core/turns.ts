/** Keeps the process free for everybody when much is asked of it at once. */

/**
 * So much work requests may cause before frames, timers and other connections get their turn, in microseconds. It counts
 * what the process itself has done: another one that keeps the computer busy changes no order.
 */
const MOST_WORK = 10_000;

/** Of this thread alone, where Node can tell it: others read and store meanwhile. */
const cpuUsage = (since?: NodeJS.CpuUsage): NodeJS.CpuUsage =>
  (process as { threadCpuUsage?: typeof process.cpuUsage }).threadCpuUsage?.(since) ??
  process.cpuUsage(since);

/** What the process had done when this round of the event loop began to work on requests. */
let start: NodeJS.CpuUsage | undefined;
/** Those who wait, by whom they belong to. */
const waiting = new Map<string, (() => void)[]>();

/** What everybody's work has cost lately, in microseconds. It halves every second. */
const spent = new Map<string, number>();
let halvedAt = 0;
/** Every other turn is for who waits longest: of many who cost about the same, one would wait for seconds. */
let isLongestNext = false;
/** Whose work the process is doing, and how much of this round is counted already. */
let current = '';
let counted = 0;

/**
 * To be awaited before any larger piece of work. Whoever has cost least lately goes first: who asks a lot at once waits
 * for themselves.
 */
export async function nextTurn(who: string): Promise<void> {
  if (!start) {
    begin();
    setImmediate(nextRound);
  }
  const isFree = count() < MOST_WORK && !waiting.size;
  if (!isFree) {
    await new Promise<void>((resolve) => {
      const own = waiting.get(who);
      if (own) own.push(resolve);
      else waiting.set(who, [resolve]);
    });
  }
  current = who;
}

function begin(): void {
  start = cpuUsage();
  counted = 0;
}

/** Counts what was done since the last time; gives the work of the whole round. */
function count(): number {
  const { user, system } = cpuUsage(start);
  const work = user + system;
  spent.set(current, (spent.get(current) ?? 0) + work - counted);
  counted = work;
  return work;
}

/** Lets one go on; what else has come meanwhile is between it and the next. */
function nextRound(): void {
  count();
  isLongestNext = !isLongestNext;
  const [longest] = waiting.keys();
  const who = isLongestNext ? longest : cheapest();
  if (who === undefined) {
    start = undefined;
    return;
  }
  begin();
  const [next, ...others] = waiting.get(who)!;
  waiting.delete(who);
  if (others.length) waiting.set(who, others);
  setImmediate(nextRound);
  next!();
}

function cheapest(): string | undefined {
  if (performance.now() - halvedAt > 1000) {
    halvedAt = performance.now();
    for (const [who, work] of spent) {
      if (work < 1000) spent.delete(who);
      else spent.set(who, work / 2);
    }
  }
  let least = Infinity;
  let found: string | undefined;
  for (const who of waiting.keys()) {
    const work = spent.get(who) ?? 0;
    if (work >= least) continue;
    least = work;
    found = who;
  }
  return found;
}

/** Does somebody's work in its order. Others have their turn in between, however much it is. */
export function takingTurns(who: string): (work: () => void) => void {
  let last = Promise.resolve();
  return (work) => {
    last = last.then(() => nextTurn(who)).then(work);
  };
}
