/** Signing up, coming back, and leaving nothing behind. */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { Page } from '@playwright/test';
import type { Channel, Me, Role, ServerPayload } from '../src/domain/records.ts';
import { createServer } from '../src/server/server.ts';
import { lastingPort } from './lasting-port.ts';
import { expect, PASSWORD, type Person, test } from './people.ts';

const composer = (page: Page) => page.getByRole('textbox', { name: /kanalına mesaj$/ });
/** Its marks belong to the name. */
const channel = (page: Page, name: string) =>
  page
    .getByRole('complementary', { name: 'Kanallar' })
    .getByRole('button', { name: new RegExp(`^${name}(?!:)`) });

async function signOut(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Kullanıcı ayarları' }).click();
  await page.getByRole('button', { name: 'Çıkış yap' }).click();
  await page
    .getByRole('dialog', { name: 'Çıkış yapılsın mı?' })
    .getByRole('button', { name: 'Çıkış yap' })
    .click();
  await expect(page.getByRole('button', { name: 'Giriş yap' })).toBeVisible();
}

test('a person signs up, is still there after a reload and a server restart, and signs out', async ({
  browser,
}) => {
  const folder = mkdtempSync(path.join(tmpdir(), 'korva-'));
  const options = { folder, pageFolder: 'dist/page', port: lastingPort() };
  let server = await createServer(options);
  const page = await browser.newPage();
  await page.goto(server.url);

  await page.getByRole('button', { name: 'Kaydol' }).click();
  await page.getByLabel('Kullanıcı adı').fill('İREM');
  await expect(page.getByLabel('Kullanıcı adı')).toHaveValue('irem');
  await page.getByLabel('Şifre').fill('kısa');
  await expect(page.getByRole('button', { name: 'Devam et' })).toBeDisabled();
  await page.getByLabel('Şifre').fill(PASSWORD);
  await page.getByRole('button', { name: 'Devam et' }).click();
  await page.getByRole('button', { name: 'Kurulumu atla' }).click();
  await composer(page).fill('merhaba');
  await composer(page).press('Enter');
  await page.reload();
  await expect(page.getByRole('log')).toContainText('merhaba');

  await composer(page).fill('yine merhaba');
  await server.close();
  await expect(page.getByText('Bağlantı yok, yeniden deneniyor')).toBeVisible();
  const whileAway = await page.getByRole('main').ariaSnapshot();
  server = await createServer(options);
  await expect(page.getByRole('banner').getByRole('status')).toBeHidden();
  expect(await page.getByRole('main').ariaSnapshot()).toBe(whileAway);
  await expect(page.getByRole('region', { name: /^Notifications/ }).getByRole('listitem')).toHaveCount(0);
  await composer(page).press('Enter');
  await expect(page.getByRole('log')).toContainText('yine merhaba');
  await expect(page.getByText('Gönderilemedi')).toBeHidden();

  await signOut(page);
  await page.reload();

  await page.getByLabel('Kullanıcı adı').fill('irem');
  await page.getByLabel('Şifre').fill('yanlış şifre');
  await page.getByRole('button', { name: 'Giriş yap' }).click();
  await expect(page.getByText('Kullanıcı adı ya da şifre yanlış.')).toBeVisible();
  await page.getByLabel('Şifre').fill(PASSWORD);
  await page.getByRole('button', { name: 'Giriş yap' }).click();
  await expect(page.getByRole('log')).toContainText('yine merhaba');

  await page.close();
  await server.close();
  rmSync(folder, { recursive: true });
});

test('who comes back from offline has every message and every mark', async ({ korva, person }) => {
  const [defne, umut] = [await person('defne'), await person('umut')];
  const rooms = await channelsOf(defne);
  await expect(composer(defne.page)).toBeVisible();
  const connection = defne.page.getByRole('banner').getByRole('status');
  await expect(connection).toBeHidden();
  // In this order: a browser that is made to be offline doesn't tell that the server has cut a connection.
  korva.trouble.add({ on: 'POST /api/gateway/ticket', status: 503 });
  korva.trouble.cut(defne.user.id);
  await expect(connection).toHaveText('Bağlantı yok, yeniden deneniyor');
  await defne.context.setOffline(true);
  korva.trouble.end();

  // More than one page of them.
  const written = Array.from({ length: 60 }, (_, n) => `haber ${n + 1}`);
  for (const content of written) await umut.ask(`POST /api/channels/${rooms.genel}/messages`, { content });
  await umut.ask(`POST /api/channels/${rooms.medya}/messages`, { content: 'bak @defne' });
  await defne.context.setOffline(false);

  const log = defne.page.getByRole('log');
  await expect(log).toContainText('haber 60');
  await expect(channel(defne.page, 'medya')).toContainText('1');
  await log.hover();
  const read = new Set<string>();
  await expect(async () => {
    for (const text of await log.getByText(/^haber \d+$/).allTextContents()) read.add(text);
    await defne.page.mouse.wheel(0, -600);
    expect(written.filter((text) => !read.has(text))).toEqual([]);
  }).toPass({ intervals: [50] });
});

test('what couldn’t be sent to a channel that went away meanwhile can be taken along', async ({
  korva,
  person,
}) => {
  const [defne, umut] = [await person('defne'), await person('umut')];
  const { servers } = await defne.ask<Me>('GET /api/me');
  const plans = await defne.ask<Channel>(`POST /api/servers/${servers[0]!.id}/channels`, {
    name: 'plan',
    kind: 'text',
  });
  await channel(umut.page, 'plan').click();
  korva.trouble.add({ on: `POST /api/channels/${plans.id}/messages`, status: 500 });
  await composer(umut.page).fill('yarın sekizde');
  await composer(umut.page).press('Enter');
  await expect(umut.page.getByRole('log')).toContainText('Gönderilemedi');
  await composer(umut.page).fill('bizde');

  korva.trouble.add({ on: 'POST /api/gateway/ticket', status: 503 });
  korva.trouble.cut(umut.user.id);
  await expect(umut.page.getByRole('banner').getByRole('status')).toBeVisible();
  await defne.ask(`DELETE /api/channels/${plans.id}`);
  korva.trouble.end();
  const notice = umut.page.getByRole('listitem').filter({ hasText: 'Yazdığın kanal artık yok' });
  await expect(notice).toContainText(/yarın sekizde\s+bizde/);
});

test('what couldn’t be sent is there to be sent after a reload', async ({ korva, person }) => {
  const { page } = await person('defne');
  korva.trouble.add({ on: 'POST /api/channels/', status: 500 });
  for (const text of ['geliyor musun?', 'ben hazırım']) {
    await composer(page).fill(text);
    await composer(page).press('Enter');
  }
  await expect(page.getByText('Gönderilemedi')).toHaveCount(2);
  await composer(page).fill('ses ver');
  korva.trouble.end();
  await page.reload();
  await expect(composer(page)).toHaveValue('geliyor musun?\nben hazırım\nses ver');
  await composer(page).press('Enter');
  const sent = page.getByRole('article').filter({ hasText: 'geliyor musun?' });
  await expect(sent).not.toHaveClass(/sending/);
  await page.reload();
  await expect(composer(page)).toHaveValue('');
});

test('whatever a proxy or a hotel answers in place of the server, nobody is signed out and nothing is lost', async ({
  korva,
  person,
}) => {
  const { ask, page, user } = await person('defne');
  const sockets: string[] = [];
  page.on('websocket', (socket) => sockets.push(socket.url()));
  const connection = page.getByRole('banner').getByRole('status');
  const openSettings = () => page.getByRole('button', { name: 'Kullanıcı ayarları', exact: true }).click();
  const closeSettings = () => page.getByRole('button', { name: /^Kullanıcı ayarları: kapat/ }).click();
  const notifications = page.getByText('Bildirimler', { exact: true });
  await openSettings();
  await expect(notifications).toBeVisible();
  await closeSettings();
  const answers = { 401: '<h1>Proxy</h1>', 204: '', 404: '{}', 200: '<h1>Otel</h1>' };
  for (const [status, answer] of Object.entries(answers)) {
    await expect(composer(page)).toBeVisible();
    await expect(connection).toBeHidden();
    const foreign = korva.trouble.add({ on: '', status: Number(status), answer, isForeign: true });
    korva.trouble.cut(user.id);
    await expect(connection).toHaveText('Bağlantı yok, yeniden deneniyor');
    await composer(page).fill(`${status} geldi`);
    await composer(page).press('Enter');
    await expect(page.getByText('Gönderilemedi')).toBeVisible();

    // A piece of the page that isn't there yet can't be had now, and that mustn't make it start anew.
    await openSettings();
    await notifications.click();
    await closeSettings();
    foreign.end();
    await expect(connection).toBeHidden();
    await page.getByRole('button', { name: 'Tekrar dene' }).click();
    const sent = page.getByRole('article').filter({ hasText: `${status} geldi` });
    await expect(sent).not.toHaveClass(/sending/);
    await expect(page.getByText('Gönderilemedi')).toBeHidden();
  }
  const { genel } = await channelsOf({ ask } as Person);
  const written = async () => {
    const stored = await ask<{ content: string }[]>(`GET /api/channels/${genel}/messages`);
    return stored.map(({ content }) => content).filter(Boolean);
  };
  await expect.poll(written).toEqual(Object.keys(answers).map((status) => `${status} geldi`));
  await openSettings();
  await notifications.click();
  await expect(page.getByRole('heading', { name: 'Masaüstü bildirimleri' })).toBeVisible();
  expect(sockets.filter((address) => address.includes('token='))).toEqual([]);
});

test('an update of the server takes nothing from who is at work', async ({ korva, person }) => {
  const { page } = await person('ayse');
  const can = await person('can');
  const { genel } = await channelsOf(can);
  const say = (content: string) => can.ask(`POST /api/channels/${genel}/messages`, { content });
  const updated = page.getByText('Korva güncellendi');
  await composer(page).fill('bak');
  const file = { name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('21.00') };
  await page.locator('input[type="file"]').setInputFiles(file);

  // What says so comes soon after the first screen.
  await page.getByRole('region', { name: /^Bildirimler/ }).waitFor({ state: 'attached' });
  // The files that the page was made of are gone, and new ones in their place.
  await page.route('**/assets/**', (route) => route.fulfill({ status: 404 }));
  await page.route(`${korva.url}/`, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replaceAll('/assets/', '/assets/new-') });
  });
  await say('```js\nconst oyun = "okey";\n```');
  await expect(updated).toBeVisible();
  await expect(page.getByText('plan.txt')).toBeVisible();
  await page.unrouteAll();
  const reloaded = page.waitForEvent('load');
  await page.getByRole('button', { name: 'Yenile' }).click();
  await reloaded;
  await expect(composer(page)).toHaveValue('bak');
});

test('two windows of one account agree on what is read and on settings', async ({ korva, person }) => {
  const [defne, umut] = [await person('defne'), await person('umut')];
  const { medya } = await channelsOf(defne);
  const other = await defne.context.newPage();
  await other.goto(korva.url);
  await umut.ask(`POST /api/channels/${medya}/messages`, { content: 'buna da bak @defne' });
  for (const page of [defne.page, other]) await expect(channel(page, 'medya')).toContainText(/\d/);
  await channel(other, 'medya').click();
  await expect(other.getByRole('log')).toContainText('buna da bak @defne');
  await expect(channel(defne.page, 'medya')).not.toContainText(/\d/);

  for (const [here, there, item] of [
    [other, defne.page, 'Favorilere ekle'],
    [defne.page, other, 'Favorilerden çıkar'],
  ] as const) {
    await channel(here, 'medya').click({ button: 'right' });
    await here.getByRole('menuitem', { name: item }).click();
    const isFavorite = item === 'Favorilere ekle';
    await expect(there.getByText('Favoriler', { exact: true })).toBeVisible({ visible: isFavorite });
  }
  await other.close();
});

test('nothing of an account is left for the next one in the same window', async ({ person }) => {
  const [gizem, umut] = [await person('gizem'), await person('umut')];
  const { page } = gizem;
  await gizem.ask('POST /api/servers', { name: 'Gizli Oda', template: 'friends' });
  await umut.ask(`POST /api/channels/${(await channelsOf(gizem)).medya}/messages`, { content: 'bak @gizem' });
  await expect(page).toHaveTitle('(1) KORVA');
  await composer(page).fill('yarım kalan söz');

  await signOut(page);
  await expect(page).toHaveTitle('KORVA');
  await page.getByRole('button', { name: 'Kaydol' }).click();
  await page.getByLabel('Kullanıcı adı').fill('nazli');
  await page.getByLabel('Şifre').fill(PASSWORD);
  await page.getByRole('button', { name: 'Devam et' }).click();
  await expect(composer(page)).toHaveText('');
  await expect(page.getByRole('button', { name: 'Gizli Oda' })).toBeHidden();
  await expect(page).toHaveTitle('KORVA');

  await signOut(page);
  await page.getByLabel('Kullanıcı adı').fill('gizem');
  await page.getByLabel('Şifre').fill(PASSWORD);
  await page.getByRole('button', { name: 'Giriş yap' }).click();
  await expect(composer(page)).toHaveText('yarım kalan söz');
  await expect(page.getByRole('button', { name: 'Gizli Oda' })).toBeVisible();
  await expect(page).toHaveTitle('(1) KORVA');
});

/** The channels of the server that everybody joins, by name. */
async function channelsOf({ ask }: Person): Promise<Record<string, string>> {
  const { servers } = await ask<{ servers: { id: string }[] }>('GET /api/me');
  const { channels } = await ask<{ channels: { id: string; name: string }[] }>(
    `GET /api/servers/${servers[0]!.id}`,
  );
  return Object.fromEntries(channels.map(({ id, name }) => [name, id]));
}

test('who comes back loads everything once, and again only what changed before the connection stood', async ({
  korva,
  person,
}) => {
  const { ask, page, user } = await person('defne');
  await expect(composer(page)).toBeVisible();
  const [server] = (await ask<Me>('GET /api/me')).servers;
  const { channels } = await ask<ServerPayload>(`GET /api/servers/${server!.id}`);
  const { id: channelId } = channels.find(({ kind }) => kind === 'text')!;
  const say = (content: string) => ask(`POST /api/channels/${channelId}/messages`, { content });

  const members = page.getByRole('complementary', { name: 'Üyeler' });
  const log = page.getByRole('log');
  const changes = [
    { change: async () => {}, sign: log, loads: 1 },
    { change: () => say('tam arada'), sign: log.getByText('tam arada'), loads: 2 },
    {
      change: () => ask<Channel>(`POST /api/servers/${server!.id}/channels`, { name: 'yeni', kind: 'text' }),
      sign: channel(page, 'yeni'),
      loads: 2,
    },
    {
      async change() {
        const role = await ask<Role>(`POST /api/servers/${server!.id}/roles`, {
          name: 'Kaptan',
          hoist: true,
        });
        await ask(`PUT /api/servers/${server!.id}/members/${user.id}/roles`, { roles: [role.id] });
      },
      sign: members.getByText('Kaptan'),
      loads: 2,
    },
  ];
  await say('ilk');
  let loads: string[] = [];
  page.on('request', (request) => {
    const { pathname } = new URL(request.url());
    if (pathname.endsWith(server!.id) || pathname.endsWith('/messages')) loads.push(pathname);
  });
  for (const [round, { change, sign, loads: expected }] of changes.entries()) {
    loads = [];
    const ticket = korva.trouble.add({ on: 'POST /api/gateway/ticket', hold: true, times: 1 });
    await page.reload();
    await expect(log).toContainText('ilk');
    await ticket.met;
    await change();
    ticket.end();
    await expect(sign).toBeVisible();
    // It comes over the connection.
    await expect(page.getByRole('banner').getByRole('status')).toBeHidden();
    await say(`sonra ${round}`);
    await expect(log).toContainText(`sonra ${round}`);
    expect(loads).toHaveLength(2 * expected);
  }
});
