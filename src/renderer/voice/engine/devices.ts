/** Microphones and speakers come and go. */
import { diagEvent } from '../../core/diagnostics.ts';
import { audioStore, listDevices } from '../../core/stores/index.ts';
import { isEffectivelyMuted, voiceSessionStore } from '../../core/voice/index.ts';
import { micConstraints } from './mic-options.ts';
import { matchMute } from './microphone.ts';
import type { VoiceEngine } from './voice-engine.ts';

/**
 * 'unknown' is kept apart from 'absent' so that a list that tells nothing isn't taken for an
 * unplugged device.
 */
type Presence = 'present' | 'absent' | 'unknown';

export async function onDeviceChange(engine: VoiceEngine): Promise<void> {
  const { room } = engine;
  // Comes before the room check, so a missing microphone is tried again even without a room.
  if (voiceSessionStore.getState().micIssue === 'missing') engine.retryMic();
  if (!room || voiceSessionStore.getState().status === 'idle') return;
  const devices = await listDevices();
  if (engine.room !== room) return;
  await followChosenMic(engine, devices);
  // Restarting the microphone takes time, and the room may have been left meanwhile.
  if (engine.room === room) await followChosenSpeaker(engine, devices);
}

/** Back to the chosen microphone when it is there again. */
async function followChosenMic(engine: VoiceEngine, devices: MediaDeviceInfo[]): Promise<void> {
  const { mic } = engine;
  const settings = audioStore.getState();
  const chosen = settings.inputDeviceId;
  if (!mic || engine.micOpening() || presence(devices, 'audioinput', chosen) !== 'present') return;
  const current = mic.getSourceTrackSettings().deviceId;
  // With a headset chosen and the built-in microphone in use, the headset's return gives two
  // different ids and leads to a restart. Equal ids mean that some other device came or went.
  if (current === chosen) return;
  diagEvent('voice.mic-device-switch', { chosen, current });
  try {
    await restartMic(engine);
  } catch (error) {
    diagEvent('voice.mic-device-switch-failed', { error });
    // Another microphone has taken its place during the restart and must not be dropped.
    if (engine.mic !== mic) return;
    await engine.dropMic();
    // While muted none is opened; `followMute` calls `retryMic` on unmuting.
    if (!isEffectivelyMuted(voiceSessionStore.getState())) engine.retryMic();
  }
}

async function followChosenSpeaker(engine: VoiceEngine, devices: MediaDeviceInfo[]): Promise<void> {
  const out = audioStore.getState().outputDeviceId;
  const where = presence(devices, 'audiooutput', out);
  // Remembered until the speaker returns. 'unknown' leaves the mark as it is.
  if (where === 'absent') engine.outputMissing = true;
  if (where !== 'present') return;
  // Two reasons to act: a player sends its sound elsewhere, or the speaker was away. After a
  // return the players may still carry the chosen id, so comparing ids alone would miss it.
  const stale = [...engine.players.values()].some(({ sinkId }) => sinkId !== out);
  const back = engine.outputMissing;
  engine.outputMissing = false;
  if (!stale && !back) return;
  diagEvent('voice.output-device-switch', { out, stale, back });
  await engine.followChosenDevice(back);
}

/** The system has another microphone of its own choice now. */
export async function restartMicOnDefault(engine: VoiceEngine): Promise<void> {
  // A microphone chosen by name doesn't follow the system's choice.
  if (!engine.mic || engine.micOpening() || audioStore.getState().inputDeviceId !== 'default') return;
  diagEvent('voice.mic-default-changed');
  try {
    await restartMic(engine);
  } catch (error) {
    diagEvent('voice.mic-default-restart-failed', { error });
  }
}

/** Opens the microphone anew with the settings of now; who hears it notices only a gap. */
export async function restartMic(engine: VoiceEngine): Promise<void> {
  const { mic } = engine;
  if (!mic) return;
  await mic.restartTrack(micConstraints(audioStore.getState()));
  // Mute may have changed during the restart, and the engine may hold another microphone by now.
  if (engine.mic === mic) await matchMute(mic);
}

/** Whether a chosen device is there. Until the page may use devices, the browser hides their ids. */
export function presence(devices: MediaDeviceInfo[], kind: MediaDeviceKind, chosen: string): Presence {
  const ids = devices
    .filter((device) => device.kind === kind && device.deviceId)
    .map(({ deviceId }) => deviceId);
  // No ids at all means that they are hidden, not that every device is gone.
  if (chosen === 'default' || ids.length === 0) return 'unknown';
  return ids.includes(chosen) ? 'present' : 'absent';
}
