/**
 * Several people change everything at random, while two pages of one of them lose their connections and the server
 * is killed and started again. In the end both pages hold what a freshly loaded one does.
 */
import { spawn, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { writeFileSync } from 'node:fs';
import path from 'node:path';
import { expect, test, type Browser, type Page } from '@playwright/test';
import { build } from 'esbuild';
import { PERMISSIONS } from '../src/domain/permissions.ts';
import type { Category, Channel, DmChannel, Id, Invite, Message, Role, Server, Session } from '../src/domain/records.ts';
import type { ClientState } from '../src/renderer/core/store/types.ts';

const SEED = Number(process.env.SEED ?? 7);
const STEPS = Number(process.env.STEPS ?? 400);
const root = path.join(import.meta.dirname, '..');

test(`two pages stay in step (SEED=${SEED})`, async ({ browser }, info) => {
  const t0 = Date.now();
  const log = (what: string) => console.log(`${Date.now() - t0} ms`, what);
  await buildPage(info.outputPath('page'));
  const server = await startServer(info.outputPath('data'), info.outputPath('page'));
  log('server');
  const people = await Promise.all(['ayse', 'can', 'deniz', 'me'].map((name) => signUp(server.url, name)));
  const me = people[3]!;
  log('people');
  const world = await makeWorld(server.url, people);
  const open = (looking: boolean) => openPage(browser, server.url, me.token, looking);
  const pages = [await open(true), await open(true)];
  log('pages');
  for (let step = 0; step < STEPS; step++) {
    const change = world.step();
    if (step % 150 === 149) {
      await server.kill();
      log('killed');
      await change;
      await server.start();
      log('started');
    } else if (step % 40 === 39 && step < STEPS - 100) {
      await fetch(`${server.url}/trouble`, { method: 'POST', body: JSON.stringify({ cut: me.user.id }) });
    } else if (step % 20 === 19 && step < STEPS - 60) {
      for (const page of pages) await wake(page);
    } else if (step % 10 === 9) {
      await show(pages[world.random(2)]!, world.pickPlace());
    }
    await change;
  }
  log('changed');
  if (process.env.VERBOSE) console.log(world.log.join('\n'));
  const places = await world.visiblePlaces();
  const fresh = await open(false);
  const all = [...pages, fresh];
  for (const page of pages) await page.evaluate(() => (document.hasFocus = () => false));
  await expect(async () => {
    for (const page of all) {
      await wake(page);
      for (const place of places) await show(page, place);
    }
    const [a, b, c] = await Promise.all(all.map((page) => picture(page, places)));
    expect(a).toEqual(c);
    expect(b).toEqual(c);
  }).toPass({ timeout: 5000 }).catch(async (error: Error) => {
    const [a, b, c] = await Promise.all(all.map((page) => picture(page, places)));
    for (const [name, page] of Object.entries({ a, b })) for (const d of differences(page, c)) console.log(name, d);
    const ids = new Set(['a', 'b'].flatMap((_, i) => differences([a, b][i], c)).flatMap((d) => d.split(': ')[0]!.match(/[0-9a-f-]{36}/g) ?? []));
    if (process.env.ABOUT) for (const id of ids) console.log(`ABOUT ${id}\n` + world.about(id).join('\n'));
    throw error;
  }).finally(() => server.kill());
  log('end');
});

function differences(a: unknown, b: unknown, at = ''): string[] {
  if (JSON.stringify(a) === JSON.stringify(b)) return [];
  if (a && b && typeof a === 'object' && typeof b === 'object') {
    if (Array.isArray(a) && Array.isArray(b) && a.length !== b.length) return [`${at}: ${JSON.stringify(a).slice(0, 3000)}\n        fresh ${JSON.stringify(b).slice(0, 3000)}`];
    return [...new Set([...Object.keys(a), ...Object.keys(b)])].flatMap((key) => differences((a as Record<string, unknown>)[key], (b as Record<string, unknown>)[key], `${at}.${key}`));
  }
  return [`${at}: ${JSON.stringify(a)?.slice(0, 1000)}\n        fresh ${JSON.stringify(b)?.slice(0, 1000)}`];
}

type Store = { store: typeof import('../src/renderer/core/store/index.ts') };

const wake = (page: Page) => page.evaluate(() => window.dispatchEvent(new Event('online')));

interface Place {
  serverId: Id | null;
  channelId: Id;
}

const show = (page: Page, place: Place) =>
  page.evaluate(async ({ serverId, channelId }) => {
    const { getState } = (window as unknown as Store).store.ClientStore;
    const { servers, selectDm, selectServer, selectChannel } = getState();
    if (serverId) {
      if (!servers.some(({ id }) => id === serverId)) return;
      selectChannel(serverId, channelId);
      await selectServer(serverId);
    } else selectDm(channelId);
    while (getState().messages[channelId]?.loading) await new Promise((resolve) => setTimeout(resolve, 1));
  }, place);

/** The server's data as the page has it, without what is the page's own. */
async function picture(page: Page, places: readonly Place[]): Promise<object> {
  const text = await page.evaluate(() => JSON.stringify((window as unknown as Store).store.ClientStore.getState()));
  const { messages, details, currentServerId: _1, homeView: _2, lastChannel: _3, lastText: _4, readStates: _5, readAt, ...state } = JSON.parse(text) as ClientState;
  const sorted = <T extends { id: Id }>(list: T[]) => list.toSorted((a, b) => (a.id < b.id ? -1 : 1));
  return {
    ...state,
    readAt: Object.fromEntries(Object.entries(readAt).filter(([id]) => id in state.knownChannels || id in state.dms)),
    dms: Object.fromEntries(Object.entries(state.dms).map(([id, dm]) => [id, { ...dm, last_message_id: null, last_message_at: null }])),
    servers: state.servers.map((server) => ({ ...server, member_count: null })),
    details: Object.fromEntries(Object.entries(details).map(([id, loaded]) => [id, {
      roles: sorted(loaded!.roles),
      categories: sorted(loaded!.categories),
      channels: sorted(loaded!.channels).map((channel) => ({ ...channel, last_message_id: null })),
      members: sorted(loaded!.members.map(({ online: _1, presence: _2, activity: _3, listening: _4, ...member }) => ({ id: member.user.id, ...member }))),
    }])),
    messages: Object.fromEntries(places.map(({ channelId }) => [channelId, messages[channelId]?.items.slice(-30)])),
  };
}

async function buildPage(folder: string): Promise<void> {
  await build({
    entryPoints: [path.join(root, 'src/renderer/core/store/index.ts')],
    bundle: true,
    outfile: path.join(folder, 'store.js'),
    format: 'iife',
    globalName: 'store',
    define: { __KORVA_SERVER__: '""', 'process.env.NODE_ENV': '"production"' },
  });
  writeFileSync(path.join(folder, 'index.html'), '<!doctype html><script src="./store.js"></script>');
}

async function openPage(browser: Browser, url: string, token: string, looking: boolean): Promise<Page> {
  const context = await browser.newContext();
  if (!looking) await context.addInitScript(() => (document.hasFocus = () => false));
  const page = await context.newPage();
  page.on('console', (message) => process.env.VERBOSE && console.log('page:', message.text()));
  page.on('pageerror', (error) => console.log('page error:', error));
  await context.addInitScript((own) => localStorage.setItem('korva.token', own), token);
  await page.goto(url);
  await page.evaluate(() => (window as unknown as Store).store.ClientStore.getState().boot());
  return page;
}

async function startServer(folder: string, pageFolder: string) {
  let child: ChildProcess;
  let port = 0;
  const server = {
    url: '',
    async start() {
      child = spawn(
        process.execPath,
        ['--import', 'tsx', '--input-type=module', '--eval', `
          import { createServer } from './src/server/server.ts';
          const { url } = await createServer({ folder: ${JSON.stringify(folder)}, pageFolder: ${JSON.stringify(pageFolder)}, port: ${port}, withTrouble: true, log: console.error });
          console.log(url);`],
        { cwd: root, stdio: ['ignore', 'pipe', 'inherit'] },
      );
      const [line] = (await once(child.stdout!, 'data')) as [Buffer];
      server.url = line.toString().trim();
      port = Number(new URL(server.url).port);
    },
    async kill() {
      child.kill('SIGKILL');
      await once(child, 'exit');
    },
  };
  await server.start();
  return server;
}

async function ask<Answer>(url: string, token: string | undefined, words: string, body?: object): Promise<Answer | undefined> {
  const [method, where] = words.split(' ');
  const response = await fetch(url + where, {
    method,
    headers: token ? { authorization: `Bearer ${token}` } : {},
    ...(body && { body: JSON.stringify(body) }),
  }).catch(() => undefined);
  const text = await response?.text().catch(() => '');
  if (response && response.status >= 500) throw new Error(`${words}: ${text}`);
  return response?.ok ? ((text ? JSON.parse(text) : {}) as Answer) : undefined;
}

const signUp = async (url: string, username: string) =>
  (await ask<Session>(url, undefined, 'POST /api/auth/register', { username, password: 'uzun bir şifre' }))!;

async function makeWorld(url: string, people: Session[]) {
  const [ayse, , , me] = people as [Session, Session, Session, Session];
  const others = people.slice(0, 3);
  let seed = SEED;
  const random = (below: number): number => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % below;
  };
  const pick = <T>(list: readonly T[]): T => list[random(list.length)]!;
  const home = (await ask<{ servers: Server[] }>(url, ayse.token, 'GET /api/me'))!.servers[0]!;
  const owner = people.find(({ user }) => user.id === home.owner_id)!;
  const guild = (await ask<Server>(url, owner.token, 'POST /api/servers', { name: 'Oyun', template: 'gaming' }))!;
  const { code } = (await ask<Invite>(url, owner.token, `POST /api/servers/${guild.id}/invites`, { max_age: 0, max_uses: 0 }))!;
  for (const { token } of people) await ask(url, token, `POST /api/invites/${code}`);
  const channels: Channel[] = [];
  const categories: Category[] = [];
  const roles: { id: Id; server_id: Id }[] = [];
  for (const { id } of [home, guild]) {
    const payload = (await ask<{ channels: Channel[]; categories: Category[]; roles: Role[] }>(url, owner.token, `GET /api/servers/${id}`))!;
    channels.push(...payload.channels);
    categories.push(...payload.categories);
    roles.push(...payload.roles.map((role) => ({ id: role.id, server_id: id })));
  }
  const dms = [
    (await ask<DmChannel>(url, ayse.token, 'POST /api/dms', { user_ids: [me.user.id] }))!,
    (await ask<DmChannel>(url, ayse.token, 'POST /api/dms', { user_ids: people.slice(1).map(({ user }) => user.id) }))!,
  ];
  const messages: Message[] = [];
  for (const { id } of dms) messages.push((await ask<Message>(url, ayse.token, `POST /api/channels/${id}/messages`, { content: 'selam' }))!);
  const log: string[] = [];
  const serverId = () => pick([home, guild]).id;
  const recent = () => pick(messages.filter(({ content }) => !content.includes('@')).slice(-30)) ?? { id: 'yok', channel_id: 'yok', author: me.user };
  const textChannels = () => channels.filter(({ kind }) => kind === 'text' || kind === 'announcement');
  const textChannel = () => pick(textChannels()).id;
  const by = ({ id }: { id: Id }) => people.find(({ user }) => user.id === id)!;
  const bits = [PERMISSIONS.CONNECT, PERMISSIONS.SEND_MESSAGES, 0];
  let count = 0;
  const hidden: { id: Id; since: number }[] = [];

  type Deed = () => [who: Session, words: string, body?: object, then?: (answer: never) => void];
  const deeds: [weight: number, deed: Deed][] = [
    [60, () => [pick(people), `POST /api/channels/${textChannel()}/messages`, { content: pick(['selam', '@me bak', 'tamam']), reply_to_id: random(4) ? null : recent().id }, (one: Message) => void messages.push(one)]],
    [10, () => [pick(people), `POST /api/channels/${pick(dms).id}/messages`, { content: 'özel' }, (one: Message) => void messages.push(one)]],
    [10, () => { const one = recent(); return [by(one.author), `PATCH /api/messages/${one.id}`, { content: 'düzelttim' }]; }],
    [10, () => [owner, `DELETE /api/messages/${recent().id}`]],
    [15, () => [pick(people), `PUT /api/messages/${recent().id}/reactions/${encodeURIComponent(pick(['👍', '🎉']))}`]],
    [8, () => [pick(people), `DELETE /api/messages/${recent().id}/reactions/${encodeURIComponent(pick(['👍', '🎉']))}`]],
    [5, () => [owner, `${pick(['PUT', 'DELETE'])} /api/messages/${recent().id}/pin`]],
    [10, () => { const { channel_id } = recent(); return [me, `POST /api/channels/${channel_id}/ack`, { message_id: messages.findLast((one) => one.channel_id === channel_id)?.id ?? 'yok' }]; }],
    [3, () => { const one = recent(); return [me, `POST /api/channels/${one.channel_id}/unread`, { message_id: one.id }]; }],
    [1, () => [me, `POST /api/servers/${serverId()}/ack`]],
    [2, () => { const server_id = serverId(); return [owner, `POST /api/servers/${server_id}/roles`, { name: 'Rol', mentionable: true }, (one: Role) => void roles.push({ id: one.id, server_id })]; }],
    [3, () => [owner, `PATCH /api/roles/${pick(roles).id}`, { name: `Rol ${random(100)}`, permissions: random(2) ? 3936 : 3936 - 64 }]],
    [1, () => [owner, `DELETE /api/roles/${pick(roles).id}`]],
    [1, () => [owner, `POST /api/roles/${pick(roles).id}/move`, { direction: pick(['up', 'down']) }]],
    [6, () => { const { id, server_id } = pick(roles); return [owner, `PUT /api/servers/${server_id}/members/${pick(people).user.id}/roles`, { roles: random(3) && id !== server_id ? [id] : [] }]; }],
    [4, () => { const server_id = serverId(); return [owner, `POST /api/servers/${server_id}/channels`, { name: `kanal${random(100)}`, kind: pick(['text', 'text', 'voice', 'forum']), category_id: random(2) ? null : pick(categories.filter((one) => one.server_id === server_id)).id }, (one: Channel) => void channels.push(one)]; }],
    [4, () => [owner, `PATCH /api/channels/${pick(channels).id}`, { name: `ad${random(100)}`, topic: 'konu' }]],
    [2, () => [owner, `DELETE /api/channels/${pick(channels).id}`]],
    [1, () => [owner, `POST /api/servers/${serverId()}/categories`, { name: 'Grup' }, (one: Category) => void categories.push(one)]],
    [1, () => [owner, `PATCH /api/categories/${pick(categories).id}`, { name: `Grup ${random(9)}` }]],
    [1, () => [owner, `DELETE /api/categories/${pick(categories).id}`]],
    [2, () => { const one = pick(channels); return [owner, `PATCH /api/servers/${one.server_id}/layout`, { categories: [], channels: [{ id: one.id, category_id: one.category_id, position: random(20) }] }]; }],
    [8, () => { const one = pick(channels); const role = random(2); return [owner, `PUT /api/channels/${one.id}/overwrites/${role ? pick(roles.filter(({ server_id }) => server_id === one.server_id)).id : pick(people).user.id}`, { kind: role ? 'role' : 'member', allow: pick(bits), deny: 0, ...(random(2) && { allow: 0, deny: pick(bits) }) }]; }],
    [2, () => { const { id } = pick(channels); if (hidden.some((one) => one.id === id)) return [me, 'GET /api/me']; hidden.push({ id, since: count }); return [owner, `PUT /api/channels/${id}/overwrites/${me.user.id}`, { kind: 'member', allow: 0, deny: PERMISSIONS.VIEW_CHANNEL }]; }],
    [3, () => { const { id } = hidden.find(({ since }) => since < count - 150) ?? { id: 'yok' }; return [owner, `DELETE /api/channels/${id}/overwrites/${me.user.id}`]; }],
    [1, () => { const one = pick(categories); return [owner, `PUT /api/categories/${one.id}/overwrites/${one.server_id}`, { kind: 'role', allow: 0, deny: pick(bits) }]; }],
    [4, () => [owner, `PATCH /api/servers/${serverId()}/members/${pick(people).user.id}`, { nick: pick([null, 'Kaptan', 'Reis']) }]],
    [2, () => [pick(people), 'PATCH /api/me', { display_name: `Ad ${random(100)}` }]],
    [1, () => [owner, `PATCH /api/servers/${serverId()}`, { name: `Sunucu ${random(100)}` }]],
    [3, () => [pick(people), `POST /api/servers/${guild.id}/leave`]],
    [1, () => [owner, `POST /api/servers/${guild.id}/members/${pick(people).user.id}/kick`]],
    [8, () => [pick(people), `POST /api/invites/${code}`]],
    [1, () => [pick(people), `PATCH /api/dms/${dms[1]!.id}`, { name: `Grup ${random(9)}` }]],
    [1, () => [pick(others), `POST /api/friends`, { username: 'me' }]],
    [1, () => [me, `POST /api/friends/${pick(others).user.id}/accept`]],
    [1, () => [me, `DELETE /api/friends/${pick(others).user.id}`]],
    [1, () => [pick(people), `PATCH /api/me/status`, { status: pick(['online', 'dnd', 'idle']) }]],
  ];
  const wheel = deeds.flatMap(([weight, deed]) => Array.from({ length: weight }, () => deed));
  return {
    channels,
    log,
    random,
    about: (id: Id) => log.filter((line) => [id, ...messages.filter((one) => one.channel_id === id).map((one) => one.id)].some((one) => line.includes(one))),
    pickPlace: (): Place => { const one = pick([...textChannels(), ...dms]); return { serverId: 'server_id' in one ? one.server_id : null, channelId: one.id }; },
    async visiblePlaces(): Promise<Place[]> {
      const found: Place[] = [];
      for (const { id } of (await ask<{ servers: Server[] }>(url, me.token, 'GET /api/me'))!.servers) {
        const payload = (await ask<{ channels: Channel[] }>(url, me.token, `GET /api/servers/${id}`))!;
        found.push(...payload.channels.filter(({ kind }) => kind === 'text').slice(0, 2).map((one) => ({ serverId: id, channelId: one.id })));
      }
      return [...found, { serverId: null, channelId: dms[0]!.id }];
    },
    async step() {
      count++;
      const [who, words, body, then] = pick(wheel)();
      const answer = await ask(url, who.token, words, body);
      log.push(`${answer ? 'ok' : 'no'} ${who.user.username} ${words} ${JSON.stringify(body ?? '')} ${(answer as { id?: Id })?.id ?? ''}`);
      if (answer) then?.(answer as never);
    },
  };
}
