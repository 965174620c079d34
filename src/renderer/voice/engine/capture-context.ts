/** The one audio context that the microphone and its tests run in. It sleeps while nobody needs it. */
import { isEffectivelyMuted, voiceEvents, voiceSessionStore } from '../../core/voice/index.ts';
import { keepContextAlive, retellFailures } from './keep-context-alive.ts';
import type { VoiceEngine } from './voice-engine.ts';

/** So long it stays for the next microphone. */
const CAPTURE_CLOSE_MS = 120_000;
const SILENCE = -100;
/** Meters fall a little with each report: after so many they lie at rest. */
const REPORTS_TO_REST = 40;

export function captureContext(engine: VoiceEngine): AudioContext {
  clearTimeout(engine.captureCloseTimer);
  if (!engine.captureCtx || engine.captureCtx.state === 'closed') {
    engine.captureCtx = new AudioContext({ latencyHint: 'interactive', sampleRate: 48_000 });
    keepContextAlive(engine.captureCtx);
    retellFailures(engine.captureCtx);
    // One that is still waking up can't be put to sleep: the browser forgets that it was asked to.
    engine.captureCtx.onstatechange = () => syncCaptureCtx(engine);
  }
  return engine.captureCtx;
}

/** A microphone or a test has gone. */
export function idleCaptureCtx(engine: VoiceEngine): void {
  if (engine.mic || engine.micOpening() || engine.testProcs.size > 0) return;
  if (!engine.room) parkCaptureCtx(engine);
  else if (engine.captureCtx) suspendCaptureCtx(engine, engine.captureCtx);
}

/** Puts it to sleep, and ends it when nobody wants it for a while. */
export function parkCaptureCtx(engine: VoiceEngine): void {
  const context = engine.captureCtx;
  const isInUse = () => engine.mic || engine.micPending.size > 0 || engine.testProcs.size > 0;
  if (!context || isInUse()) return;
  suspendCaptureCtx(engine, context);
  clearTimeout(engine.captureCloseTimer);
  engine.captureCloseTimer = setTimeout(() => {
    if (engine.captureCtx !== context || isInUse()) return;
    engine.captureCtx = null;
    context.close().catch(() => {});
  }, CAPTURE_CLOSE_MS);
}

/** A muted microphone costs nothing. */
export function syncCaptureCtx(engine: VoiceEngine): void {
  const { mic, testProcs, captureCtx: context } = engine;
  if (!mic && testProcs.size === 0) return idleCaptureCtx(engine);
  if (!context || context.state === 'closed') return;
  const isRunning = context.state === 'running';
  const isNeeded = testProcs.size > 0 || !isEffectivelyMuted(voiceSessionStore.getState());
  restMic(engine, !isNeeded || !isRunning);
  if (isNeeded === isRunning) return;
  if (isNeeded) return void context.resume().catch(() => {});
  suspendCaptureCtx(engine, context);
  restLevelMeters(engine);
}

function restMic({ mic, proc }: VoiceEngine, isResting: boolean): void {
  if (!proc?.rest(isResting)) return;
  mic?.sender?.replaceTrack(mic.mediaStreamTrack).catch(() => {});
}

export function restLevelMeters(engine: VoiceEngine): void {
  for (let i = 0; i < REPORTS_TO_REST; i++) voiceEvents.emit(SILENCE, false, engine.lastThreshold);
}

function suspendCaptureCtx(engine: VoiceEngine, context: AudioContext): void {
  engine.capRate.reset();
  context.suspend().catch(() => {});
}
