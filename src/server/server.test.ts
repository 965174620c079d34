import { readdirSync, readFileSync, statSync } from 'node:fs';
import http from 'node:http';
import { networkInterfaces } from 'node:os';
import path from 'node:path';
import { json } from 'node:stream/consumers';
import { expect, onTestFinished, test } from 'vitest';
import type { Me, Message, MfaChallenge, Server, ServerPayload, Session } from '../domain/records.ts';
import { codeAt, stepAt } from './accounts/totp.ts';
import { createServer } from './server.ts';
import { PASSWORD, openLine, startServer, temporaryFolder } from './testing.ts';

const folder = temporaryFolder();
const korva = await startServer({ folder, name: 'Korva.example:8443' });

test('two people meet in the ready-made community, talk, and a restart loses nothing', async () => {
  const ayse = await korva.person('ayse');
  const can = await korva.person('can');
  const line = await can.connect();
  expect(line.ready.servers).toHaveLength(1);
  const words = `/api/channels/${line.ready.servers[0]!.system_channel_id}/messages`;
  await ayse.ask(`POST ${words}`, { content: ' merhaba  ' });
  expect(await line.events()).toMatchObject([{ t: 'message_create', d: { content: ' merhaba  ' } }]);

  await korva.restart();
  const messages = await can.ask<Message[]>(`GET ${words}`);
  expect(messages.map((m) => [m.kind, m.author.username, m.content])).toEqual([
    ['join', 'ayse', ''],
    ['join', 'can', ''],
    ['default', 'ayse', ' merhaba  '],
  ]);
});

test.skipIf(process.platform === 'win32')('other users of the computer can read none of the data', () => {
  const open = readdirSync(folder).filter((name) => statSync(path.join(folder, name)).mode & 0o077);
  // Empty: it only says that a server runs.
  expect(open).toEqual(['korva.db-lock']);
});

test('a second server on the same data is refused', async () => {
  await expect(createServer({ folder })).rejects.toThrow('Another Korva');
});

const ofThisComputer = Object.values(networkInterfaces())
  .flatMap((one) => one ?? [])
  .find(({ family, internal }) => family === 'IPv4' && !internal)?.address;

test.runIf(ofThisComputer)('a server with one address for the house answers this computer too', async () => {
  const house = await createServer({ host: ofThisComputer! });
  onTestFinished(() => house.close());
  expect((await fetch(`${house.url}/api/me`)).status).toBe(401);
});

test('two-step sign-in outlives a restart, though its secret is not to be read in the database', async () => {
  const gaye = await korva.person('gaye');
  const { secret } = await gaye.ask<{ secret: string }>('POST /api/me/mfa/setup', { password: PASSWORD });
  const code = codeAt(secret, stepAt(Date.now()));
  await gaye.ask('POST /api/me/mfa/enable', { code });
  await korva.restart();
  expect(readFileSync(path.join(folder, 'korva.db')).includes(secret)).toBe(false);
  const login = { username: 'gaye', password: PASSWORD };
  const { ticket } = await korva.ask<MfaChallenge>('POST /api/auth/login', login);
  expect(await korva.ask('POST /api/auth/mfa', { ticket, code })).toHaveProperty('token');
});

test('what was made when the server was killed before it answered isn’t made again', async () => {
  const nur = await korva.person('nur');
  const make = () => nur.ask<{ token: string }>('POST /api/bots', { name: 'Zar', nonce: 'zar' });
  const { token } = await make();
  await korva.restart();
  expect((await make()).token).toBe(token);
  expect(readFileSync(path.join(folder, 'korva.db')).includes(token)).toBe(false);
  expect(await nur.ask('GET /api/bots')).toHaveLength(1);
});

test('wrong passwords are counted', async () => {
  await korva.person('derya');
  const attempt = () => korva.ask('POST /api/auth/login', { username: 'derya', password: 'yanlış şifre' });
  for (let i = 0; i < 10; i++) await expect(attempt()).rejects.toThrow('401 unauthorized');
  await expect(attempt()).rejects.toThrow('429 rate_limited');
});

test.each([
  ['filiz', () => '198.51.100.1', '198.51.100.2'],
  // A home has endless addresses of this kind.
  ['figen', (count: number) => `2001:db8:1:2:${count}::1`, '2001:db8:1:3::1'],
])('behind a proxy nobody’s guessing keeps others from signing in: %s', async (username, guesser, other) => {
  await korva.person(username);
  const attempt = async (address: string, password: string) => {
    const headers = { 'x-forwarded-for': address };
    const body = JSON.stringify({ username, password });
    return (await fetch(`${korva.url}/api/auth/login`, { method: 'POST', headers, body })).status;
  };
  for (let i = 0; i < 10; i++) expect(await attempt(guesser(i), 'yanlış şifre')).toBe(401);
  expect(await attempt(guesser(10), PASSWORD)).toBe(429);
  expect(await attempt(other, PASSWORD)).toBe(200);
});

/** Registers with headers that fetch lets nobody set. */
async function registerWith(username: string, headers: http.OutgoingHttpHeaders) {
  const answer = await new Promise<http.IncomingMessage>((resolve) => {
    const { port } = new URL(korva.url);
    const request = http.request({ port, method: 'POST', path: '/api/auth/register', headers }, resolve);
    request.end(JSON.stringify({ username, password: PASSWORD }));
  });
  return { status: answer.statusCode, ...((await json(answer)) as Session) };
}

test.each([
  ['ev', '192.168.1.20', 1],
  ['ev.yeni', 'fd00::7', 1],
  ['uzak', '203.0.113.7', 0],
  ['uzak.yalanci', '192.168.1.20, 203.0.113.7', 0],
  // The proxy doesn't say it.
  ['kim.bilir', undefined, 0],
])('%s, who registers from %s, finds so many communities: %i', async (username, from, count) => {
  const headers = { host: 'korva.example:8443', ...(from && { 'x-forwarded-for': from }) };
  const { token } = await registerWith(username, headers);
  const { servers } = await korva.as(`Bearer ${token}`)<Me>('GET /api/me');
  expect(servers).toHaveLength(count);
});

test('nobody elsewhere registers without end', async () => {
  const attempt = async (count: number) =>
    (await registerWith(`cok.${count}`, { 'x-forwarded-for': '203.0.113.8' })).status;
  for (let count = 0; count < 30; count++) expect(await attempt(count)).toBe(200);
  expect(await attempt(30)).toBe(429);
});

test.each([
  [undefined, undefined, 400],
  ['app://korva', undefined, 400],
  ['http://localhost:4780', 'localhost:4780', 400],
  ['http://kotu.example', undefined, 403],
  // Whoever owns a name decides which computer it means.
  ['http://kotu.example:4780', 'kotu.example:4780', 403],
  ['http://192.168.1.7:4780', '192.168.1.7:4780', 400],
  ['https://korva.example:8443', 'korva.example:8443', 400],
  ['null', undefined, 403],
])('a page of the origin %s that wants to register at %s: %i', async (origin, host, status) => {
  // Fetch lets nobody name an origin.
  const { port } = new URL(korva.url);
  const headers = { ...(origin && { origin }), ...(host && { host }) };
  const answer = await new Promise<http.IncomingMessage>((resolve) => {
    http.request({ port, method: 'POST', path: '/api/%61uth/register', headers }, resolve).end();
  });
  answer.resume();
  expect(answer.statusCode).toBe(status);
});

test.each([
  ['korva.example:8443', undefined, 'wss://korva.example:8443'],
  ['computer.local', 'https://computer.local', 'wss://computer.local'],
  ['localhost:4780', 'http://localhost:4780', 'ws://localhost:4780'],
])('a page at %s, of the origin %s, joins voice at %s', async (host, origin, expected) => {
  const cem = await korva.person(`cem.${host.split(/\W/)[0]}`);
  const { servers } = await cem.ask<Me>('GET /api/me');
  const { channels } = await cem.ask<ServerPayload>(`GET /api/servers/${servers[0]!.id}`);
  const channel_id = channels.find(({ kind }) => kind === 'voice')!.id;
  const headers = { authorization: `Bearer ${cem.token}`, host, ...(origin && { origin }) };
  const answer = await new Promise<http.IncomingMessage>((resolve) => {
    const { port } = new URL(korva.url);
    const request = http.request({ port, method: 'POST', path: '/api/voice/token', headers }, resolve);
    request.end(JSON.stringify({ channel_id }));
  });
  expect(await json(answer)).toMatchObject({ url: expected });
});

test('a ticket opens one connection, a user token none', async () => {
  const efe = await korva.person('efe');
  const { ticket } = await efe.ask<{ ticket: string }>('POST /api/gateway/ticket');
  const open = (query: string) => openLine(`${korva.url}/api/gateway?${query}`);
  expect((await open(`ticket=${ticket}`)).ready.user).toEqual(efe.user);
  await expect(open(`ticket=${ticket}`)).rejects.toThrow('4001');
  await expect(open(`token=${encodeURIComponent(`Bearer ${efe.token}`)}`)).rejects.toThrow('4001');
});

test.each([
  ['short', '', 300],
  ['long', 'a'.repeat(200_000), 7],
])('whoever floods the gateway with %s frames is sent away', async (_, name, most) => {
  const line = await (await korva.person(`sel.${most}`)).connect();
  for (let count = 0; count < most; count++) line.send('activity', { name, started_at: null, icon: null });
  await line.events().catch(() => {});
  expect(await line.ended).toBe(4008);
});

test('what the server lacks is told apart from what is gone', async () => {
  const fatma = await korva.person('fatma');
  await expect(fatma.ask('GET /api/nothing')).rejects.toThrow('404 unknown_route');
  await expect(fatma.ask('GET /api/servers/nothing')).rejects.toThrow('404 not_found');
});

test('large answers travel in gzip, for those who read it', async () => {
  const { token, id, ask } = await korva.person('hale');
  const { servers } = await ask<{ servers: Server[] }>('GET /api/me');
  const words = `/api/channels/${servers[0]!.system_channel_id}/messages`;
  for (let i = 0; i < 20; i++) await ask(`POST ${words}`, { content: 'a'.repeat(500) });
  const { port } = new URL(korva.url);
  const get = (path: string, encoding: string) =>
    new Promise<http.IncomingMessage>((resolve) => {
      const headers = { authorization: `Bearer ${token}`, 'accept-encoding': encoding };
      http.get({ port, path, headers }, (answer) => resolve(answer.resume()));
    });
  const encodings = await Promise.all([
    get(words, 'gzip, br'),
    get(words, 'identity'),
    get(`/api/users/${id}/profile`, 'gzip'),
  ]);
  expect(encodings.map(({ headers }) => headers['content-encoding'])).toEqual(['gzip', undefined, undefined]);
  // Fetch asks for it by itself, and unpacks it.
  expect((await ask<Message[]>(`GET ${words}`)).at(-1)).toMatchObject({ content: 'a'.repeat(500) });
});

test('a body that is too large is refused without harm to what follows on its connection', async () => {
  const gul = await korva.person('gul');
  for (let round = 0; round < 5; round++) {
    const values = { 'korva.prefs': { text: 'a'.repeat(1e6) } };
    expect(await gul.status('PUT /api/users/@me/settings', { values })).toBe(413);
    // Short, and yet a lot to read.
    expect(await gul.status('POST /api/me/media', { data: Array(100_000).fill(0) })).toBe(413);
    for (let i = 0; i < 3; i++) expect(await gul.status('GET /api/me')).toBe(200);
  }
});

test('somebody’s larger bodies are read one after another, and one that breaks off holds up none', async () => {
  const ugur = await korva.person('ugur');
  const headers = { authorization: `Bearer ${ugur.token}`, 'content-length': 1_000_000 };
  const unfinished = http.request(`${korva.url}/api/me/media`, { method: 'POST', headers });
  unfinished.on('error', () => {});
  unfinished.write('{');
  const change = (bio: string) => ugur.status('PATCH /api/me', { bio });
  await change('Geliyorum');
  let isRead = false;
  const large = change('x'.repeat(100_000)).finally(() => (isRead = true));
  expect(await change('Buradayım')).toBe(200);
  expect(isRead).toBe(false);
  unfinished.destroy();
  expect(await large).toBe(400);
});

test('nonsense gets a sentence or nothing, and harms nobody', async () => {
  await expect(korva.ask('GET /api/invites/%zz')).rejects.toThrow('400 invalid: İstek eksik');
  for (const address of ['//', '/api/gateway?%zz', '/elsewhere']) {
    const headers = { connection: 'Upgrade', upgrade: 'websocket' };
    const { port } = new URL(korva.url);
    await new Promise((done) => {
      http.get({ host: 'localhost', port, path: address, headers }, done).on('error', done);
    });
  }
  expect(await korva.ask('GET /api/health')).toBeTruthy();
});
