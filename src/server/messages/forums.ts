/** Forums: their lists of posts, new posts, and the tags that sort them. */
import { FORUM_TAG_NAME_MAX, MAX_FORUM_TAGS, MAX_POST_TAGS, POST_TITLE_MAX } from '../../domain/limits.ts';
import { looksAfter, PERMISSIONS } from '../../domain/permissions.ts';
import type { ForumPost, ForumTag, Id } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { getChannel } from '../communities/channels.ts';
import { requireAcceptedRules } from '../communities/rules.ts';
import { columnsOf } from '../core/database.ts';
import { forbidden, invalid, notFound } from '../core/errors.ts';
import { newId } from '../core/ids.ts';
import { now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { isSeen, readName } from '../core/names.ts';
import { readEmoji } from '../files/emojis.ts';
import { getForumPost, selectPost, sendForumPost, toForumPost, type PostRow } from './forum-posts.ts';
import { postMessage, readContent } from './messages.ts';
import { requireNotTimedOut, requirePause } from './writing.ts';

const { MANAGE_CHANNELS, MANAGE_MESSAGES, SEND_MESSAGES } = PERMISSIONS;

/**
 * A post is itself a channel, so the routes for a single post check rights with the post's id,
 * while those for a forum go through requireForum.
 */
export const forums: Area = {
  name: 'forums',
  routes: [
    route('GET /api/channels/:forum/posts', listPosts),
    route('POST /api/channels/:forum/posts', createPost),
    route('GET /api/forum-posts/:post', ({ korva, user, params }) => {
      korva.rights.requireInChannel(params.post, user.id);
      return getForumPost(korva, params.post, user.id);
    }),
    route('PATCH /api/forum-posts/:post', changePost),
    route('GET /api/channels/:forum/tags', ({ korva, user, params }) => {
      requireForum(korva, params.forum, user.id);
      return listTags(korva, params.forum);
    }),
    route('PUT /api/channels/:forum/tags', changeTags),
  ],
};

/** The forum's server, for those who see it and have this right in it. */
function requireForum({ db, rights }: Korva, forumId: Id, userId: Id, right = 0): Id {
  // Rights come before the kind of channel, so whoever cannot see the channel is refused before
  // its kind matters. With right left at 0, no particular right is asked for.
  rights.requireInChannel(forumId, userId, right);
  const row = db.get<{ server_id: Id }>(
    "SELECT server_id FROM channels WHERE id = ? AND kind = 'forum'",
    forumId,
  );
  if (!row) throw notFound('Forum bulunamadı.');
  return row.server_id;
}

function listPosts({ korva, user, params, query }: Call<'GET /api/channels/:forum/posts'>): {
  posts: ForumPost[];
  has_more: boolean;
} {
  requireForum(korva, params.forum, user.id);
  const limit = query.count('limit', 25, 100);
  // The order goes into the SQL as text, so it is picked from two fixed expressions and never
  // taken from the query. Anything but "created" sorts by the latest message, or by the post's own
  // time if it has none.
  const order =
    query.raw('sort') === 'created'
      ? 'created_at'
      : `coalesce((SELECT max(m.created_at) FROM messages AS m WHERE m.channel_id = forum_posts.id), created_at)`;
  const tag = query.has('tag') ? query.id('tag') : null;
  // The inner query picks the page's ids and the outer one fills in the rest; the order is
  // repeated outside because a join need not keep it. The id settles equal times, so that pages do
  // not overlap. One row more than the limit is fetched: with a limit of 25, a 26th row only tells
  // that there is more.
  const rows = korva.db.all<PostRow>(
    // Of thousands of posts only those of the page are looked at closely.
    `WITH page AS MATERIALIZED (
       SELECT forum_posts.id, ${order} AS time FROM forum_posts JOIN channels ON channels.id = forum_posts.id
       WHERE channels.parent_id = ?1
         AND (?2 IS NULL OR EXISTS (SELECT 1 FROM post_tags WHERE post_id = forum_posts.id AND tag_id = ?2))
       ORDER BY time DESC, forum_posts.id DESC LIMIT ?3 OFFSET ?4)
     ${selectPost} JOIN page ON page.id = posts.id ORDER BY page.time DESC, posts.id DESC`,
    params.forum,
    tag,
    limit + 1,
    query.count('offset', 0, 1e9, 0),
  );
  return {
    posts: rows.slice(0, limit).map((row) => toForumPost(korva, row, user.id)),
    has_more: rows.length > limit,
  };
}

function createPost({ korva, user, params, body }: Call<'POST /api/channels/:forum/posts'>): ForumPost {
  const { db } = korva;
  const forumId = params.forum;
  const serverId = requireForum(korva, forumId, user.id);
  requireNotTimedOut(korva, serverId, user.id);
  // The first requireForum only finds the server; the right to send is checked after the timeout,
  // so that somebody timed out is refused for that reason first.
  requireForum(korva, forumId, user.id, SEND_MESSAGES);
  // Who looks after the forum skips its rules and slow mode, but not the timeout or the right to
  // send checked above.
  if (!looksAfter(korva.rights.inChannel(forumId, user.id))) {
    requireAcceptedRules(korva, serverId, user);
    requirePause(korva, getChannel(korva, forumId), user.id);
  }
  const title = readName(body, 'title', POST_TITLE_MAX, 'Başlık 1–100 karakter olmalı.');
  const content = readContent(korva, body);
  if (!isSeen(content)) throw invalid('İlk mesaj boş olamaz.');
  const tags = body.has('tag_ids') ? body.ids('tag_ids', MAX_POST_TAGS) : [];
  // What is new in a forum is looked for in each of its posts, with each connection of all its readers.
  korva.limits.take(`posts ${user.id}`, 100, 600);

  // The channel and its forum_posts row share one id. The channel has to be inserted first,
  // because forum_posts refers to it.
  const id = newId();
  db.insert('channels', { id, server_id: serverId, parent_id: forumId, name: title, kind: 'forum_post' });
  db.insert('forum_posts', { id, author_id: user.id, created_at: now() });
  for (const tag of tags) {
    // Selecting from forum_tags with the forum's id means that an unknown tag, or one of another
    // forum, adds nothing and raises no error.
    db.run(
      'INSERT INTO post_tags SELECT ?, id FROM forum_tags WHERE id = ? AND forum_id = ?',
      id,
      tag,
      forumId,
    );
  }
  postMessage(korva, {
    channelId: id,
    author: user,
    content,
    // Pages store the post first, with the right count, and can then name it in their notice of the message.
    beforeSent(message) {
      // toForumPost finds the preview through opening_id, so it must be set before the post is
      // sent; otherwise the preview would be empty.
      db.update('forum_posts', id, { opening_id: message.id });
      sendForumPost(korva, id, 'forum_post_create');
    },
  });
  return getForumPost(korva, id, user.id);
}

/**
 * A request changes one flag: if "locked" is there, "closed" is not looked at. Moderators may
 * change both.
 */
function changePost({ korva, user, params, body }: Call<'PATCH /api/forum-posts/:post'>): ForumPost {
  const held = korva.rights.requireInChannel(params.post, user.id);
  const post = getForumPost(korva, params.post, user.id);
  const isModerator = (held & MANAGE_MESSAGES) !== 0;
  if (body.has('locked')) {
    if (!isModerator) throw forbidden();
    korva.db.update('forum_posts', post.id, { locked: Number(body.flag('locked')) });
  } else {
    // Authors may close and reopen their own post only while it is not locked.
    if (!isModerator && (post.author_id !== user.id || post.locked)) throw forbidden();
    korva.db.update('forum_posts', post.id, { closed: Number(body.flag('closed')) });
  }
  sendForumPost(korva, post.id);
  return getForumPost(korva, post.id, user.id);
}

const listTags = ({ db }: Korva, forumId: Id): ForumTag[] =>
  db.all<ForumTag>(
    `SELECT ${columnsOf<ForumTag>({ id: true, name: true, emoji: true })} FROM forum_tags
     WHERE forum_id = ? ORDER BY position`,
    forumId,
  );

/** The list comes whole; tags that are missing from it leave their posts. */
function changeTags({ korva, user, params, body }: Call<'PUT /api/channels/:forum/tags'>): ForumTag[] {
  const { db, hub, rights } = korva;
  const forumId = params.forum;
  requireForum(korva, forumId, user.id, MANAGE_CHANNELS);
  // Holds this forum's tags only, so an id from another forum counts as unknown and cannot change
  // that forum's tag.
  const stored = new Map(listTags(korva, forumId).map((tag) => [tag.id, tag]));
  // The whole list is read before the first write, so a bad name is refused with the stored tags
  // unchanged.
  const wanted = body.list(
    'tags',
    (item) => {
      const known = item.has('id') ? stored.get(item.id('id')) : undefined;
      // A known tag keeps its id and with it its posts, even under a new name; any other gets a
      // new id.
      return {
        id: known?.id ?? newId(),
        name: readName(item, 'name', FORUM_TAG_NAME_MAX, 'Etiket adı 1–20 karakter olmalı.'),
        emoji: readEmoji(korva, user.id, item, 'emoji', known?.emoji),
      };
    },
    { max: MAX_FORUM_TAGS, message: 'Bir forumda en çok 20 etiket olabilir.' },
  );
  const kept = new Set(wanted.map((tag) => tag.id));
  for (const id of stored.keys()) if (!kept.has(id)) db.run('DELETE FROM forum_tags WHERE id = ?', id);
  // The place in the list becomes the position. With A and B stored and B and a new C sent, A is
  // deleted, B moves to 0 and C is inserted at 1.
  wanted.forEach((tag, position) => {
    if (stored.has(tag.id)) db.update('forum_tags', tag.id, { name: tag.name, emoji: tag.emoji, position });
    else db.insert('forum_tags', { ...tag, forum_id: forumId, position });
  });
  // Read again after the writes, so that the answer and the event carry the same stored list.
  const tags = listTags(korva, forumId);
  hub.send(rights.viewers(forumId), 'forum_tags_update', { forum_id: forumId, tags });
  return tags;
}
