/** What the audio thread offers to the scripts that run there, and the page doesn't know. */

interface AudioThread {
  readonly sampleRate: number;
  readonly AudioWorkletProcessor: new () => { readonly port: MessagePort };
  registerProcessor(name: string, processor: new (options: { processorOptions: never }) => Processor): void;
}

/** Channels of samples, by input or output. */
export type Blocks = readonly (readonly Float32Array[])[];

export interface Processor {
  process(inputs: Blocks, outputs: Blocks): boolean;
}

export const { sampleRate, AudioWorkletProcessor, registerProcessor } = globalThis as unknown as AudioThread;
