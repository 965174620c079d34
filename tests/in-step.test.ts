/**
 * Several people change everything at random, while two pages of one of them lose their connections and the
 * server is killed and started again. In the end both pages hold what a freshly loaded one does.
 */
import { writeFileSync } from 'node:fs';
import path from 'node:path';
import { type Browser, expect, type Page, test } from '@playwright/test';
import { build } from 'esbuild';
import type { Id } from '../src/domain/records.ts';
import type { ClientState } from '../src/renderer/core/store/types.ts';
import { type Place, randomPeople } from './random-changes.ts';
import { startServer } from './server-process.ts';

/** Another one tries other changes: `SEED=13 npx playwright test in-step`. */
const SEED = Number(process.env.SEED ?? 12);
const root = path.join(import.meta.dirname, '..');

/** The pages consist of the store alone. */
type StorePage = typeof globalThis & { store: typeof import('../src/renderer/core/store/index.ts') };

test(`two pages stay in step (SEED=${SEED})`, async ({ browser }, info) => {
  await buildPage(info.outputPath('page'));
  const server = await startServer(info.outputPath('data'), info.outputPath('page'));
  const { me, change, serverStarted, somewhere, placesInSight } = await randomPeople(server.url, SEED);
  const pages = [
    await openPage(browser, server.url, me.token),
    await openPage(browser, server.url, me.token),
  ];
  /** One page stays where it is; in the other the user moves around, so that it loads things while they change. */
  async function goOn(steps: number, withRights = true): Promise<void> {
    for (let step = 0; step < steps; step += 10) {
      const shown = show(pages[1]!, somewhere());
      for (let one = 0; one < 10; one++) await change(withRights);
      await shown;
    }
  }
  const reconnect = () => Promise.all(pages.map(wake));

  for (let round = 0; round < 3; round++) {
    await goOn(50);
    await fetch(`${server.url}/trouble`, { method: 'POST', body: JSON.stringify({ cut: me.user.id }) });
    await goOn(10);
    await reconnect();
  }
  await goOn(100);
  await server.kill();
  await server.start();
  serverStarted();
  await goOn(50);
  await reconnect();
  await goOn(400, false);

  // What each page looks at to be compared isn't read by that.
  for (const page of pages) await page.evaluate(lookAway);
  const fresh = await openPage(browser, server.url, me.token, lookAway);
  const places = await placesInSight();
  await expect(async () => {
    const [one, other, right] = await Promise.all([...pages, fresh].map((page) => dataOf(page, places)));
    expect(one).toEqual(right);
    expect(other).toEqual(right);
  }).toPass({ timeout: 60_000 });
  await server.kill();
});

async function buildPage(folder: string): Promise<void> {
  await build({
    entryPoints: [path.join(root, 'src/renderer/core/store/index.ts')],
    bundle: true,
    outfile: path.join(folder, 'store.js'),
    format: 'iife',
    globalName: 'store',
    define: { __KORVA_SERVER__: '""', 'process.env.NODE_ENV': '"production"' },
  });
  writeFileSync(path.join(folder, 'index.html'), '<!doctype html><body><script src="./store.js"></script>');
}

async function openPage(browser: Browser, url: string, token: string, atFirst = () => {}): Promise<Page> {
  const context = await browser.newContext();
  await context.addInitScript((own) => localStorage.setItem('korva.token', own), token);
  await context.addInitScript(atFirst);
  const page = await context.newPage();
  await page.goto(url);
  await page.evaluate(() => (window as unknown as StorePage).store.ClientStore.getState().boot());
  return page;
}

/** Ends the wait for the next try to connect. */
const wake = (page: Page) => page.evaluate(() => window.dispatchEvent(new Event('online')));

const lookAway = () => void (document.hasFocus = () => false);

const show = (page: Page, place: Place) =>
  page.evaluate(async ({ serverId, channelId }) => {
    const { getState } = (window as unknown as StorePage).store.ClientStore;
    const { servers, dms, selectChannel, selectServer, selectDm } = getState();
    if (servers.some(({ id }) => id === serverId)) {
      selectChannel(serverId!, channelId);
      await selectServer(serverId!);
    } else if (dms[channelId]) selectDm(channelId);
    while (getState().messages[channelId]?.loading) await new Promise((resolve) => setTimeout(resolve, 1));
  }, place);

/** The server's data as the page has it once everything was looked at, without what is the page's own. */
async function dataOf(page: Page, places: readonly Place[]): Promise<object> {
  await wake(page);
  await page.evaluate(async () => {
    const { servers, selectServer } = (window as unknown as StorePage).store.ClientStore.getState();
    for (const { id } of servers) await selectServer(id);
  });
  for (const place of places) await show(page, place);
  const text = await page.evaluate(() =>
    JSON.stringify((window as unknown as StorePage).store.ClientStore.getState()),
  );
  const { details, messages, dms, readAt, ...state } = JSON.parse(text) as ClientState;
  const { me, servers, unread, unreadCount, mentions, friends, myPresence } = state;
  // Posts that are read are known only where they were seen.
  const knownChannels = Object.fromEntries(
    Object.entries(state.knownChannels).filter(([id, known]) => !known?.post || unread[id]),
  );
  return {
    me,
    knownChannels,
    unread,
    unreadCount,
    mentions,
    // How they are stands in `presence`; with them is only how they were at first.
    friends: mapValues(friends, (friend) => ({ ...friend, presence: null })),
    // Those who have gone are known only where they were seen.
    presence: Object.entries(state.presence)
      .filter(([, one]) => one?.status !== 'offline')
      .toSorted(),
    myPresence,
    voiceStates: state.voiceStates,
    // Members and newest messages are counted and kept elsewhere.
    servers: servers.map((server) => ({ ...server, member_count: null })),
    details: mapValues(details, ({ members, channels, categories, roles }) => ({
      members: byId(members.map(({ user, roles: own, nick }) => ({ id: user.id, user, own, nick }))),
      channels: byId(channels.map((channel) => ({ ...channel, last_message_id: null }))),
      categories: byId(categories),
      roles: byId(roles),
    })),
    dms: mapValues(dms, (dm) => ({ ...dm, last_message_id: null, last_message_at: null })),
    // Where something is unread the counts tell how far: the point may stand on a message that has been deleted.
    readAt: Object.fromEntries(
      Object.entries(readAt).filter(([id]) => (id in knownChannels && !unread[id]) || id in dms),
    ),
    messages: places.map(({ channelId }) => messages[channelId]?.items.slice(-30)),
  };
}

const byId = <T extends { id: Id }>(list: readonly T[]): Record<Id, T> =>
  Object.fromEntries(list.map((one) => [one.id, one]));

const mapValues = <T, U>(map: Record<Id, T | undefined>, change: (value: T) => U): Record<Id, U> =>
  Object.fromEntries(Object.entries(map).map(([id, value]) => [id, change(value!)]));
