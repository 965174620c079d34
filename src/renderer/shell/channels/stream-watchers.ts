import type { Id, User, VoiceState } from '../../../domain/records.ts';
import type { VoiceOccupant } from '../../core/store/index.ts';

/** Of everybody who doesn't stream: one list, so that their rows and tiles need not be drawn again. */
export const NO_VIEWERS: readonly User[] = [];

/** Who watches somebody's stream. */
export const watchersOf = (occupants: readonly VoiceOccupant[], streamerId: Id): User[] =>
  occupants.filter(({ state }) => isWatchingStreamer(state, streamerId)).map(({ user }) => user);

export const isWatchingStreamer = (
  { user_id, watching, watching_also }: VoiceState,
  streamerId: Id,
): boolean => user_id !== streamerId && (watching === streamerId || watching_also.includes(streamerId));
