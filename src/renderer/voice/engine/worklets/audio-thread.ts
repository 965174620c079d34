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
