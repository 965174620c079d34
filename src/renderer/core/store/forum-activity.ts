import type { ServerFrames } from '../../../domain/frames.ts';
import { change, changeInPlace } from './client-store.ts';
import { changeDetails } from './events/event-handlers.ts';
import { rememberChannel } from './events/servers.ts';
import { logMark } from './mark-log.ts';

/** Somebody wrote in a forum post. The message itself follows, and marks the post: its forum has to be known by then. */
export function takeForumActivity(activity: ServerFrames['forum_activity']): void {
  const { server_id, forum_id, post_id, title, message_id } = activity;
  logMark(forum_id, message_id);
  change((state) => {
    const { knownChannels, unread, readStates, readAt } = state;
    const post = { server_id, name: title, post: true, forum: forum_id } as const;
    return {
      knownChannels: rememberChannel(knownChannels, post_id, post),
      // A post that is read was so with its forum, if not later.
      ...(!unread[post_id] &&
        (readAt[post_id] ?? '') < (readAt[forum_id] ?? '') && {
          readStates: changeInPlace(readStates, post_id, readStates[forum_id]),
          readAt: changeInPlace(readAt, post_id, readAt[forum_id]),
        }),
      ...changeDetails(state, server_id, (loaded) => ({
        ...loaded,
        channels: loaded.channels.map((channel) =>
          channel.id === forum_id ? { ...channel, last_message_id: message_id } : channel,
        ),
      })),
    };
  });
}
