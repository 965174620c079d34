/** Make rates out of counters: each remembers its last reading. Where a counter began anew there is no rate. */
import type { Id } from '../../../domain/records.ts';

export interface SendReading {
  streamId: string;
  sent: number;
  lost: number;
  bytes: number;
  ts: number;
}

export interface VideoReading {
  streamId: string;
  bytes: number;
  frames: number;
  t: number;
}

/** What the microphone's two tracks have counted. */
export interface MicFrames {
  rawTotal: number;
  rawDelivered: number;
  procTotal: number;
  procDelivered: number;
}

export interface ReceiveReading {
  streamId: string;
  timestamp: number;
  bytes: number;
  packets: number;
  lost: number;
  /** Seconds of sound. */
  duration: number;
  /** Samples that had to be made up, and those of them that are silence. */
  concealed: number;
  silent: number;
  /** Seconds. */
  jitter: number | undefined;
  jbDelay: number | undefined;
  jbEmitted: number;
}

interface ReceiveSample {
  active: boolean;
  /** ms */
  jitter: number | null;
  bufferDelay: number | null;
  /** Percent. */
  concealed: number | null;
}

const MIN_PACKETS_PER_SECOND = 6.25;
const MIN_BITS_PER_SECOND = 8000;
const SAMPLE_RATE = 48_000;
const MAX_JITTER_SECONDS = 2;

/** Somebody speaks: silence takes next to nothing. */
export const isActiveStream = (bytes: number, packets: number, seconds: number): boolean =>
  Number.isFinite(seconds) &&
  seconds > 0 &&
  packets / seconds >= MIN_PACKETS_PER_SECOND &&
  (bytes * 8) / seconds >= MIN_BITS_PER_SECOND;

/** ms, where it is a sensible time. */
export const jitterMs = (seconds: number | undefined): number | null =>
  seconds !== undefined && seconds >= 0 && seconds <= MAX_JITTER_SECONDS ? seconds * 1000 : null;

const INACTIVE: ReceiveSample = { active: false, jitter: null, bufferDelay: null, concealed: null };

const RISING = ['bytes', 'packets', 'duration', 'concealed', 'silent', 'jbEmitted'] as const;

export class ReceiveAudioSampler {
  readonly #readings = new Map<string, ReceiveReading & { trackId: string }>();

  sample(key: string, trackId: string, now: ReceiveReading): ReceiveSample {
    const before = this.#readings.get(key);
    this.#readings.set(key, { ...now, trackId });
    if (before?.trackId !== trackId || before.streamId !== now.streamId) return INACTIVE;
    if (now.timestamp <= before.timestamp || RISING.some((name) => now[name] < before[name])) return INACTIVE;
    const delay = (now.jbDelay ?? 0) - (before.jbDelay ?? 0);
    if (delay < 0) return INACTIVE;

    const seconds = (now.timestamp - before.timestamp) / 1000;
    const duration = now.duration - before.duration;
    const audible = now.concealed - before.concealed - (now.silent - before.silent);
    const madeUp = duration > 0.5 ? audible / (duration * SAMPLE_RATE) : null;
    const isLossy = now.lost > before.lost && madeUp !== null && madeUp >= 0.02;
    const isFlowing = isActiveStream(now.bytes - before.bytes, now.packets - before.packets, seconds);
    if (!isFlowing && !isLossy) return INACTIVE;

    const emitted = now.jbEmitted - before.jbEmitted;
    const knowsDelay = now.jbDelay !== undefined && before.jbDelay !== undefined && emitted > 0;
    return {
      active: true,
      jitter: jitterMs(now.jitter),
      bufferDelay: knowsDelay ? (delay / emitted) * 1000 : null,
      concealed: madeUp === null ? null : Math.max(0, Math.min(100, madeUp * 100)),
    };
  }

  forget(key: string): void {
    this.#readings.delete(key);
  }

  clear(): void {
    this.#readings.clear();
  }
}

const UNSTEADY_MS = 30;
const MAX_SCORE = 8;
const FLAGGED_FROM = 4;

/** Whose sound arrives unsteadily: it takes some readings to be so, and some to be well again. */
export class JitterWatch {
  readonly #scores = new Map<Id, number>();
  readonly #flagged = new Set<Id>();

  isFlagged(id: Id): boolean {
    return this.#flagged.has(id);
  }

  sample(id: Id, jitter: number | null, active: boolean): boolean {
    if (active && jitter !== null && jitterMs(jitter / 1000) !== null) {
      const change = jitter >= UNSTEADY_MS ? 1 : -1;
      const score = Math.max(0, Math.min(MAX_SCORE, (this.#scores.get(id) ?? 0) + change));
      this.#scores.set(id, score);
      if (score >= FLAGGED_FROM) this.#flagged.add(id);
      else if (score === 0) this.#flagged.delete(id);
    }
    return this.isFlagged(id);
  }

  forget(id: Id): void {
    this.#scores.delete(id);
    this.#flagged.delete(id);
  }

  clear(): void {
    this.#scores.clear();
    this.#flagged.clear();
  }
}

const LOSSY_PERCENT = 3;
const FIRST_CALM = 15;
const MAX_CALM = 240;

/** Whether my line loses what I say. It may be well only because I send less, so each try to send more comes later. */
export class SendLossWatch {
  isLasting = false;
  #calm = 0;
  #neededCalm = FIRST_CALM;

  sample(percent: number): void {
    this.#calm = percent < LOSSY_PERCENT ? this.#calm + 1 : 0;
    if (this.#calm === 0) this.isLasting = true;
    else if (this.isLasting && this.#calm >= this.#neededCalm) {
      this.isLasting = false;
      this.#neededCalm = Math.min(MAX_CALM, this.#neededCalm * 2);
    }
  }

  clear(): void {
    this.isLasting = false;
    this.#calm = 0;
    this.#neededCalm = FIRST_CALM;
  }
}

/** How many seconds pass in the capture context for each real one. */
export class CaptureRateSampler {
  #before: { context: AudioContext; now: number; time: number } | undefined;

  /** `now` in ms. */
  sample(context: AudioContext | null, now: number): number | undefined {
    const before = this.#before;
    this.#before = context?.state === 'running' ? { context, now, time: context.currentTime } : undefined;
    if (!this.#before || before?.context !== context) return undefined;
    const seconds = (now - before.now) / 1000;
    if (seconds < 1) return undefined;
    return Math.round(((this.#before.time - before.time) / seconds) * 100) / 100;
  }

  reset(): void {
    this.#before = undefined;
  }
}

type Counters = Readonly<Record<string, number | undefined>>;
type Differences<Names extends Counters> = { dt: number } & { [Name in keyof Names]: number };

/** For the diagnostics record: what any counters have gained. */
export class StatsDeltaSampler {
  readonly #readings = new Map<string, { identity: string; time: number; counters: Counters }>();

  /** Undefined where there is nothing to compare with. */
  sample<Names extends Counters>(
    key: string,
    identity: string,
    time: number,
    counters: Names,
  ): Differences<Names> | undefined {
    if (![time, ...Object.values(counters)].every(Number.isFinite)) return undefined;
    const before = this.#readings.get(key);
    if (before?.identity === identity && before.time === time) return undefined;
    this.#readings.set(key, { identity, time, counters });
    if (before?.identity !== identity || time <= before.time) return undefined;
    const gains = Object.entries(counters).map(
      ([name, value]) => [name, value! - (before.counters[name] ?? NaN)] as const,
    );
    // Packets that come late after all make the lost ones fewer.
    if (gains.some(([name, gain]) => name !== 'lost' && !(gain >= 0))) return undefined;
    return { dt: (time - before.time) / 1000, ...Object.fromEntries(gains) } as Differences<Names>;
  }

  retain(keys: ReadonlySet<string>): void {
    for (const key of this.#readings.keys()) if (!keys.has(key)) this.#readings.delete(key);
  }

  clear(): void {
    this.#readings.clear();
  }
}
