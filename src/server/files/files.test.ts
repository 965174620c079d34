/*
 * Drives a running server over HTTP and live connections to check how it takes in, judges, serves
 * and clears away files, pictures, emoji and sounds. All tests share that server, its folder and
 * two people: ayse, who may manage the first server, and can, a member who may not. Most bring
 * their own uploads through the helpers and then look at the answer, at a fetched address or at
 * the folder itself. The order matters in one place: a test moves the clock eight days on and
 * restarts the server, and those after it run on what is left.
 */
import { mkdirSync, readdirSync, rmSync } from 'node:fs';
import http from 'node:http';
import path from 'node:path';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import type { Attachment, Emoji, Id, Message, Server, ServerPayload, Sound } from '../../domain/records.ts';
import { png, startServer, temporaryFolder, type Person } from '../testing.ts';

// As people name it, seen from where they are: pictures are worked on elsewhere.
const folder = path.relative('', temporaryFolder());
const korva = await startServer({ folder });

const ayse = await korva.person('ayse');
const can = await korva.person('can');
const { id: server, system_channel_id: channel } = (await ayse.ask<{ servers: Server[] }>('GET /api/me'))
  .servers[0]!;

const upload = async (
  person: Person,
  content: Uint8Array,
  type: string,
  query = `filename=a.bin&channel_id=${channel}`,
) => {
  const response = await fetch(`${korva.url}/api/attachments?${query}`, {
    method: 'POST',
    headers: { authorization: `Bearer ${person.token}`, ...(type && { 'content-type': type }) },
    body: Buffer.from(content),
  });
  // The status isn't looked at, so a refused upload shows up only as fields that the caller
  // misses.
  return (await response.json()) as Attachment;
};
/**
 * Sends no token: the addresses of files, art, emoji and sounds answer without one.
 */
const get = (address: string, headers = {}) => fetch(korva.url + address, { headers });
const send = (person: Person, attachment_ids: Id[], place = channel) =>
  person.ask<Message>(`POST /api/channels/${place}/messages`, { content: '', attachment_ids });

const html = Buffer.from('<script>alert(1)</script>');
const svg = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" onload="alert(1)"/>');
/**
 * `latin1` turns each character into one byte. There is no film behind this head, so the type can
 * come from nothing but the first bytes.
 */
const mp4 = Buffer.from('\0\0\0\x18ftypisom\0\0\0\0', 'latin1');

// The last three columns are the type claimed, the type stored and the type shown, where undefined
// means a download. A page claimed as `image/png` loses its claim; one claimed as `text/html`
// keeps it in the record but is still sent as `application/octet-stream`.
test.each([
  ['a picture is shown, whatever it was called', png(3, 2), 'text/html', 'image/png', 'image/png'],
  ['a video too', mp4, 'application/octet-stream', 'video/mp4', 'video/mp4'],
  ['a page that claims to be a picture downloads', html, 'image/png', 'application/octet-stream', undefined],
  ['a page downloads', html, 'text/html', 'text/html', undefined],
  ['an empty file of no type is one too', Buffer.alloc(0), '', 'application/octet-stream', undefined],
  ['a drawing with scripts downloads', svg, 'image/svg+xml', 'application/octet-stream', undefined],
])('%s', async (_, content, claimed, stored, shown) => {
  const file = await upload(can, content, claimed);
  expect(file).toMatchObject({ content_type: stored, size: content.length });
  const answer = await get(file.url);
  expect(Object.fromEntries(answer.headers)).toMatchObject({
    'content-type': shown ?? 'application/octet-stream',
    'content-disposition': expect.stringContaining(shown ? 'inline' : 'attachment'),
    'x-content-type-options': 'nosniff',
  });
  // For the empty file sendFile reckons an end of -1, hence a length of 0, and the bodies must
  // still be equal.
  expect(Buffer.from(await answer.arrayBuffer()).equals(content)).toBe(true);
});

test('names lead nowhere', async () => {
  const query = (name: string) => `filename=${encodeURIComponent(name)}&channel_id=${channel}`;
  const file = await upload(can, html, '', query('../../korva.db'));
  expect(file.filename).toBe('korva.db');
  // Nothing usable is left of this name, so a stock one takes its place.
  expect((await upload(can, html, '', query('..'))).filename).toBe('dosya');
  // U+202E turns the direction of the text after it, so this name would read as `faturaexe.png` on
  // screen. The sign is dropped and the true ending shows.
  expect((await upload(can, html, '', query('fatura\u202egnp.exe'))).filename).toBe('faturagnp.exe');
  expect(await (await get(file.url)).text()).toBe(html.toString());
  // Ninety wide spaces would push the ending out of sight; they shrink to a single plain one.
  const hidden = `tatil.jpg${'\u3000'.repeat(90)}.exe`;
  expect((await upload(can, html, '', query(hidden))).filename).toBe('tatil.jpg .exe');
  const long = await upload(can, html, '', query(`${'ş'.repeat(250)}.txt`));
  // Cut to 200 characters with the ending kept: 196 + 4. Characters are counted, not bytes, as
  // each `ş` takes two bytes in UTF-8.
  expect(long.filename).toMatch(/^ş{196}\.txt$/);
  expect((await get(long.url)).status).toBe(200);
  // An encoded slash stays inside one part of the address and reaches the server as written.
  // `%2E%2E` as a whole part is resolved by fetch itself, so the last address leaves here as
  // `/api/korva.db`.
  for (const address of ['..%2Fkorva.db/a', '..%2F..%2Fetc%2Fpasswd/a', '%2E%2E/korva.db']) {
    expect((await get(`/api/files/${address}`)).status).toBe(404);
  }
});

// Traced through askedRange with 10 bytes: `-2` starts at 10 - 2 = 8, `8-99` has its end pulled
// back to 9, and `10-` starts behind the end at 9 and gets a 416. Two ranges don't match the
// pattern, so the whole file comes with a plain 200.
test.each([
  ['bytes=0-3', 206, 'bytes 0-3/10', '0123'],
  ['bytes=7-', 206, 'bytes 7-9/10', '789'],
  ['bytes=-2', 206, 'bytes 8-9/10', '89'],
  ['bytes=8-99', 206, 'bytes 8-9/10', '89'],
  ['bytes=10-', 416, 'bytes */10', ''],
  ['bytes=0-1,4-5', 200, null, '0123456789'],
])('a player may ask for %s', async (range, status, part, text) => {
  const file = await upload(can, Buffer.from('0123456789'), '');
  const answer = await get(file.url, { range });
  expect([answer.status, answer.headers.get('content-range'), await answer.text()]).toEqual([
    status,
    part,
    text,
  ]);
});

test('large pictures have a small one for the list, GIFs a still one', async () => {
  const blank = (width: number) => sharp({ create: { width, height: 10, channels: 3, background: 'teal' } });
  const thumbOf = async (content: Buffer) => {
    const { thumb_url } = await upload(can, content, '');
    if (!thumb_url) return null;
    // toEqual passes over undefined keys, so the expectations below also demand that `pages` is
    // missing, which means a still picture.
    const { format, width, pages } = await sharp(await (await get(thumb_url)).arrayBuffer()).metadata();
    return { format, width, pages };
  };
  expect(await thumbOf(await blank(1600).jpeg().toBuffer())).toEqual({ format: 'webp', width: 800 });
  expect(await thumbOf(await blank(300).jpeg().toBuffer())).toBeNull();
  const frames = [await blank(20).png().toBuffer(), await blank(20).negate().png().toBuffer()];
  const gif = await sharp(frames, { join: { animated: true } })
    .gif()
    .toBuffer();
  // At 20 points wide it is far below the 300 that needed no small picture; it gets one because it
  // moves, and keeps its width.
  expect(await thumbOf(gif)).toEqual({ format: 'webp', width: 20 });
  // Not a picture behind its first bytes.
  const { id, thumb_url } = await upload(can, Buffer.concat([png(3000, 2), html]), '');
  // The head promises 3000 points of width, so an address for a small picture was given out.
  // Making it fails, and the upload itself is served there instead.
  expect((await get(thumb_url!)).headers.get('content-type')).toBe('image/png');
  // That is tried only once.
  const draft = { content: '', attachment_ids: [id] };
  const message = await can.ask<Message>(`POST /api/channels/${channel}/messages`, draft);
  expect(message.attachments).toMatchObject([{ id, thumb_url: null }]);
});

test('a small picture that can’t be stored now is made later', async () => {
  const { thumb_url } = await upload(can, await teal(1600, 10).jpeg().toBuffer(), '');
  const shown = async () => (await get(thumb_url!)).headers.get('content-type');
  // A folder stands where the server would write the unfinished small picture, so storing it fails
  // although the upload is sound.
  const obstacle = path.join(folder, 'files', `${path.basename(thumb_url!)}.thumb.part`);
  mkdirSync(obstacle);
  expect(await shown()).toBe('image/jpeg');
  rmSync(obstacle, { recursive: true });
  // An hour and a second. Unlike the broken picture above, whose address is gone after one try,
  // this one gets another chance.
  korva.later(3601);
  expect(await shown()).toBe('image/webp');
});

/**
 * The test above may use this although it is declared later, because test bodies run once the
 * whole file has loaded. The constants and table rows below call it while loading, so they must
 * stay behind it.
 */
const teal = (width: number, height: number) =>
  sharp({ create: { width, height, channels: 3, background: 'teal' } });
/** As it is but for some bytes, from a place on. */
const changed = (content: Buffer, at: number, ...bytes: number[]) =>
  Buffer.concat([content.subarray(0, at), Buffer.from(bytes), content.subarray(at + bytes.length)]);
const photo = await teal(50, 40).jpeg().toBuffer();
/**
 * A JPEG segment of the greatest length: 0xffff counts its own two bytes and the 0xfffd that
 * follow. Six of these put 393,222 bytes before the size of the photo.
 */
const note = Buffer.concat([Buffer.from([0xff, 0xe1, 0xff, 0xff]), Buffer.alloc(0xfffd)]);

// The GIF's bytes 6 to 9 hold its width and height, changed here to 1 × 1 around a frame of 5000 ×
// 4000. In the last row the offset is found in the whole photo but used in the part without its
// first two bytes, so `+ 3` lands five bytes after the marker, on height and width, and both
// become 65,535. The inserted 0xff 0xd0 is a marker that has no length after it.
test.each([
  ['a photo', png(9500, 6300), 'image/png'],
  [
    'one behind long notes',
    Buffer.concat([photo.subarray(0, 2), ...Array(6).fill(note), photo.subarray(2)]),
    'image/jpeg',
  ],
  ['a modern one', await teal(50, 40).avif().toBuffer(), 'image/avif'],
  ['a picture that pages can’t bear', png(23_000, 23_000), undefined],
  ['one that says to be small', changed(await teal(5000, 4000).gif().toBuffer(), 6, 1, 0, 1, 0), undefined],
  [
    'one that hides its size',
    Buffer.concat([
      photo.subarray(0, 2),
      Buffer.from([0xff, 0xd0]),
      changed(photo.subarray(2), photo.indexOf(Buffer.from([0xff, 0xc0])) + 3, 0xff, 0xff, 0xff, 0xff),
    ]),
    undefined,
  ],
])('%s is shown as %3$s', async (_, content, type = 'application/octet-stream') => {
  // The default stands in for undefined in the table. No type is claimed, so the answer rests on
  // the content alone.
  expect(await upload(can, content, '')).toMatchObject({ content_type: type });
});

test('whoever brings many large pictures keeps nobody else waiting for theirs', async () => {
  const large = await sharp({ create: { width: 3000, height: 2000, channels: 3, background: 'teal' } })
    .png()
    .toBuffer();
  const uploads = await Promise.all(
    [can, can, can, can, can, ayse].map((person) => upload(person, large, '')),
  );
  const done: string[] = [];
  await Promise.all(uploads.map(({ id, thumb_url }) => get(thumb_url!).then(() => done.push(id))));
  // Hers was uploaded last and is asked for last, so a plain queue would finish it at index 5.
  // Below 3 means that at most two of his came first.
  expect(done.indexOf(uploads.at(-1)!.id)).toBeLessThan(3);
});

test('an upload goes into one message, of its owner, where it was meant for', async () => {
  const { id } = await upload(can, png(3, 2), '');
  const { id: dm } = await can.ask<{ id: Id }>('POST /api/dms', { user_ids: [ayse.id] });
  // Three rules are tried in turn: not by somebody else, not in another channel, and not twice.
  // The first two refusals must leave the upload unused, or the proper message after them would
  // fail.
  await expect(send(ayse, [id])).rejects.toThrow('400');
  await expect(send(can, [id], dm)).rejects.toThrow('400');
  const message = await send(can, [id]);
  expect(message.attachments).toMatchObject([{ id, width: 3, height: 2 }]);
  await expect(send(can, [id])).rejects.toThrow('400');

  // A forwarded file outlives the message that brought it.
  const { messages } = await can.ask<{ messages: Message[] }>(`POST /api/messages/${message.id}/forward`, {
    channel_ids: [dm],
  });
  await can.ask(`DELETE /api/messages/${message.id}`);
  expect((await get(messages[0]!.attachments[0]!.url)).status).toBe(200);
  await can.ask(`DELETE /api/messages/${messages[0]!.id}`);
  // The last message that held the file is gone, so even the first address finds nothing.
  expect((await get(message.attachments[0]!.url)).status).toBe(404);
});

test('a file that is too large is refused before it is sent', async () => {
  const status = await new Promise((resolve) => {
    // The head announces 200 MB, but one byte is written and the request is never ended. An answer
    // can come only from a server that judges by the announced length.
    const request = http.request(`${korva.url}/api/attachments?filename=film.mkv`, {
      method: 'POST',
      headers: { authorization: `Bearer ${can.token}`, 'content-length': 200_000_000 },
    });
    request.on('response', (answer) => {
      resolve(answer.statusCode);
      request.destroy();
    });
    // Destroying the request may raise an error, which would be thrown if nobody listened.
    request.on('error', () => {});
    request.write('x');
  });
  expect(status).toBe(413);
});

test('an upload that breaks off at the server leaves its connection free for the next request', async () => {
  // With a single connection the second request has to wait until the first has let go of it, so
  // an upload left hanging would hold up `GET /api/me`.
  const agent = new http.Agent({ keepAlive: true, maxSockets: 1 });
  const ask = (method: string, address: string, content?: Buffer) =>
    new Promise((resolve, reject) => {
      const headers = { authorization: `Bearer ${can.token}` };
      const request = http.request(korva.url + address, { method, agent, headers }, (answer) => {
        // The answer has to be read out: otherwise `end` never comes and the agent doesn't get its
        // connection back.
        answer.resume().on('end', () => resolve(answer.statusCode));
      });
      // Without its length the server finds out only on the way that it is too large.
      if (content) request.write(content);
      request.on('error', reject).end();
    });
  expect(await ask('POST', '/api/attachments?filename=film.mkv', Buffer.alloc(110_000_000))).toBe(413);
  expect(await ask('GET', '/api/me')).toBe(200);
  agent.destroy();
});

test('what nobody sent or uses goes in time, all else survives a restart', async () => {
  const [kept, unsent] = [
    await upload(can, Buffer.from('kalır'), ''),
    await upload(can, Buffer.from('gider'), ''),
  ];
  await send(can, [kept.id]);
  const art = async (side: number) =>
    (await can.ask<{ id: Id }>('POST /api/presence/art', { data: png(side, side).toString('base64') })).id;
  // Different sides make different pictures, so the one in use and the unused one can't be taken
  // for the same art.
  const [avatar, unused] = [await art(5), await art(6)];
  await can.ask('PATCH /api/me', { avatar, avatar_animated: null });
  korva.later(8 * 86_400);
  await korva.restart();
  const addresses = [kept.url, unsent.url, `/api/art/${avatar}`, `/api/art/${unused}`];
  const statuses = () => Promise.all(addresses.map(async (address) => (await get(address)).status));
  // Polled, since the clearing need not be finished when the restart returns.
  await expect.poll(statuses).toEqual([200, 404, 200, 404]);
  // An address splits into an empty part, `api`, `files` and then, at index 3, the name in the
  // folder.
  expect(readdirSync(path.join(folder, 'files'))).toContain(kept.url.split('/')[3]);
  expect(readdirSync(path.join(folder, 'files'))).not.toContain(unsent.url.split('/')[3]);
});

// 65,537 is one byte more than 64 × 1024. The picture of 30,000 × 30,000 comes to 900 million
// points and is refused with another status than one with too many bytes.
test.each([
  ['a small picture', png(100, 100), 200],
  ['more than 64 KB', png(100, 100, 65_537), 413],
  ['more points than anybody needs', png(30_000, 30_000), 400],
  ['a page', html, 400],
])('art: %s', async (_, data, status) => {
  expect(await can.status('POST /api/presence/art', { data: data.toString('base64') })).toBe(status);
});

test('emoji belong to a server or to a person, and only they use them', async () => {
  // Connected before anything is made, so that he would also hear of her personal emoji if it were
  // sent to him.
  const line = await can.connect();
  const data = png(100, 100).toString('base64');
  const make = (person: Person, place: string, name: string, picture = data) =>
    person.ask<Emoji>(`POST /api/${place}/emojis`, { name, data: picture });
  await expect(make(can, `servers/${server}`, 'kedi')).rejects.toThrow('403');
  const cat = await make(ayse, `servers/${server}`, 'kedi');
  await expect(make(ayse, `servers/${server}`, 'KEDI')).rejects.toThrow('409');
  // The name is free here, as personal names don't clash with those of a server; it is the 200
  // points that are refused, over the limit of 128.
  await expect(make(ayse, 'users/@me', 'kedi', png(200, 200).toString('base64'))).rejects.toThrow('400');
  const own = await make(ayse, 'users/@me', 'kedi');
  expect((await line.events()).map(({ t, d }) => [t, (d as Emoji).id])).toEqual([['emoji_create', cat.id]]);
  expect(await can.ask('GET /api/emojis')).toEqual([cat]);
  expect((await get(`/api/emojis/${own.id}`)).headers.get('content-type')).toBe('image/png');

  const { id } = await can.ask<Message>(`POST /api/channels/${channel}/messages`, { content: 'miyav' });
  const react = (person: Person, emoji: string) =>
    person.status(`PUT /api/messages/${id}/reactions/${encodeURIComponent(emoji)}`);
  const token = `<:kedi:${own.id}>`;
  // The calls run in order, which matters: he can't start a reaction with her emoji, but once she
  // has, he may join it.
  expect([await react(can, token), await react(ayse, token), await react(can, token)]).toEqual([
    403, 204, 204,
  ]);
  expect([await react(can, `<:kedi:${cat.id}>`), await react(can, 'evet'), await react(can, '🇹🇷')]).toEqual([
    204, 400, 204,
  ]);
  // He sees the server's emoji and lacks the right, hence 403. Hers is none of his business, so it
  // looks as if it didn't exist.
  expect(await can.status(`DELETE /api/emojis/${cat.id}`)).toBe(403);
  expect(await can.status(`DELETE /api/emojis/${own.id}`)).toBe(404);
});

test('a sound is heard by everybody in the channel of the one who plays it', async () => {
  const data = Buffer.from('OggS' + 'ses'.repeat(10)).toString('base64');
  const fields = { name: 'Zil', emoji: '🔔', volume: 0.5 };
  expect(await can.status(`POST /api/servers/${server}/sounds`, { ...fields, data })).toBe(403);
  const wrong = { ...fields, data: html.toString('base64') };
  expect(await ayse.status(`POST /api/servers/${server}/sounds`, wrong)).toBe(400);
  const sound = await ayse.ask<Sound>(`POST /api/servers/${server}/sounds`, { ...fields, data });
  expect((await get(sound.url)).headers.get('content-type')).toBe('audio/ogg');

  const { channels } = await ayse.ask<ServerPayload>(`GET /api/servers/${server}`);
  const room = channels.find(({ kind }) => kind === 'voice')!.id;
  const [hers, his] = [await ayse.connect(), await can.connect()];
  const heard = async () => (await hers.events()).filter(({ t }) => t === 'sound_play').map(({ d }) => d);
  hers.send('voice_join', { channel_id: room });
  his.send('sound_play', { sound_id: sound.id });
  // An empty list proves something only once the server has dealt with his message, so his events
  // are awaited before hers are read.
  await his.events();
  expect(await heard()).toEqual([]);
  his.send('voice_join', { channel_id: room });
  his.send('sound_play', { sound_id: sound.id });
  await his.events();
  expect(await heard()).toMatchObject([{ sound_id: sound.id, url: sound.url, volume: 0.5, user_id: can.id }]);
});

test.each(['gif', 'webp'] as const)(
  'a moving avatar (%s) is cut and turned, and comes with a still one',
  async (type) => {
    // 40 × 20 points: red on the left and blue on the right, then green all over.
    const color = (background: string, width: number) =>
      sharp({ create: { width, height: 20, channels: 3, background } })
        .png()
        .toBuffer();
    // The blue half is laid over the right side: red fills the points from 0 to 19, blue those
    // from 20 to 39.
    const halves = await sharp(await color('red', 40))
      .composite([{ input: await color('blue', 20), gravity: 'east' }])
      .png()
      .toBuffer();
    const data = await sharp([halves, await color('lime', 40)], { join: { animated: true } })
      [type]({ delay: [100, 200] })
      .toBuffer();
    const send = (crop: object, file = data) =>
      can.ask<{ id: Id; animated_id: Id }>('POST /api/me/media', {
        purpose: 'avatar',
        animated: true,
        data: file.toString('base64'),
        crop,
        rotate: 90,
      });
    const load = async (id: Id) => Buffer.from(await (await get(`/api/art/${id}`)).arrayBuffer());

    // Cut first, then turned: x rounds to 20 and the width to 20, which is the blue half, and 20 ×
    // 10 becomes 10 × 20. The turned picture would be just 20 wide and couldn't hold this cut.
    const { id, animated_id } = await send({ x: 19.6, y: 0, width: 20.4, height: 10 });
    expect(await sharp(await load(animated_id), { animated: true }).metadata()).toMatchObject({
      format: 'webp',
      width: 10,
      pageHeight: 20,
      pages: 2,
      delay: [100, 200],
    });
    const { dominant } = await sharp(await load(id)).stats();
    // Blue shows both that the still comes from the first frame, as the second is all green, and
    // that the cut took the right half.
    expect(dominant.b).toBeGreaterThan(200);
    // Forty bytes keep the head of the file but not its frames, so it can't be worked on and is
    // refused.
    await expect(send({}, data.subarray(0, 40))).rejects.toThrow('400');
  },
);
