import { expect, test } from 'vitest';
import type { Id, Message, ReadState, Role, Server, ServerPayload } from '../../domain/records.ts';
import { startServer, type Person } from '../testing.ts';

const korva = await startServer();
const ayse = await korva.person('ayse');
const can = await korva.person('can');
const { id: server, system_channel_id: general } = (await ayse.ask<{ servers: Server[] }>('GET /api/me'))
  .servers[0]!;
const { channels } = await ayse.ask<ServerPayload>(`GET /api/servers/${server}`);
const [media] = channels.filter(({ kind, id }) => kind === 'text' && id !== general).map(({ id }) => id) as [
  Id,
];

const write = (person: Person, channel: Id, content = 'selam') =>
  person.ask<Message>(`POST /api/channels/${channel}/messages`, { content });
const waiting = async (person: Person, channel: Id) => {
  const line = await person.connect();
  line.close();
  const state = line.ready.read_states!.find(({ channel_id }) => channel_id === channel);
  return state && [state.unread_count, state.mention_count];
};
const readEvents = async (line: Awaited<ReturnType<Person['connect']>>) =>
  (await line.events()).filter(({ t }) => t === 'read_state').map(({ d }) => d as ReadState);

test('what others write waits until it is read, on every device', async () => {
  const first = await write(ayse, media, 'bir @can');
  const second = await write(ayse, media, 'iki');
  expect([await waiting(can, media), await waiting(ayse, media)]).toEqual([
    [2, 1],
    [0, 0],
  ]);
  const line = await can.connect();
  // A point before something unread clears no marks, but other pages show what is left.
  await can.ask(`POST /api/channels/${media}/ack`, { message_id: first.id });
  const left = { channel_id: media, last_read_id: first.id, unread_count: 1, mention_count: 0 };
  expect((await line.events()).at(-1)).toMatchObject({ t: 'unread_counts', d: left });
  await can.ask(`POST /api/channels/${media}/ack`, { message_id: second.id });
  await can.ask(`POST /api/channels/${media}/ack`, { message_id: first.id });
  const state = { last_read_id: second.id, last_read_at: second.created_at, unread_count: 0 };
  expect(await readEvents(line)).toMatchObject([state, state]);

  const marked = await can.ask<ReadState>(`POST /api/channels/${media}/unread`, { message_id: first.id });
  expect(marked).toMatchObject({ last_read_id: '0', unread: true, unread_count: 2, mention_count: 1 });
  expect(await readEvents(line)).toEqual([marked]);
  // Whoever answers has read.
  await write(can, media);
  expect(await waiting(can, media)).toEqual([0, 0]);
  line.close();
});

test('what is new in a forum waits in its posts, which are read one by one or all at once', async () => {
  const { id: forum } = await ayse.ask<{ id: Id }>(`POST /api/servers/${server}/channels`, {
    name: 'forum',
    kind: 'forum',
  });
  const post = (title: string, content = 'Nasıl?') =>
    ayse.ask<{ id: Id; last_message_id: Id }>(`POST /api/channels/${forum}/posts`, { title, content });
  const calls = await post('Soru', '@can bilir');
  const other = await post('Duyuru');
  /** The titles, what calls first, with how much waits in each. */
  const waitingPosts = async () => {
    const { ready, close } = await can.connect();
    close();
    return ready.posts!.map(({ id, name }) => {
      const read = ready.read_states!.find(({ channel_id }) => channel_id === id)!;
      return [name, read.unread_count, read.mention_count];
    });
  };
  expect(await waitingPosts()).toEqual([
    ['Soru', 1, 1],
    ['Duyuru', 1, 0],
  ]);
  await can.ask(`POST /api/channels/${calls.id}/ack`, { message_id: calls.last_message_id });
  expect(await waitingPosts()).toEqual([['Duyuru', 1, 0]]);

  // One read point stands for all posts.
  await write(ayse, calls.id);
  const { read_states } = await can.ask<{ read_states: ReadState[] }>(`POST /api/servers/${server}/ack`);
  expect(read_states.map(({ channel_id }) => channel_id)).toEqual([forum]);
  expect([await waitingPosts(), await waiting(can, calls.id)]).toEqual([[], undefined]);
  expect(await can.ask(`POST /api/servers/${server}/ack`)).toEqual({ read_states: [] });
  const line = await can.connect();
  await can.ask(`POST /api/channels/${other.id}/unread`, { message_id: other.last_message_id });
  // Another page may never have heard of the post.
  const news = { id: other.id, server_id: server, forum_id: forum, name: 'Duyuru' };
  expect(await readEvents(line)).toMatchObject([{ channel_id: other.id, unread_count: 1, post: news }]);
  line.close();
  await write(ayse, calls.id);
  expect(await waitingPosts()).toEqual([
    ['Soru', 1, 0],
    ['Duyuru', 1, 0],
  ]);
});

test('deleting the newest message leaves nobody with an unread channel', async () => {
  const stays = await write(ayse, media);
  const goes = await write(ayse, media);
  await can.ask(`POST /api/channels/${media}/ack`, { message_id: goes.id });
  const line = await can.connect();
  await ayse.ask(`DELETE /api/messages/${goes.id}`);
  expect(await readEvents(line)).toMatchObject([{ channel_id: media, last_read_id: stays.id }]);

  // Neither when it was all that was new, nor when it was read while it was being deleted.
  await ayse.ask(`DELETE /api/messages/${(await write(ayse, media)).id}`);
  expect(await readEvents(line)).toMatchObject([{ last_read_id: stays.id, unread_count: 0 }]);
  const [read, gone] = [await write(ayse, media), await write(ayse, media)];
  await ayse.ask(`DELETE /api/messages/${gone.id}`);
  await can.ask(`POST /api/channels/${media}/ack`, { message_id: gone.id });
  expect(await readEvents(line)).toMatchObject([{ last_read_id: read.id, unread_count: 0 }]);
  line.close();
});

test('whoever was mentioned in a deleted message hears that it no longer calls them', async () => {
  const { id: role } = await ayse.ask<Role>(`POST /api/servers/${server}/roles`, { mentionable: true });
  await ayse.ask(`PUT /api/servers/${server}/members/${can.id}/roles`, { roles: [role] });
  await write(ayse, media);
  const calls = await write(ayse, media, `@can <@&${role}>`);
  const [his, hers] = [await can.connect(), await ayse.connect()];
  const deleted = async (line: typeof his) =>
    (await line.events()).find(({ t }) => t.startsWith('message_delete'))?.d;
  await ayse.ask(`DELETE /api/messages/${calls.id}`);
  const frame = { id: calls.id, channel_id: media };
  expect([await deleted(his), await deleted(hers)]).toEqual([{ ...frame, mentions: 1 }, frame]);

  // What was read called them no longer.
  const read = await write(ayse, media, '@can');
  await can.ask(`POST /api/channels/${media}/ack`, { message_id: read.id });
  await ayse.ask(`DELETE /api/messages/${read.id}`);
  expect(await deleted(his)).toEqual({ id: read.id, channel_id: media });

  // Neither does what was written in a post, though he has never opened it.
  const body = { name: 'sorular', kind: 'forum' };
  const { id: forum } = await ayse.ask<{ id: Id }>(`POST /api/servers/${server}/channels`, body);
  const post = await ayse.ask<{ id: Id; last_message_id: Id }>(`POST /api/channels/${forum}/posts`, {
    title: 'Soru',
    content: '@can biliyor mu?',
  });
  const answer = await write(ayse, post.id, '@can');
  await his.events();
  await ayse.ask(`DELETE /api/messages/${answer.id}`);
  expect(await deleted(his)).toEqual({ id: answer.id, channel_id: post.id, mentions: 1 });
  his.close();
  hers.close();
});

test('deleting all that is new in a post leaves it read, also for those who never opened it', async () => {
  const body = { name: 'sorular', kind: 'forum' };
  const { id: forum } = await ayse.ask<{ id: Id }>(`POST /api/servers/${server}/channels`, body);
  const post = await ayse.ask<{ id: Id }>(`POST /api/channels/${forum}/posts`, {
    title: 'Soru',
    content: 'Nasıl?',
  });
  await can.ask(`POST /api/servers/${server}/ack`);
  const line = await can.connect();
  await ayse.ask(`DELETE /api/messages/${(await write(ayse, post.id)).id}`);
  expect(await readEvents(line)).toMatchObject([{ channel_id: post.id, unread_count: 0 }]);
  line.close();
});

test('whoever comes to see a channel hears from where on it is new to them', async () => {
  const line = await can.connect();
  const { id } = await ayse.ask<{ id: Id }>(`POST /api/servers/${server}/channels`, {
    name: 'yeni',
    kind: 'text',
  });
  expect(await readEvents(line)).toMatchObject([{ channel_id: id, last_read_id: '0', unread_count: 0 }]);
  line.close();
});

test('newcomers have read everything, and see what comes after', async () => {
  const derya = await korva.person('derya');
  expect(await waiting(derya, media)).toEqual([0, 0]);
  await write(ayse, media);
  expect(await waiting(derya, media)).toEqual([1, 0]);
  await derya.ask(`PUT /api/users/@me/blocks/${ayse.id}`);
  expect(await waiting(derya, media)).toEqual([0, 0]);
});

test('roles are mentioned by those who have them, as long as that is allowed', async () => {
  const role = (mentionable: boolean) =>
    ayse.ask<Role>(`POST /api/servers/${server}/roles`, { name: 'Ekip', mentionable });
  const [open, closed] = [await role(true), await role(false)];
  await ayse.ask(`PUT /api/servers/${server}/members/${can.id}/roles`, { roles: [open.id, closed.id] });
  await can.ask(`POST /api/servers/${server}/ack`);
  const line = await can.connect();
  await write(ayse, general!, `<@&${open.id}> toplanıyor`);
  await write(ayse, general!, `<@&${closed.id}> toplanıyor`);
  // Their page may not know the server's roles.
  const heard = (await line.events()).flatMap(({ t, d }) => (t === 'message_create' ? [d.calls_role] : []));
  line.close();
  expect([heard, await waiting(can, general!)]).toEqual([
    [true, undefined],
    [2, 1],
  ]);
});

test('whoever sends a message on into a channel hasn’t read what waits there', async () => {
  await can.ask(`POST /api/servers/${server}/ack`);
  const { id } = await write(ayse, media, '@can');
  const line = await can.connect();
  const forward = { channel_ids: [media], note: 'bakın' };
  await can.ask(`POST /api/messages/${id}/forward`, forward);
  const heard = (await line.events()).flatMap(({ t, d }) => (t === 'message_create' ? [d.sent_on] : []));
  line.close();
  expect([heard, await waiting(can, media)]).toEqual([
    [true, true],
    [1, 1],
  ]);
  await can.ask(`POST /api/servers/${server}/ack`);
  await can.ask(`POST /api/messages/${id}/forward`, forward);
  expect(await waiting(can, media)).toEqual([0, 0]);
});

test('pages hear when something else than messages changes how much waits', async () => {
  const { id: role } = await ayse.ask<Role>(`POST /api/servers/${server}/roles`, { mentionable: true });
  await can.ask(`POST /api/servers/${server}/ack`);
  const { id } = await write(ayse, media, `<@&${role}>`);
  const line = await can.connect();
  const changes: [words: string, person: Person, body: object, unread: number, mentions: number][] = [
    [`PUT /api/servers/${server}/members/${can.id}/roles`, ayse, { roles: [role] }, 1, 1],
    [`PATCH /api/messages/${id}`, ayse, { content: 'kimse' }, 1, 0],
    [`PATCH /api/messages/${id}`, ayse, { content: '@can' }, 1, 1],
    [`PUT /api/users/@me/blocks/${ayse.id}`, can, {}, 0, 0],
    [`DELETE /api/users/@me/blocks/${ayse.id}`, can, {}, 1, 1],
  ];
  for (const [words, person, body, unread_count, mention_count] of changes) {
    await person.ask(words, body);
    const told = (await line.events()).filter(({ t }) => t === 'unread_counts').map(({ d }) => d);
    expect(told, words).toMatchObject([{ channel_id: media, unread_count, mention_count }]);
  }
  line.close();
});

test('what is written in a channel that was made while somebody was away waits for them', async () => {
  const body = { name: 'yeni', kind: 'text' };
  const { id } = await ayse.ask<{ id: Id }>(`POST /api/servers/${server}/channels`, body);
  await write(ayse, id);
  expect(await waiting(can, id)).toEqual([1, 0]);
});
