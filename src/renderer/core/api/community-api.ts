import type { FollowLink, ForumPost, ForumTag, Id, ScheduledEvent, User } from '../../../domain/records.ts';
import { compareTexts } from '../text.ts';
import { get, patch, post, put, remove, SLOW } from './calls.ts';
import { path, withQuery } from './paths.ts';

/** Posts in one page of a forum. */
const FORUM_PAGE_SIZE = 25;

export type ForumSort = 'activity' | 'created';
export type EventDraft = Pick<
  ScheduledEvent,
  'name' | 'description' | 'starts_at' | 'ends_at' | 'channel_id' | 'location' | 'cover'
>;

/** Following announcements, forums and scheduled events. */
export const communityApi = {
  /** From now on `targetId` receives what is published in `sourceId`. */
  follow: (sourceId: Id, targetId: Id) =>
    post<{ target: Pick<FollowLink, 'server_name' | 'channel_name'> }>(
      path`/api/channels/${sourceId}/followers`,
      { channel_id: targetId },
    ),
  followers: (channelId: Id) => get<FollowLink[]>(path`/api/channels/${channelId}/followers`),
  follows: (channelId: Id) => get<FollowLink[]>(path`/api/channels/${channelId}/follows`),
  unfollow: (targetId: Id, sourceId: Id) => remove(path`/api/channels/${targetId}/follows/${sourceId}`),
  publish: (messageId: Id) =>
    post<{ delivered: number }>(path`/api/messages/${messageId}/publish`, undefined, SLOW),

  posts: (
    forumId: Id,
    {
      sort,
      tag,
      offset = 0,
      limit = FORUM_PAGE_SIZE,
    }: { sort: ForumSort; tag?: Id | null; offset?: number; limit?: number },
  ) =>
    get<{ posts: ForumPost[]; has_more: boolean }>(
      withQuery(path`/api/channels/${forumId}/posts`, { sort, limit, offset, tag }),
    ),
  createPost: (forumId: Id, draft: { title: string; content: string; tag_ids: Id[]; nonce?: string }) =>
    post<ForumPost>(path`/api/channels/${forumId}/posts`, draft, SLOW),
  post: (postId: Id) => get<ForumPost>(path`/api/forum-posts/${postId}`),
  updatePost: (postId: Id, change: { locked: boolean } | { closed: boolean }) =>
    patch<ForumPost>(path`/api/forum-posts/${postId}`, change),
  /** A post is a channel. */
  deletePost: (postId: Id) => remove(path`/api/channels/${postId}`),
  tags: (forumId: Id) => get<ForumTag[]>(path`/api/channels/${forumId}/tags`),
  /** The whole new list; a tag without an id is a new one. */
  setTags: (forumId: Id, tags: (Omit<ForumTag, 'id'> & { id?: Id })[]) =>
    put<ForumTag[]>(path`/api/channels/${forumId}/tags`, { tags }),

  events: (serverId: Id) => get<ScheduledEvent[]>(path`/api/servers/${serverId}/events`),
  createEvent: (serverId: Id, draft: EventDraft) =>
    post<ScheduledEvent>(path`/api/servers/${serverId}/events`, draft, SLOW),
  updateEvent: (eventId: Id, change: Partial<EventDraft> | Pick<ScheduledEvent, 'status'>) =>
    patch<ScheduledEvent>(path`/api/events/${eventId}`, change, SLOW),
  deleteEvent: (eventId: Id) => remove(path`/api/events/${eventId}`),
  interest: (eventId: Id, on: boolean) =>
    (on ? put<ScheduledEvent> : remove<ScheduledEvent>)(path`/api/events/${eventId}/interested`),
  interested: (eventId: Id) => get<User[]>(path`/api/events/${eventId}/interested`),
};

/** The order of a server's events. The times have one form, which sorts as text. */
export const compareEvents = (a: ScheduledEvent, b: ScheduledEvent): number =>
  compareTexts(a.starts_at, b.starts_at) || compareTexts(a.id, b.id);

/** Only these are kept in a server's list. */
export const isUpcomingEvent = ({ status }: Pick<ScheduledEvent, 'status'>): boolean =>
  status === 'scheduled' || status === 'active';
