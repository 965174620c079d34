/**
 * Keeps a shared game or film fluid: looks at its sender every two seconds and gives it the size and rate that the
 * connection carries. Shares that must stay sharp, or that come in several qualities, do without.
 */
import { diagEvent } from '../../core/diagnostics.ts';
import { type SharePreset, type ShareSettings, voiceSessionStore } from '../../core/voice/index.ts';
import { type GovernorStep, governorSteps, type GovernorTick, ShareGovernor } from './governor-rules.ts';
import { type LocalVideoTrack, Track, type VoiceRoom } from './media-room.ts';
import { MOTION_DEGRADATION } from './share-options.ts';
import type { VoiceEngine } from './voice-engine.ts';

/** What the sender had counted at one moment. */
interface Reading {
  id: string;
  time: number;
  bytes: number;
  packets: number;
  /** Seconds, of all packets together. */
  sendDelay: number;
  frames: number;
}

/** The governor's memory of one share. */
export interface GovernorState {
  gov: ShareGovernor;
  prev: Reading | null;
  /** The step that the sender was last given; 0 is full quality. */
  applied: number;
}

/** The parts of a sender's report that the browser's types leave out. */
type Outbound = RTCOutboundRtpStreamStats & {
  encoderImplementation?: string;
  powerEfficientEncoder?: boolean;
};

const TICK_MS = 2000;
const ENCODER_LOOKS = 30;

export const newGovernorState = (preset: SharePreset): GovernorState => ({
  gov: new ShareGovernor(governorSteps(preset)),
  prev: null,
  applied: 0,
});

export function startGovernor(
  engine: VoiceEngine,
  room: VoiceRoom,
  preset: SharePreset,
  mode: ShareSettings['mode'],
  layers: boolean,
): void {
  stopGovernor(engine);
  if (mode !== 'motion' || layers) return;
  const state = newGovernorState(preset);
  engine.shareGov = state;
  const { shareGovGen } = engine;
  const isLive = () => engine.shareGovGen === shareGovGen && engine.room === room;
  const tickLater = () => {
    engine.shareGovTimer = setTimeout(async () => {
      const track = screenTrack(room);
      if (track) await governShareStep(track, state, isLive).catch(recordFailure);
      if (isLive()) tickLater();
    }, TICK_MS);
  };
  tickLater();
}

/** Ends the watch over my share, and leaves the sender as it is. */
export function stopGovernor(engine: VoiceEngine): void {
  engine.shareGovGen += 1;
  clearTimeout(engine.shareGovTimer);
  engine.shareGov = null;
}

/** Ends the watch over my share, and gives the sender its full quality back. */
export async function releaseGovernor(engine: VoiceEngine, room: VoiceRoom): Promise<void> {
  const state = engine.shareGov;
  stopGovernor(engine);
  const track = screenTrack(room);
  if (!state || state.applied === 0 || !track) return;
  if (await applyShareStep(track, state.gov.steps[0]!)) state.applied = 0;
}

/** One look, and what follows from it. */
export async function governShareStep(
  track: LocalVideoTrack,
  state: GovernorState,
  isLive: () => boolean,
): Promise<void> {
  const { sender } = track;
  if (!sender || !isLive()) return;
  const report = await sender.getStats().catch(() => null);
  if (!report || !isLive()) return;
  const { encodings, degradationPreference } = sender.getParameters() as RTCRtpSendParameters & {
    degradationPreference?: RTCDegradationPreference;
  };
  const [encoding] = encodings ?? [];
  if (!encoding || encodings.length !== 1) return;

  const { gov, applied } = state;
  let chosen = 0;
  let tick: GovernorTick | undefined;
  if (degradationPreference === MOTION_DEGRADATION) {
    tick = readTick(report, state);
    chosen = tick ? gov.sample(tick) : gov.step;
  }
  const step = gov.steps[chosen]!;
  // The media library sets the size anew when the source changes.
  const hasDrifted =
    chosen > 0 &&
    ((encoding.scaleResolutionDownBy ?? 1) !== step.scale || encoding.maxFramerate !== step.fps);
  if (chosen === applied && !hasDrifted) return;
  if (!(await applyShareStep(track, step, isLive))) return;
  state.applied = chosen;
  if (chosen !== applied) {
    diagEvent('share.governor', { step: chosen, scale: step.scale, fps: step.fps, ...tick });
  }
}

/** Undefined where there is nothing yet to compare with. */
function readTick(report: RTCStatsReport, state: GovernorState): GovernorTick | undefined {
  const entries = [...report.values()] as RTCStats[];
  const out = entries.findLast(({ type }) => type === 'outbound-rtp') as Outbound | undefined;
  const { prev } = state;
  state.prev = out
    ? {
        id: `${out.id}:${out.ssrc}`,
        time: out.timestamp,
        bytes: out.bytesSent ?? 0,
        packets: out.packetsSent ?? 0,
        sendDelay: out.totalPacketSendDelay ?? 0,
        frames: out.framesEncoded ?? 0,
      }
    : null;
  const now = state.prev;
  if (!out || !now || prev?.id !== now.id || now.time <= prev.time || now.bytes < prev.bytes)
    return undefined;
  if (out.targetBitrate === undefined || out.active === false) return undefined;

  const source = entries.find(({ type }) => type === 'media-source') as
    | { framesPerSecond?: number }
    | undefined;
  const sourceFps = source?.framesPerSecond;
  const dt = (now.time - prev.time) / 1000;
  const packets = now.packets - prev.packets;
  const frames = now.frames - prev.frames;
  return {
    targetKbps: Math.round(out.targetBitrate / 1000),
    sentKbps: Math.round(((now.bytes - prev.bytes) * 8) / dt / 1000),
    pacerMs: packets > 0 ? Math.round(((now.sendDelay - prev.sendDelay) / packets) * 1000) : 0,
    dt,
    srcFps: sourceFps && Math.min(sourceFps, state.gov.steps[state.gov.step]!.fps),
    encFps: frames >= 0 ? Math.round(frames / dt) : undefined,
  };
}

async function applyShareStep(
  track: LocalVideoTrack,
  { scale, fps }: GovernorStep,
  isLive = () => true,
): Promise<boolean> {
  const { sender } = track;
  if (!sender) return false;
  // The media library changes the same parameters.
  const unlock = await track['senderLock']?.lock();
  try {
    if (!isLive()) return false;
    const parameters = sender.getParameters();
    const [encoding] = parameters.encodings;
    if (!encoding || parameters.encodings.length !== 1) return false;
    encoding.scaleResolutionDownBy = scale;
    encoding.maxFramerate = fps;
    await sender.setParameters(parameters);
    return true;
  } catch (error) {
    recordFailure(error);
    return false;
  } finally {
    unlock?.();
  }
}

/**
 * Whether the encoder may keep size and rate whatever happens: the processor alone would not stand that, and not
 * every browser knows it. Without it the governor has nothing to do.
 */
export async function checkShareAdaptation(
  engine: VoiceEngine,
  room: VoiceRoom,
  track: LocalVideoTrack,
  mode: ShareSettings['mode'],
): Promise<void> {
  const { sender } = track;
  if (mode !== 'motion' || !sender) return;
  const isActive = () =>
    engine.room === room &&
    track.sender === sender &&
    voiceSessionStore.getState().sharing?.mode === 'motion';
  const { degradationPreference: applied = null } = sender.getParameters() as {
    degradationPreference?: RTCDegradationPreference;
  };
  if (applied && applied !== MOTION_DEGRADATION) {
    const use = 'maintain-resolution';
    diagEvent('share.adaptation', { want: MOTION_DEGRADATION, applied, use });
    return track.setDegradationPreference(use);
  }
  for (let look = 0; look < ENCODER_LOOKS; look++) {
    await new Promise((resolve) => setTimeout(resolve, TICK_MS));
    if (!isActive()) return;
    const report = await sender.getStats().catch(() => null);
    if (!isActive()) return;
    const entries = [...(report?.values() ?? [])] as Outbound[];
    const out = entries.find(
      ({ type, encoderImplementation }) => type === 'outbound-rtp' && encoderImplementation,
    );
    if (!out) continue;
    const hw = out.powerEfficientEncoder ?? null;
    diagEvent('share.adaptation', { applied, encoder: out.encoderImplementation, hw });
    if (hw === false) await track.setDegradationPreference('balanced');
    return;
  }
}

const screenTrack = ({ localParticipant }: VoiceRoom): LocalVideoTrack | undefined =>
  localParticipant.getTrackPublication(Track.Source.ScreenShare)?.videoTrack;

const recordFailure = (error: unknown): void => diagEvent('share.governor-failed', { error });
