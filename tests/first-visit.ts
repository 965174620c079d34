/** What everybody does on their first evening, for browsers that Playwright doesn't drive. */
import { randomBytes } from 'node:crypto';
import { writeFileSync } from 'node:fs';
import sharp from 'sharp';
import type { Me, Message, ServerPayload, Session } from '../src/domain/records.ts';
import type { KorvaServer } from '../src/server/server.ts';
import { expect, PASSWORD, request } from './people.ts';

export interface OtherBrowser {
  /** Waits for the element. */
  find(selector: string): Promise<{
    type(text: string): Promise<unknown>;
    choose(file: string): Promise<unknown>;
  }>;
  /** In the page, as the body of a function. */
  run<Value>(script: string): Promise<Value>;
}

const [ENTER, ESCAPE] = ['\uE007', '\uE00C'];

/** Signs in, reads a long conversation to its end, writes, and sends a photo, which is made at this path. */
export async function visit({ url }: KorvaServer, { find, run }: OtherBrowser, photo: string): Promise<void> {
  const account = { username: 'ayse', password: PASSWORD };
  const { token } = (await request(url, 'POST /api/auth/register', undefined, account)) as Session;
  const ask = async <Answer>(words: string, body?: object) =>
    (await request(url, words, token, body)) as Answer;
  const me = await ask<Me>('GET /api/me');
  const { channels } = await ask<ServerPayload>(`GET /api/servers/${me.servers[0]!.id}`);
  const messages = `/api/channels/${channels.find(({ kind }) => kind === 'text')!.id}/messages`;
  for (let n = 1; n <= 40; n++) await ask(`POST ${messages}`, { content: `not ${n}`, nonce: `not ${n}` });
  const newest = async () => (await ask<Message[]>(`GET ${messages}?limit=50`)).at(-1)!;

  await (await find('input[autocomplete=username]')).type(account.username);
  await (await find('input[type=password]')).type(`${PASSWORD}${ENTER}`);
  // Nobody here needs to be shown the first steps.
  await (await find('[role=dialog] button')).type(ESCAPE);

  const composer = await find('.composer-box textarea');
  const lastInView = `
    const last = [...document.querySelectorAll('.chat-log .message-text')].at(-1);
    const { x, y } = last?.getBoundingClientRect() ?? {};
    return last?.contains(document.elementFromPoint(x + 5, y + 5)) && last.textContent;`;
  await expect.poll(() => run(lastInView)).toBe('not 40');
  await composer.type(`Yoldayım${ENTER}`);
  await expect.poll(async () => (await newest()).content).toBe('Yoldayım');
  await expect.poll(() => run(lastInView)).toBe('Yoldayım');

  // So large that it is sent smaller.
  const size = { width: 1600, height: 1200, channels: 3 } as const;
  const place = { IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '41/1 0/1 0/1' } };
  const taken = sharp(randomBytes(1600 * 1200 * 3), { raw: size }).withExif(place);
  writeFileSync(photo, await taken.jpeg({ quality: 95 }).toBuffer());
  await (await find('input[type=file]')).choose(photo);
  await find('.upload-tile:not(:has(.progress))');
  await composer.type(ENTER);
  await expect.poll(async () => (await newest()).attachments).toMatchObject([{ width: 1600 }]);
  const sent = await fetch(url + (await newest()).attachments[0]!.url);
  const { exif } = await sharp(await sent.arrayBuffer()).metadata();
  expect(exif, 'where it was taken').toBeUndefined();
}
