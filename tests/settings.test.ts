/** Whatever is chosen in the settings changes the window behind them at once, and still does after a restart. */
import type { Locator, Page } from '@playwright/test';
import { SERVER_MARK } from '../src/domain/frames.ts';
import type { Role, Server, ServerPayload, VoiceState } from '../src/domain/records.ts';
import { expect, type Person, test } from './people.ts';

const settings = (page: Page) => page.getByRole('dialog', { name: 'Kullanıcı ayarları' });

async function openPage(page: Page, name: string): Promise<void> {
  const gear = page.getByRole('button', { name: 'Kullanıcı ayarları', exact: true });
  if (!(await settings(page).isVisible())) await gear.click();
  await settings(page).getByRole('button', { name, exact: true }).click();
  await expect(settings(page).getByRole('heading', { name, exact: true })).toBeVisible();
}

type Look = (page: Page) => Promise<string | null>;

/** How something in the window looks. */
const style =
  (selector: string, property: string): Look =>
  (page) =>
    page
      .locator(selector)
      .first()
      .evaluate((element, name) => getComputedStyle(element).getPropertyValue(name), property);

const count =
  (selector: string): Look =>
  async (page) =>
    String(await page.locator(selector).count());

const text =
  (selector: string): Look =>
  (page) =>
    page.locator(selector).last().textContent();

/** What Enter leaves in the field for messages. */
const afterEnter: Look = async (page) => {
  const field = page.getByRole('textbox', { name: /kanalına mesaj$/ });
  await field.fill('a');
  await field.press('Enter');
  const left = await field.inputValue();
  await field.fill('');
  return left;
};

/** The first emoji in the menu of a message. */
const quickReaction: Look = async (page) => {
  await page.locator('[data-mid]').last().dispatchEvent('contextmenu', { clientX: 400, clientY: 300 });
  const first = page
    .getByRole('menu')
    .getByRole('menuitem', { name: / ile tepki$/ })
    .first();
  const name = await first.textContent();
  await page.keyboard.press('Escape');
  return name;
};

const radio = (group: string, name: string) => (page: Locator) =>
  page.getByRole('radiogroup', { name: group }).getByRole('radio', { name }).click();
const flip = (name: string) => (page: Locator) => page.getByRole('switch', { name }).click();

type Choice = [what: string, choose: (page: Locator) => Promise<void>, look: Look, expected: string | RegExp];

const choices: Record<string, Choice[]> = {
  Görünüm: [
    ['theme', radio('Tema', 'OLED siyah'), style('.sidebar', 'background-color'), 'rgb(7, 7, 8)'],
    [
      'accent',
      radio('Vurgu rengi', 'Camgöbeği'),
      style('.settings-nav [aria-current] svg', 'color'),
      'rgb(46, 196, 214)',
    ],
    [
      'server accent',
      flip('Sunucuya özel vurgu'),
      style('.sidebar [aria-current] > :first-child', 'color'),
      /^rgb\((?!46, 196)/,
    ],
    ['hidden avatars', flip('Avatarları gizle'), style('.chat-rows .author-picture', 'display'), 'none'],
    [
      'gap',
      radio('Mesaj grupları arası boşluk', '4'),
      style('.chat-rows .message.first', 'margin-top'),
      '0px',
    ],
    [
      'font',
      radio('Sohbet yazı tipi', 'Okunaklı'),
      style('.chat-rows .message-text', 'font-family'),
      /^"Atkinson/,
    ],
    [
      'size',
      (page) => page.getByRole('slider').press('ArrowRight'),
      style('.message-text', 'font-size'),
      '16px',
    ],
    ['leading', radio('Satır aralığı', 'Geniş'), style('.message-text', 'line-height'), '26.4px'],
    ['clock', radio('Saat biçimi', '12 saat'), text('.chat-rows .gutter-time'), /Ö[ÖS]/],
    ['relative time', flip('Göreli zaman'), text('.chat-rows .byline time'), /önce$/],
    ['rail', radio('Sunucu simgesi boyutu', 'Büyük'), style('.rail', 'zoom'), /^1\.16/],
    [
      'voice avatars',
      radio('Ses kanalındaki avatar boyutu', 'Büyük'),
      style('.voice-person .kit-avatar', 'width'),
      '32px',
    ],
    ['counts', flip('Okunmamış mesaj sayısı'), count('.unread-count'), '0'],
    ['previews', flip('Bağlantı önizlemeleri'), count('[aria-label="Sunucu daveti"]'), '0'],
  ],
  Sohbet: [
    ['send key', radio('Gönderme tuşu', 'Ctrl+Enter gönderir'), afterEnter, 'a\n'],
    ['skin tone', radio('Ten rengi', 'Orta koyu'), quickReaction, '👍🏾'],
  ],
  Erişilebilirlik: [
    ['motion', flip('Hareketi azalt'), style('.side-row', 'transition-duration'), '1e-05s'],
    ['contrast', flip('Yüksek kontrast'), style('.message-text', 'color'), 'rgb(214, 217, 223)'],
    [
      'links',
      flip('Bağlantıların altını çiz'),
      style('.message-text a', 'text-decoration-line'),
      'underline',
    ],
    [
      'ring colour',
      radio('Konuşma halkası rengi', 'Mavi'),
      style('[data-speaking="true"]', 'box-shadow'),
      /^rgb\(77, 163, 255\)/,
    ],
    [
      'ring pattern',
      radio('Konuşma halkası deseni', 'Çift'),
      style('[data-speaking="true"]', 'box-shadow'),
      / 4\.5px$/,
    ],
    [
      'role colours',
      flip('Adları rol renginde göster'),
      style('.byline .author', 'color'),
      'rgb(247, 248, 250)',
    ],
  ],
};

test('every choice about the look shows at once and after a restart', async ({ person }) => {
  const [ayla, berk] = [await person('ayla'), await person('berk')];
  const { page } = ayla;
  await fillServer(ayla, berk);
  await page.getByRole('button', { name: 'Atölye' }).click();
  await page.reload();
  await expect(page.locator('[aria-label="Sunucu daveti"]')).toBeVisible();
  await expect(page.locator('.unread-count').first()).toBeVisible();

  for (const [name, rows] of Object.entries(choices)) {
    await openPage(page, name);
    for (const [what, choose, look, expected] of rows) {
      const before = await look(page);
      await choose(settings(page));
      await expectLook(page, what, look, expected);
      expect(before, what).not.toEqual(await look(page));
    }
  }

  await page.reload();
  for (const [name, rows] of Object.entries(choices)) {
    await openPage(page, name);
    for (const [what, , look, expected] of rows) await expectLook(page, what, look, expected);
  }
});

const expectLook = (page: Page, what: string, look: Look, expected: string | RegExp) =>
  expect
    .poll(() => look(page), what)
    .toEqual(typeof expected === 'string' ? expected : expect.stringMatching(expected));

/** Something for every choice to change. */
async function fillServer(ayla: Person, berk: Person): Promise<void> {
  // Her own: she manages the one that everybody is in only if nobody was here before her.
  const { id } = await ayla.ask<Server>('POST /api/servers', { name: 'Atölye', template: 'friends' });
  const { channels } = await ayla.ask<ServerPayload>(`GET /api/servers/${id}`);
  const [open, other] = channels.filter(({ kind }) => kind === 'text');
  const voice = channels.find(({ kind }) => kind === 'voice')!;

  const { code } = await ayla.ask<{ code: string }>(`POST /api/servers/${id}/invites`, {
    max_age: 0,
    max_uses: 0,
  });
  await berk.ask(`POST /api/invites/${code}`);
  const role = await ayla.ask<Role>(`POST /api/servers/${id}/roles`, { name: 'Renkli', color: '#FF6FB5' });
  await ayla.ask(`PUT /api/servers/${id}/members/${berk.user.id}/roles`, { roles: [role.id] });
  const say = (channel = open!.id, content = 'selam') =>
    berk.ask(`POST /api/channels/${channel}/messages`, { content });
  await say(open!.id, `gelsene: ${new URL(ayla.page.url()).origin}/davet/${code}`);
  await say();
  await say(other!.id);

  // Somebody in a voice channel, whom the page only hears of.
  const inVoice: Partial<VoiceState> = {
    server_id: id,
    channel_id: voice.id,
    user_id: berk.user.id,
    watching_also: [],
  };
  await ayla.page.route(`**/api/servers/${id}`, async (route) => {
    const payload = (await (await route.fetch()).json()) as ServerPayload;
    const headers = { [SERVER_MARK]: '1' };
    await route.fulfill({ headers, json: { ...payload, voice_states: [inVoice] } });
  });
}

test('another language stays, and so does every word of it that finds a page', async ({ person }) => {
  const { page } = await person('ceren');
  await openPage(page, 'Görünüm');
  await page.getByRole('radio', { name: 'English' }).click();
  await page.getByRole('button', { name: 'User settings', exact: true }).click();
  await page.reload();
  await page.getByRole('button', { name: 'User settings', exact: true }).click();
  await page.getByRole('searchbox', { name: 'Search settings' }).fill('dyslexia');
  await page.getByRole('button', { name: 'Appearance' }).click();
  await page.getByRole('radio', { name: 'Türkçe' }).click();
  await expect(page.getByRole('button', { name: 'Kullanıcı ayarları' })).toBeVisible();
});

test('the search finds each page by every title on it', async ({ person }) => {
  const { page } = await person('ayse');
  await openPage(page, 'Hesabım');
  const list = settings(page).getByRole('navigation');
  const search = page.getByRole('searchbox', { name: 'Ayarlarda ara' });
  const names = await list.locator('section button:not(.danger)').allTextContents();
  for (const name of names) {
    await openPage(page, name);
    const titles = await settings(page)
      .locator('h3.settings-caps, .settings-card > h3, .setting-row .about > :is(strong, label)')
      // Beside a value or a mark the title is only a part, or somebody's own name.
      .evaluateAll((all) =>
        all
          .filter(({ childNodes, childElementCount }) => childNodes.length === 1 && !childElementCount)
          .map(({ textContent }) => textContent!),
      );
    for (const title of new Set(titles)) {
      await search.fill(title);
      await expect(list.getByRole('button', { name, exact: true }), `${name}: ${title}`).toBeVisible();
    }
    await search.fill('');
  }
});
