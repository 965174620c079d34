/** Forums as the page keeps them, with the real server. */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { as, cutConnections, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type {
  Channel,
  ForumPost,
  ForumTag,
  Id,
  Server,
  ServerPayload,
  Session,
} from '../../../domain/records.ts';
import { apiConfig } from '../api/index.ts';
import { ClientStore } from '../store/index.ts';
import { forumStore, loadForum, loadMore, probePost, setupForums } from './index.ts';
import { loadTags } from './load-forum.ts';

apiConfig.baseUrl = serverUrl;

const state = () => ClientStore.getState();
const forums = () => forumStore.getState();
const until = (check: () => void) => vi.waitFor(check, { interval: 10 });
const list = () => forums().lists[forum.id]!;
/** The titles in the list, those with news marked. */
const titles = () =>
  list().ids.map((id) => `${forums().posts[id]!.title}${forums().posts[id]!.unread ? ' *' : ''}`);

let ali: Session;
let veli: Session;
let server: Server;
let forum: Channel;

const post = (title: string, ...tags: ForumTag[]) =>
  as(veli.token, `POST /api/channels/${forum.id}/posts`, {
    title,
    content: `${title}?`,
    tag_ids: tags.map(({ id }) => id),
  }) as Promise<ForumPost>;

const reply = (postId: Id, who = veli) =>
  as(who.token, `POST /api/channels/${postId}/messages`, { content: 'Bence de' });

const setTags = (...names: string[]) =>
  as(veli.token, `PUT /api/channels/${forum.id}/tags`, {
    tags: names.map((name) => ({ name, emoji: null })),
  }) as Promise<ForumTag[]>;

/** The server does what the page asks of the forum next, and its answer waits. */
const holdPosts = () => makeTrouble(ali, { on: `GET /api/channels/${forum.id}/posts`, hold: true, times: 1 });

let stopForums: () => void;

beforeEach(async () => {
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  stopForums = setupForums();
  [ali, veli] = [await signUp('ali'), await signUp('veli')];
  server = (await as(veli.token, 'POST /api/servers', { name: 'Masa', template: 'community' })) as Server;
  const invite = (await as(veli.token, `POST /api/servers/${server.id}/invites`, {})) as { code: string };
  await as(ali.token, 'POST /api/servers/join', { invite_code: invite.code });
  const { channels } = (await as(ali.token, `GET /api/servers/${server.id}`)) as ServerPayload;
  forum = channels.find(({ kind }) => kind === 'forum')!;
  await state().signIn(ali.token, ali.user);
  await state().selectServer(server.id);
  await until(() => expect(state()).toMatchObject({ gatewayStatus: 'open', readStatesLoaded: true }));
});

afterEach(() => {
  stopForums();
  state().signOut();
  localStorage.clear();
  vi.restoreAllMocks();
});

test('what is new in a post is unread there and in its forum, until the post is read', async () => {
  const { id } = await post('Ses yok');
  await loadForum(forum.id);
  const marks = () => [Boolean(forums().posts[id]!.unread), Boolean(state().unread[forum.id])];
  const hears = async (who = veli) => {
    const before = forums().posts[id]!.message_count;
    await reply(id, who);
    await until(() => expect(forums().posts[id]!.message_count).toBe(before + 1));
  };

  state().selectChannel(server.id, id);
  await until(() => expect(marks()).toEqual([false, false]));
  await hears();
  expect(marks()).toEqual([false, false]);

  // A look at the list reads nothing.
  state().selectChannel(server.id, forum.id);
  await hears();
  await until(() => expect(marks()).toEqual([true, true]));
  await loadForum(forum.id);
  expect(marks()).toEqual([true, true]);
  await hears(ali);
  await until(() => expect(marks()).toEqual([false, false]));
});

test('pages follow each other without holes or doubles while posts come, move and go', async () => {
  const made: ForumPost[] = [];
  for (let n = 1; n <= 60; n += 1) made.push(await post(`${n}`));
  const ids = (...numbers: number[]) => numbers.map((n) => made[n - 1]!.id);
  await loadForum(forum.id);
  expect(list()).toMatchObject({ ids: ids(...down(60, 36)), hasMore: true });

  await as(veli.token, `DELETE /api/channels/${made[49]!.id}`);
  await reply(made[0]!.id);
  const newest = await post('yeni');
  await until(() => expect(list().ids[0]).toBe(newest.id));
  // Locking an old post doesn't bring it to the top.
  await as(veli.token, `PATCH /api/forum-posts/${made[4]!.id}`, { locked: true });
  await until(() => expect(forums().posts[made[4]!.id]?.locked).toBe(true));
  while (list().hasMore) await loadMore(forum.id);
  const all = [newest.id, ...ids(1, ...down(60, 51), ...down(49, 2))];
  expect(list().ids).toEqual(all);

  // Who comes back finds what they had read.
  state().selectChannel(server.id, forum.id);
  await loadForum(forum.id);
  expect(list().ids).toEqual(all);

  await cutConnections(ali);
  await until(() => expect(state().gatewayStatus).not.toBe('open'));
  const missed = await post('kaçan');
  await until(() => expect(list().ids.slice(0, 25)).toEqual([missed.id, ...all.slice(0, 24)]));
});

const down = (from: number, to: number) => Array.from({ length: from - to + 1 }, (_, place) => from - place);

test('only the latest choice of order and tag counts', async () => {
  const [soru, fikir] = (await setTags('Soru', 'Fikir')) as [ForumTag, ForumTag];
  const first = await post('ilk', soru);
  for (let n = 0; n < 25; n += 1) await post(`${n}`, soru);
  await post('öneri', fikir);
  await loadForum(forum.id);

  const slow = await holdPosts();
  const page = loadMore(forum.id);
  await slow.met();
  await loadForum(forum.id, { tag: fikir.id });
  await slow.end();
  await page;
  expect(titles()).toEqual(['öneri *']);

  await makeTrouble(ali, { on: `GET /api/channels/${forum.id}/posts`, status: 500, times: 1 });
  await loadForum(forum.id, { tag: soru.id });
  expect(list()).toMatchObject({ ids: [], tag: soru.id, error: expect.any(String) as string });
  await loadForum(forum.id, { tag: fikir.id });

  // What hasn't the tag stays out; a filter goes with its tag, or nobody could take it back.
  await loadTags(forum.id);
  await reply(first.id);
  await until(() => expect(forums().posts[first.id]!.message_count).toBe(2));
  expect(titles()).toEqual(['öneri *']);
  await as(veli.token, `PUT /api/channels/${forum.id}/tags`, { tags: [soru] });
  await until(() => expect(list()).toMatchObject({ tag: null, loading: false }));
  expect(titles()).toHaveLength(25);
});

test('a post that was opened while the list was on its way is in it, a deleted one is not', async () => {
  const old = await post('eski');
  await loadForum(forum.id);
  const slow = await holdPosts();
  const loading = loadForum(forum.id);
  await slow.met();
  const fresh = await post('yeni');
  await as(veli.token, `DELETE /api/channels/${old.id}`);
  await until(() => expect(list().ids).toEqual([fresh.id]));
  await slow.end();
  await loading;
  expect(list().ids).toEqual([fresh.id]);
});

test('only a refusal makes a post missing; whoever has a deleted post open comes to its forum', async () => {
  const { id } = await post('Ses yok');
  await until(() => expect(forums().posts[id]).toBeDefined());
  forumStore.setState({ posts: {} });
  await makeTrouble(ali, { on: 'GET /api/forum-posts', status: 500, times: 1 });
  await probePost(id);
  expect(forums().posts[id]).toBeUndefined();
  await probePost(id);
  expect(forums().posts[id]?.title).toBe('Ses yok');

  state().selectChannel(server.id, id);
  // Nothing is known of it after a reload.
  ClientStore.setState({ knownChannels: {}, details: {} });
  forumStore.setState({ posts: {} });
  await state().selectServer(server.id);
  expect(state().lastChannel[server.id]).toBe(id);
  await as(veli.token, `DELETE /api/channels/${id}`);
  await until(() => expect(state().lastChannel[server.id]).toBe(forum.id));
  expect(state().knownChannels[id]).toBeUndefined();
});
