/*
 * Runs search against a real server over HTTP, with a fixed set of messages written once and known
 * by short names. A helper turns the results back into those names, so each case compares a query
 * with an ordered list. Server, people and messages are shared by all tests, so a test that
 * changes something has to undo it or keep to words that no other case looks for. The tests cover
 * matching and filters, then what each person may see, then edits and deletions.
 */
import { expect, test } from 'vitest';
import type { Id, Message, Server } from '../../domain/records.ts';
import { startServer, type Person } from '../testing.ts';

const korva = await startServer();
const ayse = await korva.person('ayse');
const can = await korva.person('can');
const { id: server, system_channel_id: channel } = (await ayse.ask<{ servers: Server[] }>('GET /api/me'))
  .servers[0]!;
const { id: dm } = await ayse.ask<{ id: Id }>('POST /api/dms', { user_ids: [can.id] });
const { id: hidden } = await ayse.ask<{ id: Id }>(`POST /api/servers/${server}/channels`, {
  name: 'gizli',
  kind: 'text',
});
// The role's id is the server's own. With this overwrite, can doesn't find what is written there,
// while ayse still does.
await ayse.ask(`PUT /api/channels/${hidden}/overwrites/${server}`, { kind: 'role', allow: 0, deny: 2048 });

const write = async (person: Person, place: Id, content: string, extra = {}) =>
  (await person.ask<Message>(`POST /api/channels/${place}/messages`, { content, ...extra })).id;
/**
 * Uploads with can's token, so the files go into messages that can writes. Only the type 'gif'
 * sends image bytes; any other sends a short text.
 */
const upload = async (filename: string, type: string) => {
  const response = await fetch(`${korva.url}/api/attachments?filename=${encodeURIComponent(filename)}`, {
    method: 'POST',
    headers: { authorization: `Bearer ${can.token}` },
    body: type === 'gif' ? Buffer.from('R0lGODlhAQABAAAAACwAAAAAAQABAAA=', 'base64') : Buffer.from('metin'),
  });
  return ((await response.json()) as { id: Id }).id;
};

/**
 * Each write is awaited before the next, so the order here is the order of creation, on which the
 * expected lists rest.
 */
const named: Record<string, Id> = {
  tea: await write(ayse, channel!, 'Çay demlendi, ISLIK çalıyor'),
  games: await write(can, channel!, 'Oyunlar nerede? @ayse'),
  secret: await write(ayse, hidden, 'gizli çay'),
  letter: await write(ayse, dm, 'çay içelim mi? https://ornek.com'),
  file: await write(can, channel!, '', { attachment_ids: [await upload('Şema taslağı.txt', 'txt')] }),
  poll: await write(ayse, channel!, '', {
    poll: {
      question: 'Hangi şenlik?',
      options: [{ text: 'Göl' }, { text: 'Dağ' }],
      multi: false,
      duration: 1,
    },
  }),
  picture: await write(can, channel!, 'bak', { attachment_ids: [await upload('kedi.gif', 'gif')] }),
  kyoto: await write(ayse, channel!, '明日は京都へ行く'),
  arabic: await write(ayse, channel!, 'Əli: سلام علي'),
};
await ayse.ask(`PUT /api/messages/${named.games}/pin`);

/**
 * An id that isn't in named turns into undefined and fails the comparison. The total must equal
 * the number of messages returned, which holds as long as all results fit on one page.
 */
const find = async (person: Person, query: Record<string, string>) => {
  const { messages, total } = await person.ask<{ messages: Message[]; total: number }>(
    `GET /api/search?${new URLSearchParams(query)}`,
  );
  const found = messages.map(({ id }) => Object.keys(named).find((name) => named[name] === id));
  expect(total).toBe(found.length);
  return found;
};

// Results come newest first unless sort says otherwise. Words match from their beginning and all
// are needed: 'oyu' finds Oyunlar, 'yunlar' doesn't, and the operators in '"çay" OR * NEAR(' are
// only more words to be found.
test.each([
  [{ q: 'cay' }, ['tea']],
  [{ q: 'ıslık dem' }, ['tea']],
  [{ q: 'oyu' }, ['games']],
  [{ q: 'yunlar' }, []],
  [{ q: 'sema' }, ['file']],
  [{ q: 'senlik' }, ['poll']],
  [{ q: '"çay" OR * NEAR(' }, []],
  [{ q: '***' }, []],
  [{ q: '京都' }, ['kyoto']],
  [{ q: 'eli علی' }, ['arabic']],
  [{ author_id: can.id, sort: 'asc' }, ['games', 'file', 'picture']],
  [{ has: 'file' }, ['picture', 'file']],
  [{ has: 'image' }, ['picture']],
  [{ pinned: '1' }, ['games']],
  [{ mentions: 'me' }, ['games']],
  [{ q: 'cay', before: '2020-01-01T00:00:00.000Z' }, []],
])('in the server, %j finds %j', async (query, expected) => {
  // The message games calls ayse, so only she can find it by mentions; can asks everything else.
  const person = 'mentions' in query ? ayse : can;
  expect(await find(person, { server_id: server, voice: '1', ...query })).toEqual(expected);
});

test('nobody finds what they may not read', async () => {
  // The hidden message is the newer one and so comes first.
  expect(await find(ayse, { server_id: server, q: 'cay' })).toEqual(['secret', 'tea']);
  expect(await find(can, { all: '1', q: 'cay' })).toEqual(['letter', 'tea']);
  expect(await find(can, { channel_id: dm, has: 'link' })).toEqual(['letter']);
  const derya = await korva.person('derya');
  expect(await find(derya, { channel_id: dm, q: 'cay' })).toEqual([]);
  expect(await find(derya, { all: '1', q: 'cay' })).toEqual(['tea']);
  // can wrote the message that calls ayse, so blocking him takes it from her mentions. The block
  // is lifted since the next test writes in their conversation.
  await ayse.ask(`PUT /api/users/@me/blocks/${can.id}`);
  expect(await find(ayse, { server_id: server, mentions: 'me' })).toEqual([]);
  await ayse.ask(`DELETE /api/users/@me/blocks/${can.id}`);
});

// Neither word stands in the messages above, so the totals count this one message alone.
test('search follows edits and deletions', async () => {
  const id = await write(can, dm, 'armut');
  const search = (q: string) => can.ask<{ total: number }>(`GET /api/search?channel_id=${dm}&q=${q}`);
  await can.ask(`PATCH /api/messages/${id}`, { content: 'elma' });
  expect([(await search('armut')).total, (await search('elma')).total]).toEqual([0, 1]);
  await can.ask(`DELETE /api/messages/${id}`);
  expect((await search('elma')).total).toBe(0);
});
