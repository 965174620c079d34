/** Korva in Safari's engine, as Debian has it. */
import { type ChildProcess, spawn } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { writeFileSync } from 'node:fs';
import sharp from 'sharp';
import type { Me, Message, ServerPayload, Session } from '../src/domain/records.ts';
import { onPath } from '../tools/browser.mjs';
import { expect, lastingPort, PASSWORD, request, test } from './people.ts';

const [ENTER, ESCAPE] = ['\uE007', '\uE00C'];

test.skip(!onPath('WebKitWebDriver') || !onPath('Xvfb'), 'Safari’s engine isn’t on this computer.');

test('somebody signs in with Safari, reads to the end, writes and sends a photo', async ({
  korva,
}, testInfo) => {
  const account = { username: 'ayse', password: PASSWORD };
  const { token } = (await request(korva.url, 'POST /api/auth/register', undefined, account)) as Session;
  const ask = async <Answer>(words: string, body?: object) =>
    (await request(korva.url, words, token, body)) as Answer;
  const me = await ask<Me>('GET /api/me');
  const { channels } = await ask<ServerPayload>(`GET /api/servers/${me.servers[0]!.id}`);
  const messages = `/api/channels/${channels.find(({ kind }) => kind === 'text')!.id}/messages`;
  for (let n = 1; n <= 40; n++) await ask(`POST ${messages}`, { content: `not ${n}`, nonce: `not ${n}` });
  const newest = async () => (await ask<Message[]>(`GET ${messages}?limit=50`)).at(-1)!;

  const { find, run, close } = await openWebKit(korva.url);
  await (await find('input[autocomplete=username]')).type(account.username);
  await (await find('input[type=password]')).type(`${PASSWORD}${ENTER}`);

  // Nobody here needs to be shown the first steps.
  await (await find('[role=dialog] button:focus')).type(ESCAPE);
  const composer = await find('.composer-box textarea');
  const lastInView = `
    const last = [...document.querySelectorAll('.chat-log .message-text')].at(-1);
    const { x, y } = last?.getBoundingClientRect() ?? {};
    return last?.contains(document.elementFromPoint(x + 5, y + 5)) && last.textContent;`;
  await expect.poll(() => run(lastInView)).toBe('not 40');
  await composer.type(`Yoldayım${ENTER}`);
  await expect.poll(async () => (await newest()).content).toBe('Yoldayım');
  await expect.poll(() => run(lastInView)).toBe('Yoldayım');

  const photo = testInfo.outputPath('tatil.jpg');
  const size = { width: 1600, height: 1200, channels: 3 } as const;
  const where = { IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '41/1 0/1 0/1' } };
  const taken = sharp(randomBytes(1600 * 1200 * 3), { raw: size }).withExif(where);
  writeFileSync(photo, await taken.jpeg({ quality: 95 }).toBuffer());
  await (await find('input[type=file]')).type(photo);
  await find('.upload-tile:not(:has(.progress))');
  await composer.type(ENTER);
  await expect.poll(async () => (await newest()).attachments).toMatchObject([{ filename: 'tatil.jpg' }]);
  const sent = await fetch(korva.url + (await newest()).attachments[0]!.url);
  // As small as elsewhere, and without the place where it was taken.
  const { format, exif } = await sharp(await sent.arrayBuffer()).metadata();
  expect({ format, exif }).toEqual({ format: 'jpeg', exif: undefined });
  await close();
});

/** What WebDriver calls the field that names an element. */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf';

/** A window on a screen that nobody sees. */
async function openWebKit(address: string) {
  const started: ChildProcess[] = [];
  const stop = () => started.forEach((child) => child.kill('SIGKILL'));
  // A failed test must not leave them behind.
  process.once('exit', stop);
  const screen = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', '1280x800x24'], {
    stdio: ['ignore', 'pipe', 'ignore'],
  });
  started.push(screen);
  const display = `:${String(await once(screen.stdout, 'data')).trim()}`;
  const port = lastingPort();
  const env = { ...process.env, DISPLAY: display };
  started.push(spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' }));

  async function call<Answer>(words: string, body?: object): Promise<Answer> {
    const [method, path] = words.split(' ');
    const response = await fetch(`http://127.0.0.1:${port}${path}`, { method, body: JSON.stringify(body) });
    const { value } = (await response.json()) as { value: Answer };
    if (!response.ok) throw new Error(`${words}: ${JSON.stringify(value)}`);
    return value;
  }
  await expect(() => call('GET /status')).toPass();
  const { sessionId } = await call<{ sessionId: string }>('POST /session', {
    capabilities: { alwaysMatch: {} },
  });
  const session = `/session/${sessionId}`;
  await call(`POST ${session}/url`, { url: address });

  return {
    async find(selector: string) {
      const found: Record<string, string> = {};
      const look = async () =>
        Object.assign(
          found,
          await call(`POST ${session}/element`, { using: 'css selector', value: selector }),
        );
      await expect(look, selector).toPass();
      return {
        type: (text: string) => call(`POST ${session}/element/${found[ELEMENT]}/value`, { text }),
      };
    },
    run: <Answer>(script: string) => call<Answer>(`POST ${session}/execute/sync`, { script, args: [] }),
    async close() {
      await call(`DELETE ${session}`);
      process.off('exit', stop);
      stop();
    },
  };
}
