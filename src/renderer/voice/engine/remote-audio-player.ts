/** Plays one voice, or the sound of one stream. */
export interface RemoteAudioPlayer {
  readonly webAudio: boolean;
  readonly sinkId: string;
  start(sinkId: string): Promise<void>;
  set(volume: number, normalize: boolean): void;
  /** With `reset` a device that came back is opened again. */
  setSink(deviceId: string, reset?: boolean): Promise<void>;
  stop(): void;
}
