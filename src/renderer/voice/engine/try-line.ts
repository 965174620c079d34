import { voiceSessionStore } from '../../core/voice/index.ts';
import { STREAM_PRESETS } from '../share-settings.ts';
import { negotiateAgain, Track, type VoiceRoom } from './media-room.ts';
import { shareBitrateHints } from './share-options.ts';
import { setShareBitrateHints } from './share-transport.ts';

/** By then a browser knows what its last trial has shown. */
const TRIAL_MS = 500;
const FIRST_TRIALS = 3;
const AGAIN_MS = 9000;
/** Bits a second. Where less gets through, trials would hold up the voices, and the first follow each other closely. */
const WIDE = { first: 4_500_000, later: 2_000_000 };

/**
 * Browsers try a line out at 5 Mbit/s at most, unless an answer names a higher figure, and from there their idea of it
 * grows slowly: a sharp share would be blurred for its first five to ten seconds, and for half a minute after a line was
 * narrow. So one that carries less than the share could use is tried out further.
 */
export async function tryLine(room: VoiceRoom, isLive: () => boolean): Promise<void> {
  /** kbit/s. Only a higher figure than before leads to another trial; what it sends depends on the share. */
  let max = 40_000;
  for (let trial = 0; ; trial++) {
    const isEarly = trial < FIRST_TRIALS;
    await new Promise((resolve) => setTimeout(resolve, isEarly ? TRIAL_MS : AGAIN_MS));
    const carried = await estimateOf(room);
    const { sharing } = voiceSessionStore.getState();
    if (!isLive() || !sharing) return;
    const { bitrate } = STREAM_PRESETS[sharing.preset];
    if (carried < (isEarly ? WIDE.first : WIDE.later) || carried > bitrate) continue;
    setShareBitrateHints({ min: shareBitrateHints(sharing.preset).min, max });
    max += 1000;
    await negotiateAgain(room).catch(() => {});
  }
}

/** What the browser takes the line to carry, in bits a second. */
async function estimateOf({ localParticipant }: VoiceRoom): Promise<number> {
  const picture = localParticipant.getTrackPublication(Track.Source.ScreenShare)?.videoTrack;
  const report = await picture?.sender?.getStats().catch(() => null);
  const entries = [...(report?.values() ?? [])] as RTCIceCandidatePairStats[];
  return Math.max(0, ...entries.map((entry) => entry.availableOutgoingBitrate ?? 0));
}
