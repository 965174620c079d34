/*
 * Drives forums and followed announcements through the HTTP routes and compares the answers with
 * the events that an open connection hears. Each test builds its own people and server with meet,
 * so the tests share only the running server. Reading the events through heard also clears them
 * away, so each comparison covers just what happened since the last one. Steps within a test build
 * on each other: posts, tags and rights made early are counted on later.
 */
import { expect, test } from 'vitest';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type {
  AuditEntry,
  ForumPost,
  ForumTag,
  Invite,
  Message,
  Role,
  Server,
  ServerPayload,
} from '../../domain/records.ts';
import { startServer, type Line } from '../testing.ts';

const korva = await startServer();

/**
 * Presence and read events are left out, because the exact lists below compare only what happens
 * to posts and messages.
 */
const heard = async (line: Line) =>
  (await line.events()).filter(({ t }) => !/^(presence|read)/.test(t)).map(({ t, d }) => [t, d] as const);

/**
 * Makes an owner with a server from the template and a member who joined by invite. The returned
 * channel function gives the id of the first channel of a kind, and fails if the template has
 * none.
 */
async function meet(ownerName: string, memberName: string, template: string) {
  const [owner, member] = [await korva.person(ownerName), await korva.person(memberName)];
  const { id } = await owner.ask<Server>('POST /api/servers', { name: ownerName, template });
  const { code } = await owner.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await member.ask(`POST /api/invites/${code}`);
  const { channels } = await owner.ask<ServerPayload>(`GET /api/servers/${id}`);
  const channel = (kind: string) => channels.find((one) => one.kind === kind)!.id;
  return { owner, member, channel, code, serverId: id };
}

test('posts: activity, then the post, then the message; tags, order and locks', async () => {
  const { owner, member, channel } = await meet('ayse', 'can', 'community');
  const forum = channel('forum');
  // The connection is opened before anything is posted, so that it hears all of it.
  const line = await owner.connect();
  const [question, idea] = await owner.ask<ForumTag[]>(`PUT /api/channels/${forum}/tags`, {
    tags: [
      { name: 'Soru', emoji: null },
      { name: 'Fikir', emoji: '💡' },
    ],
  });
  // Drops the events of the tag change, which would otherwise stand at the front of the next list.
  await heard(line);
  const make = (title: string, tag: ForumTag | undefined) =>
    member.ask<ForumPost>(`POST /api/channels/${forum}/posts`, {
      title,
      content: `${title}?`,
      tag_ids: [tag!.id],
    });
  const first = await make('Ses yok', question);
  // The post is not unread for its author, since one's own messages do not count; the owner's
  // event below carries the same post with unread true.
  expect(first).toMatchObject({ preview: 'Ses yok?', message_count: 1, unread: false, tags: [question!.id] });
  expect(await heard(line)).toMatchObject([
    ['forum_activity', { post_id: first.id, title: 'Ses yok', author_id: member.id }],
    ['forum_post_create', { id: first.id, message_count: 1, unread: true }],
    ['message_create', { channel_id: first.id, content: 'Ses yok?' }],
  ]);
  // With one message in the post, last_message_id is its opening, so the edit must also renew the
  // preview in the list.
  await member.ask(`PATCH /api/messages/${first.last_message_id}`, { content: 'Ses gelmiyor.' });
  expect(await heard(line)).toMatchObject([
    ['message_update', {}],
    ['forum_post_update', { id: first.id, preview: 'Ses gelmiyor.' }],
  ]);
  await make('Film gecesi', idea);
  // This answer makes the older post the most recently active one and unread for the member, which
  // the sorted lists below rely on.
  await owner.ask(`POST /api/channels/${first.id}/messages`, { content: 'Hoparlörü aç.' });

  const titles = async (query: string) => {
    const answer = await member.ask<{ posts: ForumPost[]; has_more: boolean }>(
      `GET /api/channels/${forum}/posts?${query}`,
    );
    // A star marks a title that is unread for the member.
    return [answer.posts.map((post) => `${post.title}${post.unread ? ' *' : ''}`), answer.has_more];
  };
  expect(await titles('sort=activity')).toEqual([['Ses yok *', 'Film gecesi'], false]);
  // Two posts exist and one is asked for, so has_more must be true.
  expect(await titles('sort=created&limit=1')).toEqual([['Film gecesi'], true]);
  expect(await titles(`tag=${question!.id}`)).toEqual([['Ses yok *'], false]);

  // The forum's slow mode holds for posts and for what is written in them.
  await owner.ask(`PATCH /api/channels/${forum}`, { slowmode: 60 });
  const slow = await make('Yavaş', idea);
  await expect(make('Bir daha', idea)).rejects.toThrow('429');
  const reply = { content: 'Ben de.' };
  expect(await member.status(`POST /api/channels/${slow.id}/messages`, reply)).toBe(429);
  // The owner looks after the forum and is not held back by slow mode.
  expect(await owner.status(`POST /api/channels/${slow.id}/messages`, reply)).toBe(200);
  // Without this reset the member's next posts would be refused with 429.
  await owner.ask(`PATCH /api/channels/${forum}`, { slowmode: 0 });

  // The list shows the beginning of a long opening, and no half word or emoji.
  for (const [content, beginning] of [
    ['Herkes geldi. '.repeat(20), `${'Herkes geldi. '.repeat(13)}Herkes geldi…`],
    ['🎲'.repeat(300), '🎲'.repeat(200)],
  ]) {
    // Of the first 200 characters, 14 sentences of 14 make 196 and "Herk" fills the rest; ". Herk"
    // is then replaced by "…". The emoji have no blank, so all 200 stay and no "…" is added.
    const post = await member.ask<ForumPost>(`POST /api/channels/${forum}/posts`, { title: 'Uzun', content });
    expect(post.preview).toBe(beginning);
  }

  // A tag that goes leaves its posts; a locked post is left to moderators.
  await owner.ask(`PUT /api/channels/${forum}/tags`, { tags: [idea] });
  expect(await member.ask(`GET /api/forum-posts/${first.id}`)).toMatchObject({ tags: [], message_count: 2 });
  await owner.ask(`PATCH /api/forum-posts/${first.id}`, { locked: true });
  // The author could close the post before; once it is locked, only a moderator can.
  expect(await member.status(`PATCH /api/forum-posts/${first.id}`, { closed: true })).toBe(403);
  expect(await member.status(`POST /api/channels/${first.id}/messages`, { content: 'Olmadı' })).toBe(403);
});

test('whoever looks after a forum needs no rules there; what they take away leaves a trace, a ban no titles', async () => {
  const { owner, member, channel, serverId: server } = await meet('nil', 'oya', 'community');
  const forum = channel('forum');
  const make = (title: string) =>
    member.ask<ForumPost>(`POST /api/channels/${forum}/posts`, { title, content: 'Merhaba' });
  await owner.ask(`PUT /api/servers/${server}/rules`, {
    message: null,
    rules: ['Nazik ol.'],
    required: true,
  });
  // The member has not accepted the rules, so the post is refused until the overwrite below lets
  // them look after the forum.
  await expect(make('Selam')).rejects.toThrow('kurallarını kabul et');
  const rights = { kind: 'member', allow: PERMISSIONS.MANAGE_MESSAGES, deny: 0 };
  await owner.ask(`PUT /api/channels/${forum}/overwrites/${member.id}`, rights);

  const [first, second, third] = [await make('Bir'), await make('İki'), await make('Üç')];
  await owner.ask(`DELETE /api/channels/${first.id}`);
  // The member removes their own post, which must not appear in the log; only the owner's removal
  // of "Bir" does.
  await member.ask(`DELETE /api/channels/${second.id}`);
  const log = await owner.ask<AuditEntry[]>(`GET /api/servers/${server}/audit-log?action=channel_delete`);
  expect(log).toMatchObject([{ target_name: 'Bir', details: { kind: 'forum_post', target_name: 'Oya' } }]);

  await make('Dört');
  // The owner's answer keeps "Üç" alive through the ban, while "Dört" holds nothing but the banned
  // member's words and has to go with them.
  await owner.ask(`POST /api/channels/${third.id}/messages`, { content: 'Hoş geldin' });
  await owner.ask(`PUT /api/servers/${server}/bans/${member.id}`, { delete_message_seconds: 3600 });
  const { posts } = await owner.ask<{ posts: ForumPost[] }>(`GET /api/channels/${forum}/posts`);
  expect(posts.map(({ title }) => title)).toEqual(['Üç']);
});

test('a published announcement is copied into every channel that follows', async () => {
  const { owner, channel, code, serverId } = await meet('derya', 'efe', 'gaming');
  const { owner: follower, member, channel: there } = await meet('fatma', 'gizem', 'blank');
  const [source, target] = [channel('announcement'), there('text')];
  // The follower is not in the source's server, so the channel is answered as not found rather
  // than forbidden.
  expect(await follower.status(`POST /api/channels/${source}/followers`, { channel_id: target })).toBe(404);
  // Only who sees the source can follow it.
  await owner.ask(`POST /api/channels/${source}/followers`, { channel_id: channel('text') });
  const insider = await korva.person('hakan');
  await insider.ask('POST /api/servers/join', { invite_code: code });
  await insider.ask(`POST /api/channels/${channel('text')}/messages`, { content: 'Okundu mu?' });
  const line = await owner.connect();
  const draft = await owner.ask<Message>(`POST /api/channels/${source}/messages`, {
    content: 'Turnuva var!',
  });
  await heard(line);
  // One channel follows the source, hence one delivery.
  expect(await owner.ask(`POST /api/messages/${draft.id}/publish`)).toEqual({ delivered: 1 });
  expect(await heard(line)).toMatchObject([
    ['message_update', { id: draft.id, published_at: expect.any(String) as string }],
    [
      'message_create',
      {
        channel_id: channel('text'),
        kind: 'crosspost',
        content: 'Turnuva var!',
        crosspost: { server_name: 'derya', channel_name: 'duyurular' },
      },
    ],
  ]);
  // Her announcement went there without her: she has still to read who joined and what was written.
  const { read_states } = (await owner.connect()).ready;
  // The three are the joining of efe, the joining of hakan and his question; the copy of her own
  // announcement is not among them.
  expect(read_states!.find((state) => state.channel_id === channel('text'))).toMatchObject({
    unread_count: 3,
  });
  // A message can be published only once.
  expect(await owner.status(`POST /api/messages/${draft.id}/publish`)).toBe(409);

  // Who is timed out may not publish what they wrote before.
  const { id: role } = await owner.ask<Role>(`POST /api/servers/${serverId}/roles`, {
    permissions: PERMISSIONS.MANAGE_MESSAGES,
  });
  // The role gives hakan the right to manage messages, so that the refusal below comes from the
  // timeout and not from a missing right.
  await owner.ask(`PUT /api/servers/${serverId}/members/${insider.id}/roles`, { roles: [role] });
  const his = await insider.ask<Message>(`POST /api/channels/${source}/messages`, { content: 'Reklam' });
  await owner.ask(`PUT /api/servers/${serverId}/members/${insider.id}/timeout`, { seconds: 60 });
  expect(await insider.status(`POST /api/messages/${his.id}/publish`)).toBe(403);
  // The last one asking belongs to the other server and does not see the message at all.
  expect(await member.status(`POST /api/messages/${draft.id}/publish`)).toBe(404);
});
