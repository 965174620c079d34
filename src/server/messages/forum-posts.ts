/** Forum posts: a post is a channel under its forum, with a title, tags and an opening message. */
import type { ForumPost, Id, Message } from '../../domain/records.ts';
import { toUser, userColumns, type UserRow } from '../accounts/people.ts';
import type { Area } from '../area.ts';
import { deleteChannels } from '../communities/deleted-channels.ts';
import { columnsOf } from '../core/database.ts';
import { notFound } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { attachmentsOf } from '../files/attachments.ts';
import { readTimeOf } from './unread-counts.ts';

const PREVIEW_LENGTH = 200;
/** Without a blank near the end it may be a row of emoji: a page leaves out the half one. */
const UNFINISHED_WORD = /[\s.,;:…]*\s\S{0,40}$/;

export const forumPosts: Area = {
  name: 'forum-posts',
  migrations: [
    `CREATE TABLE forum_posts (
       id TEXT PRIMARY KEY REFERENCES channels ON DELETE CASCADE,
       author_id TEXT NOT NULL REFERENCES users,
       opening_id TEXT,
       locked INTEGER NOT NULL DEFAULT 0,
       closed INTEGER NOT NULL DEFAULT 0,
       created_at TEXT NOT NULL
     );
     CREATE TABLE forum_tags (
       id TEXT PRIMARY KEY,
       forum_id TEXT NOT NULL REFERENCES channels ON DELETE CASCADE,
       name TEXT NOT NULL,
       emoji TEXT,
       position INTEGER NOT NULL
     );
     CREATE INDEX forum_tags_by_forum ON forum_tags (forum_id, position);
     CREATE TABLE post_tags (
       post_id TEXT NOT NULL REFERENCES forum_posts ON DELETE CASCADE,
       tag_id TEXT NOT NULL REFERENCES forum_tags ON DELETE CASCADE,
       PRIMARY KEY (post_id, tag_id)
     );
     CREATE INDEX post_tags_by_tag ON post_tags (tag_id);`,
  ],
};

/**
 * Tells who sees the forum that something was written in a post, before the message itself reaches them. Does
 * nothing for other channels.
 */
export function sendForumActivity(korva: Korva, message: Message): void {
  const post = korva.db.get<{ server_id: Id; parent_id: Id; name: string }>(
    'SELECT server_id, parent_id, name FROM channels WHERE id = ? AND parent_id IS NOT NULL',
    message.channel_id,
  );
  if (!post) return;
  korva.hub.send(korva.rights.viewers(post.parent_id), 'forum_activity', {
    server_id: post.server_id,
    forum_id: post.parent_id,
    post_id: message.channel_id,
    title: post.name,
    author_id: message.author.id,
    message_id: message.id,
    created_at: message.created_at,
  });
}

/** Shows everybody who sees the forum what has become of a post. */
export function sendForumPost(
  korva: Korva,
  postId: Id,
  type: 'forum_post_create' | 'forum_post_update' = 'forum_post_update',
): void {
  const post = getForumPost(korva, postId, null);
  const viewers = korva.rights.viewers(post.forum_id);
  const unread = unreadFor(korva, post, viewers);
  const [news, known] = [
    { ...post, unread: true },
    { ...post, unread: false },
  ];
  korva.hub.send(viewers, type, (userId) => (unread.has(userId) ? news : known));
}

/** Takes posts away, with all that was answered in them. */
export function removePosts(korva: Korva, posts: readonly PostPlace[]): void {
  const ids = posts.map(({ id }) => id);
  deleteChannels(korva, ids);
  for (const { id, server_id, forum_id } of posts) {
    korva.hub.send(korva.rights.viewers(forum_id), 'forum_post_delete', { id, server_id, forum_id });
  }
}

export type PostPlace = Pick<ForumPost, 'id' | 'server_id' | 'forum_id'>;

export interface PostRow extends UserRow {
  post_id: Id;
  server_id: Id;
  forum_id: Id;
  title: string;
  author_id: Id;
  opening_id: Id | null;
  locked: number;
  closed: number;
  post_time: string;
  tags: string | null;
  message_count: number;
  last_message_id: Id | null;
  last_message_at: string | null;
}

/** Rows for `toForumPost`; the name `posts` stands for the channel, `forum_posts` for the rest. */
export const selectPost = `SELECT ${userColumns()}, ${columnsOf<Omit<PostRow, keyof UserRow>>({
  post_id: 'forum_posts.id',
  server_id: 'posts.server_id',
  forum_id: 'posts.parent_id',
  title: 'posts.name',
  author_id: 'forum_posts.author_id',
  opening_id: true,
  locked: true,
  closed: true,
  post_time: 'forum_posts.created_at',
  tags: '(SELECT group_concat(tag_id) FROM post_tags WHERE post_id = posts.id)',
  message_count: '(SELECT count(*) FROM messages AS m WHERE m.channel_id = posts.id)',
  last_message_id: 'last.id',
  last_message_at: 'last.created_at',
})} FROM forum_posts JOIN channels AS posts ON posts.id = forum_posts.id JOIN users ON users.id = forum_posts.author_id
  LEFT JOIN messages AS last ON last.id = (SELECT m.id FROM messages AS m WHERE m.channel_id = posts.id
    ORDER BY m.created_at DESC LIMIT 1)`;

/** The post as this person sees it; with null the mark "unread" is left out. */
export function getForumPost(korva: Korva, postId: Id, userId: Id | null): ForumPost {
  const row = korva.db.get<PostRow>(`${selectPost} WHERE forum_posts.id = ?`, postId);
  if (!row) throw notFound('Gönderi bulunamadı.');
  return toForumPost(korva, row, userId);
}

export function toForumPost(korva: Korva, row: PostRow, userId: Id | null): ForumPost {
  const opening = korva.db.get<{ beginning: string; is_cut: number }>(
    'SELECT substr(content, 1, ?1) AS beginning, length(content) > ?1 AS is_cut FROM messages WHERE id = ?2',
    PREVIEW_LENGTH,
    row.opening_id,
  );
  const beginning = opening?.beginning ?? '';
  const post: ForumPost = {
    id: row.post_id,
    server_id: row.server_id,
    forum_id: row.forum_id,
    title: row.title,
    author: toUser(row),
    author_id: row.author_id,
    preview: opening?.is_cut ? beginning.replace(UNFINISHED_WORD, '…') : beginning,
    tags: row.tags?.split(',') ?? [],
    thumbnail: pictureOf(korva, row),
    locked: row.locked === 1,
    closed: row.closed === 1,
    message_count: row.message_count,
    last_message_id: row.last_message_id,
    last_activity_at: row.last_message_at ?? row.post_time,
    created_at: row.post_time,
  };
  return userId ? { ...post, unread: unreadFor(korva, post, [userId]).has(userId) } : post;
}

/** The first picture that the post's author put into it. */
function pictureOf(korva: Korva, { post_id, author_id }: PostRow): string | null {
  const row = korva.db.get<{ message_id: Id }>(
    `SELECT message_id FROM messages JOIN attachments ON message_id = messages.id
     WHERE messages.channel_id = ? AND author_id = ? AND content_type LIKE 'image/%' AND expired = 0
     ORDER BY messages.created_at LIMIT 1`,
    post_id,
    author_id,
  );
  const files = row ? attachmentsOf(korva, row.message_id) : [];
  return files.find((file) => file.content_type.startsWith('image/') && !file.expired)?.url ?? null;
}

/** Those after whose read point of the post or, without one, of the forum somebody else wrote. */
function unreadFor({ db }: Korva, post: ForumPost, userIds: readonly Id[]): Set<Id> {
  const rows = db.all<{ id: Id }>(
    `SELECT reader.value AS id FROM json_each(?1) AS reader WHERE EXISTS (
       SELECT 1 FROM messages WHERE channel_id = ?2 AND author_id <> reader.value
         AND created_at > coalesce(${readTimeOf('reader.value', '?2', '?3')}, ''))`,
    JSON.stringify(userIds),
    post.id,
    post.forum_id,
  );
  return new Set(rows.map((row) => row.id));
}
