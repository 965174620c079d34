/**
 * Carries the microphone block by block to a noise suppressor in a worker and plays what comes back. Some blocks
 * always wait, so that a late one isn't heard; when the worker fails, the microphone goes on as it is.
 */
import type { Blocks } from './audio-thread.ts';
import {
  BLOCK,
  type BridgeOptions,
  type BridgeToPage,
  type BridgeToWorker,
  type PageToBridge,
  type WorkerToBridge,
} from './noise-messages.ts';

type Block = Float32Array<ArrayBuffer>;

/** Samples of a fade between dry and filtered sound, 3 ms. */
const FADE = 144;
/** About -60 dBFS. */
const QUIET = 0.001;
const PREFILL_STEP = 3;
const MAX_STRIKES = 3;

export class Bridge {
  readonly #options: BridgeOptions;
  readonly #report: (report: BridgeToPage) => void;
  #link: MessagePort | undefined;
  readonly #pool: Block[];

  // Blocks that came back and wait to be played
  readonly #queue: (Block | undefined)[];
  #read = 0;
  #write = 0;
  #queued = 0;

  /** Blocks that the worker has. */
  #pending = 0;
  #epoch = 0;
  #active = false;
  #failed = false;
  /** Enough blocks have waited: they are being played. */
  #primed = false;
  #prefill: number;
  /** Blocks played since the last trouble. */
  #calm = 0;
  /** Blocks since the worker last answered. */
  #idle = 0;
  #strikes = 0;
  #strikeAt = -1e9;
  #t = 0;

  // How much of each is heard
  #wet = 0;
  #dry = 1;
  #last = 0;

  constructor(options: BridgeOptions, report: (report: BridgeToPage) => void) {
    this.#options = options;
    this.#report = report;
    this.#prefill = options.prefill;
    this.#pool = Array.from({ length: options.capacity }, () => new Float32Array(BLOCK));
    this.#queue = Array.from({ length: options.capacity });
  }

  receive(message: PageToBridge): void {
    if ('fault' in message) this.#fail(message.fault);
    else if ('link' in message) this.#connect(message.link);
    else this.#activate(message.active);
  }

  process(inputs: Blocks, outputs: Blocks): void {
    const input = inputs[0]?.[0];
    const output = outputs[0]?.[0];
    if (!input || !output) return;
    this.#t += 1;
    if (input.length !== BLOCK || output.length !== BLOCK) this.#fail('unsupported-quantum');
    if (this.#works) this.#send(input);
    const block = this.#works ? this.#next() : undefined;
    this.#mix(input, block, output);
    if (block) this.#pool.push(block);
  }

  get #works(): boolean {
    return this.#active && !this.#failed;
  }

  #connect(link: MessagePort): void {
    this.#link = link;
    link.onmessage = ({ data }: MessageEvent<WorkerToBridge>) => this.#answered(data);
  }

  #activate(active: boolean): void {
    if (!this.#link) return;
    this.#epoch += 1;
    this.#active = active;
    this.#failed = this.#primed = false;
    this.#pending = this.#idle = 0;
    this.#wet = this.#last = 0;
    this.#dry = active ? 0 : 1;
    this.#emptyQueue();
    this.#tellWorker({ type: 'reset', epoch: this.#epoch, active });
  }

  #answered(answer: WorkerToBridge): void {
    const isCurrent = answer.epoch === this.#epoch;
    if (answer.type === 'fault') {
      if (isCurrent && this.#active) this.#fail(answer.reason);
      return;
    }
    if (!isCurrent || !this.#works || this.#queued === this.#options.capacity) {
      this.#pool.push(answer.buffer);
      return;
    }
    this.#pending -= 1;
    this.#idle = 0;
    this.#queue[this.#write] = answer.buffer;
    this.#write = (this.#write + 1) % this.#options.capacity;
    this.#queued += 1;
  }

  #send(input: Block): void {
    const hasRoom = this.#pending + this.#queued < this.#options.capacity;
    const buffer = hasRoom ? this.#pool.pop() : undefined;
    if (buffer) {
      buffer.set(input);
      this.#tellWorker({ type: 'frame', epoch: this.#epoch, buffer }, buffer.buffer);
      this.#pending += 1;
    }
    if (this.#pending === 0) return;
    this.#idle += 1;
    if (this.#idle > this.#options.stallLimit) this.#fail('worker-stalled');
  }

  /** The block to play now, if there is one. */
  #next(): Block | undefined {
    if (!this.#primed && this.#queued >= this.#prefill) {
      while (this.#queued > this.#prefill) this.#drop();
      this.#primed = true;
    }
    if (!this.#primed) return undefined;
    if (this.#queued === 0) {
      this.#ranDry();
      return undefined;
    }
    const block = this.#take();
    this.#calm += 1;
    if (this.#calm >= this.#options.shrinkAfter && this.#prefill > this.#options.prefill) {
      this.#prefill -= 1;
      this.#calm = 0;
    }
    // In a pause nobody misses a block, and the delay becomes smaller.
    if (this.#queued >= this.#prefill && isQuiet(block) && isQuiet(this.#queue[this.#read]!)) this.#drop();
    return block;
  }

  #ranDry(): void {
    const { maxPrefill, strikeWindow } = this.#options;
    this.#primed = false;
    this.#calm = 0;
    if (this.#prefill < maxPrefill) {
      this.#prefill = Math.min(maxPrefill, this.#prefill + PREFILL_STEP);
    } else {
      if (this.#t - this.#strikeAt > strikeWindow) this.#strikes = 0;
      this.#strikes += 1;
      this.#strikeAt = this.#t;
      if (this.#strikes >= MAX_STRIKES) return this.#fail('worker-underrun');
    }
    this.#report({ type: 'underrun', prefill: this.#prefill });
  }

  /** Fades to what is to be heard now. Between two filtered blocks the last sample is held. */
  #mix(input: Block, block: Block | undefined, output: Block): void {
    const wetTarget = block ? 1 : 0;
    const dryTarget = this.#works ? 0 : 1;
    for (let i = 0; i < output.length; i++) {
      this.#wet = towards(this.#wet, wetTarget);
      this.#dry = towards(this.#dry, dryTarget);
      if (block) this.#last = block[i]!;
      output[i] = (input[i] ?? 0) * this.#dry + this.#last * this.#wet;
    }
  }

  #fail(reason: string): void {
    if (this.#failed) return;
    this.#failed = true;
    this.#emptyQueue();
    this.#report({ type: 'fault', reason, pending: this.#pending });
  }

  #take(): Block {
    const block = this.#queue[this.#read]!;
    this.#queue[this.#read] = undefined;
    this.#read = (this.#read + 1) % this.#options.capacity;
    this.#queued -= 1;
    return block;
  }

  #drop(): void {
    this.#pool.push(this.#take());
  }

  #emptyQueue(): void {
    while (this.#queued > 0) this.#drop();
  }

  #tellWorker(message: BridgeToWorker, ...moved: ArrayBuffer[]): void {
    this.#link?.postMessage(message, moved);
  }
}

const towards = (weight: number, target: number): number =>
  target > weight ? Math.min(target, weight + 1 / FADE) : Math.max(target, weight - 1 / FADE);

function isQuiet(block: Block): boolean {
  for (let i = 0; i < block.length; i++) if (Math.abs(block[i]!) > QUIET) return false;
  return true;
}
