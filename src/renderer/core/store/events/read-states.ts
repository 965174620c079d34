import type { ClientState } from '../types.ts';
import { changeInPlace, put } from '../client-store.ts';
import { withMentions, withoutMarks, withPostsApart, withUnread } from '../marks.ts';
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
  unread_counts: (state, { channel_id, unread_count, mention_count }) => {
    const { unread, unreadCount, mentions, knownChannels } = state;
    const posts = Object.keys(unread).filter((id) => knownChannels[id]?.forum === channel_id);
    // What was read here a moment ago, the server is still to hear.
    if (!unread[channel_id] && !mentions[channel_id] && !posts.length) return undefined;
    const counts = unread[channel_id] ? withUnread(state, channel_id, unread_count) : { unread, unreadCount };
    return withPostsApart(
      { ...counts, ...withMentions(state, channel_id, mention_count) },
      channel_id,
      posts,
    );
  },
};
