/** How long the user has done nothing, from what page and host have seen. */

/** How often the host is told that somebody speaks. */
export const MARK_ACTIVE_INTERVAL_MS = 30_000;

/** `idleSeconds` is the host's answer; null without one. */
const lastActivityAt = (lastInputAt: number, idleSeconds: number | null, now: number): number =>
  idleSeconds === null || !Number.isFinite(idleSeconds) || idleSeconds < 0
    ? lastInputAt
    : Math.min(now, Math.max(lastInputAt, now - idleSeconds * 1000));

export const isIdleLongerThan = (
  lastInputAt: number,
  idleSeconds: number | null,
  now: number,
  seconds: number,
): boolean => now - lastActivityAt(lastInputAt, idleSeconds, now) >= seconds * 1000;
