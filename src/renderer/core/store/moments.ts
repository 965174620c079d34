/**
 * Whether what is loaded of a server or a channel is as new as a connection that begins: then nothing was missed before
 * it, and nothing needs to be loaded again.
 */
import type { Ready } from '../../../domain/frames.ts';
import type { Id } from '../../../domain/records.ts';
import { momentOf } from '../api/index.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';

const moments = new Map<Id, string | null>();

/** All that is loaded came with this answer; without one, from several of them. */
export const noteMoment = (id: Id, answer?: object | null): void =>
  void moments.set(id, answer ? momentOf(answer) : null);

export const isAsNewAs = ({ moment }: Pick<Ready, 'moment'>, id: Id): boolean =>
  moment !== undefined && moments.get(id) === moment;

emptyOnSignOut(() => moments.clear());
