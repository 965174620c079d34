/*
 * Checks what others learn when somebody connects, goes idle, plays or changes status. can keeps
 * one connection open for the whole run, on which news of ayse is read with `seen`; korva.later
 * moves the time on, in seconds, so that no test has to wait.
 */
import { expect, test } from 'vitest';
import type { Member, ServerPayload } from '../../domain/records.ts';
import { startServer, type Line } from '../testing.ts';

const korva = await startServer();
const ayse = await korva.person('ayse');
const can = await korva.person('can');
const { ready, ...his } = await can.connect();
/** What has been told, with what only waits for its turn. */
const seen = async (line: Pick<Line, 'events'> = his) => {
  korva.trouble.tick();
  const events = await line.events();
  // presence_self matches too, which is how ayse's own line shows the status she chose, without a
  // user_id.
  return events.filter(({ t }) => /^(presence|activity|listening)_/.test(t)).map(({ d }) => d);
};

const listed = async (): Promise<Member> => {
  const payload = await can.ask<ServerPayload>(`GET /api/servers/${ready.servers[0]!.id}`);
  return payload.members.find((member) => member.user.id === ayse.id)!;
};

const user_id = ayse.id;
const online = { user_id, online: true, status: 'online', custom_status: null };
const offline = { user_id, online: false, status: 'offline', custom_status: null };
const game = { name: 'Satranç', started_at: '2025-01-31T09:05:00.000Z', icon: null };

test('someone is there from the first connection until ten seconds after the last', async () => {
  const first = await ayse.connect('a');
  const second = await ayse.connect('b');
  // The second page changes nothing that others see, so one event is told for two connections.
  expect(await seen()).toEqual([online]);
  first.close();
  second.close();
  await Promise.all([first.ended, second.ended]);
  const back = await ayse.connect('b');
  // Page 'b' came back within the ten seconds, which clears its lostAt; 'a' is still waiting to be
  // forgotten.
  expect(await seen()).toEqual([]);
  back.close();
  await back.ended;
  expect(await seen()).toEqual([]);
  korva.later(10);
  expect(await seen()).toEqual([offline]);
});

test('invisible is offline for everybody else, and tells of no game', async () => {
  const line = await ayse.connect('c');
  line.send('activity', game);
  await line.events();
  expect(await seen()).toEqual([online, { user_id, activity: game }]);
  expect(await listed()).toMatchObject({ online: true, presence: { status: 'online' }, activity: game });

  expect(await ayse.ask('PATCH /api/me/status', { status: 'invisible' })).toMatchObject({
    status: 'invisible',
  });
  expect(await seen(line)).toEqual([{ status: 'invisible', custom_status: null }]);
  // The game stays stored with the page but presentState hides it, which is why it returns with
  // 'dnd' below without being sent again.
  expect(await seen()).toEqual([offline, { user_id, activity: null }]);
  expect(await listed()).toMatchObject({ online: false, presence: { status: 'offline' }, activity: null });
  // Others were told the offline state and would be told the same again, so nothing goes out.
  await ayse.ask('PATCH /api/me/status', { custom_status: { text: 'saklı', emoji: null, expires_at: null } });
  expect(await seen()).toEqual([]);
  await ayse.ask('PATCH /api/me/status', { status: 'dnd', custom_status: null });
  line.send('idle', { idle: true });
  await line.events();
  // Idle only takes the place of 'online': 'dnd' stays, and the idle page shows after the change
  // back to 'online'.
  expect(await seen()).toEqual([
    { ...online, status: 'dnd' },
    { user_id, activity: game },
  ]);
  await ayse.ask('PATCH /api/me/status', { status: 'online' });
  expect(await seen()).toEqual([{ ...online, status: 'idle' }]);
  line.send('idle', { idle: false });
  await line.events();
  expect(await seen()).toEqual([online]);
  line.close();
});

test('whoever changes all the time is told of as they are in the end', async () => {
  const line = await ayse.connect('d');
  await seen();
  for (let round = 1; round <= 50; round++) line.send('activity', { ...game, name: `${round}. el` });
  await line.events();
  const told = await seen();
  expect(told.at(-1)).toEqual({ user_id, activity: { ...game, name: '50. el' } });
  // While ayse is in `recent`, her news waits and only the newest state goes out, so most of the
  // 50 rounds are skipped.
  expect(told.length).toBeLessThan(10);
  line.send('activity', { ...game, name: null });
  await line.events();
  await seen();
  line.close();
});

test('a custom status ends by itself', async () => {
  const line = await ayse.connect('c');
  await seen();
  const custom_status = {
    text: 'yoldayım',
    emoji: '🚗',
    expires_at: new Date(Date.now() + 60_000).toISOString(),
  };
  await ayse.ask('PATCH /api/me/status', { custom_status });
  expect(await seen()).toEqual([{ ...online, custom_status }]);
  // After 60 seconds expires_at is no longer ahead, so clearStatuses sets the status to null and
  // tells both sides.
  korva.later(60);
  expect(await seen()).toEqual([online]);
  expect(await seen(line)).toEqual([
    { status: 'online', custom_status },
    { status: 'online', custom_status: null },
  ]);
});
