/** Make rates out of counters: each remembers its last reading. */
import type { Id } from '../../../domain/records.ts';

export interface SendReading {
  streamId: string;
  sent: number;
  lost: number;
  bytes: number;
  ts: number;
}

export interface VideoReading {
  streamId: string;
  bytes: number;
  frames: number;
  t: number;
}

/** What the microphone's two tracks have counted. */
export interface MicFrames {
  rawTotal: number;
  rawDelivered: number;
  procTotal: number;
  procDelivered: number;
}

export interface ReceiveReading {
  streamId: string;
  timestamp: number;
  bytes: number;
  packets: number;
  lost: number;
  duration: number;
  concealed: number;
  silent: number;
  jitter: number;
  jbDelay: number;
  jbEmitted: number;
}

export interface ReceiveSample {
  active: boolean;
  jitter: number | null;
  bufferDelay: number | null;
  concealed: number | null;
}

export class ReceiveAudioSampler {
  sample: (key: string, trackId: string, reading: ReceiveReading) => ReceiveSample = () => ({
    active: false,
    jitter: null,
    bufferDelay: null,
    concealed: null,
  });
  forget: (key: string) => void = () => {};
  clear: () => void = () => {};
}

/** Whose sound arrives unsteadily. */
export class JitterWatch {
  isFlagged: (id: Id) => boolean = () => false;
  sample: (id: Id, jitterMs: number | null, active: boolean) => boolean = () => false;
  forget: (id: Id) => void = () => {};
}

/** How many seconds pass in the capture context for each real one. */
export class CaptureRateSampler {
  sample: (context: AudioContext | null, now: number) => number | undefined = () => undefined;
  reset: () => void = () => {};
}
