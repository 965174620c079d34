/** How good a moving picture the connection carries: what the governor decides, without doing it. */
import type { SharePreset } from '../../core/voice/index.ts';
import { STREAM_PRESETS } from '../share-settings.ts';

export interface GovernorStep {
  /** How much smaller than captured; 1 is full size. */
  scale: number;
  fps: number;
  /** The encoder needs to be granted so much, kbit/s. */
  needKbps: number;
}

/** What happened between two looks at the sender. */
export interface GovernorTick {
  targetKbps: number;
  sentKbps: number;
  /** How long packets waited to be sent. */
  pacerMs: number;
  /** Seconds. */
  dt: number;
  srcFps: number | undefined;
  encFps: number | undefined;
}

const WARMUP = 15;
const CONFIRM_DOWN = 4;
const CONFIRM_DOWN_FAST = 2;
const FAST_PACER_MS = 100;
const FIRST_UP_AFTER = 12;
const MAX_UP_AFTER = 384;
const PREMATURE = 60;
const CALM = 120;
const HEADROOM = 1.4;
const SATURATED = 0.8;
const PRESSED_PACER_MS = 30;
const LAGGING = 0.7;
const MIN_SOURCE_FPS = 5;

/** First the size goes, then the rate. */
export function governorSteps(preset: SharePreset): GovernorStep[] {
  const { fps, bitrate } = STREAM_PRESETS[preset];
  const share = (part: number) => Math.round((bitrate / 1000) * part);
  const steps = [
    { scale: 1, fps, needKbps: share(0.45) },
    { scale: 1.5, fps, needKbps: share(0.25) },
    { scale: 2, fps, needKbps: fps > 30 ? share(0.13) : 0 },
  ];
  return fps > 30 ? [...steps, { scale: 2, fps: 30, needKbps: 0 }] : steps;
}

/** Times are seconds of samples. */
export class ShareGovernor {
  readonly steps: readonly GovernorStep[];
  step = 0;
  /** So long there must be room for more. Doubles when a climb proves premature. */
  upAfter = FIRST_UP_AFTER;
  #age = 0;
  /** How long the connection has been too slow for this step. */
  #lowFor = 0;
  #sinceUp = Infinity;
  #sinceDown = 0;
  /** For each step, how long there has been more than enough for it. */
  readonly #held: number[];

  constructor(steps: readonly GovernorStep[]) {
    this.steps = steps;
    this.#held = steps.map(() => 0);
  }

  /** The best step that this bitrate carries. */
  fit(targetKbps: number): number {
    const step = this.steps.findIndex(({ needKbps }) => needKbps <= targetKbps);
    return step < 0 ? this.steps.length - 1 : step;
  }

  /** Takes what was measured since the last time. Returns the step to send with. */
  sample({ targetKbps, sentKbps, pacerMs, dt, srcFps, encFps }: GovernorTick): number {
    this.#sinceUp += dt;
    this.#sinceDown += dt;
    this.#age += dt;
    if (this.#age <= WARMUP) return this.step;
    if (this.step === 0 && this.#sinceUp >= CALM && this.#sinceDown >= CALM) this.upAfter = FIRST_UP_AFTER;
    for (const [i, { needKbps }] of this.steps.entries()) {
      this.#held[i] = targetKbps >= needKbps * HEADROOM ? this.#held[i]! + dt : 0;
    }

    const isLagging =
      srcFps !== undefined && encFps !== undefined && srcFps >= MIN_SOURCE_FPS && encFps < srcFps * LAGGING;
    const isPressed = sentKbps >= targetKbps * SATURATED || pacerMs >= PRESSED_PACER_MS || isLagging;
    let wanted = this.fit(targetKbps);
    const isLast = this.step === this.steps.length - 1;
    // The bitrate would do, but the computer doesn't keep up.
    if (wanted <= this.step && isLagging && this.#held[0] === 0 && !isLast) wanted = this.step + 1;
    if (wanted > this.step && isPressed) {
      this.#lowFor += dt;
      if (this.#lowFor >= (pacerMs >= FAST_PACER_MS ? CONFIRM_DOWN_FAST : CONFIRM_DOWN))
        this.#descend(wanted);
      return this.step;
    }
    this.#lowFor = 0;
    this.#climb();
    return this.step;
  }

  #descend(step: number): void {
    if (this.#sinceUp <= PREMATURE) this.upAfter = Math.min(MAX_UP_AFTER, this.upAfter * 2);
    this.step = step;
    this.#lowFor = 0;
    this.#sinceDown = 0;
    this.#held.fill(0);
  }

  #climb(): void {
    const better = this.#held.findIndex((held, i) => held >= this.upAfter * (i === 0 ? 1 : 2));
    if (better < 0 || better >= this.step) return;
    this.step = better;
    this.#sinceUp = 0;
  }
}
