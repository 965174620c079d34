/** Opens the microphone, has it processed and sends it into the room, for as long as that is allowed. */
import { diagEvent } from '../../core/diagnostics.ts';
import { type AudioSettings, audioStore } from '../../core/stores/index.ts';
import { toast } from '../../core/toast.ts';
import { translate } from '../../core/translate.ts';
import { isEffectivelyMuted, voiceEvents, voiceSessionStore } from '../../core/voice/index.ts';
import { NOISE_MODE_LABELS } from '../constants.ts';
import { restLevelMeters } from './capture-context.ts';
import {
  createLocalAudioTrack,
  type LocalAudioTrack,
  PublishTrackError,
  Track,
  TrackEvent,
} from './media-room.ts';
import {
  canPublishSource,
  classifyMicError,
  isMissingDevice,
  micConfig,
  micConstraints,
  micBitrate,
  micPublishOptions,
} from './mic-options.ts';
import { MicProcessor } from './mic-processor.ts';
import type { VoiceEngine } from './voice-engine.ts';

/** "unwanted": the room doesn't allow it now. "refused": it said no although it seemed to allow it. */
type Outcome = 'done' | 'unwanted' | 'refused';

const FORBIDDEN = 403;
/** dBFS. Below it the gate may be open, but nobody speaks. */
const SPEAKING_ABOVE = -70;

/** For the join with this number: when another has begun meanwhile, nothing of this one is left. */
export async function publishMic(engine: VoiceEngine, seq: number): Promise<void> {
  const outcome = await whileOpening(engine, seq, () => openAndPublish(engine, seq)).finally(() =>
    engine.idleCaptureCtx(),
  );
  // A room that refuses would do so again: the next try waits until it changes its mind, or the user asks.
  if (outcome !== 'done' && seq === engine.joinSeq) syncPublishPermissions(engine, outcome === 'unwanted');
  // Until it was sent, nobody was told of its end.
  if (engine.mic) await replaceLostMic(engine, engine.mic);
}

export const micOpening = (engine: VoiceEngine): boolean => engine.micPending.has(engine.joinSeq);

/** Meanwhile nobody else opens the microphone for this join. */
export async function whileOpening<Answer>(
  { micPending }: VoiceEngine,
  seq: number,
  step: () => Promise<Answer>,
): Promise<Answer> {
  micPending.set(seq, (micPending.get(seq) ?? 0) + 1);
  try {
    return await step();
  } finally {
    const left = micPending.get(seq)! - 1;
    if (left > 0) micPending.set(seq, left);
    else micPending.delete(seq);
  }
}

async function openAndPublish(engine: VoiceEngine, seq: number, isLastTry = false): Promise<Outcome> {
  const { room } = engine;
  if (!room) return 'done';
  const isStale = () => seq !== engine.joinSeq;
  const settings = audioStore.getState();
  const context = engine.captureContext();
  // Not waited for: before the first click this only happens once a microphone is open.
  if (context.state === 'suspended') context.resume().catch(() => {});

  const mic = await openMic(settings);
  if (isStale()) {
    mic.stop();
    return 'done';
  }
  const proc = makeProcessor(engine, settings);
  const discard = async (outcome: Outcome) => {
    mic.stop();
    await proc.destroy();
    return outcome;
  };
  try {
    await mic.setAudioContext(context);
    await mic.setProcessor(proc);
  } catch (error) {
    await discard('done');
    if (isStale()) return 'done';
    throw error;
  }
  if (isStale()) return discard('done');
  if (voiceSessionStore.getState().afk || !canPublishSource(room, Track.Source.Microphone)) {
    diagEvent('voice.mic-skipped', 'izin yok');
    return discard('unwanted');
  }

  mic.on(TrackEvent.Muted, () => void replaceLostMic(engine, mic));
  engine.mic = mic;
  engine.proc = proc;
  // What was changed until now had no microphone to change.
  const now = audioStore.getState();
  if (now !== settings) {
    engine.queueSettings('settings.apply-failed', () => engine.onSettings(now, settings));
  }
  engine.micKbps = micBitrate(engine);
  voiceSessionStore.getState().set({ noiseInUse: proc.noiseInUse });
  takeBackMute(engine);
  try {
    // Before anybody can hear it.
    await matchMute(mic);
    await room.localParticipant.publishTrack(mic, micPublishOptions(settings, engine.micKbps));
  } catch (error) {
    const wasReplaced = engine.mic !== mic;
    if (!wasReplaced) {
      engine.mic = engine.proc = null;
      voiceSessionStore.getState().set({ selfSpeaking: false });
    }
    await discard('done');
    if (isStale()) return 'done';
    const isRefused = error instanceof PublishTrackError && error.status === FORBIDDEN;
    if (isRefused || wasReplaced) {
      diagEvent('voice.mic-denied', { error });
      return isRefused ? 'refused' : 'unwanted';
    }
    if (isLastTry) throw error;
    // The room's answer was lost with the connection. By now there mostly is another one.
    diagEvent('voice.mic-unanswered', { error });
    return openAndPublish(engine, seq, true);
  }
  if (engine.mic !== mic) {
    await room.localParticipant.unpublishTrack(mic, true).catch(() => {});
    return discard('done');
  }
  if (!isStale()) {
    if (voiceSessionStore.getState().micIssue) voiceSessionStore.getState().set({ micIssue: null });
    await matchMute(mic);
    engine.syncCaptureCtx();
  }
  return 'done';
}

/** With the chosen device, or with the system's own where that one is gone. */
async function openMic(settings: AudioSettings): Promise<LocalAudioTrack> {
  try {
    return await createLocalAudioTrack(micConstraints(settings));
  } catch (error) {
    if (settings.inputDeviceId === 'default' || !isMissingDevice(error)) throw error;
    diagEvent('voice.mic-fallback', { error });
    toast.warning(translate('Seçili mikrofon bulunamadı'), {
      id: 'mic-fallback',
      description: translate(
        'Varsayılan mikrofon kullanılıyor. Ayarlar > Ses ve görüntü bölümünden değiştirebilirsin.',
      ),
    });
    return createLocalAudioTrack(micConstraints({ ...settings, inputDeviceId: 'default' }));
  }
}

/** A microphone that was opened anew is open, whatever the user has chosen. */
export async function matchMute(mic: LocalAudioTrack): Promise<void> {
  if (!mic.isMuted && isEffectivelyMuted(voiceSessionStore.getState())) await mic.mute();
}

/** The processor of the call, or of a test. */
export function makeProcessor(engine: VoiceEngine, settings: AudioSettings, test = false): MicProcessor {
  const proc = new MicProcessor(micConfig(settings));
  const { set } = voiceSessionStore.getState();
  const isLive = () => engine.proc === proc;
  // The keys may have been held before there was a microphone.
  if (voiceSessionStore.getState().ptmActive) proc.setHoldMute(true);
  if (engine.pttHeld) proc.setPushToTalk(true);
  proc.onPttReleased = () => engine.pttReleased();
  proc.onGate = ({ level, open, threshold }) => {
    const session = voiceSessionStore.getState();
    const isMuted = isEffectivelyMuted(session);
    // What it said before it fell asleep would leave the meters where they were then.
    if (isLive() && isMuted && engine.testProcs.size === 0) return;
    voiceEvents.emit(level, open, threshold);
    if (!isLive()) return;
    engine.lastThreshold = threshold;
    const selfSpeaking = open && level > SPEAKING_ABOVE && !isMuted;
    if (selfSpeaking !== session.selfSpeaking) set({ selfSpeaking });
  };
  proc.onNoiseChanged = (noiseInUse) => {
    if (isLive()) set({ noiseInUse });
  };
  proc.onNoiseUnderrun = (mode, prefill) => diagEvent('voice.noise-underrun', { mode, prefill, test });
  proc.onNoiseFallback = (from, to, reason) => {
    diagEvent('voice.noise-fallback', { from, to, reason, test });
    if (isLive()) set({ noiseInUse: to });
    const names = { name: NOISE_MODE_LABELS[from], from: NOISE_MODE_LABELS[from], to: NOISE_MODE_LABELS[to] };
    toast.warning(translate('Gürültü bastırıcı değiştirildi'), {
      id: 'noise-fallback',
      description:
        to === 'off'
          ? translate('{name} çalışamadı; gürültü bastırma geçici olarak kapalı.', names)
          : translate('{from} çalışamadı; {to} kullanılıyor.', names),
    });
  };
  return proc;
}

/** Brings what is sent in line with what the room allows. */
export function syncPublishPermissions(engine: VoiceEngine, mayPublish = true): void {
  const { room, joinSeq, mic } = engine;
  const session = voiceSessionStore.getState();
  if (!room || session.status !== 'connected' || engine.leaving) return;
  const canSpeak = !session.afk && canPublishSource(room, Track.Source.Microphone);
  const canStream = !session.afk && canPublishSource(room, Track.Source.ScreenShare);
  if (canSpeak !== session.canSpeak || canStream !== session.canStream) session.set({ canSpeak, canStream });
  if (!canStream) {
    void engine.stopShare(false);
    void engine.stopCamera();
  }
  if (!canSpeak) return void dropMic(engine);
  // What can't be opened is tried again when the user asks, or when a device comes.
  if (!mayPublish || session.micIssue || engine.micStartingSeq === joinSeq || engine.micOpening()) return;
  const published = room.localParticipant.getTrackPublication(Track.Source.Microphone)?.track;
  if (!mic || mic !== published) void replaceMic(engine, joinSeq);
}

async function replaceMic(engine: VoiceEngine, seq: number): Promise<void> {
  engine.micStartingSeq = seq;
  await dropMic(engine).catch(() => {});
  if (engine.micStartingSeq === seq) engine.micStartingSeq = -1;
  if (seq === engine.joinSeq) await publishOrTell(engine, seq);
}

/** Opens the microphone; what keeps it from that is shown to the user. */
export async function publishOrTell(engine: VoiceEngine, seq: number): Promise<void> {
  try {
    await engine.publishMic(seq);
  } catch (error) {
    diagEvent('voice.mic-failed', { error });
    if (seq !== engine.joinSeq) return;
    micFailed(engine, error);
    engine.sendState();
  }
}

/** Tells the user why there is no microphone, and mutes them. */
export function micFailed(engine: VoiceEngine, error: unknown): void {
  const { muted, deafened, set } = voiceSessionStore.getState();
  set({ micIssue: classifyMicError(error), selfSpeaking: false });
  if (deafened ? engine.mutedBeforeDeafen : muted) return;
  engine.mutedByMicIssue = true;
  engine.mutedBeforeDeafen = true;
  set({ muted: true });
}

/** Unmutes whom only the failure has muted, maybe in an earlier call. */
function takeBackMute(engine: VoiceEngine): void {
  if (!engine.mutedByMicIssue) return;
  const { deafened, set } = voiceSessionStore.getState();
  engine.mutedByMicIssue = engine.mutedBeforeDeafen = false;
  if (!deafened) set({ muted: false });
  engine.sendState();
}

export function retryMic(engine: VoiceEngine): void {
  const { status, canSpeak, afk } = voiceSessionStore.getState();
  if (engine.mic || status !== 'connected' || !canSpeak || afk || engine.micOpening()) return;
  takeBackMute(engine);
  void publishOrTell(engine, engine.joinSeq);
}

export async function unmuteMic(engine: VoiceEngine): Promise<void> {
  const { mic } = engine;
  try {
    await mic?.unmute();
  } catch (error) {
    if (engine.mic !== mic) return;
    diagEvent('voice.unmute-failed', { error });
    await reopenMic(engine);
  }
}

/**
 * Its device has gone, and the media library, which has found no other, has muted it: nobody would hear the user, who
 * knows nothing of it.
 */
async function replaceLostMic(engine: VoiceEngine, mic: LocalAudioTrack): Promise<void> {
  const isLost = mic['_mediaStreamTrack'].readyState === 'ended';
  if (!isLost || engine.mic !== mic || isEffectivelyMuted(voiceSessionStore.getState())) return;
  diagEvent('voice.mic-lost');
  await reopenMic(engine);
}

async function reopenMic(engine: VoiceEngine): Promise<void> {
  await dropMic(engine);
  if (!engine.mic && !isEffectivelyMuted(voiceSessionStore.getState())) retryMic(engine);
}

export async function dropMic(engine: VoiceEngine): Promise<void> {
  const { mic, proc, room } = engine;
  if (!mic) return;
  engine.mic = engine.proc = null;
  mic.stop();
  await proc?.destroy();
  engine.idleCaptureCtx();
  voiceSessionStore.getState().set({ selfSpeaking: false });
  restLevelMeters(engine);
  await room?.localParticipant.unpublishTrack(mic, true).catch(() => {});
}

/** Goes on with another bitrate, without sending anew. */
export async function applyBitrate(engine: VoiceEngine, kbps: number): Promise<void> {
  const { mic } = engine;
  const sender = mic?.sender;
  const parameters = sender?.getParameters();
  const encoding = parameters?.encodings?.[0];
  if (!sender || !encoding || audioStore.getState().hifi) return;
  encoding.maxBitrate = kbps * 1000;
  await sender.setParameters(parameters);
  if (engine.mic !== mic) return;
  engine.micKbps = kbps;
  diagEvent('voice.bitrate', { kbps });
}
