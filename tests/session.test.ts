/** Signing up, coming back, and leaving nothing behind. */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { Page } from '@playwright/test';
import { createServer } from '../src/server/server.ts';
import { expect, PASSWORD, test } from './people.ts';

const composer = (page: Page) => page.getByRole('textbox', { name: /kanalına mesaj$/ });

test('a person signs up, is still there after a reload and a server restart, and signs out', async ({
  browser,
}) => {
  const folder = mkdtempSync(path.join(tmpdir(), 'korva-'));
  const options = { folder, pageFolder: 'dist/page' };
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
  await composer(page).fill('merhaba');
  await composer(page).press('Enter');
  await page.reload();
  await expect(page.getByRole('log')).toContainText('merhaba');

  const { port } = new URL(server.url);
  await server.close();
  await expect(page.getByText('Bağlantı yok, yeniden deneniyor')).toBeVisible();
  server = await createServer({ ...options, port: Number(port) });
  await expect(page.getByText('Bağlantı yok, yeniden deneniyor')).toBeHidden({ timeout: 15_000 });
  await composer(page).fill('yine merhaba');
  await composer(page).press('Enter');
  await expect(page.getByText('Gönderilemedi')).toBeHidden();

  await page.getByRole('button', { name: 'Durumunu değiştir' }).click();
  await page.getByRole('menuitem', { name: 'Çıkış yap' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Çıkış yap' }).click();
  await expect(page.getByRole('button', { name: 'Giriş yap' })).toBeVisible();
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

test('what one device reads is read on the other', async ({ korva, person }) => {
  const [defne, umut] = [await person('defne'), await person('umut')];
  const { servers } = await defne.ask<{ servers: { id: string }[] }>('GET /api/me');
  const { channels } = await defne.ask<{ channels: { id: string; name: string }[] }>(
    `GET /api/servers/${servers[0]!.id}`,
  );
  const media = channels.find(({ name }) => name === 'medya')!;

  const phone = await defne.context.newPage();
  await phone.goto(korva.url);
  const row = (page: Page) =>
    page.getByRole('link', { name: /medya/ }).or(page.getByRole('button', { name: /medya/ }));
  await umut.ask(`POST /api/channels/${media.id}/messages`, { content: 'bak @defne' });
  for (const page of [defne.page, phone]) await expect(row(page).first()).toContainText('1');
  await row(phone).first().click();
  await expect(phone.getByRole('log')).toContainText('bak @defne');
  await expect(row(defne.page).first()).not.toContainText('1');
  await phone.close();
});
