/** What protects an account, and what people take with them to another one, as they use it in the settings. */
import { readFileSync } from 'node:fs';
import type { Locator, Page } from '@playwright/test';
import { codeAt, stepAt } from '../src/server/accounts/totp.ts';
import { expect, PASSWORD, type Person, test } from './people.ts';

const button = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true });
const composer = (page: Page) => page.getByRole('textbox', { name: /kanalına mesaj$/ });

async function openSettings(page: Page, name: string): Promise<Locator> {
  await button(page, 'Kullanıcı ayarları').click();
  const settings = page.getByRole('dialog', { name: 'Kullanıcı ayarları' });
  await button(settings, name).click();
  await expect(settings.getByRole('heading', { name, exact: true })).toBeVisible();
  return settings;
}

async function signOut(page: Page): Promise<void> {
  await button(page, 'Kullanıcı ayarları').click();
  await button(page, 'Çıkış yap').click();
  await button(page.getByRole('dialog', { name: 'Çıkış yapılsın mı?' }), 'Çıkış yap').click();
}

async function signIn(page: Page, username: string, password: string): Promise<void> {
  await page.getByLabel(/^Kullanıcı adı/).fill(username);
  await page.getByLabel(/^Şifre/).fill(password);
  await button(page, 'Giriş yap').click();
}

/** Signs the person in with another browser. */
async function otherDevice({ user, page }: Person): Promise<Page> {
  const context = await page.context().browser()!.newContext();
  const other = await context.newPage();
  await other.goto(page.url());
  await signIn(other, user.username, PASSWORD);
  await button(other, 'Kurulumu atla').click();
  await expect(composer(other)).toBeVisible();
  return other;
}

test('two-step sign-in, by keyboard: set up, asked for, got around with a saved code, switched off', async ({
  korva,
  person,
}) => {
  const gizem = await person('gizem');
  const { page } = gizem;
  const phone = await otherDevice(gizem);
  // Whatever is open there, the sign-in form can be reached afterwards.
  await openSettings(phone, 'Hesabım');
  const settings = await openSettings(page, 'Hesabım');
  await button(settings, 'Etkinleştir').press('Enter');
  const dialog = page.getByRole('dialog', { name: 'İki adımlı doğrulamayı aç' });
  await expect(dialog.getByLabel('Şifre')).toBeFocused();
  await page.keyboard.type('yanlış şifre');
  await page.keyboard.press('Enter');
  await expect(dialog.getByRole('alert')).toContainText('Şifre yanlış.');
  await dialog.getByLabel('Şifre').fill(PASSWORD);
  await page.keyboard.press('Enter');
  const secret = (await dialog.locator('code').textContent())!.replaceAll(' ', '');
  await expect(dialog.getByLabel('Doğrulama kodu')).toBeFocused();
  // As some applications show it
  await page.keyboard.insertText(codeAt(secret, stepAt(Date.now())).replace(/^.../, '$& '));
  korva.trouble.add({ on: 'POST /api/me/mfa/enable', drop: true, times: 1 });
  await page.keyboard.press('Enter');
  // It's on by now, and nobody has seen the recovery codes.
  await expect(dialog.getByRole('alert')).toContainText('Değişiklik yapılmış olabilir');
  await page.keyboard.press('Enter');

  // Nothing closes what is never shown again without a question, and other devices have to prove themselves anew.
  const codes = dialog.getByRole('list', { name: 'Kurtarma kodları' }).getByRole('listitem');
  await expect(codes).toHaveCount(10);
  const saved = await codes.allTextContents();
  await expect(button(phone, 'Giriş yap')).toBeVisible();
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    button(dialog, 'İndir (.txt)').click(),
  ]);
  expect(download.suggestedFilename()).toBe('korva-kurtarma-kodlari.txt');
  expect(readFileSync(await download.path(), 'utf8')).toBe(
    ['KORVA kurtarma kodları (@gizem)', 'Her kod bir kez kullanılır.', '', ...saved, ''].join('\n'),
  );
  await page.keyboard.press('Escape');
  await expect(dialog.getByRole('alert')).toContainText('Kodları kaydetmeden kapatılsın mı?');
  await button(dialog, 'Geri dön').press('Enter');
  await button(dialog, 'Kaydettim').press('Enter');
  await expect(dialog).toBeHidden();
  await expect(settings.getByText('10 kullanılmamış kod')).toBeVisible();
  await page.reload();
  await expect(composer(page)).toBeVisible();

  await signOut(page);
  await signIn(page, 'gizem', PASSWORD);
  await button(page, 'Kurtarma kodu kullan').click();
  await page.getByLabel('Kurtarma kodu').fill(saved[0]!);
  await button(page, 'Giriş yap').click();
  await expect(composer(page)).toBeVisible();
  await openSettings(page, 'Hesabım');
  await expect(settings.getByText('9 kullanılmamış kod')).toBeVisible();
  await button(settings.locator('.setting-row', { hasText: 'Açık' }), 'Kapat').click();
  const end = page.getByRole('dialog', { name: 'İki adımlı doğrulamayı kapat' });
  await end.getByLabel('Şifre').fill(PASSWORD);
  await end.getByLabel('Doğrulama ya da kurtarma kodu').fill(saved[1]!);
  await page.keyboard.press('Enter');
  await expect(button(settings, 'Etkinleştir')).toBeVisible();
  await signIn(phone, 'gizem', PASSWORD);
  await expect(composer(phone)).toBeVisible();
  await phone.context().close();
});

test('a new password counts from the next sign-in; who is in stays in', async ({ person }) => {
  const hazal = await person('hazal');
  const { page } = hazal;
  const phone = await otherDevice(hazal);
  await button(await openSettings(page, 'Hesabım'), 'Şifreyi değiştir').click();
  const dialog = page.getByRole('dialog', { name: 'Şifreni değiştir' });
  const change = async (current: string, next: string, repeat = next) => {
    await dialog.getByLabel('Mevcut şifre').fill(current);
    await dialog.getByLabel('Yeni şifre', { exact: true }).fill(next);
    await dialog.getByLabel('Yeni şifre (tekrar)').fill(repeat);
  };
  const next = '🌙🌙🌙🌙🌙🌙🌙🌙';
  await change(PASSWORD, next, next.slice(2));
  await expect(button(dialog, 'Şifreyi değiştir')).toBeDisabled();
  await change('yanlış şifre', next);
  await page.keyboard.press('Enter');
  await expect(dialog.getByText('Şifre yanlış.')).toBeVisible();
  await change(PASSWORD, next);
  await page.keyboard.press('Enter');
  await expect(dialog).toBeHidden();

  for (const window of [page, phone]) {
    await window.reload();
    await expect(composer(window)).toBeVisible();
  }
  await signOut(phone);
  await signIn(phone, 'hazal', PASSWORD);
  await expect(phone.getByText('Kullanıcı adı ya da şifre yanlış.')).toBeVisible();
  await signIn(phone, 'hazal', next);
  await expect(composer(phone)).toBeVisible();
  await phone.context().close();
});

test('settings go with a file to another account; a broken file changes nothing', async ({ person }) => {
  const [irmak, kaan] = [await person('irmak'), await person('kaan')];
  const from = await openSettings(irmak.page, 'Görünüm');
  await from.getByRole('radio', { name: 'OLED siyah' }).click();
  await from.getByRole('switch', { name: 'Okunmamış mesaj sayısı' }).click();
  await button(from, 'Gelişmiş').click();
  const [download] = await Promise.all([
    irmak.page.waitForEvent('download'),
    button(from, 'Dışa aktar').click(),
  ]);
  const text = readFileSync(await download.path(), 'utf8');

  const { page } = kaan;
  const to = await openSettings(page, 'Gelişmiş');
  const look = () => page.locator('html').getAttribute('data-theme');
  const before = await look();
  const choose = async (content: string) => {
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(to, 'İçe aktar').click()]);
    await chooser.setFiles({
      name: 'ayarlar.json',
      mimeType: 'application/json',
      buffer: Buffer.from(content),
    });
  };
  const question = page.getByRole('dialog', { name: 'Ayarlar içe aktarılsın mı?' });
  await choose(text.slice(0, -9));
  await expect(page.getByText('Dosya okunamadı: geçerli bir JSON değil.')).toBeVisible();
  await choose(text);
  await expect(question.getByText('2 değişiklik')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(question).toBeHidden();
  expect(await look()).toBe(before);

  await choose(text);
  await button(question, 'İçe aktar').click();
  await expect.poll(look).toBe('oled');
  const phone = await otherDevice(kaan);
  await expect.poll(() => phone.locator('html').getAttribute('data-theme')).toBe('oled');
  await button(to, 'Sıfırla').click();
  await expect.poll(look).toBe(before);
  await phone.context().close();
});
