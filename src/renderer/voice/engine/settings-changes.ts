/** What a changed setting means for what runs. */
import { diagEvent } from '../../core/diagnostics.ts';
import type { AudioSettings } from '../../core/stores/index.ts';
import { restartMic } from './devices.ts';
import { VideoPresets } from './media-room.ts';
import { micConfig, usesDfn3 } from './mic-options.ts';
import { micFailed, publishOrTell, whileOpening } from './microphone.ts';
import { loadDfnAssets } from './noise-runtimes.ts';
import { processors } from './push-keys.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import type { VoiceEngine } from './voice-engine.ts';

/**
 * Takes the settings before and after a change and acts on the differences one after another. Work
 * that adjusts what already runs comes first; replacing the microphone comes last, because it is
 * the slowest to undo and needs a room.
 */
export async function onSettings(
  engine: VoiceEngine,
  next: AudioSettings,
  previous: AudioSettings,
): Promise<void> {
  const changed = (...names: (keyof AudioSettings)[]) => names.some((name) => next[name] !== previous[name]);

  if (usesDfn3(next) && !usesDfn3(previous)) {
    // Not awaited: a failed preload is only logged, and the other changes go ahead without it.
    loadDfnAssets().catch((error: unknown) => diagEvent('dfn.prewarm-failed', { error }));
  }
  if (changed(...MIC_SETTINGS)) {
    await Promise.all(processors(engine).map((proc) => proc.update(micConfig(next))));
    // Read after the updates have finished, so the store gets what the processor reports with the
    // new settings.
    if (engine.proc) voiceSessionStore.getState().set({ noiseInUse: engine.proc.noiseInUse });
  }
  if (changed('inputMode')) engine.pushToTalk(false);

  if (changed('cameraBlur') && engine.camTrack) await engine.applyBlur(engine.camTrack);
  if (changed('cameraDeviceId')) await switchCamera(engine, next);
  if (changed('outputDeviceId')) await engine.followChosenDevice();
  if (changed(...VOLUME_SETTINGS)) engine.applyHearing();

  // Checked after the awaits above, so a microphone or room that went away during them is left
  // alone.
  if (!engine.mic || !engine.room) return;
  // From 'standard' to another value, or back, the microphone is reopened; between two other
  // values the processor update above is enough.
  const isStandardChanged = (next.noise === 'standard') !== (previous.noise === 'standard');
  if (changed('hifi')) await sendAnew(engine);
  else if (changed('inputDeviceId', 'echoCancellation', 'autoGainControl') || isStandardChanged) {
    await openAnew(engine);
  }
}

const MIC_SETTINGS = [
  'noise',
  'dfnLevel',
  'inputVolume',
  'inputMode',
  'vadAuto',
  'vadThreshold',
  'hifi',
  'voiceEq',
] as const;

const VOLUME_SETTINGS = [
  'outputVolume',
  'userVolumes',
  'localMutes',
  'muteBlocked',
  'streamVolumes',
  'streamMutes',
  'normalize',
] as const;

async function switchCamera({ camTrack }: VoiceEngine, { cameraDeviceId }: AudioSettings): Promise<void> {
  try {
    await camTrack?.restartTrack({
      ...(cameraDeviceId !== 'default' && { deviceId: cameraDeviceId }),
      resolution: VideoPresets.h720.resolution,
    });
  } catch (error) {
    // Logged and not thrown, so that onSettings still goes on to the output device, the volumes
    // and the microphone.
    diagEvent('camera.switch-failed', { error });
  }
}

/** Stereo or not is settled when the microphone is sent. */
async function sendAnew(engine: VoiceEngine): Promise<void> {
  const { joinSeq } = engine;
  await whileOpening(engine, joinSeq, engine.dropMic);
  // Dropping takes time. If joinSeq has moved on or a microphone is there again, somebody else has
  // taken over, and publishing here would interfere.
  if (joinSeq === engine.joinSeq && !engine.mic) await publishOrTell(engine, joinSeq);
}

/** Opens the microphone with another device or other abilities; in the room it stays the same one. */
async function openAnew(engine: VoiceEngine): Promise<void> {
  const { joinSeq, mic } = engine;
  try {
    await restartMic(engine);
  } catch (error) {
    // The failure counts only for the microphone and the join it began with; after a rejoin or a
    // replacement it says nothing about the current one.
    if (joinSeq !== engine.joinSeq || engine.mic !== mic) return;
    diagEvent('voice.mic-settings-failed', { error });
    await engine.dropMic();
    // Asked again because dropMic was awaited, and a new microphone mustn't be reported as failed.
    if (joinSeq !== engine.joinSeq || engine.mic) return;
    micFailed(engine, error);
    engine.sendState();
  }
}
