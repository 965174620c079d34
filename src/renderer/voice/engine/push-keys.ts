/** Push to talk and push to mute. The delay after the key is counted by the gate, on the audio thread. */
import { audioStore } from '../../core/stores/index.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import type { MicProcessor } from './mic-processor.ts';
import type { VoiceEngine } from './voice-engine.ts';

/** The gate should have answered by then. */
const ANSWER_WITHIN_MS = 1000;

export function pushToTalk(engine: VoiceEngine, held: boolean): void {
  const { inputMode, pttReleaseMs } = audioStore.getState();
  const isPttMode = inputMode === 'ptt';
  if (held && (!isPttMode || voiceSessionStore.getState().afk)) return;
  clearTimeout(engine.pttFallback);
  engine.pttHeld = held;
  const delay = held || !isPttMode ? 0 : pttReleaseMs;
  const delayed = processors(engine).filter((proc) => proc.setPushToTalk(held, delay));
  if (held || delayed.length === 0) setPttActive(held);
  else engine.pttFallback = setTimeout(() => pttReleased(engine, true), delay + ANSWER_WITHIN_MS);
}

/** A gate says that the delay is over; with `force` none has said so in time. */
export function pttReleased(engine: VoiceEngine, force = false): void {
  if (engine.pttHeld) return;
  clearTimeout(engine.pttFallback);
  if (force) for (const proc of processors(engine)) proc.setPushToTalk(false);
  setPttActive(false);
}

export function pushToMute(engine: VoiceEngine, held: boolean): void {
  if (held && !audioStore.getState().ptmKey) return;
  for (const proc of processors(engine)) proc.setHoldMute(held);
  voiceSessionStore.getState().set({ ptmActive: held, ...(held && { selfSpeaking: false }) });
}

/** The call's, and those of microphone tests. */
export const processors = ({ proc, testProcs }: VoiceEngine): MicProcessor[] =>
  proc ? [proc, ...testProcs] : [...testProcs];

function setPttActive(pttActive: boolean): void {
  const session = voiceSessionStore.getState();
  if (session.pttActive !== pttActive) session.set({ pttActive });
}
