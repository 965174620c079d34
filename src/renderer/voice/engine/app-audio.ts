/** The sound of one application, as the desktop program delivers it. */

export interface AppAudioCapture {
  track: MediaStreamTrack;
  stop(): void;
}

export const captureAppAudio: (sourceId: string) => Promise<AppAudioCapture | null> = async () => null;
