/**
 * How much of the server's work is neither SQLite nor JSON: the time of a request over the time spent in those
 * two. A figure of 1 would be nothing else at all.
 */
import { PassThrough } from 'node:stream';
import type { WebSocket } from 'ws';
import type { Call } from '../src/server/area.ts';
import { areas } from '../src/server/areas.ts';
import { createChannel } from '../src/server/communities/channels.ts';
import { written } from '../src/server/core/answers.ts';
import { newId } from '../src/server/core/ids.ts';
import { now } from '../src/server/core/times.ts';
import { Fields } from '../src/server/core/input.ts';
import { createServer } from '../src/server/communities/joining.ts';
import type { Korva } from '../src/server/core/korva.ts';
import { getUser } from '../src/server/accounts/people.ts';
import { makeKorva } from '../src/server/server.ts';

const MEMBERS = 1000;
const CHANNELS = 200;
const CONNECTED = 200;

/**
 * Works on the server's own objects inside this process, with no HTTP: it fills a database,
 * connects people, then has `overhead` call two route handlers directly.
 */
export async function run(): Promise<Record<string, number>> {
  const korva = makeKorva();
  const people = Array.from({ length: MEMBERS }, (_, index) => addPerson(korva, index));
  const owner = getUser(korva.db, people[0]!);
  const server = korva.change(() => fill(korva, people));
  for (const userId of people.slice(0, CONNECTED)) {
    // Swallows whatever is sent, so sending ends at this object and no network time enters the
    // figures.
    const socket = { send() {} } as unknown as WebSocket;
    const stream = new PassThrough();
    const connection = { socket, stream, userId, sessionId: '', page: '', bot: false, lastHeard: Date.now() };
    korva.hub.add(connection);
    korva.change(() => areas.forEach((area) => area.connected?.(korva, connection)));
  }

  // Finds a route by its method and path pattern, not by a filled-in address: the values for
  // `:server` and `:channel` come in `params`. The function it returns makes the same call each
  // time, inside a change, and turns the answer into text, so both belong to the measured work.
  const asker = (words: string, params: Record<string, string>, body = {}) => {
    const route = areas
      .flatMap((area) => area.routes ?? [])
      .find((one) => `${one.method} ${one.path}` === words)!;
    const handle = route.handle as (call: Partial<Call>) => unknown;
    const call = { korva, user: owner, params, body: new Fields(body), query: new Fields({}) };
    return () => written(korva.change(() => handle(call))).text;
  };
  const open = asker('GET /api/servers/:server', { server: server.id });
  const channel = server.system_channel_id!;
  const write = asker('POST /api/channels/:channel/messages', { channel }, { content: 'Merhaba!' });

  return {
    [`opening a server of ${MEMBERS} members and ${CHANNELS} channels`]: overhead(korva, open),
    [`sending a message to ${CONNECTED} connected people`]: overhead(korva, write),
  };
}

/** The median time of the work over its share in SQLite and JSON. */
function overhead({ db }: Korva, work: () => unknown): number {
  let within = 0;
  const timed =
    <Args extends unknown[], Result>(call: (...args: Args) => Result) =>
    (...args: Args): Result => {
      const start = performance.now();
      const result = call(...args);
      within += performance.now() - start;
      return result;
    };
  const { stringify } = JSON;
  // The timed versions become properties of `db` itself and so hide its methods from later calls.
  // They are bound because a method taken off its object loses `this`.
  Object.assign(db, {
    all: timed(db.all.bind(db)),
    get: timed(db.get.bind(db)),
    run: timed(db.run.bind(db)),
  });
  JSON.stringify = timed(stringify) as typeof stringify;
  const ratios = Array.from({ length: 100 }, () => {
    // Beginning and ending a change is SQLite's work too.
    const begin = performance.now();
    db.transaction(() => {});
    const start = performance.now();
    // Resets the sum for this round, starting with the cost of the empty transaction just run. If
    // that took 0.02 ms, the calls inside the work 0.30 ms and the work 0.48 ms in all, the ratio
    // is 0.48 / 0.32 = 1.5.
    within = start - begin;
    work();
    return (performance.now() - start) / within;
  });
  JSON.stringify = stringify;
  // Of 100 sorted ratios this is the 51st, the upper of the two in the middle; a few slow rounds
  // hardly move it.
  return ratios.toSorted((a, b) => a - b)[50]!;
}

function addPerson({ db }: Korva, index: number): string {
  const id = newId();
  const username = `kisi.${index}`;
  db.insert('users', {
    id,
    username,
    display_name: username,
    tag: '0001',
    avatar_color: '#8e4a2f',
    created_at: now(),
  });
  return id;
}

function fill(korva: Korva, people: string[]) {
  const { db } = korva;
  const server = createServer(korva, getUser(db, people[0]!), 'Büyük sunucu', 'gaming');
  const role = db.get<{ id: string }>(
    'SELECT id FROM roles WHERE server_id = ? AND position = 1',
    server.id,
  )!;
  for (const user_id of people.slice(1)) {
    db.insert('members', { server_id: server.id, user_id, joined_at: now() });
    db.insert('member_roles', { user_id, role_id: role.id });
  }
  // Counts the channels already there so that the loop only fills up to the total: with 5, it adds
  // `kanal-5` to `kanal-199`, 195 of them.
  const { count } = db.get<{ count: number }>('SELECT count(*) AS count FROM channels')!;
  for (let index = count; index < CHANNELS; index++)
    createChannel(korva, server.id, `kanal-${index}`, 'text', null);
  return server;
}
