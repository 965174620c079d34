/** Turns the raw microphone into what is sent. */
export class MicProcessor {
  readonly name = 'korva-audio';
  processedTrack: MediaStreamTrack | undefined;
}
