/*
 * Plays scheduled events through from the outside, with two people sending requests and listening
 * on their own connections. The first test moves the server's time ahead to see an event start and
 * end, then tries refused drafts, a deleted channel and a member who leaves. The second is about
 * who may put an event into a hidden voice channel.
 */
import { expect, test } from 'vitest';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Channel, Invite, ScheduledEvent, Server } from '../../domain/records.ts';
import { startServer, type Line } from '../testing.ts';

const korva = await startServer();

/**
 * Each call gives only what has come since the one before, so a bare call serves to clear the line
 * before the next check.
 */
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

  const inSeconds = (seconds: number) => new Date(Date.now() + seconds * 1000).toISOString();
  const soon = inSeconds(60);
  const draft = { name: 'Film', description: '', location: 'Salon', channel_id: null, cover: null };
  const make = (starts_at: string, ends_at: string | null) =>
    ayse.ask<ScheduledEvent>(`POST /api/servers/${id}/events`, { ...draft, starts_at, ends_at });
  const event = await make(soon, inSeconds(3600));
  expect(await can.ask(`PUT /api/events/${event.id}/interested`)).toMatchObject({
    interested: true,
    interested_count: 1,
  });
  expect((await heard(hers)).map(([t]) => t)).toEqual(['event_create', 'event_interest']);
  await heard(his);

  // The start is reached. He said that he is interested and gets event_start; she didn't and gets
  // a plain update.
  korva.later(60);
  expect(await heard(his)).toMatchObject([['event_start', { status: 'active', interested: true }]]);
  expect(await heard(hers)).toMatchObject([['event_update', { status: 'active' }]]);
  // Now 3660 seconds have passed and the end lay at 3600, so the event is completed and drops out
  // of the list.
  korva.later(3600);
  expect(await heard(his)).toMatchObject([['event_update', { status: 'completed' }]]);
  expect(await can.ask(`GET /api/servers/${id}/events`)).toEqual([]);

  await expect(make(inSeconds(-3600), null)).rejects.toThrow('Başlangıç geçmişte olamaz.');
  await expect(make(inSeconds(3600), soon)).rejects.toThrow('Bitiş, başlangıçtan sonra olmalı.');
  // A completed event can't be started again, as only a scheduled one may become active.
  expect(await ayse.status(`PATCH /api/events/${event.id}`, { status: 'active' })).toBe(409);

  const hall = await ayse.ask<Channel>(`POST /api/servers/${id}/channels`, { name: 'Salon', kind: 'voice' });
  const next = await make(inSeconds(3600), null);
  // An edit sends all the fields again. The draft's location comes along, but the chosen channel
  // takes its place.
  await ayse.ask(`PATCH /api/events/${next.id}`, {
    ...draft,
    starts_at: next.starts_at,
    ends_at: null,
    channel_id: hall.id,
  });
  await heard(hers);
  // The event outlives its channel and is left without a place.
  await ayse.ask(`DELETE /api/channels/${hall.id}`);
  expect(await heard(hers)).toMatchObject([['event_update', { channel_id: null }]]);
  await can.ask(`PUT /api/events/${next.id}/interested`);
  await heard(hers);
  // Leaving the server withdraws the interest, so the count falls from 1 to 0.
  await can.ask(`POST /api/servers/${id}/leave`);
  expect(await heard(hers)).toMatchObject([['event_interest', { interested: false, interested_count: 0 }]]);
});

test('nobody plans an event in a channel that they don’t see, but may change one that is there', async () => {
  const [derya, ece] = [await korva.person('derya'), await korva.person('ece')];
  const { id } = await derya.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await derya.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await ece.ask(`POST /api/invites/${code}`);
  // The role that bears the server's own id counts for ece without being given to her.
  await derya.ask(`PATCH /api/roles/${id}`, {
    permissions: PERMISSIONS.VIEW_CHANNEL | PERMISSIONS.MANAGE_EVENTS,
  });
  const hall = await derya.ask<Channel>(`POST /api/servers/${id}/channels`, { name: 'Gizli', kind: 'voice' });
  const hidden = { kind: 'role', allow: 0, deny: PERMISSIONS.VIEW_CHANNEL };
  await derya.ask(`PUT /api/channels/${hall.id}/overwrites/${id}`, hidden);

  const starts_at = new Date(Date.now() + 24 * 3600_000).toISOString();
  const draft = { name: 'Toplantı', description: '', starts_at, ends_at: null, location: null, cover: null };
  const inHall = { ...draft, channel_id: hall.id };
  // A hidden channel gets the same answer as a missing one, so the answer doesn't tell her that it
  // exists.
  await expect(ece.ask(`POST /api/servers/${id}/events`, inHall)).rejects.toThrow('Bu ses kanalı artık yok.');
  const event = await derya.ask<ScheduledEvent>(`POST /api/servers/${id}/events`, inHall);
  const renamed = { ...inHall, name: 'Büyük toplantı' };
  // The channel is the one already stored, so she needn't see it to change the name.
  expect(await ece.ask(`PATCH /api/events/${event.id}`, renamed)).toMatchObject(renamed);
});
