/** What the microphone is opened and sent with. */
import { ClientStore } from '../../core/store/index.ts';
import type { AudioSettings } from '../../core/stores/index.ts';
import { type VoiceSession, voiceSessionStore } from '../../core/voice/index.ts';
import { type AudioCaptureOptions, Track, type TrackPublishOptions, type VoiceRoom } from './media-room.ts';
import { HAS_DFN3 } from '../constants.ts';
import type { MicConfig } from './mic-processor.ts';
import type { VoiceEngine } from './voice-engine.ts';

/** kbit/s, where the channel doesn't say. */
const USUAL_BITRATE = 64;
/** Speech stays clear with it, and it leaves half of a very narrow line free. */
const LOSSY_LINE_BITRATE = 32;

export const micConfig = ({
  noise,
  dfnLevel,
  inputVolume,
  inputMode,
  vadAuto,
  vadThreshold,
  hifi,
  voiceEq,
}: AudioSettings): MicConfig => ({
  noise,
  dfnLevel,
  inputVolume,
  inputMode,
  vadAuto,
  vadThreshold,
  hifi,
  voiceEq,
});

/** The suppressor that needs a large model is asked for, and its files are there to be loaded ahead. */
export const usesDfn3 = ({ noise, hifi }: Pick<AudioSettings, 'noise' | 'hifi'>): boolean =>
  HAS_DFN3 && noise === 'dfn3' && !hifi;

export const micConstraints = ({
  inputDeviceId,
  echoCancellation,
  noise,
  autoGainControl,
  hifi,
}: AudioSettings): AudioCaptureOptions & MediaTrackConstraints => ({
  ...(inputDeviceId !== 'default' && { deviceId: { exact: inputDeviceId } }),
  echoCancellation: echoCancellation && !hifi,
  noiseSuppression: noise === 'standard' && !hifi,
  autoGainControl: autoGainControl && !hifi,
  channelCount: hifi ? 2 : 1,
  sampleRate: 48_000,
  voiceIsolation: false,
});

export const micPublishOptions = ({ hifi }: AudioSettings, kbps: number): TrackPublishOptions => ({
  source: Track.Source.Microphone,
  audioPreset: { maxBitrate: hifi ? 192_000 : kbps * 1000, priority: 'high' },
  dtx: !hifi,
  red: !hifi,
  forceStereo: hifi,
});

/** Of the session's channel, kbit/s. */
function channelBitrate(): number {
  const { serverId, channelId } = voiceSessionStore.getState();
  const channels = serverId ? ClientStore.getState().details[serverId]?.channels : undefined;
  return channels?.find(({ id }) => id === channelId)?.bitrate ?? USUAL_BITRATE;
}

/** What the microphone is to be sent with, kbit/s. */
export const micBitrate = ({ sendLoss }: VoiceEngine): number =>
  sendLoss.isLasting ? Math.min(channelBitrate(), LOSSY_LINE_BITRATE) : channelBitrate();

/** Before the room has said anything, everything is allowed. */
export function canPublishSource({ localParticipant }: VoiceRoom, source: Track.Source): boolean {
  const { permissions } = localParticipant;
  if (!permissions) return true;
  const allowed = permissions.canPublishSources;
  return permissions.canPublish && (allowed.length === 0 || allowed.includes(Track.sourceToProto(source)));
}

export function classifyMicError(error: unknown): NonNullable<VoiceSession['micIssue']> {
  const { name, message } = error instanceof Error ? error : new Error(String(error));
  if (name === 'NotAllowedError' || /permission|notallowed/i.test(message)) return 'denied';
  if (isMissingDevice(error)) return 'missing';
  if (name === 'NotReadableError' || /could not start audio source/i.test(message)) return 'busy';
  return 'failed';
}

/** There is no device, or none with just this id or with these abilities. */
export const isMissingDevice = (error: unknown): boolean =>
  error instanceof Error && ['NotFoundError', 'OverconstrainedError'].includes(error.name);
