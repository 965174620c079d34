/** What the audio thread offers to the scripts that run there, and the page doesn't know. */

interface AudioThread {
  readonly sampleRate: number;
  readonly AudioWorkletProcessor: new () => { readonly port: MessagePort };
  registerProcessor(name: string, processor: new (options: never) => Processor): void;
}

/** What the audio thread hands over each time, for each input or output its channels of samples. */
export type Blocks = readonly (readonly Float32Array<ArrayBuffer>[])[];

export interface Processor {
  /** True: it is still needed. */
  process(inputs: Blocks, outputs: Blocks): boolean;
}

export const { sampleRate, AudioWorkletProcessor, registerProcessor } = globalThis as unknown as AudioThread;

/** Runs until the page ends it with `endWorklet`. */
export abstract class LastingProcessor<Message = never> extends AudioWorkletProcessor implements Processor {
  #isOver = false;

  constructor() {
    super();
    this.port.onmessage = ({ data }: MessageEvent<Message | 'end'>) => {
      if (data === 'end') this.#isOver = true;
      else this.receive?.(data as Message);
    };
  }

  protected receive?(message: Message): void;

  protected abstract run(inputs: Blocks, outputs: Blocks): void;

  process(inputs: Blocks, outputs: Blocks): boolean {
    if (!this.#isOver) this.run(inputs, outputs);
    return !this.#isOver;
  }
}
