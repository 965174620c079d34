/*
 * These tests check over the API who may see, change and fill a private category, and what happens
 * to channels that are moved into one. Each test builds its own server with `privateCategory`,
 * which gives back an owner, a manager of channels and roles, and helpers for changing overwrites,
 * making channels and asking whether somebody can read one. The running `korva` is shared by all
 * of them. Between steps its clock is moved on with `later`, so that delayed messages have gone
 * out before the events of a connection are read.
 */
import { expect, test } from 'vitest';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type {
  AuditEntry,
  Category,
  Channel,
  Invite,
  Role,
  Server,
  ServerPayload,
} from '../../domain/records.ts';
import { startServer, type Person } from '../testing.ts';

const korva = await startServer();
const { VIEW_CHANNEL, SEND_MESSAGES, MANAGE_CHANNELS, MANAGE_ROLES } = PERMISSIONS;

/** A server of the first person, in which the second one manages channels and roles, with a private category. */
async function privateCategory(names: [string, string]) {
  // The names come from the caller because all tests use the same `korva`; no two tests pass the
  // same ones.
  const [owner, manager] = [await korva.person(names[0]), await korva.person(names[1])];
  const { id } = await owner.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await owner.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await manager.ask(`POST /api/invites/${code}`);
  const role = await owner.ask<Role>(`POST /api/servers/${id}/roles`, {
    permissions: MANAGE_CHANNELS | MANAGE_ROLES,
  });
  await owner.ask(`PUT /api/servers/${id}/members/${manager.id}/roles`, { roles: [role.id] });
  const category = await owner.ask<Category>(`POST /api/servers/${id}/categories`, { name: 'Yönetim' });
  const change = (by: Person, place: string, target: string, allow: number, deny: number) =>
    by.status(`PUT /api/${place}/overwrites/${target}`, {
      kind: target === id ? 'role' : 'member',
      allow,
      deny,
    });
  await change(owner, `categories/${category.id}`, id, 0, VIEW_CHANNEL);
  const make = (name: string, category_id: string | null = null) =>
    owner.ask<Channel>(`POST /api/servers/${id}/channels`, { name, kind: 'text', category_id });
  const sees = async (person: Person, { id: channelId }: { id: string }) =>
    (await person.status(`GET /api/channels/${channelId}/messages`)) === 200;
  return { id, code, owner, manager, category, change, make, sees };
}

test('who is not let into a private category neither changes it nor hears of it', async () => {
  const { id, owner, manager, category, change, make, sees } = await privateCategory(['ayse', 'can']);
  const hidden = await make('maaşlar', category.id);
  const { channels } = await manager.ask<ServerPayload>(`GET /api/servers/${id}`);
  const place = (category_id: string | null) => ({ id: channels[0]!.id, category_id, position: 0 });
  korva.later(1);
  const line = await manager.connect();

  const own = `categories/${category.id}`;
  const layout = (categories: object[], moved: object[]) =>
    manager.status(`PATCH /api/servers/${id}/layout`, { categories, channels: moved });
  // The first four requests name the category directly and get 404, as if it didn't exist. The
  // last three are layouts that move a channel into it, move the category itself and take a hidden
  // channel out of it; they get 400, like any list that isn't current.
  expect([
    await change(manager, own, manager.id, VIEW_CHANNEL, 0),
    await manager.status(`PATCH /api/${own}`, { name: 'Benim' }),
    await manager.status(`DELETE /api/${own}`),
    await manager.status(`POST /api/servers/${id}/channels`, {
      name: 'x',
      kind: 'text',
      category_id: category.id,
    }),
    await layout([], [place(category.id)]),
    await layout([{ id: category.id, position: 0 }], []),
    await layout([], [{ id: hidden.id, category_id: null, position: 0 }]),
  ]).toEqual([404, 404, 404, 404, 400, 400, 400]);

  // One of its channels shows him its name, not the way into the others.
  const shown = await make('duyuru', category.id);
  await change(owner, `channels/${shown.id}`, manager.id, VIEW_CHANNEL, 0);
  // The manager now knows the category through "duyuru", so the answer is 403 and no longer 404.
  expect(await change(manager, own, manager.id, VIEW_CHANNEL, 0)).toBe(403);
  expect(await sees(manager, await make('yeni', category.id))).toBe(false);
  await owner.ask(`DELETE /api/channels/${shown.id}`);
  korva.later(1);

  // Takes out the events so far, which may name the category because it was in sight for a while.
  // Only what comes after the channel was deleted is checked below.
  await line.events();
  const positions = [{ id: category.id, position: 5 }];
  await owner.ask(`PATCH /api/servers/${id}/layout`, { categories: positions, channels: [] });
  await owner.ask(`DELETE /api/${own}`);
  expect(JSON.stringify(await line.events())).not.toContain(category.id);
});

test('whoever locks themselves out goes on for a moment, unless somebody else means them', async () => {
  const { id, owner, manager, change } = await privateCategory(['derya', 'efe']);
  const made = await manager.ask<Category>(`POST /api/servers/${id}/categories`, { name: 'Ekip' });
  const own = `categories/${made.id}`;
  await change(manager, own, id, 0, VIEW_CHANNEL);
  expect(await change(manager, own, manager.id, VIEW_CHANNEL, 0)).toBe(200);
  await change(manager, own, manager.id, 0, 0);
  await change(owner, own, manager.id, 0, VIEW_CHANNEL);
  expect(await change(manager, own, manager.id, VIEW_CHANNEL, 0)).toBe(404);
});

test('a channel that comes into a private category is private, unless it has overwrites of its own', async () => {
  const { id, owner, manager, category, change, make, sees } = await privateCategory(['fatma', 'gul']);
  const [open, special] = [await make('açık'), await make('kurallar')];
  // This overwrite concerns writing, not viewing. It is enough to keep "kurallar" from taking over
  // the category's overwrites, so the manager goes on seeing it.
  await change(owner, `channels/${special.id}`, id, 0, SEND_MESSAGES);
  korva.later(1);
  const line = await manager.connect();
  const channels = [open, special].map((one, position) => ({
    id: one.id,
    category_id: category.id,
    position,
  }));
  await owner.ask(`PATCH /api/servers/${id}/layout`, { categories: [], channels });
  expect([await sees(manager, open), await sees(manager, special)]).toEqual([false, true]);
  korva.later(1);
  expect(await line.events()).toContainEqual({ t: 'channel_delete', d: { server_id: id, id: open.id } });
  const log = await owner.ask<AuditEntry[]>(`GET /api/servers/${id}/audit-log?action=channel_permissions`);
  // The newest entry comes first. "açık" had no overwrites, so its denial goes from 0 to the
  // category's; the other two entries come from `change`.
  expect(log.map(({ target_name, details }) => [target_name, details])).toEqual([
    ['açık', { target_name: '@everyone', deny: [0, VIEW_CHANNEL] }],
    ['kurallar', { target_name: '@everyone', deny: [0, SEND_MESSAGES] }],
    ['Yönetim', { kind: 'category', target_name: '@everyone', deny: [0, VIEW_CHANNEL] }],
  ]);

  // The manager knows of the category by "kurallar", and would hide from themselves what they put there.
  const { id: lost } = await make('duyuru');
  const into = { category_id: category.id };
  // Both get 403, not 404, since the manager sees the category but isn't let in. "duyuru" has no
  // overwrites and would become private by the move.
  expect([
    await manager.status(`PATCH /api/servers/${id}/layout`, {
      categories: [],
      channels: [{ ...into, id: lost, position: 0 }],
    }),
    await manager.status(`POST /api/servers/${id}/channels`, { ...into, name: 'yeni', kind: 'text' }),
  ]).toEqual([403, 403]);
});

test('what somebody alone was allowed ends with their membership; what they were denied stays', async () => {
  const { id, code, owner, manager, category, change, make, sees } = await privateCategory(['hale', 'irem']);
  // The member gets an allowed and a denied right in one overwrite, so the test covers one that
  // has both parts.
  await change(owner, `categories/${category.id}`, manager.id, VIEW_CHANNEL, SEND_MESSAGES);
  const [inside, quiet] = [await make('içeride', category.id), await make('sessiz')];
  await change(owner, `channels/${quiet.id}`, manager.id, 0, SEND_MESSAGES);
  expect(await sees(manager, inside)).toBe(true);
  await owner.ask(`POST /api/servers/${id}/members/${manager.id}/kick`);
  await manager.ask(`POST /api/invites/${code}`);
  expect(await sees(manager, inside)).toBe(false);
  expect(await sees(manager, await make('yeni', category.id))).toBe(false);
  // "sessiz" stands outside the private category, so 403 comes from the denied writing and not
  // from a channel out of sight.
  expect(await manager.status(`POST /api/channels/${quiet.id}/messages`, { content: 'x' })).toBe(403);
});
