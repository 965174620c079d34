/** Somebody new makes a server, and a friend who got the link is in it a minute later. */
import type { Browser, Page } from '@playwright/test';
import { expect, PASSWORD, test } from './people.ts';

/** Opens an address without an account, and makes one. */
async function arrive(browser: Browser, address: string, name: string): Promise<Page> {
  const context = await browser.newContext({
    viewport: { width: 1440, height: 900 },
    permissions: ['clipboard-read', 'clipboard-write'],
  });
  // A computer's clock may be wrong.
  await context.addInitScript(() => {
    const { now } = Date;
    Date.now = () => now() + 2 * 3_600_000;
  });
  const page = await context.newPage();
  await page.goto(address);
  // An invitation isn't lost with it.
  await page.reload();
  await page.getByRole('button', { name: 'Kaydol' }).click();
  await page.getByLabel('Kullanıcı adı').fill(name.toLowerCase());
  await page.getByLabel('Görünen ad').fill(name);
  await page.getByLabel('Şifre').fill(PASSWORD);
  await page.getByRole('button', { name: 'Devam et' }).click();
  return page;
}

async function skipSetup(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Kurulumu atla' }).click();
  await expect(dialog(page)).toBeHidden();
}

const channels = (page: Page) => page.getByRole('complementary', { name: 'Kanallar' });
const dialog = (page: Page) => page.getByRole('dialog');
const composer = (page: Page) => page.getByRole('textbox', { name: /kanalına mesaj$/ });

async function choose(page: Page, item: string): Promise<void> {
  await channels(page).getByRole('button', { name: 'Gece Tayfası' }).click();
  await page.getByRole('menuitem', { name: item }).click();
}

async function say(page: Page, text: string): Promise<void> {
  await composer(page).fill(text);
  await composer(page).press('Enter');
}

test('two friends start tonight', async ({ browser, korva }) => {
  const deniz = await arrive(browser, korva.url, 'Deniz');
  await skipSetup(deniz);
  await deniz.getByRole('button', { name: 'Sunucu ekle' }).click();
  await dialog(deniz).getByRole('radio', { name: 'Oyun ekibi' }).click();
  await dialog(deniz).getByLabel('Sunucu adı').fill('Gece Tayfası');
  await dialog(deniz).getByRole('button', { name: 'Oluştur' }).click();

  await choose(deniz, 'Kategori oluştur');
  await dialog(deniz).getByLabel('Kategori adı').fill('Gizli');
  await dialog(deniz).getByRole('switch', { name: 'Özel kategori' }).click();
  await dialog(deniz).getByRole('button', { name: 'Kategori oluştur' }).click();
  await channels(deniz).getByRole('button', { name: 'Gizli: kanal oluştur' }).click();
  await dialog(deniz).getByLabel('Kanal adı').fill('Sürpriz Parti');
  await dialog(deniz).getByLabel('Kanal adı').press('Enter');
  await expect(deniz.getByRole('heading', { name: '#sürpriz-parti kanalına hoş geldin' })).toBeVisible();

  await choose(deniz, 'İnsanları davet et');
  await dialog(deniz).getByRole('button', { name: 'Kopyala' }).click();
  await expect(dialog(deniz).getByRole('button', { name: 'Kopyalandı' })).toBeVisible();
  // Under localhost it is the bare code.
  const code = await deniz.evaluate(() => navigator.clipboard.readText());
  await deniz.keyboard.press('Escape');

  const ece = await arrive(browser, `${korva.url}/davet/${code}`, 'Ece');
  await expect(dialog(ece)).toContainText('Gece Tayfası');
  await dialog(ece).getByRole('button', { name: 'Katıl' }).click();
  await skipSetup(ece);
  await expect(channels(ece).getByText('genel')).toBeVisible();
  await expect(channels(ece).getByText('sürpriz-parti')).toHaveCount(0);

  await channels(deniz).getByText('genel').click();
  await say(deniz, 'hoş geldin!');
  await expect(ece.getByRole('log')).toContainText('hoş geldin!');
  await say(ece, 'hoş buldum');
  await expect(deniz.getByRole('log')).toContainText('hoş buldum');

  const members = (page: Page) => page.getByRole('complementary', { name: 'Üyeler' });
  const moderate = () => members(deniz).getByText('Ece').click({ button: 'right' });
  await moderate();
  await deniz.getByRole('menuitemcheckbox', { name: 'Kaptan' }).click();
  for (const page of [deniz, ece]) {
    await expect(members(page).getByRole('button', { name: 'Ece, Kaptan' })).toBeVisible();
  }
  await deniz.keyboard.press('Escape');

  await moderate();
  await deniz.getByRole('menuitem', { name: 'Zaman aşımı uygula' }).click();
  await dialog(deniz).getByRole('button', { name: 'Zaman aşımı uygula' }).click();
  await expect(ece.getByText('Zaman aşımındasın.')).toBeVisible();
  await expect(dialog(deniz)).toHaveCount(0);
  await moderate();
  await deniz.getByRole('menuitem', { name: 'Zaman aşımını kaldır' }).click();
  await expect(composer(ece)).toBeVisible();

  const settings = (page: Page) => page.getByRole('dialog', { name: 'Gece Tayfası ayarları' });
  for (const page of [deniz, ece]) await choose(page, 'Sunucu ayarları');
  await settings(deniz).getByRole('button', { name: 'Devret' }).click();
  await deniz.getByRole('button', { name: 'Yeni sahip: Bir üye seç' }).click();
  await deniz.getByRole('menuitemradio', { name: 'Ece' }).click();
  await expect(settings(ece)).not.toContainText('Tehlikeli bölge');
  await dialog(deniz).getByRole('button', { name: 'Sahipliği devret' }).click();
  await expect(settings(ece)).toContainText('Tehlikeli bölge');
  await expect(settings(deniz)).not.toContainText('Tehlikeli bölge');
  await settings(ece).getByRole('button', { name: 'Üyeler' }).click();
  await settings(ece).getByRole('button', { name: 'Kaptan rolünü al' }).click();
  await expect(settings(ece).getByRole('button', { name: 'Kaptan rolünü al' })).toHaveCount(0);
});
