/*
 * Tries out conversations, blocks and calls from outside, against a running server. People act
 * through HTTP requests and through frames sent on their connections, and the tests compare the
 * answers and the frames that reach the others. All tests share one server and what earlier ones
 * left on it, so most make new people under names not used elsewhere. Reading a line takes what
 * has come since the last reading, so the order of the readings matters.
 */
import { expect, test } from 'vitest';
import type { DmChannel, Message } from '../../domain/records.ts';
import { startServer, type Line, type Person } from '../testing.ts';

const korva = await startServer();
const [ayse, can, derya] = (await Promise.all(['ayse', 'can', 'derya'].map(korva.person))) as [
  Person,
  Person,
  Person,
];

/**
 * Gives only the types of frames about conversations, messages and calls, so presence and voice
 * states don't disturb the comparisons. Called without using the result, it empties the line
 * before the step to be tested.
 */
const told = async (line: Line) =>
  (await line.events()).filter(({ t }) => /^(dm|message|call)_/.test(t)).map(({ t }) => t);

/** Two new people who share the ready-made community only, with their open conversation. */
async function strangers(names: [string, string]): Promise<[Person, Person, DmChannel]> {
  // Only the first person asks for the conversation. For the other one it stays unknown until
  // something is written in it.
  const [one, other] = [await korva.person(names[0]), await korva.person(names[1])];
  return [one, other, await one.ask<DmChannel>('POST /api/dms', { user_ids: [other.id] })];
}

const write = (person: Person, { id }: DmChannel, content = 'merhaba') =>
  person.ask(`POST /api/channels/${id}/messages`, { content });

/**
 * The request names the person by username, while the acceptance names the one who asked by id.
 */
const befriend = async (one: Person, other: Person) => {
  await one.ask('POST /api/friends', { username: other.user.username });
  await other.ask(`POST /api/friends/${one.id}/accept`);
};

test("a stranger's first message is a request; answering accepts it", async () => {
  const [one, other, dm] = await strangers(['efe', 'fatma']);
  const [his, hers] = [await one.connect(), await other.connect()];
  await told(his);
  expect(hers.ready.dms).toEqual([]);
  await write(one, dm);
  expect(await told(his)).toEqual(['message_create']);
  // The conversation must arrive before its message, or the receiver would get a message in a
  // channel they don't know. Its unread count already includes that message.
  const events = (await hers.events()).filter(({ t }) => /^(dm|message)/.test(t));
  expect(events).toMatchObject([
    { t: 'dm_create', d: { id: dm.id, recipients: [{ username: 'efe' }], request: true, unread: 1 } },
    { t: 'message_create', d: { content: 'merhaba' } },
  ]);
  // Writing back is enough to accept: the update with request false comes first, then the message,
  // which has no such field and so gives undefined.
  await write(other, dm);
  expect((await hers.events()).map(({ t, d }) => [t, (d as DmChannel).request])).toEqual([
    ['dm_update', false],
    ['message_create', undefined],
  ]);
  // Both ask for the same conversation.
  expect(await other.ask('POST /api/dms', { user_ids: [one.id] })).toMatchObject({
    id: dm.id,
    request: false,
  });
});

test('a new friend is heard, whatever became of the request from before', async () => {
  // The request is left waiting in the first case and ignored in the second. Both must end as an
  // open conversation.
  for (const [names, ignored] of [
    [['selin', 'murat'], false],
    [['pelin', 'rasim'], true],
  ] as const) {
    const [one, other, dm] = await strangers([...names]);
    await write(one, dm);
    if (ignored) await other.ask(`POST /api/dms/${dm.id}/ignore`);
    await befriend(one, other);
    await write(one, dm);
    // One message from before the friendship and one after it make 2, even where the first had
    // been ignored.
    expect(await other.ask('GET /api/dms')).toMatchObject([{ id: dm.id, request: false, unread: 2 }]);
  }
});

test('a connection tells who of the conversations is online, and how much waits in them', async () => {
  const [one, other, dm] = await strangers(['arda', 'bilge']);
  await write(one, dm);
  // This line must be open before the other person connects, or there would be nobody online to
  // tell of.
  const line = await one.connect();
  const { ready } = await other.connect();
  // The array must match in length too, so others from the common community may not appear here.
  expect(ready.people).toMatchObject([{ user_id: one.id, presence: { status: 'online' } }]);
  expect(ready.read_states).toContainEqual(expect.objectContaining({ channel_id: dm.id, unread_count: 1 }));
  line.close();
});

test('an ignored request stays away; a closed conversation comes back', async () => {
  const [one, other, dm] = await strangers(['gaye', 'hakan']);
  await write(one, dm);
  const line = await other.connect();
  await other.ask(`POST /api/dms/${dm.id}/ignore`);
  await write(one, dm);
  // The single dm_delete comes from ignoring. The message written afterwards sends nothing.
  expect(await told(line)).toEqual(['dm_delete']);
  expect(await other.status(`GET /api/channels/${dm.id}/messages`)).toBe(404);
  // Opening it by hand brings it back as a request still, with both messages counted, the one
  // written while it was ignored included.
  expect(await other.ask(`POST /api/dms/${dm.id}/open`)).toMatchObject({ request: true, unread: 2 });
  await other.ask(`POST /api/dms/${dm.id}/accept`);
  await other.ask(`DELETE /api/dms/${dm.id}`);
  // One frame each for opening, accepting and closing.
  expect(await told(line)).toEqual(['dm_create', 'dm_update', 'dm_delete']);
  expect(await other.ask('GET /api/dms')).toEqual([]);
  await write(one, dm);
  // Closing lasts only until the next message, which brings the conversation back ahead of itself.
  expect(await told(line)).toEqual(['dm_create', 'message_create']);
});

// Each row holds the receiver's setting, what links the two, and the status the sender gets. The
// title takes them in that order.
test.each([
  ['everyone', 'a common server', 200],
  ['servers', 'a common server', 200],
  ['servers', 'nothing in common', 403],
  ['friends', 'a common server', 403],
  ['friends', 'a friendship', 200],
  ['friends', 'an own first message', 200],
  ['everyone', 'a block', 403],
])('who takes messages from %s, with %s between them: %i', async (privacy, relation, status) => {
  const count = ++strangersMade;
  const [one, other, dm] = await strangers([`x${count}`, `y${count}`]);
  // Here the receiver has written first, so the sender may answer even someone who takes messages
  // from friends only.
  if (relation === 'an own first message')
    await write(other, await other.ask('POST /api/dms', { user_ids: [one.id] }));
  if (relation === 'a friendship') await befriend(one, other);
  if (relation === 'a block') await other.ask(`PUT /api/users/@me/blocks/${one.id}`);
  // The ready-made community is all that the two share, so leaving it is enough to part them.
  if (relation === 'nothing in common') {
    const { servers } = await one.ask<{ servers: { id: string }[] }>('GET /api/me');
    await one.ask(`POST /api/servers/${servers[0]!.id}/leave`);
  }
  // Set last, so that the relation above is made before the setting under test applies.
  await other.ask('PATCH /api/me', { dm_privacy: privacy });
  expect(await one.status(`POST /api/channels/${dm.id}/messages`, { content: 'selam' })).toBe(status);
});
/**
 * Stands below its use, which works because the test bodies run only after the whole module has
 * been read.
 */
let strangersMade = 0;

test('a blocked person has no way left to be noticed', async () => {
  const [one, other, dm] = await strangers(['nil', 'okan']);
  const poll = { question: 'Kim?', options: [{ text: 'Ben' }, { text: 'Sen' }], multi: false, duration: 1 };
  // Sent before the block, so that there is a message to edit, react to, vote on and pin
  // afterwards.
  const message = await one.ask<Message>(`POST /api/channels/${dm.id}/messages`, { content: 'selam', poll });
  await other.ask(`PUT /api/users/@me/blocks/${one.id}`);
  const [hers, his] = [await one.connect(), await other.connect()];

  const words = `/api/messages/${message.id}`;
  expect(await one.status(`PATCH ${words}`, { content: 'cevap ver' })).toBe(403);
  expect(await one.status(`PUT ${words}/reactions/${encodeURIComponent('👋')}`)).toBe(403);
  expect(await one.status(`PUT ${words}/poll/votes`, { options: [0] })).toBe(403);
  expect(await one.status(`PUT ${words}/pin`)).toBe(403);
  // Frames have no status to check. What counts is that nothing reaches the other line, so hers is
  // awaited first and his is read after it.
  hers.send('call_cancel', { channel_id: dm.id });
  hers.send('call_decline', { channel_id: dm.id });
  await hers.events();
  expect(await his.events()).toEqual([]);
});

test('a group: its people, its name, and what becomes of it when its owner leaves', async () => {
  const lines = [await ayse.connect(), await can.connect(), await derya.connect()] as const;
  const group = await ayse.ask<DmChannel>('POST /api/dms', { user_ids: [can.id, derya.id] });
  // The maker becomes the owner, and a group without a name has null, not an empty text.
  expect(group).toMatchObject({ kind: 'group', owner_id: ayse.id, name: null });
  expect(group.recipients.map((user) => user.username)).toEqual(['can', 'derya']);
  for (const line of lines) expect(await told(line)).toEqual(['dm_create']);

  await can.ask(`PATCH /api/dms/${group.id}`, { name: 'Kamp' });
  // Each participant gets their own view: Derya's lists the others without herself. Can isn't the
  // owner, yet may rename the group.
  expect((await lines[2].events())[0]).toMatchObject({
    t: 'dm_update',
    d: { name: 'Kamp', recipients: [{ id: ayse.id }, { id: can.id }] },
  });
  const kaan = await korva.person('kaan');
  // Three refusals: an outsider gets 404, as if there were no group; a participant gets 403 for
  // adding someone who isn't a friend, and for removing someone without being the owner.
  expect(await kaan.status(`PATCH /api/dms/${group.id}`, { name: 'x' })).toBe(404);
  expect(await can.status(`PUT /api/dms/${group.id}/recipients/${kaan.id}`)).toBe(403);
  expect(await can.status(`DELETE /api/dms/${group.id}/recipients/${derya.id}`)).toBe(403);
  await befriend(can, kaan);
  await can.ask(`PUT /api/dms/${group.id}/recipients/${kaan.id}`);
  expect((await kaan.connect()).ready.dms).toMatchObject([{ id: group.id, unread: 0 }]);

  await told(lines[1]);
  await ayse.ask(`DELETE /api/dms/${group.id}`);
  // Can came right after Ayşe, so the group passes to him. The removal that was refused above now
  // succeeds.
  expect((await lines[1].events())[0]).toMatchObject({ t: 'dm_update', d: { owner_id: can.id } });
  expect(await ayse.status(`POST /api/channels/${group.id}/messages`, { content: 'x' })).toBe(404);
  await can.ask(`DELETE /api/dms/${group.id}/recipients/${derya.id}`);
  expect((await told(lines[2])).at(-1)).toBe('dm_delete');
});

test('a call rings those who are not in it, and no strangers', async () => {
  const [one, other, dm] = await strangers(['lale', 'mert']);
  const [hers, his] = [await one.connect(), await other.connect()];
  // Joining comes first, because call_ring does nothing for someone who isn't in the call.
  const ring = () => {
    hers.send('voice_join', { channel_id: dm.id });
    hers.send('call_ring', { channel_id: dm.id });
    return hers.events();
  };
  hers.send('call_ring', { channel_id: dm.id });
  await hers.events();
  expect(await told(his)).toEqual([]);
  await ring();
  // He hasn't accepted yet: ringing makes the request appear, but only participants whose state is
  // open are rung.
  expect(await told(his)).toEqual(['dm_create']);
  await other.ask(`POST /api/dms/${dm.id}/accept`);
  await ring();
  // Accepting was enough. In a conversation of two, the caller needn't be a friend.
  expect((await his.events()).at(-1)).toEqual({ t: 'call_ring', d: { channel_id: dm.id, from: one.user } });
  const hisPhone = await other.connect();
  his.send('call_decline', { channel_id: dm.id });
  await his.events();
  const declined = { t: 'call_decline', d: { channel_id: dm.id, user_id: other.id } };
  // Declining reaches the caller and also his second device, which would otherwise go on ringing.
  for (const line of [hers, hisPhone]) expect((await line.events()).at(-1)).toEqual(declined);
});

test('in a group it rings for friends, and for who has written there', async () => {
  const [derya, ece] = [await korva.person('derya2'), await korva.person('ece2')];
  // Derya is a friend of both and can bring them together, while Ayşe and Ece remain strangers to
  // each other.
  await befriend(ayse, derya);
  await befriend(derya, ece);
  const group = await derya.ask<DmChannel>('POST /api/dms', { user_ids: [ayse.id, ece.id] });
  const [hers, line] = [await ayse.connect(), await ece.connect()];
  const ring = async () => {
    hers.send('call_ring', { channel_id: group.id });
    await hers.events();
    return (await told(line)).filter((t) => t === 'call_ring').length;
  };
  hers.send('voice_join', { channel_id: group.id });
  expect(await ring()).toBe(0);
  await ece.ask(`POST /api/channels/${group.id}/messages`, { content: 'Kim bu?' });
  const rung = [];
  for (let time = 0; time < 6; time++) rung.push(await ring());
  // The limit is 5 rings for each caller and conversation. The try that reached nobody counted as
  // well, since the limit is taken before the people are chosen: 1 + 4 = 5, and the last two are
  // refused.
  expect(rung).toEqual([1, 1, 1, 1, 0, 0]);
});

test('who is in a call is known to those who take part in the conversation, and as long as they do', async () => {
  const [one, other, dm] = await strangers(['vildan', 'tarik']);
  await befriend(one, other);
  const [hers, his] = [await one.connect(), await other.connect()];
  /** Where she is, as he has heard since the last time. */
  const heard = async () =>
    (await his.events()).flatMap(({ t, d }) => (t === 'voice_state_update' ? [d.channel_id] : []));
  hers.send('voice_join', { channel_id: dm.id });
  hers.send('call_ring', { channel_id: dm.id });
  await hers.events();
  expect(await heard()).toEqual([dm.id]);

  const group = await one.ask<DmChannel>('POST /api/dms', { user_ids: [ayse.id, can.id] });
  hers.send('voice_join', { channel_id: group.id });
  await hers.events();
  // She is in another call now, but he isn't part of that group, so he only hears that she has
  // left: null.
  expect(await heard()).toEqual([null]);
  const place = `/api/dms/${group.id}/recipients/${other.id}`;
  await one.ask(`PUT ${place}`);
  // Being added during the call tells him at once who is in it; being removed takes that away
  // again, though she hasn't moved.
  expect(await heard()).toEqual([group.id]);
  await one.ask(`DELETE ${place}`);
  expect(await heard()).toEqual([null]);
});
