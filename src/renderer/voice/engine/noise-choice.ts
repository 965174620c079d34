/**
 * Chooses the noise suppressor of one microphone: the one that the user wants, or the next that works. Until one has
 * started, and whenever one fails, the microphone is heard as it is.
 */
import type { NoiseSuppression } from '../../core/stores/index.ts';
import { messageOf } from './message-of.ts';
import type { createNoiseChain, NoiseChain, OwnNoise } from './noise-runtimes.ts';

export type NoiseFactory = typeof createNoiseChain;

interface Wish {
  noise: NoiseSuppression;
  dfnLevel: number;
  hifi: boolean;
}

interface Hooks {
  /** Another suppressor, or none, is in use: the graph has to follow. */
  onChanged(kind: NoiseSuppression): void;
  onFallback(from: NoiseSuppression, to: NoiseSuppression, reason: string): void;
  onUnderrun(kind: NoiseSuppression, prefill: number): void;
}

const NOISE_RETRY_MS = 60_000;
const NOISE_RETRY_LIMIT = 3;

const ORDER: Record<NoiseSuppression, NoiseSuppression[]> = {
  dfn3: ['dfn3', 'rnnoise', 'off'],
  rnnoise: ['rnnoise', 'off'],
  // The browser's own matter.
  standard: ['standard'],
  off: ['off'],
};

export class NoiseChoice {
  /** What is in use. */
  kind: NoiseSuppression = 'off';
  chain: NoiseChain | undefined;

  readonly #factory: NoiseFactory;
  readonly #wish: () => Wish;
  readonly #hooks: Hooks;
  #context: AudioContext | undefined;
  /** Raised by everything that makes a suppressor unwanted which is still starting. */
  #revision = 0;
  readonly #failed = new Set<NoiseSuppression>();
  #failureReason = '';
  #retries = 0;
  #retryTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(factory: NoiseFactory, wish: () => Wish, hooks: Hooks) {
    this.#factory = factory;
    this.#wish = wish;
    this.#hooks = hooks;
  }

  start(context: AudioContext): Promise<void> {
    this.#context = context;
    return this.#choose();
  }

  /** The user wants another one: what has failed before gets a new chance. */
  chooseAgain(): Promise<void> {
    this.#failed.clear();
    this.#failureReason = '';
    this.#retries = 0;
    clearTimeout(this.#retryTimer);
    return this.#choose();
  }

  stop(): void {
    this.#context = undefined;
    this.#revision += 1;
    clearTimeout(this.#retryTimer);
    this.#release();
  }

  get #wanted(): NoiseSuppression {
    const { noise, hifi } = this.#wish();
    return hifi ? 'off' : noise;
  }

  async #choose(): Promise<void> {
    if (!this.#context) return;
    const isCurrent = this.#newRevision();
    const wanted = this.#wanted;
    for (const kind of ORDER[wanted]) {
      if (this.#failed.has(kind)) continue;
      try {
        const chain = await this.#open(kind);
        if (!isCurrent()) return chain?.release();
        this.#install(kind, chain);
        if (kind !== wanted) {
          this.#hooks.onFallback(wanted, kind, this.#failureReason || 'noise-worker-failed');
        }
        return;
      } catch (error) {
        if (!isCurrent()) return;
        this.#remember(kind, messageOf(error));
      }
    }
  }

  async #open(kind: NoiseSuppression): Promise<NoiseChain | undefined> {
    return isOwnNoise(kind) ? this.#factory(this.#context!, kind, this.#wish().dfnLevel) : undefined;
  }

  #install(kind: NoiseSuppression, chain: NoiseChain | undefined): void {
    this.#release();
    this.kind = kind;
    this.chain = chain;
    if (chain) {
      chain.setLevel(this.#wish().dfnLevel);
      chain.onUnderrun = (prefill) => this.#hooks.onUnderrun(kind, prefill);
      chain.onFault = (reason) => this.#replaceFaulty(kind, reason);
    }
    this.#hooks.onChanged(kind);
  }

  #replaceFaulty(kind: NoiseSuppression, reason: string): void {
    this.#remember(kind, reason);
    this.#release();
    this.#hooks.onChanged('off');
    this.#hooks.onFallback(kind, 'off', reason);
    this.#scheduleRetry();
    void this.#choose();
  }

  #remember(kind: NoiseSuppression, reason: string): void {
    this.#failed.add(kind);
    this.#failureReason = reason;
  }

  #release(): void {
    const { chain } = this;
    this.kind = 'off';
    this.chain = undefined;
    if (!chain) return;
    chain.onFault = chain.onUnderrun = undefined;
    chain.release();
  }

  #scheduleRetry(): void {
    clearTimeout(this.#retryTimer);
    if (this.#retries < NOISE_RETRY_LIMIT) {
      this.#retryTimer = setTimeout(() => void this.#retry(), NOISE_RETRY_MS);
    }
  }

  /** Back to what the user wants, if it works again. */
  async #retry(): Promise<void> {
    const wanted = this.#wanted;
    if (!this.#context || !isOwnNoise(wanted) || wanted === this.kind || !this.#failed.has(wanted)) return;
    this.#retries += 1;
    const isCurrent = this.#newRevision();
    try {
      const chain = await this.#open(wanted);
      if (!isCurrent()) return chain?.release();
      this.#failed.delete(wanted);
      this.#install(wanted, chain);
    } catch {
      if (isCurrent()) this.#scheduleRetry();
    }
  }

  /** Begins something newer. Returns what tells whether it is still the newest. */
  #newRevision(): () => boolean {
    this.#revision += 1;
    const revision = this.#revision;
    return () => revision === this.#revision;
  }
}

const isOwnNoise = (kind: NoiseSuppression): kind is OwnNoise => kind === 'rnnoise' || kind === 'dfn3';
