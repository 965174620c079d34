import { expect, test } from 'vitest';
import type { DmChannel } from '../../domain/records.ts';
import { startServer, type Line } from '../testing.ts';

const korva = await startServer();

const told = async (line: Line) =>
  (await line.events())
    .filter(({ t }) => /^(friend|block|presence|dm_update)/.test(t))
    .map(({ t, d }) => ({ t, d }));

test('a request reaches both sides, each from their own', async () => {
  const ayse = await korva.person('ayse');
  const can = await korva.person('can');
  const [hers, his] = [await ayse.connect(), await can.connect()];
  await told(hers);

  const asked = {
    user: can.user,
    status: 'outgoing',
    online: false,
    activity: null,
    listening: null,
    voice: null,
  };
  expect(await ayse.ask('POST /api/friends', { username: `Can#${can.user.tag}` })).toEqual(asked);
  expect(await told(hers)).toEqual([{ t: 'friend_update', d: asked }]);
  expect(await told(his)).toEqual([
    { t: 'friend_update', d: { ...asked, user: ayse.user, status: 'incoming' } },
  ]);
  await expect(ayse.ask('POST /api/friends', { username: 'can' })).rejects.toThrow('409');
  expect(await ayse.status(`POST /api/friends/${can.id}/accept`)).toBe(404);

  // Asking back is accepting, and friends see each other.
  expect(await can.ask('POST /api/friends', { username: 'AYŞE' })).toMatchObject({
    status: 'friend',
    online: true,
  });
  expect(await told(hers)).toMatchObject([{ t: 'friend_update', d: { status: 'friend', online: true } }]);
  expect((await can.connect()).ready.friends).toMatchObject([{ user: ayse.user, status: 'friend' }]);

  await ayse.ask(`DELETE /api/friends/${can.id}`);
  expect(await told(hers)).toEqual([{ t: 'friend_remove', d: { user_id: can.id } }]);
  expect((await told(his)).at(-1)).toEqual({ t: 'friend_remove', d: { user_id: ayse.id } });
  expect(await can.ask('GET /api/friends')).toEqual([]);
});

test('whoever is blocked loses the friendship, can ask for nothing, and is told neither', async () => {
  const derya = await korva.person('derya');
  const efe = await korva.person('efe');
  await derya.ask('POST /api/friends', { username: 'efe' });
  const { id } = await efe.ask<DmChannel>('POST /api/dms', { user_ids: [derya.id] });
  await efe.ask(`POST /api/channels/${id}/messages`, { content: 'Neden?' });
  const counted = (unread: number) => ({
    t: 'dm_update',
    d: expect.objectContaining({ id, unread }) as DmChannel,
  });
  const [hers, his] = [await derya.connect(), await efe.connect()];
  await told(hers);
  const entry = await derya.ask(`PUT /api/users/@me/blocks/${efe.id}`);
  expect(await told(hers)).toEqual([
    { t: 'friend_remove', d: { user_id: efe.id } },
    { t: 'block_add', d: entry },
    counted(0),
  ]);
  expect(await told(his)).toEqual([{ t: 'friend_remove', d: { user_id: derya.id } }]);
  expect((await derya.connect()).ready.blocked).toEqual([entry]);
  const refusal = '403 forbidden: Bu kişiye arkadaşlık isteği gönderemezsin.';
  await expect(efe.ask('POST /api/friends', { username: 'derya' })).rejects.toThrow(refusal);
  await derya.ask(`DELETE /api/users/@me/blocks/${efe.id}`);
  expect(await told(hers)).toEqual([{ t: 'block_remove', d: { user_id: efe.id } }, counted(1)]);
  expect(await efe.status('POST /api/friends', { username: 'derya' })).toBe(200);
});

const gaye = await korva.person('gaye');
await korva.person('fatma');

test.each([
  ['nobody', { username: 'kimse' }, '404 not_found'],
  ['a wrong tag', { username: 'fatma#0000' }, '404 not_found'],
  ['oneself', { username: 'gaye' }, '400 invalid'],
])('asking %s is refused', async (_, body, refusal) => {
  await expect(gaye.ask('POST /api/friends', body)).rejects.toThrow(refusal);
});

test('a request that is withdrawn and sent again soon bothers nobody any more', async () => {
  const [one, other] = [await korva.person('israrci'), await korva.person('sabirli')];
  const ask = () => one.status('POST /api/friends', { username: 'sabirli' });
  const statuses = [];
  for (let time = 0; time < 4; time++) {
    statuses.push(await ask());
    await one.ask(`DELETE /api/friends/${other.id}`);
  }
  expect(statuses).toEqual([200, 200, 200, 429]);
});
