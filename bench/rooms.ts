/**
 * How many people this server carries in one voice channel, all talking at once and hearing each other, and how much
 * of a processor that takes. The people are a process of their own, which this file is too.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
import { AccessToken } from 'livekit-server-sdk';
import { WebSocketServer } from 'ws';
import { RoomServer, readJoinRequest } from '../src/server/rooms/room-server.ts';
import { Caller } from '../src/server/rooms/testing.ts';

const STEPS = [15, 30, 40, 50];
const MEASURED_MS = 4000;
/** Each voice sends a packet so often. */
const VOICE_MS = 20;
/** Of one processor: with more people it would be full, and they could not even enter any more. */
const FULL = 0.8;

interface Heard {
  received: number;
  lost: number;
}

export async function run(): Promise<Record<string, number>> {
  const keys = { key: 'bench', secret: 'only for this measurement' };
  const rooms = await RoomServer.start(keys, 0, console.error);
  const server = createServer();
  const sockets = new WebSocketServer({ noServer: true });
  server.on('upgrade', async (request, stream, head) => {
    const query = new URL(request.url!, 'http://localhost').searchParams;
    const claims = await rooms.check(query.get('access_token')!);
    const joining = readJoinRequest(query.get('join_request')!);
    sockets.handleUpgrade(request, stream, head, (socket) =>
      rooms.connect(socket, claims!, joining, '127.0.0.1'),
    );
  });
  server.listen(0);
  await once(server, 'listening');
  const url = `ws://localhost:${(server.address() as AddressInfo).port}`;

  const people = fork(import.meta.filename);
  await once(people, 'message');
  const ask = async (question: object) => {
    people.send(question);
    return ((await once(people, 'message')) as [Heard])[0];
  };
  let carried = 0;
  let share = 0;
  for (const count of STEPS) {
    const names = Array.from({ length: count - carried }, (_, index) => String(carried + index));
    const tokens = names.map((identity) => {
      const token = new AccessToken(keys.key, keys.secret, { identity });
      token.addGrant({ roomJoin: true, room: 'bench' });
      return token.toJwt();
    });
    await ask({ url, tokens: await Promise.all(tokens) });
    // Until the last newcomers are heard by everybody.
    await wait(2000);
    await ask({});
    const [before, start] = [process.cpuUsage(), performance.now()];
    await wait(MEASURED_MS);
    const { user, system } = process.cpuUsage(before);
    const used = (user + system) / 1000 / (performance.now() - start);
    const { received, lost } = await ask({});
    // On a busy computer it may be the people who are too slow: then there may be room for more.
    const due = (count * (count - 1) * MEASURED_MS) / VOICE_MS;
    if (lost || received < due * 0.9) break;
    [carried, share] = [count, used];
    if (used > FULL) break;
  }
  people.kill();
  server.close();
  for (const socket of sockets.clients) socket.terminate();
  rooms.close();
  return {
    'people who all talk at once and lose nothing': carried,
    'processors used for them': share,
    'processors used for each of them': share / carried,
  };
}

/** In the people's process: lets more of them in, or tells what they have heard since the last time. */
const callers: Caller[] = [];
process.on('message', async ({ url, tokens = [] }: { url: string; tokens?: string[] }) => {
  const newcomers = await Promise.all(tokens.map((token) => Caller.enter(url, token, STEPS.at(-1))));
  await Promise.all(newcomers.map((caller) => caller.talk()));
  callers.push(...newcomers);
  const heard: Heard = { received: 0, lost: 0 };
  for (const caller of callers) {
    heard.received += caller.received;
    heard.lost += caller.lost;
    Object.assign(caller, { received: 0, lost: 0 });
  }
  process.send!(heard);
});
process.send?.('ready');
