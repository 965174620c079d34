import { AudioWorkletProcessor, type Blocks, registerProcessor, sampleRate } from './audio-thread.ts';
import { Gate } from './gate.ts';

registerProcessor(
  'korva-gate',
  class KorvaGate extends AudioWorkletProcessor {
    readonly #gate = new Gate(sampleRate, (report) => this.port.postMessage(report));

    constructor() {
      super();
      this.port.onmessage = ({ data }) => this.#gate.receive(data);
    }

    process(inputs: Blocks, outputs: Blocks): true {
      this.#gate.process(inputs, outputs);
      return true;
    }
  },
);
