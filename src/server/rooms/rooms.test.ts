import {
  AddTrackRequest,
  DisconnectReason,
  TrackSource,
  TrackType,
  UpdateVideoLayers,
} from '@livekit/protocol';
import type * as LiveKit from 'livekit-client';
import { AccessToken } from 'livekit-server-sdk';
import { randomBytes } from 'node:crypto';
import { createRequire } from 'node:module';
import { networkInterfaces } from 'node:os';
import { chromium, type Page } from 'playwright-core';
import { afterAll, expect, onTestFinished, test } from 'vitest';
import { lastingPort } from '../../../tests/lasting-port.ts';
import { browserPath } from '../../../tools/browser.mjs';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Invite, Server, ServerPayload } from '../../domain/records.ts';
import type { ServerOptions } from '../server.ts';
import { startServer, temporaryFolder, type Person } from '../testing.ts';
import { Caller } from './testing.ts';

const options: ServerOptions = { folder: temporaryFolder(), port: lastingPort() };
const korva = await startServer(options);

/** The library as pages use it, in one file. */
const library = createRequire(import.meta.url).resolve('livekit-client');
const browser = await chromium.launch({
  executablePath: browserPath(),
  args: [
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    '--autoplay-policy=no-user-gesture-required',
    '--allow-loopback-in-peer-connection',
  ],
});
afterAll(() => browser.close());

interface Token {
  url: string;
  token: string;
}

declare global {
  var LivekitClient: typeof LiveKit;
  var room: LiveKit.Room;
  /** What the room has told, in order. */
  var told: string[];
}

/** A community of these people, with one voice channel. */
async function gather(names: string[], server = korva) {
  const people = await Promise.all(names.map((name) => server.person(name)));
  const [owner] = people;
  const { id } = await owner!.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'friends' });
  const { code } = await owner!.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await Promise.all(people.slice(1).map((person) => person.ask(`POST /api/invites/${code}`)));
  const { channels } = await owner!.ask<ServerPayload>(`GET /api/servers/${id}`);
  const channel = channels.find((one) => one.kind === 'voice')!.id;
  const at = (person: Person, action: string) => `/api/servers/${id}/members/${person.id}/${action}`;
  return { id, channel, people, at };
}

/** A community with everybody in its voice channel, each in a page of their own. */
async function meet(names: string[], server = korva, address = server.url) {
  const community = await gather(names, server);
  const { people, channel } = community;
  return { ...community, pages: await Promise.all(people.map((one) => enter(one, channel, address))) };
}

/** Shows somebody in the channel. */
async function announce(person: Person, channel_id: string): Promise<void> {
  const line = await person.connect();
  line.send('voice_join', { channel_id });
  await line.events();
}

/** Joins as the program does: the channel's token, the room, the microphone, and the announcement. */
async function enter(person: Person, channel_id: string, address = korva.url): Promise<Page> {
  const context = await browser.newContext({ ignoreHTTPSErrors: true });
  onTestFinished(() => context.close());
  const page = await context.newPage();
  await page.goto(`${address}/api/health`);
  await page.addScriptTag({ path: library });
  await announce(person, channel_id);
  await page.evaluate(
    async ({ authorization, body }) => {
      const answer = await fetch('/api/voice/token', { method: 'POST', headers: { authorization }, body });
      const { url, token } = (await answer.json()) as { url: string; token: string };
      globalThis.told = [];
      globalThis.room = new LivekitClient.Room({ dynacast: true });
      const { RoomEvent } = LivekitClient;
      room.on(RoomEvent.TrackSubscribed, (track) => document.body.append(track.attach()));
      room.on(RoomEvent.ParticipantDisconnected, (one) => told.push(`${one.name} left`));
      room.on(RoomEvent.SignalReconnecting, () => told.push('reconnecting'));
      room.on(RoomEvent.Reconnected, () => told.push('reconnected'));
      room.on(RoomEvent.Disconnected, (why) => told.push(`out: ${LivekitClient.DisconnectReason[why!]}`));
      await room.connect(url, token);
      await room.localParticipant.setMicrophoneEnabled(true);
    },
    { authorization: `Bearer ${person.token}`, body: JSON.stringify({ channel_id }) },
  );
  return page;
}

/** Shares a picture of this width, which changes all the time. */
const share = (page: Page, width: number) =>
  page.evaluate(async (width) => {
    const canvas = document.createElement('canvas');
    Object.assign(canvas, { width, height: (width * 9) / 16 });
    const pencil = canvas.getContext('2d')!;
    const draw = (time: number) => {
      pencil.fillStyle = `hsl(${time / 10} 90% 50%)`;
      pencil.fillRect(0, 0, width, width);
      requestAnimationFrame(draw);
    };
    draw(0);
    const [track] = canvas.captureStream(30).getTracks();
    const source = LivekitClient.Track.Source.ScreenShare;
    await room.localParticipant.publishTrack(track!, { source, videoCodec: 'h264', simulcast: false });
  }, width);

/** Waits until a picture of this width is shown. */
const sees = (page: Page, width: number) =>
  page.waitForFunction(
    (one) => [...document.querySelectorAll('video')].some((v) => v.videoWidth === one),
    width,
  );

/** Waits until the page has told this. */
const tells = (page: Page, what: string) => page.waitForFunction((text) => told.includes(text), what);

/** Waits until new sound of somebody is heard, counted from now. */
const hears = (page: Page, name: string) =>
  page.evaluate(async (name) => {
    const energy = async () => {
      const person = [...room.remoteParticipants.values()].find((one) => one.name === name);
      const track = person?.getTrackPublication(LivekitClient.Track.Source.Microphone)?.track;
      let heard = 0;
      const report = await (track as LiveKit.RemoteTrack | undefined)?.receiver?.getStats();
      report?.forEach((part: { type: string; totalAudioEnergy?: number }) => {
        if (part.type === 'inbound-rtp') heard = part.totalAudioEnergy ?? 0;
      });
      return heard;
    };
    const before = await energy();
    while ((await energy()) <= before) await new Promise(requestAnimationFrame);
  }, name);

const ownAddress = Object.values(networkInterfaces())
  .flatMap((one) => one ?? [])
  .find(({ family, internal }) => family === 'IPv4' && !internal);
const house = await startServer({ host: '0.0.0.0' });
const { KORVA_ROOMS: address, KORVA_ROOMS_KEY: key = '', KORVA_ROOMS_SECRET: secret = '' } = process.env;
const elsewhere = address && (await startServer({ rooms: { address, key, secret } }));

test.each([
  ['on this computer', korva, korva.url],
  ['from others in the house', house, `https://${ownAddress?.address ?? 'localhost'}:${house.securePort}`],
  ...(elsewhere ? [['in the rooms of a LiveKit server', elsewhere, elsewhere.url] as const] : []),
] as const)('friends talk and share, and whoever is sent away is gone: %s', async (_, server, url) => {
  const { people, pages, at } = await meet(['ayse', 'can', 'efe'], server, url);
  const [ayse, can, efe] = pages as [Page, Page, Page];
  await Promise.all(['Can', 'Efe'].map((name) => hears(ayse, name)));
  await Promise.all(['Ayse', 'Efe'].map((name) => hears(can, name)));
  await Promise.all(['Ayse', 'Can'].map((name) => hears(efe, name)));
  await share(can, 1280);
  await Promise.all([sees(ayse, 1280), sees(efe, 1280)]);
  await people[0]!.ask(`POST ${at(people[2]!, 'disconnect')}`);
  await Promise.all([
    tells(efe, 'out: PARTICIPANT_REMOVED'),
    tells(ayse, 'Efe left'),
    tells(can, 'Efe left'),
  ]);
});

test('a lost connection comes back without anybody noticing, a new server with everybody in it', async () => {
  const { people, pages, channel } = await meet(['derya', 'fatma']);
  const [derya, fatma] = pages as [Page, Page];
  await hears(fatma, 'Derya');
  korva.trouble.cutRooms(people[0]!.id);
  await tells(derya, 'reconnected');
  await hears(fatma, 'Derya');
  expect(await fatma.evaluate(() => told)).toEqual([]);

  for (const page of pages) await page.evaluate(() => void (told = []));
  await korva.restart();
  await Promise.all(people.map((person) => announce(person, channel)));
  await Promise.all([tells(derya, 'reconnected'), tells(fatma, 'reconnected')]);
  await Promise.all([hears(fatma, 'Derya'), hears(derya, 'Fatma')]);
});

test('what moderators decide holds in the room too', async () => {
  const { id, channel, people, pages, at } = await meet(['gizem', 'hakan']);
  const [gizem, hakan] = people as [Person, Person];
  const [hers, his] = pages as [Page, Page];
  const isSilenced = (page: Page) =>
    page.waitForFunction(() => !room.localParticipant.trackPublications.size);

  await hears(hers, 'Hakan');
  await gizem.ask(`PATCH ${at(hakan, 'voice')}`, { mute: true });
  await isSilenced(his);
  const refused = his.evaluate(() => room.localParticipant.setMicrophoneEnabled(true));
  await expect(refused).rejects.toThrow('insufficient permissions');
  await gizem.ask(`PATCH ${at(hakan, 'voice')}`, { mute: false });
  await his.waitForFunction(() => room.localParticipant.permissions!.canPublishSources.length === 4);
  await his.evaluate(() => room.localParticipant.setMicrophoneEnabled(true));
  await hears(hers, 'Hakan');

  await share(his, 320);
  await sees(hers, 320);
  const noStreams = { kind: 'role', allow: 0, deny: PERMISSIONS.STREAM };
  await gizem.ask(`PUT /api/channels/${channel}/overwrites/${id}`, noStreams);
  await his.waitForFunction(() => !room.localParticipant.isScreenShareEnabled);

  await gizem.ask(`POST ${at(hakan, 'disconnect')}`);
  await tells(his, 'out: PARTICIPANT_REMOVED');
  const again = await enter(hakan, channel);
  const onPhone = await enter(hakan, channel);
  await tells(again, 'out: DUPLICATE_IDENTITY');
  const keptOut = { kind: 'member', allow: 0, deny: PERMISSIONS.CONNECT };
  await gizem.ask(`PUT /api/channels/${channel}/overwrites/${hakan.id}`, keptOut);
  await tells(onPhone, 'out: PARTICIPANT_REMOVED');
  await gizem.ask(`DELETE /api/channels/${channel}`);
  await tells(hers, 'out: ROOM_DELETED');
});

/** In the room, but without a page: whatever can be said there can be said by this one. */
async function call(person: Person, channel_id: string, sections?: number): Promise<Caller> {
  const { url, token } = await person.ask<Token>('POST /api/voice/token', { channel_id });
  return Caller.enter(url, token, sections);
}

test('a page that was away doesn’t throw out the device on which its owner has gone on', async () => {
  const { channel, people } = await gather(['zehra']);
  const zehra = people[0] as Person;
  const { url, token } = await zehra.ask<Token>('POST /api/voice/token', { channel_id: channel });
  await call(zehra, channel);
  await expect(Caller.enter(url, token)).rejects.toThrow('401');
});

test('the room itself lets nobody in, or publish, without the right', async () => {
  const { id, channel, people } = await gather(['irem', 'jale']);
  const [irem, jale] = people as [Person, Person];
  const noVoice = { kind: 'role', allow: 0, deny: PERMISSIONS.SPEAK };
  await irem.ask(`PUT /api/channels/${channel}/overwrites/${id}`, noVoice);
  const caller = await call(jale, channel);
  caller.publish();
  caller.say({ case: 'ping', value: 1n });
  await caller.hears('pong');
  expect(caller.heard.map((message) => message.case)).not.toContain('trackPublished');

  const { url, token } = await jale.ask<Token>('POST /api/voice/token', { channel_id: channel });
  const forged = new AccessToken('korva', 'guessed', { identity: jale.id });
  forged.addGrant({ roomJoin: true, room: channel });
  for (const wrong of ['', 'x.y.z', await forged.toJwt()]) {
    await expect(Caller.enter(url, wrong)).rejects.toThrow('401');
  }
  const asJale = { method: 'POST', headers: { authorization: `Bearer ${token}` }, body: '{}' };
  const { status } = await fetch(`${korva.url}/twirp/livekit.RoomService/ListRooms`, asJale);
  expect(status).toBe(403);

  // Nobody sees in the channel that she listens. A search of the rooms that is under way may take her for new once more.
  korva.later(31);
  const searches = setInterval(() => korva.later(31), 1000);
  onTestFinished(() => clearInterval(searches));
  expect(await caller.hears('leave')).toMatchObject({ reason: DisconnectReason.PARTICIPANT_REMOVED });
});

test('whom nobody sees in the channel neither hears nor is heard, and whom a moderator deafens hears nobody', async () => {
  const { id, channel, people } = await gather(['rana', 'sinan', 'tuna']);
  const [rana, , tuna] = people as [Person, Person, Person];
  await Promise.all(people.slice(0, 2).map((person) => announce(person, channel)));
  const callers = await Promise.all(people.map((person) => call(person, channel, 5)));
  const [first, second, hidden] = callers as [Caller, Caller, Caller];
  // Her voice as a camera would pass by every mute.
  second.publish(TrackSource.CAMERA);
  for (const caller of callers) await caller.talk();
  expect([await first.listens(50), await second.listens(50), hidden.received]).toEqual([1, 1, 0]);
  expect(second.heard.filter((message) => message.case === 'trackPublished')).toEqual([]);

  await announce(tuna, channel);
  await hidden.listens(20);
  while ((await first.listens()) < 2);
  await rana.ask(`PATCH /api/servers/${id}/members/${tuna.id}/voice`, { deafen: true });
  await first.listens(20);
  const before = hidden.received;
  await first.listens(100);
  expect(hidden.received).toBe(before);
  await rana.ask(`PATCH /api/servers/${id}/members/${tuna.id}/voice`, { deafen: false });
  await hidden.listens(20);
  for (const caller of callers) caller.leave();
});

test('whoever is sent away stays away, with a token that they got a moment before', async () => {
  const { id, channel, people } = await gather(['orhan', 'pelin']);
  const [orhan, pelin] = people as [Person, Person];
  const caller = await call(pelin, channel);
  const { url, token } = await pelin.ask<Token>('POST /api/voice/token', { channel_id: channel });
  await orhan.ask(`POST /api/servers/${id}/members/${pelin.id}/kick`);
  await caller.hears('leave');
  await expect(Caller.enter(url, token)).rejects.toThrow('401');
  await korva.restart();
  await expect(Caller.enter(url, token)).rejects.toThrow('401');
});

const quiet = await startServer({ log() {} });

test('what no page would send harms nobody else', async () => {
  const { channel, people } = await gather(['kemal', 'leyla', 'mert', 'necla'], quiet);
  await Promise.all(people.map((person) => announce(person, channel)));
  const callers = await Promise.all(people.map((person) => call(person, channel, 5)));
  const [kemal, leyla, mert, necla] = callers as [Caller, Caller, Caller, Caller];
  await necla.talk('AA:BB');
  await Promise.all([kemal.talk(), leyla.talk()]);
  // She talks all the time, but not as who made the offer.
  expect(await kemal.listens(20)).toBe(1);
  // Everybody gets a track's name, each time that somebody mutes it.
  const named = { cid: 'x', type: TrackType.AUDIO, source: TrackSource.MICROPHONE, name: 'n'.repeat(4e5) };
  mert.say({ case: 'addTrack', value: new AddTrackRequest(named) });
  expect((await mert.hears('trackPublished')).track!.name.length).toBeLessThan(1000);
  await mert.talk();
  for (let size = 0; size < 200; size++) mert.sendPacket(randomBytes(size));
  mert.say({ case: 'offer', value: { type: 'offer', sdp: 'm=audio 9 x\r\nm=video 1 y 5\r\n' } });
  mert.say('{');
  await mert.ended;
  // Each is short, and all are looked up among all.
  const codecs = Array.from(
    { length: 8000 },
    (_, index) => `a=rtpmap:${index} h264/9\r\na=fmtp:${index} x\r\n`,
  );
  necla.say({ case: 'offer', value: { type: 'offer', sdp: `m=audio 9 x 1\r\n${codecs.join('')}` } });
  await necla.ended;
  const again = await call(people[3]!, channel, 0);
  again.say({ case: 'updateLayers', value: new UpdateVideoLayers({ layers: Array(100_000).fill({}) }) });
  await again.ended;
  await Promise.all([kemal.listens(), leyla.listens()]);
  for (const caller of callers) caller.leave();
});
