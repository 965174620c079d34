/*
 * Checks who hears of channels and categories when rights change, and when. The tests change
 * rights over HTTP, read the events on a member's open line, and use `later` to get past the
 * second for which a series is held back. Events read before that step are those sent at once;
 * those after it are the news of the whole series. All tests share one server process, so each
 * makes its own people and its own community.
 */
import { expect, test, vi } from 'vitest';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Category, Channel, Invite, Role, Server, ServerPayload } from '../../domain/records.ts';
import { startServer, type Line } from '../testing.ts';

/** Holds back what large servers tell in portions. */
const turns = vi.hoisted(() => ({ sight: Promise.resolve() }));
// Replaces only the turns taken under the name 'sight'; everything else stays real. `turns.sight`
// is looked up at each call, so a test can put a pending promise there and hold the pieces back.
// It is already resolved at first, which delays nothing. The holder is hoisted because `vi.mock`
// runs before the imports.
vi.mock(import('../core/turns.ts'), async (load) => {
  const real = await load();
  const nextTurn = (who: string) => (who === 'sight' ? turns.sight : real.nextTurn(who));
  return { ...real, nextTurn };
});

const korva = await startServer();
const { VIEW_CHANNEL, MANAGE_ROLES } = PERMISSIONS;

/**
 * Reading uses the events up: a second call returns only what came since the first. Several tests
 * rely on this to tell what was sent at once from what waited.
 */
const seen = async (line: Line) =>
  (await line.events()).filter(({ t }) => t.startsWith('channel_')).map(({ t }) => t);

test('a series that makes a channel private arrives as one, also for whoever makes it', async () => {
  const ayse = await korva.person('ayse');
  const others = [await korva.person('can'), await korva.person('derya')];
  const [can, derya] = others;
  const { id } = await ayse.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await ayse.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  for (const person of others) await person.ask(`POST /api/invites/${code}`);
  const role = await ayse.ask<Role>(`POST /api/servers/${id}/roles`, { permissions: MANAGE_ROLES });
  await ayse.ask(`POST /api/servers/${id}/roles`, {});
  await ayse.ask(`PUT /api/servers/${id}/members/${can!.id}/roles`, { roles: [role.id] });
  const channel = await ayse.ask<Channel>(`POST /api/servers/${id}/channels`, { name: 'ekip', kind: 'text' });
  await ayse.ask(`POST /api/channels/${channel.id}/messages`, { content: 'Önceki' });
  // Ends the series that the roles above began, so that its news doesn't mix with what is tested.
  korva.later(1);
  const [his, hers] = [await can!.connect(), await derya!.connect()];

  // The first step hides the channel from Can himself; he may still finish.
  const change = (target: string, kind: string, allow: number, deny: number) =>
    can!.ask(`PUT /api/channels/${channel.id}/overwrites/${target}`, { kind, allow, deny });
  // The server's id is also the id of the role that everybody has, so this hides the channel from
  // all whom nothing else lets in.
  await change(id, 'role', 0, VIEW_CHANNEL);
  // Rights apply at once; only the news waits.
  expect(await derya!.status(`GET /api/channels/${channel.id}/messages`)).toBe(404);
  await change(can!.id, 'member', VIEW_CHANNEL, 0);
  // Can sees the channel again and knew it before the series, so he gets the plain update. Derya
  // has lost it but hears nothing yet.
  expect([await seen(his), await seen(hers)]).toEqual([['channel_update'], []]);
  korva.later(1);
  // Compared over the whole series, nothing changed for Can, and Derya lost the channel.
  expect([await seen(his), await seen(hers)]).toEqual([[], ['channel_delete']]);

  // Hidden and shown again is no news, but for those whose page has loaded the server in between.
  await change(can!.id, 'member', 0, 0);
  // This load is noted by `renewSight` while the channel is hidden. Before and after the series
  // Can sees it, so without that note there would be no `channel_create` for a page that lacks it.
  await can!.ask(`GET /api/servers/${id}`);
  await change(can!.id, 'member', VIEW_CHANNEL, 0);
  // Throws away what came at once, so that the next read holds only the news of the series.
  await seen(his);
  korva.later(1);
  expect(await seen(his)).toEqual(['channel_create']);

  // Whoever is let in gets the channel whole, without a pile of old messages.
  await change(derya!.id, 'member', VIEW_CHANNEL, 0);
  korva.later(1);
  expect([await seen(his), await seen(hers)]).toEqual([['channel_update'], ['channel_create']]);
  const unread = async (person: typeof can) =>
    (await person!.connect()).ready.read_states!.find((state) => state.channel_id === channel.id)!
      .unread_count;
  // Derya didn't see the channel when its series began, so reading starts for her now and 'Önceki'
  // doesn't count: 0. Can did see it before his series, so he keeps his 1, although he was sent a
  // `channel_create` as well.
  expect([await unread(derya), await unread(can)]).toEqual([0, 1]);
  // What waits for Can waits on, though he connects again in the middle of a series.
  await change(derya!.id, 'member', 0, 0);
  // Connecting notes what he sees in the running series; neither that nor its end may mark
  // anything as read.
  expect(await unread(can)).toBe(1);
  korva.later(1);
  expect(await unread(can)).toBe(1);

  // Whom somebody else shuts out can't let themselves in again.
  const shutOut = { kind: 'member', allow: 0, deny: VIEW_CHANNEL };
  // This time it is Ayşe who hides it, so the leave to finish a series that Can had at the
  // beginning doesn't apply.
  await ayse.ask(`PUT /api/channels/${channel.id}/overwrites/${can!.id}`, shutOut);
  await expect(change(can!.id, 'member', VIEW_CHANNEL, 0)).rejects.toThrow('404');

  // Nor does it keep a way in to have hidden the channel from oneself before somebody else closes it.
  const { id: room } = await ayse.ask<Channel>(`POST /api/servers/${id}/channels`, {
    name: 'oda',
    kind: 'text',
  });
  const own = `PUT /api/channels/${room}/overwrites/${can!.id}`;
  await can!.ask(own, shutOut);
  // `kind` comes after the spread, so it replaces 'member': the same denial now falls on
  // everybody's role.
  await ayse.ask(`PUT /api/channels/${room}/overwrites/${id}`, { ...shutOut, kind: 'role' });
  expect(await can!.status(own, { kind: 'member', allow: VIEW_CHANNEL, deny: 0 })).toBe(404);
});

test('what a page learned in the middle of a series counts, whatever else has changed since', async () => {
  const [gaye, hakan] = [await korva.person('gaye'), await korva.person('hakan')];
  const { id } = await gaye.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await gaye.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await hakan.ask(`POST /api/invites/${code}`);
  const role = await gaye.ask<Role>(`POST /api/servers/${id}/roles`, {});
  const category = await gaye.ask<Category>(`POST /api/servers/${id}/categories`, { name: 'Ekip' });
  const change = (words: string, target: string, allow: number, deny: number) =>
    gaye.ask(`PUT /api/${words}/overwrites/${target}`, { kind: 'role', allow, deny });
  await change(`categories/${category.id}`, id, 0, VIEW_CHANNEL);
  await change(`categories/${category.id}`, role.id, VIEW_CHANNEL, 0);
  // Connects while the category is still hidden from him, before the role that opens it.
  const line = await hakan.connect();
  await gaye.ask(`PUT /api/servers/${id}/members/${hakan.id}/roles`, { roles: [role.id] });
  const body = { name: 'ekip', kind: 'text', category_id: category.id };
  const channel = await gaye.ask<Channel>(`POST /api/servers/${id}/channels`, body);
  // Sent without waiting: the channel is new, and his role lets him see it from the start.
  expect(await seen(line)).toEqual(['channel_create']);
  await change(`channels/${channel.id}`, role.id, 0, 0);
  // Another page of his loads what is left: this one still shows the channel.
  await hakan.ask(`GET /api/servers/${id}`);
  korva.later(1);
  // The channel was noted after he got the role, so the earlier moment is judged by his present
  // roles and shows it. The later load doesn't, but one page that still shows the channel is
  // enough for a `channel_delete`.
  expect(await seen(line)).toEqual(['channel_delete']);
});

test('the name of a private category is for those whom it lets in', async () => {
  const [efe, fatma] = [await korva.person('efe'), await korva.person('fatma')];
  const { id } = await efe.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await efe.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await fatma.ask(`POST /api/invites/${code}`);
  korva.later(1);
  const line = await fatma.connect();
  const heard = async () =>
    (await line.events())
      .filter(({ t }) => t.startsWith('category_') || t.startsWith('channel_'))
      .map(({ t }) => t);
  // Asks for the server as a page does, which also counts as a load in a running series.
  const listed = async () => {
    const { categories } = await fatma.ask<ServerPayload>(`GET /api/servers/${id}`);
    return categories!.some(({ name }) => name === 'Sürpriz');
  };
  const make = () => efe.ask<Category>(`POST /api/servers/${id}/categories`, { name: 'Sürpriz' });
  const change = (words: string, target: string, kind: string, allow: number, deny: number) =>
    efe.ask(`PUT /api/${words}/overwrites/${target}`, { kind, allow, deny });

  // As the dialog makes it: first the category, then its lock.
  const category = await make();
  await change(`categories/${category.id}`, id, 'role', 0, VIEW_CHANNEL);
  korva.later(1);
  // `holdBack` enters the new category without rights, as one that nobody knew. Locked before the
  // series ends, it is neither gained nor lost, so its name never leaves the maker's side.
  expect([await heard(), await listed()]).toEqual([[], false]);
  await efe.ask(`PATCH /api/categories/${category.id}`, { name: 'Sürpriz' });
  const body = { name: 'pasta', kind: 'text', category_id: category.id };
  const channel = await efe.ask<Channel>(`POST /api/servers/${id}/channels`, body);
  expect(await heard()).toEqual([]);

  await change(`channels/${channel.id}`, fatma.id, 'member', VIEW_CHANNEL, 0);
  korva.later(1);
  // One visible channel is enough to show its category. The category has to come first, since the
  // page puts the channel into it; the order of the array checks that.
  expect([await heard(), await listed()]).toEqual([['category_update', 'channel_create'], true]);
  await change(`channels/${channel.id}`, fatma.id, 'member', 0, 0);
  korva.later(1);
  expect([await heard(), await listed()]).toEqual([['category_delete', 'channel_delete'], false]);

  // Moving a channel into it that lets her in herself shows her its name too.
  const { channels } = await fatma.ask<ServerPayload>(`GET /api/servers/${id}`);
  // An overwrite of her own, so that she still sees the channel once it stands in the private
  // category.
  await change(`channels/${channels[0]!.id}`, fatma.id, 'member', VIEW_CHANNEL, 0);
  await heard();
  const places = [{ id: channels[0]!.id, category_id: category.id, position: 0 }];
  // Changes nothing for Fatma, but brings the category into the running series while its name is
  // still hidden from her.
  await change(`categories/${category.id}`, efe.id, 'member', VIEW_CHANNEL, 0);
  await efe.ask(`PATCH /api/servers/${id}/layout`, { categories: [], channels: places });
  // Told at once, without `later`: the channel was known to her, only the name is new.
  expect(await heard()).toEqual(['category_update']);
  // Until that channel is hidden from her, though she hadn't seen the name when this series began.
  await change(`channels/${channels[0]!.id}`, fatma.id, 'member', 0, VIEW_CHANNEL);
  korva.later(1);
  expect([await heard(), await listed()]).toEqual([['category_delete', 'channel_delete'], false]);
});

test('what changes while a large server still tells of a change before it reaches everybody too', async () => {
  const [gul, halil] = [await korva.person('gul'), await korva.person('halil')];
  const { id } = await gul.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await gul.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await halil.ask(`POST /api/invites/${code}`);
  const role = await gul.ask<Role>(`POST /api/servers/${id}/roles`, {});
  const category = await gul.ask<Category>(`POST /api/servers/${id}/categories`, { name: 'Ekip' });
  const change = (target: string, allow: number, deny: number) =>
    gul.ask(`PUT /api/categories/${category.id}/overwrites/${target}`, { kind: 'role', allow, deny });
  await change(id, 0, VIEW_CHANNEL);
  await change(role.id, VIEW_CHANNEL, 0);
  const body = { name: 'ekip', kind: 'text', category_id: category.id };
  // With two members, 101 channels make 2 × 101 = 202, just over the portion of 200 from which
  // news goes out in pieces. 100 channels would give 200 and be told in one go, with nothing to
  // hold back.
  for (let count = 0; count < 101; count++) await gul.ask(`POST /api/servers/${id}/channels`, body);
  const give = (roles: string[]) => gul.ask(`PUT /api/servers/${id}/members/${halil.id}/roles`, { roles });
  await give([role.id]);
  korva.later(1);
  const line = await halil.connect();

  // The pieces arrive over time, so the count adds up over several reads until it reaches 101.
  const hearsAll = async (type: string) => {
    let count = 0;
    const more = async () => (count += (await seen(line)).filter((t) => t === type).length);
    await expect.poll(more).toBe(101);
  };
  /** While the news of the first change waits. */
  const meanwhile = async (first: () => Promise<unknown>, second: () => Promise<unknown>) => {
    // The promise runs its function at once, so `goOn` is set before anything waits for it.
    let goOn!: () => void;
    turns.sight = new Promise((resolve) => (goOn = resolve));
    await first();
    // Ends the first series, whose pieces now wait for their turn. The second change thus begins a
    // new series while the old one is still to be told.
    korva.later(1);
    await second();
    goOn();
  };
  // When the pieces run, Halil no longer has the role through which he saw the channels.
  // `keepFormerRoles` adds his old roles to series that are still being told too; judged by his
  // present ones, he would never have seen them and would hear nothing.
  await meanwhile(
    () => change(role.id, 0, 0),
    () => give([]),
  );
  await hearsAll('channel_delete');

  // Shown, hidden before he heard of it, and shown again.
  korva.later(1);
  // The second series begins with the channels shown, which Halil hasn't been told. Compared only
  // with that, showing them again would be no news; noting what he knows as the pieces go out
  // makes it a gain.
  await meanwhile(
    () => change(id, 0, 0),
    () => change(id, 0, VIEW_CHANNEL),
  );
  await change(id, 0, 0);
  korva.later(1);
  await hearsAll('channel_create');
});

test('a role that no longer shows channels hides categories without any too', async () => {
  const [irem, jale] = [await korva.person('irem'), await korva.person('jale')];
  const { id } = await irem.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await irem.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await jale.ask(`POST /api/invites/${code}`);
  const category = await irem.ask<Category>(`POST /api/servers/${id}/categories`, { name: 'Boş' });
  // Lets the new category be told before Jale connects, so that she knows it when the role
  // changes.
  korva.later(1);
  const line = await jale.connect();
  await irem.ask(`PATCH /api/roles/${id}`, { permissions: 0 });
  korva.later(1);
  // No channel leads to this category, so it is found only because a change in the whole server
  // notes all categories. Other events may come along, hence the search for this one.
  expect(await line.events()).toContainEqual({
    t: 'category_delete',
    d: { server_id: id, id: category.id },
  });
});
