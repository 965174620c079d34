import type { EventDraft, ForumSort } from '../../../domain/operations.ts';
import type { ForumTag, Id, ScheduledEvent } from '../../../domain/records.ts';
import { compareTexts } from '../text.ts';
import { ask, make, remove, SLOW } from './ask.ts';

/** Posts in one page of a forum. */
const FORUM_PAGE_SIZE = 25;

/** Following announcements, forums and scheduled events. */
export const communityApi = {
  /** From now on `targetId` receives what is published in `sourceId`. */
  follow: (sourceId: Id, targetId: Id) =>
    ask('POST /api/channels/:source/followers', { source: sourceId }, { channel_id: targetId }),
  followers: (channelId: Id) => ask('GET /api/channels/:source/followers', { source: channelId }),
  follows: (channelId: Id) => ask('GET /api/channels/:channel/follows', { channel: channelId }),
  unfollow: (targetId: Id, sourceId: Id) =>
    remove('DELETE /api/channels/:target/follows/:source', { target: targetId, source: sourceId }),
  publish: (messageId: Id) =>
    ask('POST /api/messages/:message/publish', { message: messageId }, undefined, SLOW),

  posts: (
    forumId: Id,
    {
      sort,
      tag,
      offset = 0,
      limit = FORUM_PAGE_SIZE,
    }: { sort: ForumSort; tag?: Id | null; offset?: number; limit?: number },
  ) => ask('GET /api/channels/:forum/posts', { forum: forumId, sort, limit, offset, tag }),
  createPost: (forumId: Id, draft: { title: string; content: string; tag_ids: Id[] }) =>
    make('POST /api/channels/:forum/posts', { forum: forumId }, draft, SLOW),
  post: (postId: Id) => ask('GET /api/forum-posts/:post', { post: postId }),
  updatePost: (postId: Id, change: { locked: boolean } | { closed: boolean }) =>
    ask('PATCH /api/forum-posts/:post', { post: postId }, change),
  /** A post is a channel. */
  deletePost: (postId: Id) => remove('DELETE /api/channels/:channel', { channel: postId }),
  tags: (forumId: Id) => ask('GET /api/channels/:forum/tags', { forum: forumId }),
  /** The whole new list; a tag without an id is a new one. */
  setTags: (forumId: Id, tags: (Omit<ForumTag, 'id'> & { id?: Id })[]) =>
    ask('PUT /api/channels/:forum/tags', { forum: forumId }, { tags }),

  events: (serverId: Id) => ask('GET /api/servers/:server/events', { server: serverId }),
  createEvent: (serverId: Id, draft: EventDraft) =>
    make('POST /api/servers/:server/events', { server: serverId }, draft, SLOW),
  updateEvent: (eventId: Id, change: Partial<EventDraft> | Pick<ScheduledEvent, 'status'>) =>
    ask('PATCH /api/events/:event', { event: eventId }, change, SLOW),
  deleteEvent: (eventId: Id) => remove('DELETE /api/events/:event', { event: eventId }),
  interest: (eventId: Id, on: boolean) =>
    ask(`${on ? 'PUT' : 'DELETE'} /api/events/:event/interested`, { event: eventId }),
  interested: (eventId: Id) => ask('GET /api/events/:event/interested', { event: eventId }),
};

/** The order of a server's events. The times have one form, which sorts as text. */
export const compareEvents = (a: ScheduledEvent, b: ScheduledEvent): number =>
  compareTexts(a.starts_at, b.starts_at) || compareTexts(a.id, b.id);

/** Only these are kept in a server's list. */
export const isUpcomingEvent = ({ status }: Pick<ScheduledEvent, 'status'>): boolean =>
  status === 'scheduled' || status === 'active';
