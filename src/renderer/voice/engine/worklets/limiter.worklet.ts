/*
 * Registers an audio-thread processor with a single Limiter, whose delay lines and gain have to
 * outlast each block.
 */
import { type Blocks, LastingProcessor, registerProcessor, sampleRate } from './audio-thread.ts';
import { Limiter } from './limiter.ts';

registerProcessor(
  'korva-limiter',
  class KorvaLimiter extends LastingProcessor {
    readonly #limiter = new Limiter(sampleRate);

    protected run(inputs: Blocks, outputs: Blocks): void {
      this.#limiter.process(inputs, outputs);
    }
  },
);
