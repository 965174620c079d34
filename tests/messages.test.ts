/** Two people talk while one of them loses the network again and again. */
import type { Me, ServerPayload } from '../src/domain/records.ts';
import { expect, type Person, test } from './people.ts';

const PICTURE = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==',
  'base64',
);

const composer = ({ page }: Person) => page.getByRole('textbox', { name: /kanalına mesaj$/ });
const rows = ({ page }: Person) => page.getByRole('log').locator('[data-mid]');

async function say(person: Person, text: string): Promise<void> {
  await composer(person).fill(text);
  await composer(person).press('Enter');
  // Whatever the network does.
  await expect(rows(person).filter({ hasText: text })).toHaveCount(1);
}

/** What somebody reads, and which pictures they see. */
const conversation = (person: Person) =>
  person.page
    .getByRole('log')
    .locator('.message-text, [data-mid] img[alt$=".png"]')
    .evaluateAll((pieces) => pieces.map((piece) => piece.getAttribute('alt') ?? piece.textContent));

test('every message stands in both lists once, and in the same order', async ({ korva, person }) => {
  const [ayse, can] = [await person('ayse'), await person('can')];
  const expected: string[] = [];

  for (const round of ['bir', 'iki', 'üç']) {
    await say(ayse, `${round}: orada mısın?`);
    await expect(rows(can).filter({ hasText: `${round}: orada mısın?` })).toHaveCount(1);

    // The server gets Can's message, and he never hears of it.
    korva.trouble.add({ on: 'POST /api/gateway/ticket', status: 503 });
    korva.trouble.cut(can.user.id);
    await can.page.route('**/messages', async (route) => {
      if (route.request().method() === 'POST') await route.fetch();
      await route.abort();
    });
    await say(can, `${round}: buradayım`);
    await expect(can.page.getByText('Gönderilemedi')).toBeVisible();
    await can.page.unrouteAll();
    await can.context.setOffline(true);
    korva.trouble.end();

    // This one the server doesn't get.
    await say(can, `${round}: beni duyuyor musun?`);
    await say(ayse, `${round}: gittin galiba`);
    await expect(can.page.getByText('Gönderilemedi')).toHaveCount(2);

    await can.context.setOffline(false);
    // What did arrive is recognised, and only the other waits to be sent again.
    await expect(can.page.getByText('Gönderilemedi')).toHaveCount(1);
    await can.page.getByRole('button', { name: 'Tekrar dene' }).click();
    await expect(rows(ayse).filter({ hasText: `${round}: beni duyuyor musun?` })).toHaveCount(1);

    const file = { name: `${round}.png`, mimeType: 'image/png', buffer: PICTURE };
    await can.page.locator('input[type="file"]').setInputFiles(file);
    await expect(can.page.getByRole('list', { name: 'Eklenecek dosyalar' })).toContainText(' B');
    // What is written next goes with it.
    await expect(composer(can)).toBeFocused();
    await composer(can).press('Enter');

    const texts = ['orada mısın?', 'buradayım', 'gittin galiba', 'beni duyuyor musun?'];
    expected.push(...texts.map((text) => `${round}: ${text}`), file.name);
    for (const reader of [ayse, can]) await expect.poll(() => conversation(reader)).toEqual(expected);
  }
});

test('what was written right before the page goes arrives', async ({ korva, person }) => {
  const [ayse, can] = [await person('ayse'), await person('can')];
  // All the connections that a browser opens are taken: the message has to wait for one.
  korva.trouble.add({ on: 'GET /api/busy', hold: true });
  await ayse.page.evaluate(() => {
    for (let line = 1; line <= 6; line++) fetch(`/api/busy/${line}`).catch(() => {});
  });
  await say(ayse, 'iyi geceler');
  await say(ayse, 'yarın görüşürüz');
  await ayse.page.goto('about:blank');
  await expect(rows(can).filter({ hasText: 'iyi geceler' })).toHaveCount(1);
  await expect(rows(can).filter({ hasText: 'yarın görüşürüz' })).toHaveCount(1);
});

test('a result in the chat of a voice channel leaves the other results where they are', async ({
  person,
}) => {
  const { ask, page } = await person('ayse');
  const { servers } = await ask<Me>('GET /api/me');
  const { channels } = await ask<ServerPayload>(`GET /api/servers/${servers[0]!.id}`);
  const { id } = channels.find(({ kind }) => kind === 'voice')!;
  for (const content of ['kamp yeri nerede?', 'kamp cuma günü']) {
    await ask(`POST /api/channels/${id}/messages`, { content });
  }
  await page.getByRole('combobox', { name: /içinde ara$/ }).fill('kamp');
  await page.keyboard.press('Enter');
  const results = page.getByRole('complementary', { name: 'Arama sonuçları' });
  await results.getByRole('button', { name: /kamp yeri/ }).click();
  await expect(page.getByRole('log').getByText('kamp yeri')).toBeVisible();
  await expect(results.getByRole('button', { name: /kamp cuma/ })).toBeVisible();
});
