import type { ReadyPost } from '../../../../domain/frames.ts';
import type { ClientState } from '../types.ts';
import { changeInPlace, put } from '../client-store.ts';
import { readTogether, withMentions, withoutMarks, withUnread } from '../marks.ts';
import type { EventHandlers } from './event-handlers.ts';
import { rememberChannel } from './servers.ts';

export const readStateEvents: EventHandlers = {
  read_state: (before, { post, ...read }) => {
    const { channel_id, last_read_id, last_read_at } = read;
    const points: Partial<ClientState> = post ? { knownChannels: withPost(before, post) } : {};
    // The post goes in first, because readTogether and the mark functions below are given this
    // state.
    const state = { ...before, ...points };
    for (const id of readTogether(state, channel_id)) {
      points.readStates = changeInPlace(state.readStates, id, last_read_id);
      points.readAt = changeInPlace(state.readAt, id, last_read_at ?? undefined);
    }
    const dm = state.dms[channel_id];
    if (dm) {
      // Unread without a count becomes 1, so that the conversation still counts as unread.
      const unread = read.unread ? (read.unread_count ?? 1) : 0;
      return { ...points, dms: put(state.dms, channel_id, { ...dm, unread }) };
    }
    // withUnread gets a state whose old marks are cleared, so it doesn't start from the earlier
    // count. A count of 0 goes in as undefined, as if none was told.
    return {
      ...points,
      ...(read.unread
        ? {
            // Messages of my own may be marked unread too, and aren't counted.
            ...withUnread(
              { ...state, ...withoutMarks(state, [channel_id]) },
              channel_id,
              read.unread_count || undefined,
            ),
            ...withMentions(state, channel_id, read.mention_count),
          }
        : withoutMarks(state, [channel_id])),
    };
  },
  unread_counts(state, { channel_id, last_read_id, last_read_at, unread_count, mention_count }) {
    const { unread, mentions, dms, readAt, readStates } = state;
    const dm = dms[channel_id];
    // What was read here a moment ago, the server is still to hear, and tells of it then.
    const isOld = (last_read_at ?? '') < (readAt[channel_id] ?? '');
    // A missing time is '', which sorts before every other string. Only an earlier time is old; an
    // equal one passes. A channel without any mark here stays without one.
    if (isOld || (!unread[channel_id] && !mentions[channel_id] && !dm?.unread)) return undefined;
    return {
      readStates: changeInPlace(readStates, channel_id, last_read_id),
      readAt: changeInPlace(readAt, channel_id, last_read_at ?? undefined),
      ...(dm
        ? { dms: put(dms, channel_id, { ...dm, unread: unread_count }) }
        : {
            ...(unread[channel_id] && withUnread(state, channel_id, unread_count)),
            ...withMentions(state, channel_id, mention_count),
          }),
    };
  },
};

const withPost = (
  { knownChannels }: ClientState,
  { id, server_id, forum_id: forum, name }: ReadyPost,
): ClientState['knownChannels'] => rememberChannel(knownChannels, id, { server_id, name, post: true, forum });
