/** Browsers translate pages by putting texts of their own in the place of the page's. */
import type { Page } from '@playwright/test';
import type { Me, Message, ServerPayload } from '../src/domain/records.ts';
import { expect, test } from './people.ts';

/** As translators do it, also with what comes later. Some mind what isn't to be translated, others don't. */
const translate = (page: Page, mindful: boolean) =>
  page.evaluate((isMindful) => {
    const replaceTexts = () => {
      const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
      const texts: Text[] = [];
      while (walker.nextNode()) texts.push(walker.currentNode as Text);
      for (const text of texts) {
        const parent = text.parentElement!;
        if (!text.data.trim() || parent.closest('font, script, textarea')) continue;
        if (isMindful && parent.closest<HTMLElement>('[translate]')?.translate === false) continue;
        const translated = document.createElement('font');
        translated.appendChild(document.createElement('font')).textContent = `«${text.data}»`;
        text.replaceWith(translated);
      }
    };
    replaceTexts();
    new MutationObserver(replaceTexts).observe(document.body, { childList: true, subtree: true });
  }, mindful);

test('a translated page goes on, whatever changes in it', async ({ person }) => {
  const [ayse, can] = [await person('ayse'), await person('can')];
  const { page } = ayse;
  const me = await can.ask<Me>('GET /api/me');
  const server = await can.ask<ServerPayload>(`GET /api/servers/${me.servers[0]!.id}`);
  const channel = server.channels.find(({ kind }) => kind === 'text')!;
  const write = (content: string) =>
    can.ask<Message>(`POST /api/channels/${channel.id}/messages`, { content, nonce: content });
  const composer = page.getByRole('textbox', { name: /kanalına mesaj$/ });
  const texts = page.getByRole('log').locator('.message-text');

  const { id } = await write('Geliyor musun **Ayşe**?');
  await expect(texts).toHaveText(['Geliyor musun Ayşe?']);
  await composer.fill('Yarım kalan');
  await translate(page, true);
  await expect(texts).toHaveText(['«Geliyor musun »«Ayşe»«?»']);
  await expect(page.getByRole('button', { name: 'genel', exact: true })).toHaveText('genel');
  const root = await page.locator('#root').elementHandle();
  await can.ask(`PATCH /api/messages/${id}`, { content: 'Sekizde **gel**' });
  await expect(texts).toHaveText([/^«Sekizde »«gel»/]);
  expect(await root!.evaluate((element) => element.isConnected)).toBe(true);

  // What React can't bear: then the page is drawn anew.
  await translate(page, false);
  for (const text of ['Yemekte', 'Döndüm']) {
    await ayse.ask('PATCH /api/me/status', { custom_status: { text, emoji: null, expires_at: null } });
    await expect(page.getByText(text).first()).toBeVisible();
  }
  await write('Kapıdayım');
  await expect(texts.last()).toContainText('Kapıdayım');
  await expect(composer).toHaveValue('Yarım kalan');
});
