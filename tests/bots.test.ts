import { type ChildProcess, spawn } from 'node:child_process';
import path from 'node:path';
import { expect, test } from './people.ts';

let bot: ChildProcess | undefined;
test.afterEach(() => void bot?.kill());

test('a bot made by following the quick start answers in its server', async ({ person }, info) => {
  const { page } = await person('mert');
  const openBots = async () => {
    await page.getByRole('button', { name: 'Kullanıcı ayarları', exact: true }).click();
    await page.getByRole('button', { name: 'Botlarım' }).click();
  };
  await openBots();
  await page.getByLabel('Yeni bot').fill('Zar botu');
  await page.keyboard.press('Enter');
  const command = page.locator('code', { hasText: 'node bot.mjs krv_' });
  const token = (await command.innerText()).split(' ').at(-1)!;
  await page.getByRole('banner').getByRole('button', { name: 'Sunucuya ekle' }).click();
  await page.getByRole('menuitem').first().click();
  await expect(page.getByText('Bot en az bir sunucuda.')).toBeVisible();

  const file = info.outputPath('bot.mjs');
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'bot.mjs indir' }).click();
  await (await download).saveAs(file);
  bot = spawn(process.execPath, ['--experimental-websocket', path.basename(file), token], {
    cwd: path.dirname(file),
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const exit = new Promise((resolve) => bot!.on('exit', resolve));
  await expect(page.getByText('Bot bağlandı.')).toBeVisible({ timeout: 20_000 });

  await page.keyboard.press('Escape');
  const composer = page.getByRole('textbox', { name: /kanalına mesaj$/ });
  for (const [asked, answer] of [
    ['!constructor', undefined],
    ['! ZAR 1', /🎲 Mert: [12] \(1–2\)/],
    ['!sec |', 'Kullanım: !sec pizza | döner | lahmacun'],
    ['!sec çay|çay', '🤔 Seçimim: çay'],
  ] as const) {
    await composer.fill(asked);
    await composer.press('Enter');
    if (answer) await expect(page.getByRole('log').getByText(answer).last()).toBeVisible();
  }

  await openBots();
  await page.getByRole('button', { name: /^Zar botu Bot @/ }).click();
  await expect(page.getByText(token)).toHaveCount(0);
  await page.getByRole('button', { name: 'Jetonu yenile' }).click();
  await page
    .getByRole('dialog', { name: 'Jeton yenilensin mi?' })
    .getByRole('button', { name: 'Jetonu yenile' })
    .click();
  await expect(page.getByRole('region', { name: 'Jeton', exact: true })).toBeInViewport({ ratio: 1 });
  await expect(command).toBeVisible();
  expect(await exit).toBe(1);
});
