/*
 * Drives a running server through requests and sockets, as pages would, and checks which voice
 * frames reach whom. Each test meets a new pair of people in a server of their own, lets one act
 * and then reads what the other's line has received. Reading a line also empties it, so reads
 * whose result is dropped are there to wait for a frame's effects or to clear the way for the next
 * check. Time passes by moving the server's clock forward. All tests share one server and its
 * folder.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';
import type { ClientFrames } from '../../domain/frames.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type {
  Channel,
  Invite,
  Server,
  ServerPayload,
  Sound,
  VoiceState,
  VoiceToken,
} from '../../domain/records.ts';
import { PASSWORD, startServer, type Line, type Person } from '../testing.ts';

/**
 * The data lies in a folder because one test restarts the server and needs to find its people and
 * channels again.
 */
const folder = mkdtempSync(path.join(tmpdir(), 'korva-'));
afterAll(() => rmSync(folder, { recursive: true }));
/**
 * Shared by all tests, so each of them has to use usernames that no other test has taken.
 */
const korva = await startServer({ folder });

/**
 * Keeps the frames whose type mentions voice, sound or preview, so that exact comparisons aren't
 * upset by other news, such as changes to channels. That lets `friend_voice_update` and
 * `entry_sound` through as well.
 */
const heard = async (line: Line) => {
  const events = (await line.events()).filter(({ t }) => /voice|sound|preview/.test(t));
  return events.map(({ t, d }) => [t, d as Partial<VoiceState>] as const);
};
/**
 * A `voice_state` frame carries all of these fields at once; tests spread this and override what
 * they are about.
 */
const quiet: ClientFrames['voice_state'] = {
  muted: false,
  deafened: false,
  streaming: false,
  video: false,
  watching: null,
  watching_also: [],
};

/** A server with two voice channels, its owner and one member, both connected. */
async function meet(ownerName: string, memberName: string) {
  const [owner, member] = [await korva.person(ownerName), await korva.person(memberName)];
  const { id } = await owner.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'friends' });
  const { code } = await owner.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await member.ask(`POST /api/invites/${code}`);
  const { channels } = await owner.ask<ServerPayload>(`GET /api/servers/${id}`);
  // The tests use `rooms[0]` and `rooms[1]`, so they depend on the template bringing at least two
  // voice channels.
  const rooms = channels.filter((channel) => channel.kind === 'voice').map((channel) => channel.id);
  // `hers` is the owner's line and `his` the member's, in every test.
  return { id, owner, member, rooms, hers: await owner.connect(), his: await member.connect() };
}

/**
 * Asks as a given person, so undefined means either that the user isn't in voice or that this
 * person can't see the channel.
 */
const stateOf = async (person: Person, serverId: string, userId: string) =>
  (await person.ask<ServerPayload>(`GET /api/servers/${serverId}`)).voice_states.find(
    (s) => s.user_id === userId,
  );

test('a voice state belongs to the page that joined last, and outlives a lost connection', async () => {
  const { id, owner, member, rooms, hers, his } = await meet('ayse', 'can');
  his.send('voice_join', { channel_id: rooms[0]! });
  // Waits until the join has been handled; only then is it sure that the owner's line has its
  // frame.
  await his.events();
  expect(await heard(hers)).toMatchObject([
    [
      'voice_state_update',
      { server_id: id, channel_id: rooms[0], user_id: member.id, can_speak: true, afk: false },
    ],
  ]);
  // The same again, as after a reconnect, is no news.
  his.send('voice_join', { channel_id: rooms[0]! });
  // A second page of the same person, which doesn't have the voice. Its attempts to leave, by
  // frame and by request, must change nothing.
  const otherPage = await member.connect('telefon');
  otherPage.send('voice_leave', {});
  await otherPage.events();
  await member.ask('POST /api/voice/leave', { page: 'telefon' });
  expect(otherPage.ready.voice_elsewhere).toBe('connected');
  await his.events();
  const sofa = await member.connect('tablet');
  sofa.send('voice_join', { channel_id: rooms[0]! });
  await sofa.events();
  // Only the page that had it hears that it's over there.
  expect(await heard(his)).toMatchObject([
    ['voice_state_update', { channel_id: null }],
    ['voice_state_update', { channel_id: rooms[0] }],
  ]);
  his.close();
  await his.ended;
  // Covers everything since the first join: the repeated join, the leaving of a page without the
  // voice, the move to the tablet and the closing of the old page. None of it is news to others.
  expect(await heard(hers)).toEqual([]);
  korva.trouble.cut(member.id);
  await sofa.ended;
  const late = await member.connect('telefon');
  // The tablet had the voice and its socket is cut, but its row is still within the grace time, so
  // the voice is `lost` and not gone.
  expect(late.ready.voice_elsewhere).toBe('lost');

  late.send('voice_join', { channel_id: rooms[1]! });
  late.send('voice_state', { ...quiet, muted: true, streaming: true });
  await late.events();
  // A move within a server is one frame to somebody who sees both channels; the second one comes
  // from the `voice_state` that follows.
  expect(await heard(hers)).toMatchObject([
    ['voice_state_update', { channel_id: rooms[1], streaming: false }],
    ['voice_state_update', { channel_id: rooms[1], streaming: true, muted: true }],
  ]);
  // One row for each person, however many pages they have opened.
  expect((await owner.connect('x')).ready.voice_states).toHaveLength(1);

  const noStreams = { kind: 'role', allow: 0, deny: PERMISSIONS.STREAM };
  await owner.ask(`PUT /api/channels/${rooms[1]}/overwrites/${id}`, noStreams);
  korva.later(1);
  // Losing the right to stream switches the running stream off in the stored state, while
  // `can_speak` stays as it was.
  expect(await heard(hers)).toMatchObject([['voice_state_update', { streaming: false, can_speak: true }]]);

  // Closed by a browser that ends the connection first.
  await member.ask('POST /api/voice/leave', { page: 'telefon' });
  // The same request did nothing earlier, when another page had the voice.
  expect(await heard(hers)).toMatchObject([['voice_state_update', { channel_id: null }]]);
});

test('a channel that becomes the one for inactive people marks everybody in it, also who couldn’t speak', async () => {
  const { id, owner, rooms, hers, his } = await meet('nihal', 'ozan');
  // With speaking denied beforehand, the new inactive channel changes no stored column of his row.
  // The frame then comes only because refreshVoiceRights is told that the away channel has
  // changed.
  const silent = { kind: 'role', allow: 0, deny: PERMISSIONS.SPEAK };
  await owner.ask(`PUT /api/channels/${rooms[0]}/overwrites/${id}`, silent);
  his.send('voice_join', { channel_id: rooms[0]! });
  await his.events();
  await heard(hers);
  await owner.ask(`PATCH /api/servers/${id}`, { afk_channel_id: rooms[0] });
  expect(await heard(hers)).toMatchObject([['voice_state_update', { afk: true, can_speak: false }]]);
});

test('who doesn’t come back has left', async () => {
  const { id, owner, member, rooms, his } = await meet('zeki', 'yasin');
  his.send('voice_join', { channel_id: rooms[0]! });
  await his.events();
  // Cut from the other end: the server knows of it first.
  korva.trouble.cut(member.id);
  await his.ended;
  // 40 seconds are within the 45 of grace; the 10 below make it 50, and the check for lost pages
  // takes him out.
  korva.later(40);
  expect(await stateOf(owner, id, member.id)).toBeDefined();
  korva.later(10);
  expect(await stateOf(owner, id, member.id)).toBeUndefined();
});

test('who is signed out from afar has left at once', async () => {
  const { id, owner, member, rooms, his } = await meet('pelin', 'rana');
  his.send('voice_join', { channel_id: rooms[0]! });
  await his.events();
  const { codes } = await member.ask<{ codes: string[] }>('POST /api/me/recovery-codes', {
    password: PASSWORD,
  });
  // The reset ends the member's sessions. A socket that closes without its session counts as
  // leaving, so the clock needn't move here, unlike in the test before.
  await korva.ask('POST /api/auth/reset', { username: 'rana', code: codes[0], password: PASSWORD });
  await his.ended;
  // The socket's end is noticed on the server in its own time, hence the repeated look.
  await vi.waitFor(async () => expect(await stateOf(owner, id, member.id)).toBeUndefined());
});

test('moderators silence, move and disconnect; marks outlast leaving', async () => {
  const { id, owner, member, rooms, hers, his } = await meet('derya', 'efe');
  const at = (action: string) => `/api/servers/${id}/members/${member.id}/${action}`;
  // Nobody can be disconnected who isn't in voice: a conflict, not a missing member.
  expect(await owner.status(`POST ${at('disconnect')}`)).toBe(409);
  his.send('voice_join', { channel_id: rooms[0]! });
  await his.events();
  expect(await member.status(`PATCH /api/servers/${id}/members/${owner.id}/voice`, { mute: true })).toBe(403);
  await owner.ask(`PATCH ${at('voice')}`, { mute: true });
  await owner.ask(`POST ${at('move')}`, { channel_id: rooms[1] });
  // Moving somebody sends their page a `voice_move` that names the new channel and who asked for
  // it.
  expect((await heard(his)).at(-1)).toEqual([
    'voice_move',
    { server_id: id, channel_id: rooms[1], by: owner.id },
  ]);
  await owner.ask(`POST ${at('disconnect')}`);
  expect((await heard(his)).at(-1)).toMatchObject(['voice_state_update', { channel_id: null }]);
  await heard(hers);
  his.send('voice_join', { channel_id: rooms[0]! });
  await his.events();
  // The mark is joined in from the `members` row, so it survives the deletion of the voice state
  // and is there again on the next join.
  expect(await heard(hers)).toMatchObject([['voice_state_update', { server_muted: true }]]);

  await owner.ask(`DELETE /api/channels/${rooms[0]}`);
  // Reads the line unfiltered, since `heard` would drop `channel_delete`. The order is part of the
  // check.
  expect((await his.events()).map(({ t }) => t)).toEqual(['channel_delete', 'voice_state_update']);
});

test('a channel hides who is in it from those who can’t see it, and lets go of who loses sight', async () => {
  const { id, owner, member, rooms, hers, his } = await meet('fatma', 'gizem');
  for (const line of [hers, his]) {
    line.send('voice_join', { channel_id: rooms[0]! });
    await line.events();
  }
  const room = await owner.ask<Channel>(`POST /api/servers/${id}/channels`, { name: 'Gizli', kind: 'voice' });
  // Denies sight to the role that has the server's own id. The owner still gets in, as the join
  // below shows.
  const hide = (channelId: string) =>
    owner.ask(`PUT /api/channels/${channelId}/overwrites/${id}`, {
      kind: 'role',
      allow: 0,
      deny: PERMISSIONS.VIEW_CHANNEL,
    });
  await hide(room.id);
  await heard(his);
  hers.send('voice_join', { channel_id: room.id });
  await hers.events();
  // The member can't see the new channel, so for him she has left the old one; the frame doesn't
  // give away where she went.
  expect(await heard(his)).toMatchObject([['voice_state_update', { user_id: owner.id, channel_id: null }]]);
  expect(await stateOf(member, id, owner.id)).toBeUndefined();
  his.send('voice_join', { channel_id: room.id });
  await his.events();
  // The join to the hidden channel was refused, and he is still where he was before.
  expect(await stateOf(owner, id, member.id)).toMatchObject({ channel_id: rooms[0] });

  await hide(rooms[0]!);
  korva.later(1);
  // Without sight of the channel he may not be in it either, so the refresh of rights takes him
  // out.
  expect(await stateOf(owner, id, member.id)).toBeUndefined();
});

test('friends see where each other is, as far as they see the channel', async () => {
  const { id, owner, member, rooms, hers, his } = await meet('kemal', 'leyla');
  await owner.ask('POST /api/friends', { username: 'leyla' });
  // Asking back is what makes them friends.
  await member.ask('POST /api/friends', { username: 'kemal' });
  const room = await owner.ask<Channel>(`POST /api/servers/${id}/channels`, { name: 'Gizli', kind: 'voice' });
  await owner.ask(`PUT /api/channels/${room.id}/overwrites/${member.id}`, {
    kind: 'member',
    allow: 0,
    deny: PERMISSIONS.VIEW_CHANNEL,
  });
  // Takes just the `voice` of each frame for friends: a place, or null for nowhere.
  const where = async () =>
    (await his.events())
      .filter(({ t }) => t === 'friend_voice_update')
      .map(({ d }) => (d as { voice: unknown }).voice);
  korva.later(1);
  await where();
  for (const channel_id of [rooms[0]!, room.id]) {
    hers.send('voice_join', { channel_id });
    await hers.events();
  }
  // The move to the hidden channel is told because he sees the one she left. What he gets is null,
  // as friendVoice checks his sight of the new one.
  expect(await where()).toMatchObject([{ server_id: id, channel_id: rooms[0], streaming: false }, null]);

  // Also when it is their own sight that changes.
  await owner.ask(`DELETE /api/channels/${room.id}/overwrites/${member.id}`);
  korva.later(1);
  // She hasn't moved; the frame comes from his gaining sight of the channel she is in.
  expect(await where()).toMatchObject([{ channel_id: room.id }]);
  // For friends who is invisible is nowhere.
  for (const status of ['invisible', 'online']) {
    await owner.ask('PATCH /api/me/status', { status });
    korva.later(1);
  }
  expect(await where()).toMatchObject([{ channel_id: room.id }]);
  await member.ask(`POST /api/servers/${id}/leave`);
  // Leaving the server ends his sight of it. He has to be told now, as he wouldn't hear of her
  // leaving later.
  expect(await where()).toEqual([null]);
});

test('statuses, entry sounds and stream pictures reach only who is there for them', async () => {
  const { id, owner, member, rooms, hers, his } = await meet('hakan', 'irem');
  const status = `/api/channels/${rooms[0]}/voice-status`;
  // Owning the server isn't enough: who sets a status has to be in the channel.
  expect(await owner.status(`PUT ${status}`, { text: 'Film', emoji: '🎬' })).toBe(403);
  hers.send('voice_join', { channel_id: rooms[0]! });
  await hers.events();
  await owner.ask(`PUT ${status}`, { text: 'Film', emoji: '🎬' });

  // The shortest thing that is a WAV file.
  const header = 'RIFF$\0\0\0WAVEfmt \u0010\0\0\0\u0001\0\u0001\0D\0\0\0D\0\0\0\u0001\0\u0008\0data\0\0\0\0';
  const data = Buffer.from(header, 'latin1').toString('base64');
  const sound = await owner.ask<Sound>(`POST /api/servers/${id}/sounds`, { name: 'Zil', volume: 1, data });
  await member.ask(`PUT /api/servers/${id}/entry-sound`, { sound_id: sound.id });
  await heard(hers);
  his.send('voice_join', { channel_id: rooms[0]! });
  await his.events();
  // The state comes before the sound, so a page knows who has joined when it plays.
  expect((await heard(hers)).map(([t]) => t)).toEqual(['voice_state_update', 'entry_sound']);

  // 320 by 180 points, as far as anybody reads.
  const picture = (size: number) =>
    fetch(`${korva.url}/api/voice/preview`, {
      method: 'POST',
      headers: { authorization: `Bearer ${member.token}` },
      body: Buffer.concat([Buffer.from('ffd8ffc000110800b40140', 'hex'), Buffer.alloc(size)]),
    });
  // He is in the channel but not streaming yet, so the picture is refused.
  expect((await picture(100)).status).toBe(403);
  his.send('voice_state', { ...quiet, streaming: true });
  await his.events();
  // The first size is accepted without content in the reply, the second is over the limit for
  // previews.
  expect([(await picture(100)).status, (await picture(70_000)).status]).toEqual([204, 413]);
  expect((await heard(hers)).at(-1)).toMatchObject(['stream_preview', { user_id: member.id }]);
  const shown = await fetch(`${korva.url}/api/voice/preview/${member.id}`, {
    headers: { authorization: `Bearer ${owner.token}` },
  });
  expect([shown.status, shown.headers.get('cache-control')]).toEqual([200, 'no-store']);
  // A stranger to the server gets the same 404 as for a stream that doesn't exist.
  expect(await (await korva.person('jale')).status(`GET /api/voice/preview/${member.id}`)).toBe(404);

  for (const line of [hers, his]) {
    line.send('voice_leave', {});
    await line.events();
  }
  // She left first and he last, so it is his leaving that clears the status. She still hears of it
  // because she sees the channel.
  expect((await heard(hers)).at(-1)).toEqual([
    'voice_channel_status',
    { channel_id: rooms[0], status: null },
  ]);
  expect(await owner.status(`GET /api/voice/preview/${member.id}`)).toBe(404);

  // Who comes back after a restart isn't new in the channel.
  his.send('voice_join', { channel_id: rooms[0]! });
  await his.events();
  await korva.restart();
  const [hersAgain, hisAgain] = [await owner.connect(), await member.connect()];
  for (const line of [hersAgain, hisAgain]) {
    line.send('voice_join', { channel_id: rooms[0]! });
    await line.events();
  }
  // He still has his entry sound, but was in this channel when the server ended, so his join
  // brings only the state.
  expect((await heard(hersAgain)).map(([t]) => t)).toEqual(['voice_state_update']);
});

test('whoever has changed their mind once gets in later, whatever others do meanwhile', async () => {
  const { member, rooms, hers } = await meet('nil', 'okan');
  const askToken = () => member.ask<VoiceToken>('POST /api/voice/token', { channel_id: rooms[0]! });
  await askToken();
  // The first token is left unused and gets old while the second is new; somebody else's join then
  // opens the channel. What becomes of the first must not touch the second.
  korva.later(40);
  const { token } = await askToken();
  korva.later(1);
  hers.send('voice_join', { channel_id: rooms[0]! });
  await hers.events();
  // The first look opens the rooms, in which a removal would come soon after.
  for (let looks = 0; looks < 20; looks++) await korva.ask(`GET /rtc/v1/validate?access_token=${token}`);
});
