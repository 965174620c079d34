import { type ChildProcess, spawn } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import path from 'node:path';
import type { BotListing, Message, Server, Session } from '../src/domain/records.ts';
import { exampleBotScript } from '../src/renderer/settings/bots/example-bot.ts';
import { createServer } from '../src/server/server.ts';
import { lastingPort } from './lasting-port.ts';
import { expect, PASSWORD, request, test } from './people.ts';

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

/** Starts the example as its file says; `--experimental-websocket` makes of Node.js 20 what 22 is. */
function startBot(file: string, address: string, token: string, flag = '--experimental-websocket') {
  writeFileSync(file, exampleBotScript(address));
  const started = spawn(process.execPath, [flag, file, token], { stdio: ['ignore', 'pipe', 'pipe'] });
  const said = { out: '', errors: '' };
  started.stdout.on('data', (text) => (said.out += text));
  started.stderr.on('data', (text) => (said.errors += text));
  bot = started;
  return { said, exit: new Promise((resolve) => started.on('exit', resolve)) };
}

test('the example bot outlives a server that is away for some seconds', async ({}, info) => {
  const options = { folder: info.outputPath('data'), port: lastingPort(), log: console.error };
  let server = await createServer(options);
  const owner = { username: 'nur', display_name: 'Nur', password: PASSWORD };
  const { token } = (await request(server.url, 'POST /api/auth/register', undefined, owner)) as Session;
  const ask = async <Answer>(words: string, body?: object) =>
    (await request(server.url, words, token, body)) as Answer;
  const { id, system_channel_id } = await ask<Server>('POST /api/servers', {
    name: 'Atölye',
    template: 'blank',
  });
  const made = await ask<{ bot: BotListing; token: string }>('POST /api/bots', { name: 'Zar' });
  await ask(`POST /api/servers/${id}/bots`, { bot_id: made.bot.bot.id });

  const { said } = startBot(info.outputPath('bot.mjs'), server.url, made.token);
  await expect.poll(() => said.out).toContain('Bağlandı: Zar');
  await server.close();
  await expect.poll(() => said.out.match(/yeniden denenecek/g)?.length).toBeGreaterThan(2);
  server = await createServer(options);
  await expect.poll(() => said.out.match(/Bağlandı/g)?.length).toBe(2);
  const messages = `/api/channels/${system_channel_id}/messages`;
  await ask(`POST ${messages}`, { content: '!ping' });
  const newest = async () => (await ask<Message[]>(`GET ${messages}`)).map(({ content }) => content);
  await expect.poll(newest).toContainEqual(expect.stringContaining('🏓 Pong!'));
  await server.close();
});

test('the example bot says in one line why it can’t run', async ({}, info) => {
  const server = await createServer({ host: '127.0.0.1' });
  const address = `https://127.0.0.1:${server.securePort}`;
  for (const [flag, reason] of [
    ['--no-experimental-websocket', `burada ${process.version} kurulu`],
    ['--experimental-websocket', 'http://127.0.0.1:'],
  ] as const) {
    const { said, exit } = startBot(info.outputPath('bot.mjs'), address, 'krv_x', flag);
    expect(await exit).toBe(1);
    const lines = said.errors.split('\n').filter((line) => line && !line.includes('Warning'));
    expect(lines).toEqual([expect.stringContaining(reason)]);
  }
  await server.close();
});
