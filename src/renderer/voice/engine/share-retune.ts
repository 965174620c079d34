/** Gives a running stream another quality without sending it anew, where the media library can do that. */
import { diagEvent } from '../../core/diagnostics.ts';
import type { SharePreset, ShareSettings } from '../../core/voice/index.ts';
import { STREAM_PRESETS } from '../share-settings.ts';
import type { LocalTrackPublication } from './media-room.ts';
import { expectedShareEncodings, sharePublishOptions } from './share-options.ts';

/** False: it has to be sent anew. */
export async function retuneShare(
  publication: LocalTrackPublication,
  preset: SharePreset,
  mode: ShareSettings['mode'],
  layers: boolean,
  inVp8: boolean,
): Promise<boolean> {
  const track = publication.videoTrack;
  const sender = track?.sender;
  // Without a sender there is nothing to adjust.
  if (!sender) return false;
  // The brackets reach a method that the library's types don't offer openly, so its presence is
  // checked at run time.
  if (typeof track['refreshSenderEncodings'] !== 'function') {
    diagEvent('share.retune-unsupported', { reason: 'refreshSenderEncodings yok' });
    return false;
  }
  const { width, height } = track.mediaStreamTrack.getSettings();
  const encodings = () => sender.getParameters().encodings ?? [];
  // The number of encodings is settled when a track is negotiated and can't be altered on a
  // running sender. With one encoding running, turning on layers for 1080p60 at 1920 × 1080
  // expects three, so the answer is false.
  if (encodings().length !== expectedShareEncodings(preset, layers, width, height)) return false;

  const options = sharePublishOptions(preset, mode, layers, inVp8);
  try {
    // The publication's are for a room that has to be entered anew.
    publication.options = { ...publication.options, ...options };
    // Set before the refresh, which gets no arguments and has to find the new options on the
    // track.
    track.publishOptions = publication.options;
    await track.setDegradationPreference(options.degradationPreference!);
    track.lastEncodedDimensions = undefined;
    await track['refreshSenderEncodings']();
  } catch (error) {
    diagEvent('share.retune-failed', { error });
    return false;
  }
  // Read back from the sender, because a call that didn't throw may still have changed nothing.
  // Layers go from smallest to largest, so the last one must carry the preset's full bitrate and
  // frame rate; with no encodings ok is false.
  const tuned = encodings();
  const top = tuned.at(-1);
  if (!top) diagEvent('share.retune-unsupported', { reason: 'encodings yok' });
  const { bitrate, fps } = STREAM_PRESETS[preset];
  const ok = top?.maxBitrate === bitrate && top.maxFramerate === fps;
  diagEvent('share.retune', {
    preset,
    mode,
    layers,
    ok,
    encodings: tuned.map(({ rid, maxBitrate: b, maxFramerate: f, scaleResolutionDownBy: s }) => ({
      rid,
      b,
      f,
      s,
    })),
  });
  return ok;
}
