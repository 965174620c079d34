import { steadyClock } from './steady-clock.ts';
import { rateLimited } from './errors.ts';

/** Counts attempts by key, in memory: `take` refuses the one that is too many within the time. */
export class Limits {
  #attempts = new Map<string, number[]>();

  take(key: string, most: number, withinSeconds: number, message?: string): void {
    const since = steadyClock.now() - withinSeconds * 1000;
    const recent = (this.#attempts.get(key) ?? []).filter((time) => time > since);
    if (recent.length >= most) throw rateLimited(message);
    recent.push(steadyClock.now());
    this.#attempts.set(key, recent);
    if (this.#attempts.size > 10_000) this.#forgetOld();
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
