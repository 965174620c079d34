/*
 * Registers an audio-thread processor that passes messages and blocks of sound to one Bridge, and
 * posts the bridge's reports to its own port.
 */
import { type Blocks, LastingProcessor, registerProcessor } from './audio-thread.ts';
import { Bridge } from './noise-bridge.ts';
import type { BridgeOptions, PageToBridge } from './noise-messages.ts';

registerProcessor(
  'korva-noise-bridge',
  class NoiseBridge extends LastingProcessor<PageToBridge> {
    readonly #bridge: Bridge;

    constructor({ processorOptions }: { processorOptions: BridgeOptions }) {
      super();
      // Made here and not with the field, because the options come with the constructor's
      // argument.
      this.#bridge = new Bridge(processorOptions, (report) => this.port.postMessage(report));
    }

    protected override receive(message: PageToBridge): void {
      this.#bridge.receive(message);
    }

    protected run(inputs: Blocks, outputs: Blocks): void {
      this.#bridge.process(inputs, outputs);
    }
  },
);
