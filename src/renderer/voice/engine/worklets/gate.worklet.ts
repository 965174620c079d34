/*
 * Registers an audio-thread processor that gives its commands and blocks of sound to one Gate, and
 * posts what that gate reports to its own port.
 */
import { type Blocks, LastingProcessor, registerProcessor, sampleRate } from './audio-thread.ts';
import { Gate, type GateCommand } from './gate.ts';

registerProcessor(
  'korva-gate',
  class KorvaGate extends LastingProcessor<GateCommand> {
    readonly #gate = new Gate(sampleRate, (report) => this.port.postMessage(report));

    protected override receive(command: GateCommand): void {
      this.#gate.receive(command);
    }

    protected run(inputs: Blocks, outputs: Blocks): void {
      this.#gate.process(inputs, outputs);
    }
  },
);
