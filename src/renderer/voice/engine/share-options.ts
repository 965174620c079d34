/** What a screen is captured and sent with. */
import type { SharePreset, ShareSettings } from '../../core/voice/index.ts';
import { presetCodec, STREAM_PRESETS } from '../share-settings.ts';
import { Track, type TrackPublishOptions, VideoPreset } from './media-room.ts';
import type { BitrateHints } from './share-transport.ts';

/** Leaves it to the governor what is given up first. */
export const MOTION_DEGRADATION = 'maintain-framerate-and-resolution' as RTCDegradationPreference;

const LOW_LAYER = new VideoPreset(640, 360, 450_000, 10, 'medium');
const MIDDLE_MAX_HEIGHT = 720;
const MIDDLE_MAX_BITRATE = 1_800_000;
const MIDDLE_FPS = 30;

export const SHARE_AUDIO_OPTIONS: TrackPublishOptions = {
  source: Track.Source.ScreenShareAudio,
  audioPreset: { maxBitrate: 128_000, priority: 'medium' },
  dtx: false,
  red: false,
  forceStereo: true,
};

export function captureSize(preset: SharePreset): MediaTrackConstraints {
  const { width, height, fps } = STREAM_PRESETS[preset];
  const atMost = (max: number) => ({ ideal: max, max });
  return { width: atMost(width), height: atMost(height), frameRate: atMost(fps) };
}

export const shareCaptureConstraints = (
  preset: SharePreset,
  withSound: boolean,
): DisplayMediaStreamOptions => {
  const sound = {
    echoCancellation: false,
    noiseSuppression: false,
    autoGainControl: false,
    channelCount: 2,
    // Korva's own sound stays out, and the user goes on hearing the rest.
    restrictOwnAudio: true,
    suppressLocalAudioPlayback: false,
  };
  const offered = { systemAudio: withSound ? 'include' : 'exclude', selfBrowserSurface: 'exclude' };
  return { video: captureSize(preset), audio: withSound && sound, ...offered };
};

export function sharePublishOptions(
  preset: SharePreset,
  mode: ShareSettings['mode'],
  layers: boolean,
  inVp8 = false,
): TrackPublishOptions {
  const { bitrate, fps } = STREAM_PRESETS[preset];
  return {
    source: Track.Source.ScreenShare,
    videoCodec: inVp8 ? 'vp8' : presetCodec(preset),
    backupCodec: false,
    screenShareEncoding: { maxBitrate: bitrate, maxFramerate: fps, priority: 'medium' },
    simulcast: layers,
    ...(layers && { screenShareSimulcastLayers: shareSimulcastLayers(preset) }),
    degradationPreference: mode === 'motion' ? MOTION_DEGRADATION : 'maintain-resolution',
  };
}

/** Below the full size, the smallest first. */
export function shareSimulcastLayers(preset: SharePreset): VideoPreset[] {
  const { width, height, bitrate } = STREAM_PRESETS[preset];
  const middle = Math.min(height / 2, MIDDLE_MAX_HEIGHT);
  if (middle <= LOW_LAYER.height) return [LOW_LAYER];
  const middleBitrate = Math.min(bitrate / 3, MIDDLE_MAX_BITRATE);
  const middleWidth = Math.round((middle * width) / height);
  return [LOW_LAYER, new VideoPreset(middleWidth, middle, middleBitrate, MIDDLE_FPS, 'medium')];
}

/** How many pictures the media library makes of a capture of this size. */
export function expectedShareEncodings(
  preset: SharePreset,
  layers: boolean,
  width = 0,
  height = 0,
): 1 | 2 | 3 {
  const size = Math.max(width, height);
  if (!layers || size < 480) return 1;
  return size >= 960 && shareSimulcastLayers(preset).length > 1 ? 3 : 2;
}

/** kbit/s. With a higher one, a narrower line would lose the stream and the voices beside it. */
const LEAST = 100;

/** What to start with, so that a stream isn't blurred for its first seconds. */
export const shareBitrateHints = (preset: SharePreset): BitrateHints => ({
  min: LEAST,
  start: Math.round(STREAM_PRESETS[preset].bitrate / 2000),
});
