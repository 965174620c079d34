import { expect, test, vi } from 'vitest';
import type { Invite, ScheduledEvent, Server } from '../../domain/records.ts';
import { startServer, type Line } from '../testing.ts';

const korva = await startServer();

const heard = async (line: Line) =>
  (await line.events())
    .filter(({ t }) => t.startsWith('event_'))
    .map(({ t, d }) => [t, d as ScheduledEvent] as const);

test('an event starts by itself, tells the interested, and ends', async () => {
  const [ayse, can] = [await korva.person('ayse'), await korva.person('can')];
  const { id } = await ayse.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await ayse.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await can.ask(`POST /api/invites/${code}`);
  const [hers, his] = [await ayse.connect(), await can.connect()];

  const soon = new Date(Date.now() + 1500).toISOString();
  const draft = { name: 'Film', description: '', location: 'Salon', channel_id: null, cover: null };
  const make = (starts_at: string, ends_at: string | null) =>
    ayse.ask<ScheduledEvent>(`POST /api/servers/${id}/events`, { ...draft, starts_at, ends_at });
  const event = await make(soon, new Date(Date.now() + 3500).toISOString());
  expect(await can.ask(`PUT /api/events/${event.id}/interested`)).toMatchObject({
    interested: true,
    interested_count: 1,
  });
  expect((await heard(hers)).map(([t]) => t)).toEqual(['event_create', 'event_interest']);
  await heard(his);

  const next = async (line: Line) =>
    vi.waitUntil(async () => (await heard(line))[0], { timeout: 5000, interval: 200 });
  expect(await next(his)).toMatchObject(['event_start', { status: 'active', interested: true }]);
  expect(await next(hers)).toMatchObject(['event_update', { status: 'active' }]);
  expect(await next(his)).toMatchObject(['event_update', { status: 'completed' }]);
  expect(await can.ask(`GET /api/servers/${id}/events`)).toEqual([]);

  const [hourAgo, hourAhead] = [-1, 1].map((hours) => new Date(Date.now() + hours * 3_600_000).toISOString());
  await expect(make(hourAgo!, null)).rejects.toThrow('Başlangıç geçmişte olamaz.');
  await expect(make(hourAhead!, soon)).rejects.toThrow('Bitiş, başlangıçtan sonra olmalı.');
  expect(await ayse.status(`PATCH /api/events/${event.id}`, { status: 'active' })).toBe(409);
});
