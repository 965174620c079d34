/** How long to wait before trying again: doubles from `baseMs` up to `maxMs`, then spread by half either way. */
export const backoffDelay = (attempt: number, baseMs: number, maxMs: number, random = Math.random): number =>
  Math.round(Math.min(maxMs, baseMs * 2 ** Math.max(0, attempt)) * (0.5 + random()));

/** `backoffDelay` within a time budget; null once it is spent. */
export const boundedBackoff = (
  attempt: number,
  elapsedMs: number,
  limitMs: number,
  baseMs: number,
  maxMs: number,
  random = Math.random,
): number | null =>
  elapsedMs >= limitMs
    ? null
    : Math.min(backoffDelay(attempt, baseMs, maxMs, random), Math.max(baseMs, limitMs - elapsedMs));
