/*
 * Registers an audio-thread processor with a single Leveller, so that average and gain carry on
 * from block to block.
 */
import { type Blocks, LastingProcessor, registerProcessor, sampleRate } from './audio-thread.ts';
import { Leveller } from './leveller.ts';

registerProcessor(
  'korva-leveller',
  class KorvaLeveller extends LastingProcessor {
    readonly #leveller = new Leveller(sampleRate);

    protected run(inputs: Blocks, outputs: Blocks): void {
      this.#leveller.process(inputs, outputs);
    }
  },
);
