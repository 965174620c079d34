/** Friends show each other their screens, and watch them wherever there is room. */
import type { Page } from '@playwright/test';
import { expect, type Person, test } from './people.ts';

async function join({ page }: Person): Promise<void> {
  const room = page
    .getByRole('complementary', { name: 'Kanallar' })
    .getByRole('button', { name: 'Oyun', exact: true });
  await room.click();
  await expect(page.getByText('Ses bağlandı')).toBeVisible();
  // The first click joins, the second shows who is there.
  await room.click();
}

async function share({ page }: Person): Promise<void> {
  await page
    .getByRole('group', { name: 'Arama denetimleri' })
    .getByRole('button', { name: 'Ekranını yayınla' })
    .click();
  await page.getByRole('button', { name: 'Yayına başla' }).click();
  await expect(page.getByRole('button', { name: 'Yayını durdur' })).toBeVisible();
}

const stream = (page: Page, name: string) => page.getByRole('region', { name, exact: true });

/** Waits until so much more of the stream has been seen. */
const moves = (page: Page, selector = 'video', seconds = 1) =>
  page.locator(selector).evaluate(
    (video: HTMLVideoElement, seconds) =>
      new Promise<void>((resolve) => {
        const until = video.currentTime + seconds;
        const look = () =>
          video.currentTime >= until ? resolve() : void video.requestVideoFrameCallback(look);
        video.requestVideoFrameCallback(look);
      }),
    seconds,
  );

/** By the keyboard: what lies over a picture goes when the pointer rests, which it may on a busy machine. */
async function pop(page: Page, name: string, where: RegExp): Promise<void> {
  await stream(page, name).getByRole('button', { name: 'Ayrı pencerede izle' }).press('Enter');
  await page.getByRole('menuitem', { name: where }).click();
}

/** With the mouse, which brings the controls first and then keeps them. */
async function click(page: Page, name: string, label: string): Promise<void> {
  const button = stream(page, name).getByRole('button', { name: label });
  await button.hover({ force: true });
  await button.click();
}

/** A minimised window, as its page sees it. */
const setVisible = (page: Page, isVisible: boolean) =>
  page.evaluate(
    (state) => {
      Object.defineProperty(document, 'visibilityState', { get: () => state, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    },
    isVisible ? 'visible' : 'hidden',
  );

test('streams stand side by side, and go into windows and back', async ({ person }) => {
  const [ayse, can, efe] = [await person('ayse'), await person('can'), await person('efe')];
  await efe.page.evaluate(() => localStorage.setItem('korva.audio', '{"inputMode":"ptt"}'));
  await efe.page.reload();
  for (const friend of [ayse, can, efe]) await join(friend);
  await share(ayse);
  await share(can);
  const { page, context } = efe;
  await page.getByRole('button', { name: 'Yan yana izle' }).click();
  await moves(page, 'section[aria-label="Ayse"] video');
  await moves(page, 'section[aria-label="Can"] video');

  await click(page, 'Can', 'Yayın sesini kapat');
  await expect(
    stream(page, 'Can').getByRole('button', { name: 'Yayın sesini kapat', pressed: true }),
  ).toBeVisible();
  await click(page, 'Ayse', 'Tam ekran (F)');
  await click(page, 'Ayse', 'Tam ekrandan çık (F)');

  const opened = context.waitForEvent('page');
  await pop(page, 'Ayse', /Ayrı pencere/);
  const popout = await opened;
  await expect(popout).toHaveTitle('Ayse · KORVA');
  await expect(stream(page, 'Ayse')).toBeHidden();
  await setVisible(page, false);
  // After five seconds the media library stops what only a hidden page shows.
  await moves(popout, 'video', 7);
  await setVisible(page, true);
  await popout.keyboard.press('m');
  await expect(popout.getByRole('button', { name: 'Yayın sesini kapat', pressed: true })).toBeVisible();

  await popout.keyboard.down('v');
  await expect(page.getByText('Konuşuyorsun')).toBeVisible();
  await popout.keyboard.up('v');
  await expect(page.getByText('Konuşuyorsun')).toBeHidden();

  const closed = popout.waitForEvent('close');
  // The window goes before the key is up.
  await popout
    .getByRole('button', { name: 'Ana pencerede izle' })
    .press('Enter')
    .catch(() => {});
  await closed;
  await moves(page, 'section[aria-label="Ayse"] video');

  await pop(page, 'Ayse', /Görüntü içinde görüntü/);
  await expect(stream(page, 'Ayse')).toBeHidden();
  await page.evaluate(() => document.exitPictureInPicture());
  await expect(stream(page, 'Ayse')).toBeVisible();
  // It is the second one now.
  await click(page, 'Ayse', 'Bu yayını kapat');
  await expect(stream(page, 'Ayse')).toBeHidden();
  await expect(stream(page, 'Can')).toBeVisible();
});

test('what opens over a full-screen stream is seen', async ({ person }) => {
  const [ayse, can] = [await person('ayse'), await person('can')];
  for (const friend of [ayse, can]) await join(friend);
  await share(ayse);
  const { page } = can;
  await page.getByRole('button', { name: 'Ayse yayınını izle' }).first().click();
  const isFull = () => page.evaluate(() => document.fullscreenElement !== null);
  for (const open of [
    () =>
      page
        .getByRole('button', { name: /kişi izliyor: / })
        .press('Enter')
        .then(() => page.getByRole('menuitem').press('Enter')),
    () => page.keyboard.press('Control+k'),
  ]) {
    await stream(page, 'Ayse').getByRole('button', { name: 'Tam ekran (F)' }).press('Enter');
    await expect.poll(isFull).toBe(true);
    await open();
    await expect(page.getByRole('dialog')).toBeVisible();
    await expect.poll(isFull).toBe(false);
    await page.keyboard.press('Escape');
    await expect(page.getByRole('dialog')).toBeHidden();
  }
});
