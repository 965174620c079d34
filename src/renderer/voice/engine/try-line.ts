import type { SharePreset } from '../../core/voice/index.ts';
import { STREAM_PRESETS } from '../share-settings.ts';
import { type LocalVideoTrack, negotiateAgain, type VoiceRoom } from './media-room.ts';
import { shareBitrateHints } from './share-options.ts';
import { setShareBitrateHints } from './share-transport.ts';

/** By then a browser knows what its last trial has shown. */
const TRIAL_MS = 500;
/** Bits a second. Where less gets through, a further trial would hold up the voices. */
const WIDE = 4_500_000;
/** kbit/s. Only a higher figure than before leads to another trial; what it sends depends on the share. */
const FIGURES = [40_000, 50_000, 60_000];

/**
 * Browsers try a line out at 5 Mbit/s at most, unless an answer names a higher figure, and from there their idea of it
 * grows slowly: a sharp share would be blurred for its first five to ten seconds. So a line that has carried that much
 * is tried out further.
 */
export async function tryLine(
  room: VoiceRoom,
  { sender }: LocalVideoTrack,
  preset: SharePreset,
  isLive: () => boolean,
): Promise<void> {
  for (const max of FIGURES) {
    await new Promise((resolve) => setTimeout(resolve, TRIAL_MS));
    const carried = await estimateOf(sender);
    if (!isLive() || carried < WIDE || carried > STREAM_PRESETS[preset].bitrate) return;
    setShareBitrateHints({ min: shareBitrateHints(preset).min, max });
    await negotiateAgain(room).catch(() => {});
  }
}

/** What the browser takes the line to carry, in bits a second. */
async function estimateOf(sender: RTCRtpSender | undefined): Promise<number> {
  const report = await sender?.getStats().catch(() => null);
  const entries = [...(report?.values() ?? [])] as RTCIceCandidatePairStats[];
  return Math.max(0, ...entries.map((entry) => entry.availableOutgoingBitrate ?? 0));
}
