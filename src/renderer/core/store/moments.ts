/**
 * Whether what is loaded of a server or a channel is as new as a connection that begins: then nothing was missed before
 * it, and nothing needs to be loaded again.
 */
import type { GatewayFrame, Ready } from '../../../domain/frames.ts';
import type { Id } from '../../../domain/records.ts';
import { momentOf } from '../api/index.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';

/** Of what is exactly as an answer told it. */
const moments = new Map<Id, string | null>();

/** To be called with the one answer that all that is loaded comes from; without one when it comes from more. */
export const noteMoment = (id: Id, answer?: object | null): void =>
  void moments.set(id, answer ? momentOf(answer) : null);

/**
 * To be called with every frame. It may be older than what has just been loaded, and what undid it may be lost with the
 * connection.
 */
export function forgetMoments({ t }: GatewayFrame): void {
  if (t !== 'ready') moments.clear();
}

export const isAsNewAs = ({ moment }: Pick<Ready, 'moment'>, id: Id): boolean =>
  moment !== undefined && moments.get(id) === moment;

/** Of the frames that came while an answer was on its way, those that may be newer: not what a connection began after. */
export function framesAfter(answer: object | null, frames: readonly GatewayFrame[]): readonly GatewayFrame[] {
  const isSameMoment = ({ t, d }: GatewayFrame) => t === 'ready' && answer && d.moment === momentOf(answer);
  return frames.slice(frames.findLastIndex(isSameMoment) + 1);
}

emptyOnSignOut(() => moments.clear());
