import { steadyClock } from './steady-clock.ts';
import { rateLimited } from './errors.ts';

/** Counts attempts by key, in memory. */
export class Limits {
  #attempts = new Map<string, number[]>();

  /** Refuses the attempt that is too many within the time. */
  take(key: string, most: number, withinSeconds: number, message?: string): void {
    if (!this.allows(key, most, withinSeconds)) throw rateLimited(message);
  }

  /** As `take`, for what is then left out without a word. */
  allows(key: string, most: number, withinSeconds: number): boolean {
    const since = steadyClock.now() - withinSeconds * 1000;
    const recent = (this.#attempts.get(key) ?? []).filter((time) => time > since);
    if (recent.length >= most) return false;
    recent.push(steadyClock.now());
    this.#attempts.set(key, recent);
    if (this.#attempts.size > 10_000) this.#forgetOld();
    return true;
  }

  forget(key: string): void {
    this.#attempts.delete(key);
  }

  #forgetOld(): void {
    const dayAgo = steadyClock.now() - 86_400_000;
    for (const [key, times] of this.#attempts) {
      if (times.at(-1)! < dayAgo) this.#attempts.delete(key);
    }
    // Still full: the oldest keys go, or the map would grow without end.
    for (const key of this.#attempts.keys()) {
      if (this.#attempts.size <= 10_000) break;
      this.#attempts.delete(key);
    }
  }
}
