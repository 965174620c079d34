import { AudioWorkletProcessor, type Blocks, registerProcessor } from './audio-thread.ts';
import { Bridge } from './noise-bridge.ts';
import type { BridgeOptions } from './noise-messages.ts';

registerProcessor(
  'korva-noise-bridge',
  class NoiseBridge extends AudioWorkletProcessor {
    readonly #bridge: Bridge;

    constructor({ processorOptions }: { processorOptions: BridgeOptions }) {
      super();
      this.#bridge = new Bridge(processorOptions, (report) => this.port.postMessage(report));
      this.port.onmessage = ({ data }) => this.#bridge.receive(data);
    }

    process(inputs: Blocks, outputs: Blocks): true {
      this.#bridge.process(inputs, outputs);
      return true;
    }
  },
);
