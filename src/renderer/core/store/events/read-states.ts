import type { ClientState } from '../types.ts';
import { changeInPlace, put } from '../client-store.ts';
import { withMentions, withoutMarks, withUnread } from '../marks.ts';
import type { EventHandlers } from './event-handlers.ts';

export const readStateEvents: EventHandlers = {
  read_state: (state, read) => {
    const { channel_id, last_read_id, last_read_at } = read;
    const points: Partial<ClientState> = {
      readStates: changeInPlace(state.readStates, channel_id, last_read_id),
      readAt: changeInPlace(state.readAt, channel_id, last_read_at ?? undefined),
    };
    const dm = state.dms[channel_id];
    if (dm) {
      const unread = read.unread ? (read.unread_count ?? 1) : 0;
      return { ...points, dms: put(state.dms, channel_id, { ...dm, unread }) };
    }
    return {
      ...points,
      ...(read.unread
        ? {
            // Messages of my own may be marked unread too, and aren't counted.
            ...withUnread(withoutMarks(state, [channel_id]), channel_id, read.unread_count || undefined),
            ...withMentions(state, channel_id, read.mention_count),
          }
        : withoutMarks(state, [channel_id])),
    };
  },
};
