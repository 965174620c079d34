/** Finding one's way through the window: with the keys alone, and with a finger on a phone. */
import type { Locator, Page } from '@playwright/test';
import type { Channel, Server } from '../src/domain/records.ts';
import { expect, type Person, test } from './people.ts';

/**
 * Walks through the window with key presses, then with taps on a phone-sized screen, and at last
 * opens a server whose data is held back. makeFolder prepares the first two walks through the API,
 * and the page loads after it. The three locators here are looked up afresh at each use, so they
 * follow the page from server to server. The steps of a walk build on each other: most start from
 * the channel, focus or menu that an earlier one left.
 */
const title = (page: Page) => page.getByRole('main').getByRole('heading', { level: 1 });
const side = (page: Page) => page.getByRole('complementary', { name: 'Kanallar' });
const focused = (page: Page) => page.locator(':focus');

/** Two servers in a folder, behind the one that everybody is in; each has a channel "genel". */
async function makeFolder({ ask }: Person): Promise<void> {
  const servers: Server[] = [];
  for (const name of ['Film Odası', 'Okey Masası']) {
    servers.push(await ask<Server>('POST /api/servers', { name, template: 'friends' }));
  }
  const [film, okey] = servers as [Server, Server];
  await ask<Channel>(`POST /api/servers/${okey.id}/channels`, { name: 'turnuva', kind: 'text' });
  // The folder names its servers by id, so both must exist first. Their order is the one the arrow
  // keys meet: Film Odası, then Okey Masası.
  const folder = { kind: 'folder', id: 'f1', name: 'Masalar', color: null, servers: [film.id, okey.id] };
  await ask('PUT /api/users/@me/settings/server-layout', { items: [folder] });
}

test('the keys lead through folders, channels, menus, inbox and switcher, and back', async ({ person }) => {
  const ela = await person('ela');
  await makeFolder(ela);
  const { page } = ela;
  await page.reload();
  const { keyboard } = page;
  // A name that isn't exact also matches parts of longer ones, and "Sunucular ve kanallar" is a
  // navigation too.
  const rail = page.getByRole('navigation', { name: 'Sunucular', exact: true });

  await rail.getByRole('button', { name: 'Masalar klasörü' }).focus();
  await keyboard.press('Enter');
  await keyboard.press('ArrowDown');
  await keyboard.press('ArrowDown');
  await expect(focused(page)).toHaveAccessibleName('Okey Masası');
  await keyboard.press('Enter');
  await expect(title(page)).toHaveText('genel');

  // Down past the last channel comes the first again.
  const channels = ['medya', 'turnuva', 'genel'];
  // The walk begins on genel, so the third press, from turnuva, is the one that wraps.
  for (const name of channels) {
    await keyboard.press('Alt+ArrowDown');
    await expect(title(page)).toHaveText(name);
  }

  // Playwright refuses to act on several matches; first() settles it should the name fit more than
  // one button.
  const row = side(page).getByRole('button', { name: 'turnuva' }).first();
  await row.focus();
  await keyboard.press('Shift+F10');
  await expect(focused(page)).toHaveText('Favorilere ekle');
  await keyboard.press('Enter');
  await expect(side(page).getByRole('region', { name: 'Favoriler' })).toContainText('turnuva');

  await keyboard.press('Control+k');
  await expect(page.getByRole('combobox', { name: 'Nereye gitmek istiyorsun?' })).toBeFocused();
  await keyboard.type('film');
  await keyboard.press('Enter');
  await expect(side(page)).toContainText('Film Odası');
  // The keys go to the new channel as soon as it is there.
  await expect(focused(page)).toHaveAccessibleName('#genel kanalına mesaj');

  const inbox = page.getByRole('button', { name: 'Gelen kutusu' });
  await inbox.focus();
  await keyboard.press('Enter');
  await expect(focused(page)).toHaveText('Okunmamışlar');
  await keyboard.press('ArrowRight');
  await expect(focused(page)).toHaveText('Bahsedilmeler');
  await keyboard.press('Escape');
  await expect(inbox).toBeFocused();
});

test('on a phone the drawer stays for another server and goes with a channel; a long press opens a menu', async ({
  browser,
  korva,
  person,
}) => {
  const nil = await person('nil');
  await makeFolder(nil);
  const context = await browser.newContext({
    viewport: { width: 360, height: 740 },
    hasTouch: true,
    isMobile: true,
  });
  // Runs before the page's own scripts, so the token is there when the app starts. The function is
  // sent to the browser and can't see nil, hence the argument.
  await context.addInitScript((token) => {
    localStorage.setItem('korva.token', token);
    localStorage.setItem('korva.prefs', '{}');
  }, nil.token);
  const page = await context.newPage();
  await page.goto(korva.url);
  const drawer = page.getByRole('navigation', { name: 'Sunucular ve kanallar' });

  await page.getByRole('button', { name: /^Sunucular ve kanallar/ }).tap();
  await drawer.getByRole('button', { name: 'Masalar klasörü' }).tap();
  await drawer.getByRole('button', { name: 'Okey Masası' }).tap();
  const channel = side(page).getByRole('button', { name: 'turnuva' });
  await longPress(page, channel);
  await page.getByRole('menuitemcheckbox', { name: 'Kanalı sessize al' }).tap();
  await expect(channel.getByRole('img', { name: 'Kanal sessizde' })).toBeVisible();
  // The press itself has opened nothing.
  await expect(title(page)).toHaveText('genel');

  await channel.tap();
  await expect(title(page)).toHaveText('turnuva');
  // Asks for the viewport, not for visibility: a drawer pushed off the screen still counts as
  // visible.
  await expect(drawer).not.toBeInViewport();

  await page.getByRole('button', { name: 'Üye listesini göster' }).tap();
  const members = page.getByRole('dialog', { name: 'Üyeler' });
  await expect(members.getByRole('button', { name: /^Nil/ })).toBeVisible();
  // It lies where the list was asked for: so soon a tap there counts as a second one.
  await expect(async () => {
    await members.getByRole('button', { name: 'Kapat' }).tap({ timeout: 2000 });
    await expect(members).toBeHidden({ timeout: 2000 });
  }).toPass();
  await context.close();
});

test('a conversation stands where it will stand while its server loads', async ({ person }) => {
  const { page, ask } = await person('oya');
  const { id } = await ask<Server>('POST /api/servers', { name: 'Bahçe', template: 'friends' });
  let load = () => {};
  const isWanted = new Promise<void>((resolve) => (load = resolve));
  // Set before the click, or the request could slip past. The pattern ends with the id, so
  // requests below it, such as those for channels, aren't held.
  await page.route(`**/api/servers/${id}`, async (route) => {
    await isWanted;
    await route.continue();
  });
  await page.getByRole('button', { name: 'Bahçe' }).click();
  const main = page.getByRole('main');
  await expect(main.getByRole('status', { name: 'Yükleniyor…' })).toBeVisible();
  // Measured while the answer is still held back; after load() there might be nothing left to
  // compare with.
  const place = await main.boundingBox();
  load();
  await expect(title(page)).toHaveText('genel');
  expect(await main.boundingBox()).toEqual(place);
});

/**
 * The finger goes down in the middle of the target (x 20 and width 200 give 120) and stays there
 * until a menu shows, so no press time is fixed here. No menu may be open beforehand, or the wait
 * would not be for this one. A target without a box, such as a hidden one, fails at the first
 * line. The touch goes through the DevTools protocol, which ties this to Chromium.
 */
async function longPress(page: Page, target: Locator): Promise<void> {
  const { x, y, width, height } = (await target.boundingBox())!;
  const session = await page.context().newCDPSession(page);
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
  await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
  await page.getByRole('menu').waitFor();
  // The protocol wants the list empty here, since no finger is left on the screen.
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}
