/**
 * RNNoise on the audio thread: it needs so little that no sound has to wait for it. Its own script follows this one and
 * registers its processor, which is watched here: while it isn't ready, and once it has failed, the microphone is heard
 * as it is.
 */
import type { Blocks, Processor } from './audio-thread.ts';

interface Suppressor extends Processor {
  readonly port: MessagePort;
  /** Appears when its program has been loaded. */
  processor: { reset(): void } | undefined;
  destroy(): void;
}

export type PageToRnnoise = 'reset' | 'end';
export type RnnoiseToPage = { ready: true } | { fault: string };

/** About three seconds. Who needs most of them for the filter alone has no sound any more. */
const WATCHED_BLOCKS = 1125;
const MOST_MS = 2400;

type Register = (name: string, processor: new (options: object) => Suppressor) => void;
const thread = globalThis as unknown as { registerProcessor: Register };
const register = thread.registerProcessor;

thread.registerProcessor = (_, RnnoiseProcessor) => {
  // What comes after it is registered as it is.
  thread.registerProcessor = register;
  register(
    'korva-rnnoise',
    class extends RnnoiseProcessor {
      #processor: Suppressor['processor'];
      #hasFailed = false;
      #isOver = false;
      #blocks = 0;
      #busyMs = 0;

      constructor(options: object) {
        super(options);
        this.port.onmessage = ({ data }: MessageEvent<PageToRnnoise>) => {
          if (data === 'reset') this.#processor?.reset();
          else {
            this.#isOver = true;
            this.destroy();
          }
        };
      }

      override get processor() {
        return this.#processor;
      }

      override set processor(processor) {
        this.#processor = processor;
        if (processor) this.#tell({ ready: true });
      }

      override process(inputs: Blocks, outputs: Blocks): boolean {
        const input = inputs[0]?.[0];
        const output = outputs[0]?.[0];
        if (!input || !output) return !this.#isOver;
        const isFiltered = this.#processor && !this.#hasFailed && this.#filter(inputs, outputs, output);
        if (!isFiltered) output.set(input);
        return !this.#isOver;
      }

      #filter(inputs: Blocks, outputs: Blocks, output: Float32Array): boolean {
        const began = Date.now();
        try {
          super.process(inputs, outputs);
        } catch (error) {
          return this.#fail(String(error));
        }
        this.#busyMs += Date.now() - began;
        if (!output.every(Number.isFinite)) return this.#fail('non-finite-output');
        if (++this.#blocks < WATCHED_BLOCKS) return true;
        const isTooSlow = this.#busyMs > MOST_MS;
        this.#blocks = this.#busyMs = 0;
        return isTooSlow ? this.#fail('too-slow') : true;
      }

      #fail(fault: string): false {
        this.#hasFailed = true;
        this.#tell({ fault });
        return false;
      }

      #tell(message: RnnoiseToPage): void {
        this.port.postMessage(message);
      }
    },
  );
};
