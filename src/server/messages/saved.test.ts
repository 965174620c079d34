import { expect, test } from 'vitest';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Message, SavedEntry, Server } from '../../domain/records.ts';
import { startServer } from '../testing.ts';

const korva = await startServer();
const ayse = await korva.person('ayse');
const can = await korva.person('can');
const { system_channel_id: channel } = (await ayse.ask<{ servers: Server[] }>('GET /api/me')).servers[0]!;

const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
const write = (extra = {}) =>
  ayse.ask<Message>(`POST /api/channels/${channel}/messages`, { content: 'unutma', ...extra });

test('an entry lives as long as it is saved or reminds of something', async () => {
  const { id } = await write();
  const line = await can.connect();
  const save = `/api/users/@me/saved/${id}`;
  const remind = `/api/users/@me/reminders/${id}`;
  await can.ask(`PUT ${save}`);
  await can.ask(`PUT ${remind}`, { remind_at: inMinutes(5) });
  await can.ask(`DELETE ${save}`);
  expect(await can.ask('GET /api/users/@me/saved')).toMatchObject({
    items: [{ saved: false, message: { id } }],
  });
  await can.ask(`DELETE ${remind}`);
  expect(await can.ask('GET /api/users/@me/saved')).toEqual({ items: [] });
  await can.ask(`PUT ${save}`);
  await ayse.ask(`DELETE /api/messages/${id}`);
  expect((await line.events()).map(({ t }) => t).filter((t) => t.startsWith('saved'))).toEqual([
    'saved_update',
    'saved_update',
    'saved_update',
    'saved_delete',
    'saved_update',
    'saved_delete',
  ]);
  for (const minutes of [-1, 366 * 24 * 60]) {
    expect(await can.status(`PUT ${remind}`, { remind_at: inMinutes(minutes) })).toBe(400);
  }
  line.close();
});

test('what was saved disappears with the sight of its channel', async () => {
  korva.later(0);
  const { id } = await write();
  await can.ask(`PUT /api/users/@me/saved/${id}`);
  await can.ask(`PUT /api/users/@me/reminders/${id}`, { remind_at: inMinutes(5) });
  const hide = (deny: number) =>
    ayse.ask(`PUT /api/channels/${channel}/overwrites/${can.id}`, { kind: 'member', allow: 0, deny });
  await hide(PERMISSIONS.VIEW_CHANNEL);
  const line = await can.connect();
  expect(await can.ask('GET /api/users/@me/saved')).toEqual({ items: [] });
  await can.ask(`DELETE /api/users/@me/saved/${id}`);
  expect(await line.events()).toEqual([{ t: 'saved_delete', d: { message_id: id } }]);
  await hide(0);
  line.close();
});

test('a reminder comes when it is due, or with the next connection', async () => {
  const { id } = await write();
  const remind = () => can.ask(`PUT /api/users/@me/reminders/${id}`, { remind_at: inMinutes(5) });
  const due = expect.objectContaining({
    t: 'reminder_due',
    d: expect.objectContaining({ reminded_at: expect.any(String) }),
  });
  await remind();
  const line = await can.connect();
  expect(await line.events()).not.toContainEqual(due);
  korva.later(360);
  expect(await line.events()).toContainEqual(due);
  line.close();
  await line.ended;

  await remind();
  korva.later(360);
  const later = await can.connect();
  expect(await later.events()).toContainEqual(due);
  const again = await can.connect();
  expect(await again.events()).not.toContainEqual(due);
  const { items } = await can.ask<{ items: SavedEntry[] }>('GET /api/users/@me/saved');
  expect(items[0]!.reminded_at).not.toBeNull();
});

test('a poll ends by the clock and never opens again', async () => {
  const poll = { question: 'Ne?', options: [{ text: 'Tavla' }, { text: 'Okey' }], multi: true, duration: 1 };
  const { id } = await write({ poll });
  const line = await can.connect();
  korva.later(3660);
  expect((await line.events()).filter(({ t }) => t === 'poll_update')).toMatchObject([
    { d: { message_id: id, user_id: null, poll: { ended: true } } },
  ]);
  await expect(can.ask(`PUT /api/messages/${id}/poll/votes`, { options: [0] })).rejects.toThrow('403');
});
