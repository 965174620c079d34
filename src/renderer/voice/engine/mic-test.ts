import { audioStore } from '../../core/stores/index.ts';
import { restLevelMeters } from './capture-context.ts';
import { micConstraints } from './mic-options.ts';
import type { VoiceEngine } from './voice-engine.ts';

/**
 * Lets the user see, and with `monitor` hear, what their microphone sends with the settings of now. Returns what ends
 * it. When the signal aborts, the device is let go at once.
 */
export async function startMicTest(
  engine: VoiceEngine,
  monitor: boolean,
  signal?: AbortSignal,
): Promise<() => void> {
  signal?.throwIfAborted();
  const settings = audioStore.getState();
  const audioContext = engine.captureContext();
  const proc = engine.makeProcessor(settings, true);
  engine.testProcs.add(proc);
  let tracks: MediaStreamTrack[] = [];
  let speaker: HTMLAudioElement | undefined;

  const endCapture = () => {
    for (const track of tracks) track.stop();
  };
  const stop = () => {
    signal?.removeEventListener('abort', endCapture);
    speaker?.pause();
    if (speaker) speaker.srcObject = null;
    engine.testProcs.delete(proc);
    // What it still has to say would leave the meters where they were.
    proc.onGate = () => {};
    restLevelMeters(engine);
    void proc.destroy();
    endCapture();
    engine.syncCaptureCtx();
  };
  signal?.addEventListener('abort', endCapture);
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: micConstraints(settings) });
    tracks = stream.getTracks();
    signal?.throwIfAborted();
    await proc.init({ track: tracks[0]!, audioContext });
    signal?.throwIfAborted();
  } catch (error) {
    stop();
    throw error;
  }
  if (monitor && proc.processedTrack) {
    speaker = new Audio();
    speaker.srcObject = new MediaStream([proc.processedTrack]);
    if (settings.outputDeviceId !== 'default') speaker.setSinkId(settings.outputDeviceId).catch(() => {});
    speaker.play().catch(() => {});
  }
  return stop;
}
