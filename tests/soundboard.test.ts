/** Sounds that people cut out of their files, and play to everybody in a voice channel. */
import type { Server, Sound } from '../src/domain/records.ts';
import { expect, type Person, test } from './people.ts';

declare global {
  interface Window {
    /** How long the sounds are that the page has played, in seconds. */
    played: number[];
  }
}

async function joinVoice({ page }: Person): Promise<void> {
  const room = page
    .getByRole('complementary', { name: 'Kanallar' })
    .getByRole('button', { name: 'Oturma Odası', exact: true });
  await room.click();
  await expect(page.getByText('Ses bağlandı')).toBeVisible();
  await room.click();
  await page.evaluate(() => {
    window.played = [];
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = async function () {
      await play.call(this);
      // People's voices have none.
      if (this.src) window.played.push(Math.round(10 * this.duration) / 10);
    };
  });
}

/** A tone in one channel, 8000 samples a second. */
function toneFile(seconds: number): Buffer {
  const samples = Int16Array.from({ length: 8000 * seconds }, (_, at) => 20_000 * Math.sin(at / 3));
  const header = Buffer.from(
    'RIFF\0\0\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1f\0\0\x80\x3e\0\0\x02\0\x10\0data\0\0\0\0',
    'latin1',
  );
  header.writeUInt32LE(36 + samples.byteLength, 4);
  header.writeUInt32LE(samples.byteLength, 40);
  return Buffer.concat([header, Buffer.from(samples.buffer)]);
}

test('a sound that one has cut out is heard by all in the channel; a short file stays as it is', async ({
  person,
}) => {
  const [ayse, can] = [await person('ayse'), await person('can')];
  for (const one of [ayse, can]) await joinVoice(one);
  const { page } = ayse;
  const add = async (name: string, buffer: Buffer) => {
    await page.getByRole('button', { name: 'Ses ekle' }).click();
    const file = { name: `${name}.wav`, mimeType: 'audio/wav', buffer };
    await page.locator('input[type=file]').setInputFiles(file);
    await expect(page.getByRole('textbox', { name: 'Ses adı' })).toHaveValue(name);
  };
  await page.getByRole('button', { name: 'Ses efektleri' }).click();
  await add('gong', toneFile(20));
  // The keyboard alone
  await page.getByRole('slider', { name: 'Bitiş' }).focus();
  for (let step = 0; step < 4; step += 1) await page.keyboard.press('Shift+ArrowLeft');
  await expect(page.getByText('13.00 sn')).toBeVisible();
  await page.getByRole('button', { name: 'Ekle', exact: true }).click();
  await page.getByRole('button', { name: 'gong çal' }).click();
  for (const one of [ayse, can])
    await expect.poll(() => one.page.evaluate(() => window.played)).toEqual([13]);

  const short = toneFile(2);
  await add('zil', short);
  await page.getByRole('button', { name: 'Ekle', exact: true }).click();
  await expect(page.getByRole('button', { name: 'zil çal' })).toBeVisible();
  await page.getByRole('button', { name: 'zil favorilere ekle' }).press('Enter');
  await expect(page.getByRole('button', { name: 'zil favorilerden çıkar' })).toBeFocused();
  const { servers } = await ayse.ask<{ servers: Server[] }>('GET /api/me');
  const sounds = await ayse.ask<Sound[]>(`GET /api/servers/${servers[0]!.id}/sounds`);
  const kept = await page.request.get(
    new URL(sounds.find(({ name }) => name === 'zil')!.url, page.url()).href,
  );
  expect((await kept.body()).equals(short)).toBe(true);
});
