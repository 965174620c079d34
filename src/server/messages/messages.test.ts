import { expect, test, vi } from 'vitest';
import type { GatewayFrame } from '../../domain/frames.ts';
import type { Channel, Id, Message, Poll, Server, ServerPayload } from '../../domain/records.ts';
import { startServer, type Line, type Person } from '../testing.ts';

const korva = await startServer({ withTrouble: true });
const ayse = await korva.person('ayse');
const can = await korva.person('can');
const derya = await korva.person('derya');

/** A server of Ayşe's with Can in it; Derya stays outside. */
async function room(): Promise<{ server: Id; channel: Id; announcements: Id; forum: Id }> {
  const { id: server } = await ayse.ask<Server>('POST /api/servers', { name: 'Oda', template: 'blank' });
  const { code } = await ayse.ask<{ code: string }>(`POST /api/servers/${server}/invites`, {
    max_age: 0,
    max_uses: 0,
  });
  const make = (kind: string) =>
    ayse.ask<Channel>(`POST /api/servers/${server}/channels`, { name: kind, kind }).then(({ id }) => id);
  const [announcements, forum] = [await make('announcement'), await make('forum')];
  await can.ask(`POST /api/invites/${code}`);
  const { channels } = await ayse.ask<ServerPayload>(`GET /api/servers/${server}`);
  return { server, channel: channels.find(({ kind }) => kind === 'text')!.id, announcements, forum };
}

const write = (person: Person, channel: Id, content: string, extra = {}) =>
  person.ask<Message>(`POST /api/channels/${channel}/messages`, { content, ...extra });
const read = (person: Person, channel: Id, query = '') =>
  person.ask<Message[]>(`GET /api/channels/${channel}/messages?limit=50${query}`);
const names = (events: GatewayFrame[]) => events.map(({ t }) => t);
const poll = { question: 'Ne?', options: [{ text: 'Tavla' }, { text: 'Okey' }], multi: false, duration: 1 };

test('each operation is open to those whom it is for, and to nobody else', async () => {
  const { channel } = await room();
  const own = await write(can, channel, 'merhaba');
  const asked = await write(can, channel, '', { poll });
  await can.ask(`PUT /api/messages/${own.id}/reactions/👍`);
  const message = `/api/messages/${own.id}`;
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString();
  // The words of the request, its body, and the answers to Can (author), Ayşe (owner) and Derya (not a member).
  const table: [string, object | undefined, number, number, number][] = [
    [`GET /api/channels/${channel}/messages`, undefined, 200, 200, 404],
    [`POST /api/channels/${channel}/messages`, { content: 'selam' }, 200, 200, 404],
    [`PATCH ${message}`, { content: 'merhaba!' }, 200, 403, 404],
    [`PUT ${message}/reactions/${encodeURIComponent('❤️')}`, undefined, 204, 204, 404],
    [`GET ${message}/reactions/${encodeURIComponent('👍')}`, undefined, 200, 200, 404],
    [`DELETE ${message}/reactions/${encodeURIComponent('👍')}`, undefined, 204, 204, 404],
    [`PUT ${message}/pin`, undefined, 403, 204, 404],
    [`GET /api/channels/${channel}/pins`, undefined, 200, 200, 404],
    [`DELETE ${message}/pin`, undefined, 403, 204, 404],
    [`POST ${message}/forward`, { channel_ids: [channel] }, 200, 200, 404],
    [`PUT /api/messages/${asked.id}/poll/votes`, { options: [1] }, 200, 200, 404],
    [`POST /api/messages/${asked.id}/poll/end`, undefined, 200, 403, 404],
    [`POST /api/channels/${channel}/ack`, { message_id: own.id }, 204, 204, 404],
    [`POST /api/channels/${channel}/unread`, { message_id: own.id }, 200, 200, 404],
    [`PUT /api/users/@me/saved/${own.id}`, undefined, 200, 200, 404],
    [`PUT /api/users/@me/reminders/${own.id}`, { remind_at: tomorrow }, 200, 200, 404],
    [`DELETE /api/messages/${asked.id}`, undefined, 204, 404, 404],
    [`DELETE ${message}`, undefined, 204, 404, 404],
  ];
  for (const [words, body, ...expected] of table) {
    const given = [];
    for (const person of [derya, can, ayse]) given.unshift(await person.status(words, body));
    const [owner, author, stranger] = given;
    expect([words, author, owner, stranger]).toEqual([words, ...expected]);
  }
});

test('content comes back as it was sent, in the order of writing, and pages join without a gap', async () => {
  const { channel } = await room();
  const contents = Array.from({ length: 120 }, (_, i) => `  ${i}\n\u0065\u0301 İIıi <b>&amp; \u{1f469}‍🚀 `);
  for (const content of contents) expect((await write(can, channel, content)).content).toBe(content);
  const newest = await read(ayse, channel);
  const older = await read(ayse, channel, `&before=${newest[0]!.id}`);
  const oldest = await read(ayse, channel, `&before=${older[0]!.id}`);
  const all = [...oldest, ...older, ...newest].filter(({ kind }) => kind === 'default');
  expect(all.map(({ content }) => content)).toEqual(contents);
  expect(new Set(all.map(({ created_at }) => created_at)).size).toBe(120);
  expect(await read(ayse, channel, `&after=${older.at(-1)!.id}`)).toEqual(newest);
  // Pages tell by half a page on either side that there is more.
  const around = await read(ayse, channel, `&around=${all[60]!.id}`);
  expect([around.length, around.findIndex(({ id }) => id === all[60]!.id)]).toEqual([50, 24]);
  // SQLite would cut it short.
  await expect(write(can, channel, 'a\0b')).rejects.toThrow('400');

  // A page may know a message that is gone by now: its neighbours are still found, the message isn't.
  const gone = older[0]!.id;
  await can.ask(`DELETE /api/messages/${gone}`);
  expect(await read(ayse, channel, `&before=${gone}`)).toEqual(oldest);
  expect((await read(ayse, channel, `&after=${gone}`))[0]).toEqual(older[1]);
  await expect(read(ayse, channel, `&around=${gone}`)).rejects.toThrow('404');
});

test('a message whose answer was lost is there, once', async () => {
  const { channel } = await room();
  const line = await ayse.connect();
  korva.trouble.add({ on: 'POST /api/channels', drop: true, times: 1 });
  await expect(write(can, channel, 'ulaştı mı?')).rejects.toThrow();
  expect((await read(can, channel)).filter(({ content }) => content === 'ulaştı mı?')).toHaveLength(1);
  expect(names(await line.events())).toEqual(['message_create']);
});

test('who sees the channel hears of every change, the others of none', async () => {
  const { channel } = await room();
  const lines = [await ayse.connect(), await can.connect(), await derya.connect()];
  const heard = async (): Promise<string[][]> =>
    Promise.all(lines.map(async (line) => names(await line.events())));
  const { id } = await write(can, channel, 'biir', { poll });
  const message = `/api/messages/${id}`;
  const table: [() => Promise<unknown>, string[]][] = [
    [() => can.ask(`PATCH ${message}`, { content: 'bir' }), ['message_update']],
    [() => ayse.ask(`PUT ${message}/pin`), ['message_update']],
    [() => ayse.ask(`PUT ${message}/pin`), []],
    [() => ayse.ask(`PUT ${message}/reactions/👍`), ['reaction_add']],
    [() => ayse.ask(`PUT ${message}/reactions/👍`), []],
    [() => ayse.ask(`DELETE ${message}/reactions/👍`), ['reaction_remove']],
    [() => ayse.ask(`DELETE ${message}/reactions/👍`), []],
    [() => ayse.ask(`PUT ${message}/poll/votes`, { options: [0] }), ['poll_update']],
    [() => can.ask(`POST ${message}/poll/end`), ['poll_update']],
  ];
  await heard();
  for (const [change, events] of table) {
    await change();
    expect(await heard()).toEqual([events, events, []]);
  }
  lines[1]!.send('typing', { channel_id: channel });
  lines[2]!.send('typing', { channel_id: channel });
  await lines[1]!.events();
  expect(await heard()).toEqual([['typing_start'], [], []]);
  await can.ask(`DELETE ${message}`);
  const [owners, authors, strangers] = await heard();
  expect([owners![0], authors![0], strangers]).toEqual(['message_delete', 'message_delete', []]);
});

test('everybody keeps their own marks on a poll, whoever changes its message', async () => {
  const { channel } = await room();
  const { id } = await write(can, channel, '', { poll });
  await ayse.ask(`PUT /api/messages/${id}/poll/votes`, { options: [1] });
  const [his, hers] = [await can.connect(), await ayse.connect()];
  await ayse.ask(`PUT /api/messages/${id}/pin`);
  const marks = async (line: Line) => {
    const [update] = (await line.events()) as { d: Message }[];
    return update!.d.poll!.options.map(({ votes, me }) => [votes, me]);
  };
  expect([await marks(his), await marks(hers)]).toEqual([
    [
      [0, false],
      [1, false],
    ],
    [
      [0, false],
      [1, true],
    ],
  ]);
  const vote = (options: number[]) => can.ask<Poll>(`PUT /api/messages/${id}/poll/votes`, { options });
  await expect(vote([0, 1])).rejects.toThrow('400');
  await expect(vote([7])).rejects.toThrow('400');
  expect(await vote([1])).toMatchObject({ voters: 2 });
  expect(await vote([])).toMatchObject({ voters: 1 });
});

test('slow mode lasts as long as it says, though the clock is set back meanwhile', async () => {
  const { channel } = await room();
  await ayse.ask(`PATCH /api/channels/${channel}`, { slowmode: 60 });
  await write(can, channel, 'ilk');
  korva.later(30);
  vi.setSystemTime(Date.now() - 3_600_000);
  await expect(write(can, channel, 'çok erken')).rejects.toThrow('429');
  korva.later(30);
  await write(can, channel, 'ikinci');
});

test('writing needs more in some places', async () => {
  const { server, channel, announcements, forum } = await room();
  const status = (person: Person, place: Id) =>
    person.status(`POST /api/channels/${place}/messages`, { content: 'selam' });
  const post = await can.ask<{ id: Id }>(`POST /api/channels/${forum}/posts`, {
    title: 'Soru',
    content: 'Nasıl?',
  });
  expect(await status(can, announcements)).toBe(403);
  expect(await status(ayse, announcements)).toBe(200);
  expect(await status(ayse, forum)).toBe(400);

  expect(await status(can, post.id)).toBe(200);
  await can.ask(`PATCH /api/forum-posts/${post.id}`, { closed: true });
  expect([await status(can, post.id), await status(ayse, post.id)]).toEqual([403, 200]);

  await ayse.ask(`PATCH /api/channels/${channel}`, { slowmode: 60 });
  expect([await status(can, channel), await status(can, channel)]).toEqual([200, 429]);
  await can.ask(`DELETE /api/messages/${(await read(can, channel)).at(-1)!.id}`);
  expect(await status(can, channel)).toBe(429);
  expect([await status(ayse, channel), await status(ayse, channel)]).toEqual([200, 200]);
  // Nothing is sent when one of the places refuses.
  const [{ id }] = (await read(can, post.id)) as [Message];
  const forward = { channel_ids: [post.id, channel] };
  const before = (await read(can, post.id)).length;
  expect(await ayse.status(`POST /api/messages/${id}/forward`, forward)).toBe(200);
  expect(await can.status(`POST /api/messages/${id}/forward`, forward)).toBe(403);
  expect(await read(can, post.id)).toHaveLength(before + 1);
  await ayse.ask(`PATCH /api/channels/${channel}`, { slowmode: 0 });

  await ayse.ask(`PUT /api/servers/${server}/rules`, { message: null, rules: ['Nazik ol'], required: true });
  expect([await status(can, channel), await status(ayse, channel)]).toEqual([403, 200]);
  await can.ask(`POST /api/servers/${server}/rules/accept`);
  expect(await status(can, channel)).toBe(200);

  await ayse.ask(`PUT /api/servers/${server}/members/${can.id}/timeout`, { seconds: 60 });
  expect([await status(can, channel), await can.status(`GET /api/channels/${channel}/messages`)]).toEqual([
    403, 200,
  ]);
  expect(await can.status(`PUT /api/messages/${id}/reactions/👍`)).toBe(403);
});

test('a post in a forum is announced before its messages arrive', async () => {
  const { forum } = await room();
  const line = await ayse.connect();
  const post = await can.ask<{ id: Id }>(`POST /api/channels/${forum}/posts`, {
    title: 'Soru',
    content: 'Nasıl?',
  });
  const { id } = await write(can, post.id, 'Kimse yok mu?');
  await can.ask(`DELETE /api/messages/${id}`);
  expect(names(await line.events())).toEqual([
    'forum_activity',
    'forum_post_create',
    'message_create',
    'forum_activity',
    'message_create',
    'message_delete',
    'forum_post_update',
  ]);
});

test('a quotation never shows what stands in a channel that the reader may not see', async () => {
  const [{ channel }, other] = [await room(), await room()];
  const secret = await write(ayse, other.channel, 'gizli');
  const near = await write(ayse, channel, 'a'.repeat(300));
  expect(await write(can, channel, 'bak', { reply_to_id: secret.id })).toMatchObject({ reply_to: null });
  const answer = await write(can, channel, 'bak', { reply_to_id: near.id });
  expect(answer.reply_to).toMatchObject({ content: 'a'.repeat(200), author: { username: 'ayse' } });
  await ayse.ask(`DELETE /api/messages/${near.id}`);
  expect((await read(can, channel)).at(-1)).toMatchObject({ reply_to_id: near.id, reply_to: null });
});

test('a message is as long as it is seen', async () => {
  const { channel } = await room();
  const { id } = await write(can, channel, 'kısa');
  const emoji = `<:kedi:${'0a'.repeat(16)}>`;
  const table: [content: string, status: number][] = [
    ['🙂'.repeat(2000), 200],
    ['a'.repeat(2001), 400],
    [emoji.repeat(333), 200],
    [emoji.repeat(334), 400],
    [`<#${channel}>`.repeat(50) + 'a'.repeat(1500), 200],
  ];
  for (const [content, status] of table) {
    expect(await can.status(`POST /api/channels/${channel}/messages`, { content })).toBe(status);
    expect(await can.status(`PATCH /api/messages/${id}`, { content })).toBe(status);
  }
});
