import type { ServerFrames } from '../../../domain/frames.ts';
import { change, peek } from './client-store.ts';
import { changeDetails } from './events/event-handlers.ts';
import { rememberChannel } from './events/servers.ts';
import { logMark } from './mark-log.ts';
import { ackChannelNow } from './mark-read.ts';
import { withUnread } from './marks.ts';
import { isChannelInView } from './open-channel.ts';

/**
 * Somebody wrote in a forum post. What is new there is also new in the forum, until one looks at the list: there the
 * post itself tells.
 */
export function takeForumActivity(activity: ServerFrames['forum_activity']): void {
  const { server_id, forum_id, post_id, title, author_id, message_id } = activity;
  logMark(forum_id, message_id);
  change((state) => ({
    knownChannels: rememberChannel(state.knownChannels, post_id, {
      server_id,
      name: title,
      post: true,
      forum: forum_id,
    }),
    ...changeDetails(state, server_id, (loaded) => ({
      ...loaded,
      channels: loaded.channels.map((channel) =>
        channel.id === forum_id ? { ...channel, last_message_id: message_id } : channel,
      ),
    })),
  }));

  const isMine = author_id === peek().me?.id;
  const isReading = isChannelInView(server_id, post_id);
  const isRead = isMine || isChannelInView(server_id, forum_id) || (isReading && !peek().unread[forum_id]);
  if (isRead) ackChannelNow(server_id, forum_id);
  else if (!isReading) change((state) => withUnread(state, forum_id));
}
