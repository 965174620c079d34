import { AudioWorkletProcessor, type Blocks, registerProcessor, sampleRate } from './audio-thread.ts';
import { Limiter } from './limiter.ts';

registerProcessor(
  'korva-limiter',
  class KorvaLimiter extends AudioWorkletProcessor {
    readonly #limiter = new Limiter(sampleRate);

    process(inputs: Blocks, outputs: Blocks): true {
      this.#limiter.process(inputs, outputs);
      return true;
    }
  },
);
