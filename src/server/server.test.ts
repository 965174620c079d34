import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { WebSocket } from 'ws';
import { afterAll, expect, test } from 'vitest';
import type { GatewayFrame } from '../domain/frames.ts';
import type { Message, Session } from '../domain/records.ts';
import { createServer } from './server.ts';

const folder = mkdtempSync(path.join(tmpdir(), 'korva-'));
let server = await createServer({ folder });
afterAll(async () => {
  await server.close();
  rmSync(folder, { recursive: true });
});

async function ask<Answer>(words: string, token?: string, body?: object): Promise<Answer> {
  const [method, address] = words.split(' ');
  const response = await fetch(server.url + address, {
    method,
    headers: token ? { authorization: `Bearer ${token}` } : {},
    ...(body && { body: JSON.stringify(body) }),
  });
  const text = await response.text();
  return { status: response.status, ...JSON.parse(text || '{}') } as Answer;
}

const register = (username: string) =>
  ask<Session>('POST /api/auth/register', undefined, { username, password: 'uzun bir şifre' });

async function connect(token: string) {
  const { ticket } = await ask<{ ticket: string }>('POST /api/gateway/ticket', token);
  const socket = new WebSocket(`${server.url.replace('http', 'ws')}/api/gateway?ticket=${ticket}`);
  const frames: GatewayFrame[] = [];
  socket.on('message', (text: Buffer) => frames.push(JSON.parse(text.toString()) as GatewayFrame));
  await expect.poll(() => frames[0]?.t).toBe('ready');
  return { socket, frames };
}

test('two people meet in the ready-made community, talk, and a restart loses nothing', async () => {
  const ayse = await register('ayse');
  const can = await register('can');
  const { servers } = await ask<{ servers: { id: string; system_channel_id: string }[] }>('GET /api/me', can.token);
  expect(servers).toHaveLength(1);
  const channel = servers[0]!.system_channel_id;

  const { frames } = await connect(can.token);
  await ask(`POST /api/channels/${channel}/messages`, ayse.token, { content: ' merhaba  ' });
  await expect.poll(() => frames.at(-1)).toMatchObject({ t: 'message_create', d: { content: ' merhaba  ' } });

  await server.close();
  server = await createServer({ folder });
  const page = await fetch(`${server.url}/api/channels/${channel}/messages`, {
    headers: { authorization: `Bearer ${can.token}` },
  });
  const messages = (await page.json()) as Message[];
  expect(messages.map((m) => [m.kind, m.author.username, m.content])).toEqual([
    ['join', 'ayse', ''],
    ['join', 'can', ''],
    ['default', 'ayse', ' merhaba  '],
  ]);
});

test('sign-in is checked and limited, tickets are good once', async () => {
  const { token } = await register('derya');
  const attempt = () => ask('POST /api/auth/login', undefined, { username: 'derya', password: 'yanlış şifre' });
  expect(await attempt()).toMatchObject({ status: 401, error: 'unauthorized' });
  for (let i = 0; i < 9; i++) await attempt();
  expect(await attempt()).toMatchObject({ status: 429 });

  const { ticket } = await ask<{ ticket: string }>('POST /api/gateway/ticket', token);
  const open = async () => {
    const socket = new WebSocket(`${server.url.replace('http', 'ws')}/api/gateway?ticket=${ticket}`);
    const code = new Promise((resolve) => socket.on('close', resolve));
    return Promise.race([code, new Promise((resolve) => socket.on('message', () => resolve('ready')))]);
  };
  expect([await open(), await open()]).toEqual(['ready', 4001]);
  expect(await ask('GET /api/nothing')).toMatchObject({ status: 404, error: 'unknown_route' });
});
