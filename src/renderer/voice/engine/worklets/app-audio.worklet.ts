/*
 * Runs an `AppAudioBuffer` on the audio thread. The page hands over a message port through which
 * the chunks arrive; each `process` call takes one block out of the buffer, and its reports go
 * back over the processor's own port.
 */
import { AppAudioBuffer } from './app-audio.ts';
import { AudioWorkletProcessor, type Blocks, registerProcessor } from './audio-thread.ts';

registerProcessor(
  'korva-app-audio',
  class KorvaAppAudio extends AudioWorkletProcessor {
    readonly #buffer = new AppAudioBuffer();

    constructor() {
      super();
      // The sound comes straight from the desktop program, past the page.
      this.port.onmessage = ({ data }: MessageEvent<{ port: MessagePort }>) => {
        data.port.onmessage = ({ data: chunk }: MessageEvent<ArrayBuffer | Uint8Array>) =>
          this.#buffer.push(chunk);
      };
    }

    process(_inputs: Blocks, outputs: Blocks): true {
      const report = this.#buffer.process(outputs);
      if (report) this.port.postMessage(report);
      return true;
    }
  },
);
