import { AudioWorkletProcessor, type Blocks, registerProcessor, sampleRate } from './audio-thread.ts';
import { Leveller } from './leveller.ts';

registerProcessor(
  'korva-leveller',
  class KorvaLeveller extends AudioWorkletProcessor {
    readonly #leveller = new Leveller(sampleRate);

    process(inputs: Blocks, outputs: Blocks): true {
      this.#leveller.process(inputs, outputs);
      return true;
    }
  },
);
