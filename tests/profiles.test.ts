import { expect, test } from './people.ts';

test('what I change of myself, everywhere and in one server, is what others see', async ({ person }) => {
  const [{ page: mine }, { page: theirs }] = [await person('lale'), await person('umut')];
  await mine.getByRole('button', { name: 'Kullanıcı ayarları' }).click();
  await mine.getByRole('button', { name: /Profili düzenle/ }).click();
  await mine.getByLabel('Görünen ad').fill('Lale Kaptan');
  await mine.getByLabel('Hakkımda').fill('Çay demli.');
  await mine.getByRole('button', { name: /^Tema #5B3A6E/ }).click();
  await mine.getByRole('button', { name: 'Bağlantı ekle' }).click();
  await mine.getByRole('menuitem', { name: 'GitHub' }).click();
  await mine.keyboard.type('lale');
  await mine.getByRole('button', { name: 'Değişiklikleri kaydet' }).click();
  await expect(mine.getByLabel('GitHub adresi ya da kullanıcı adı')).toHaveValue('https://github.com/lale');
  await mine.keyboard.press('Escape');

  const members = theirs.getByRole('complementary');
  await members.getByText('Lale Kaptan').click();
  const card = theirs.getByRole('dialog', { name: 'Lale Kaptan profili' });
  for (const text of ['Çay demli.', 'lale'])
    await expect(card.getByText(text, { exact: true })).toBeVisible();
  await theirs.keyboard.press('Escape');

  await mine.getByRole('button', { name: 'Bizim Mekân' }).last().click();
  await mine.getByRole('menuitem', { name: 'Sunucu profilimi düzenle' }).click();
  await mine.getByLabel('Sunucu takma adı').fill('Reis');
  await mine.keyboard.press('Enter');
  await expect(members.getByText('Reis')).toBeVisible();
});

test('every achievement has its picture', async ({ person }) => {
  const { page } = await person('lale');
  await page.getByRole('button', { name: 'Durumunu değiştir' }).click();
  await page.getByRole('menuitem', { name: 'Başarımlar' }).click();
  const pictures = page.locator('.achievements img');
  await expect(pictures).not.toHaveCount(0);
  const missing = await pictures.evaluateAll(async (images) => {
    const answers = await Promise.all(images.map((image) => fetch((image as HTMLImageElement).src)));
    return answers
      .filter(({ headers }) => headers.get('content-type') !== 'image/webp')
      .map(({ url }) => url);
  });
  expect(missing).toEqual([]);
});
