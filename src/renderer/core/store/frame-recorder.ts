/**
 * An answer shows the server's data as it was at some moment while the request ran. Whoever waits for one
 * records the frames that arrive meanwhile and applies them to the answer, or their changes would be lost.
 * Frames set things to what they are, so doing it twice does no harm.
 */
import type { GatewayFrame } from '../../../domain/frames.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';

let recordings: GatewayFrame[][] = [];

export function recordFrames(): { frames: readonly GatewayFrame[]; stop(): void } {
  const frames: GatewayFrame[] = [];
  recordings.push(frames);
  return {
    frames,
    stop() {
      recordings = recordings.filter((other) => other !== frames);
    },
  };
}

emptyOnSignOut(() => (recordings = []));

export function addToRecordings(frame: GatewayFrame): void {
  for (const frames of recordings) frames.push(frame);
}
