/** Friends, calls, groups and strangers, in the windows of everybody concerned. */
import type { Page } from '@playwright/test';
import type { DmChannel, FriendEntry } from '../src/domain/records.ts';
import { expect, type Person, test } from './people.ts';

const goHome = (page: Page) =>
  page.getByRole('navigation', { name: 'Sunucular' }).getByRole('button', { name: 'Arkadaşlar' }).click();
const sidebar = (page: Page) => page.getByRole('complementary', { name: 'Ana sayfa' });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const ringing = (page: Page) => page.getByRole('alertdialog', { name: 'Ayse arıyor' });
/** What waits for an answer, as the tile of the home view counts it. */
const waiting = (page: Page) =>
  page
    .getByRole('navigation', { name: 'Sunucular' })
    .getByRole('button', { name: 'Arkadaşlar' })
    .getByRole('img');

async function befriend(one: Person, others: Person[]): Promise<void> {
  const friends = await one.ask<FriendEntry[]>('GET /api/friends');
  for (const other of others) {
    if (friends.some(({ user }) => user.id === other.user.id)) continue;
    await one.ask('POST /api/friends', { username: other.user.username });
    await other.ask(`POST /api/friends/${one.user.id}/accept`);
  }
}

test('a friend is found by name, asked and won', async ({ person }) => {
  const [ayse, can] = [await person('ayse'), await person('can')];
  await goHome(ayse.page);
  await ayse.page.getByRole('tab', { name: 'Arkadaş ekle' }).click();
  const handle = ayse.page.getByRole('textbox', { name: 'Kullanıcı adı ve etiket' });
  await handle.fill('kimse#0000');
  await handle.press('Enter');
  await expect(handle).toHaveAttribute('aria-invalid', 'true');
  await handle.fill(`@can#${can.user.tag}`);
  await handle.press('Enter');
  await expect(ayse.page.getByText('Can adlı kişiye istek gönderildi.')).toBeVisible();

  await expect(waiting(can.page)).toHaveText('1');
  await button(can.page, 'Gör').click();
  await expect(can.page.getByRole('tab', { name: 'Beklemede' })).toHaveAttribute('aria-selected', 'true');
  await button(can.page, 'Kabul et').click();
  await expect(can.page.getByText('Bekleyen istek yok')).toBeVisible();
  await expect(waiting(can.page)).toHaveCount(0);
  for (const { page } of [ayse, can]) {
    await page.getByRole('tab', { name: 'Çevrimiçi' }).click();
    await expect(page.getByRole('heading', { name: 'Çevrimiçi — 1' })).toBeVisible();
  }
});

test('a call rings on every device until one of them has answered or declined', async ({ person, korva }) => {
  const [ayse, can] = [await person('ayse'), await person('can')];
  await befriend(ayse, [can]);
  const phone = await can.context.newPage();
  await phone.goto(korva.url);
  await goHome(ayse.page);
  await button(ayse.page, 'Mesaj gönder').click();

  await button(ayse.page, 'Sesli arama başlat').click();
  await expect(ringing(can.page).getByRole('button', { name: 'Aç' })).toBeFocused();
  await ringing(phone).getByRole('button', { name: 'Aç' }).click();
  await expect(ringing(can.page)).toBeHidden();
  for (const page of [ayse.page, phone]) await expect(page.getByText('Aramadasın')).toBeVisible();
  await button(phone, 'Ayrıl').click();
  await button(ayse.page, 'Ayrıl').click();
  await expect(ayse.page.getByText('Arama sürüyor')).toBeHidden();

  const composer = can.page.getByRole('textbox', { name: /kanalına mesaj$/ });
  await composer.fill('bu akşam');
  await button(ayse.page, 'Sesli arama başlat').click();
  await expect(ringing(phone)).toBeVisible();
  // Whoever writes must not answer with the next blank.
  await expect(ringing(can.page)).toBeVisible();
  await expect(composer).toBeFocused();
  await ringing(can.page).getByRole('button', { name: 'Reddet' }).click();
  await expect(ringing(phone)).toBeHidden();
  await expect(ayse.page.getByText('Can aramayı reddetti')).toBeVisible();
  await button(ayse.page, 'Ayrıl').click();

  await button(ayse.page, 'Sesli arama başlat').click();
  await expect(ringing(phone)).toBeVisible();
  await button(ayse.page, 'Ayrıl').click();
  for (const page of [can.page, phone]) await expect(ringing(page)).toBeHidden();
  await phone.close();
});

test('a group of four is made, named, called and left', async ({ person }) => {
  const [ayse, can, ece, kerem] = [
    await person('ayse'),
    await person('can'),
    await person('ece'),
    await person('kerem'),
  ];
  await befriend(ayse, [can, ece, kerem]);
  await goHome(ayse.page);
  await button(ayse.page, 'Özel mesaj başlat').click();
  // The keyboard alone
  await expect(ayse.page.getByRole('searchbox', { name: 'Arkadaşlarında ara' })).toBeFocused();
  await ayse.page.keyboard.type('kere');
  await expect(ayse.page.getByRole('option')).toHaveCount(1);
  await ayse.page.keyboard.press('ArrowDown');
  await ayse.page.keyboard.press('Space');
  await ayse.page.keyboard.press('ArrowUp');
  await ayse.page.keyboard.press('ControlOrMeta+a');
  await ayse.page.keyboard.press('Backspace');
  for (const name of ['Ece', 'Can']) await ayse.page.getByRole('option', { name }).click();
  await button(ayse.page, 'Grup oluştur').click();

  await ayse.page.getByRole('heading', { name: 'Kerem, Ece, Can' }).getByRole('button').click();
  await ayse.page.getByRole('textbox', { name: 'Grup adı' }).fill('Göl kampı');
  await ayse.page.keyboard.press('Enter');
  for (const { page } of [can, ece, kerem]) {
    await goHome(page);
    await sidebar(page)
      .getByRole('button', { name: /^Göl kampı/ })
      .click();
    await expect(page.getByRole('heading', { name: 'Üyeler — 4' })).toBeVisible();
  }
  await ayse.page.getByRole('textbox', { name: /mesaj$/ }).fill('cuma akşamı?');
  await ayse.page.keyboard.press('Enter');
  for (const { page } of [can, ece, kerem]) await expect(page.getByRole('log')).toContainText('cuma akşamı?');

  await button(ayse.page, 'Sesli arama başlat').click();
  for (const { page } of [can, ece, kerem]) {
    await expect(ringing(page)).toContainText('Göl kampı grubunda arıyor');
  }
  // One who doesn't want to keeps nobody else from answering.
  await ringing(ece.page).getByRole('button', { name: 'Reddet' }).click();
  await expect(ringing(ece.page)).toBeHidden();
  await expect(ayse.page.getByText('Aranıyor…')).toBeVisible();
  await ringing(can.page).getByRole('button', { name: 'Aç' }).click();
  for (const { page } of [ayse, can]) await expect(page.getByText('Aramadasın')).toBeVisible();
  await button(ece.page, 'Katıl').click();
  await expect(ayse.page.locator('.caller')).toHaveText([/Ayse/, /Can/, /Ece/]);

  await sidebar(kerem.page).getByRole('button', { name: 'Gruptan ayrıl' }).click();
  await kerem.page.getByRole('dialog').getByRole('button', { name: 'Gruptan ayrıl' }).click();
  await expect(kerem.page.getByRole('heading', { name: 'Arkadaşlar' })).toBeVisible();
  await expect(sidebar(kerem.page).getByText('Göl kampı')).toHaveCount(0);
  await expect(ringing(kerem.page)).toBeHidden();
  for (const { page } of [ayse, can, ece]) {
    await expect(page.getByRole('heading', { name: 'Üyeler — 3' })).toBeVisible();
  }
});

test('a stranger’s request makes no noise, and is refused with a block', async ({ person }) => {
  const [ayse, nehir] = [await person('ayse'), await person('nehir')];
  await goHome(ayse.page);
  const dm = await nehir.ask<DmChannel>('POST /api/dms', { user_ids: [ayse.user.id] });
  await nehir.ask(`POST /api/channels/${dm.id}/messages`, { content: 'merhaba' });
  const requests = sidebar(ayse.page).getByRole('region', { name: 'Mesaj istekleri' });
  await requests.getByRole('button', { name: /^Nehir/ }).click();
  await expect(waiting(ayse.page)).toHaveCount(0);
  await ayse.page
    .getByRole('region', { name: 'Mesaj isteği' })
    .getByRole('button', { name: 'Engelle' })
    .click();
  await ayse.page.getByRole('dialog').getByRole('button', { name: 'Engelle' }).click();
  await expect(requests).toHaveCount(0);
  await ayse.page.getByRole('tab', { name: 'Engellenen' }).click();
  await expect(ayse.page.getByText('Engellendi · Bugün')).toBeVisible();
  await expect(nehir.ask(`POST /api/channels/${dm.id}/messages`, { content: 'neden?' })).rejects.toThrow(
    '403',
  );
});
