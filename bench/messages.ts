/**
 * How the message list feels in the built page: opening a channel that is loaded, scrolling through it, a busy
 * evening in it, and one next door.
 */
import type { Page } from 'playwright-core';
import type { Channel, Invite, Message, Server, Session } from '../src/domain/records.ts';

const ROWS = 200;
const BUSY_MESSAGES = 60;
const BUSY_GAP_MS = 50;

export default async function measure(page: Page, serverUrl: string): Promise<Record<string, number>> {
  const ask = requestsTo(serverUrl);
  const reader = await signUp(ask, 'bench.okur');
  const writer = await signUp(ask, 'bench.yazar');
  const server = await ask<Server>('POST /api/servers', reader.token, { name: 'Bench', template: 'blank' });
  const invite = await ask<Invite>(`POST /api/servers/${server.id}/invites`, reader.token, {});
  await ask('POST /api/servers/join', writer.token, { invite_code: invite.code });
  const makeChannel = (name: string) =>
    ask<Channel>(`POST /api/servers/${server.id}/channels`, reader.token, { name, kind: 'text' });
  const busy = await makeChannel('bench-dolu');
  const quiet = await makeChannel('bench-bos');
  // Of each seven messages the reader writes the first four and the writer the other three, so the
  // list has runs of one author as well as changes between them.
  const write = (channel: Channel, index: number) =>
    ask<Message>(
      `POST /api/channels/${channel.id}/messages`,
      (index % 7 < 4 ? reader : writer).token,
      mixedMessage(index),
    );
  // One after the other, so that they stand in the order of their numbers.
  for (let index = 0; index < ROWS; index += 1) await write(busy, index);
  await write(quiet, 0);

  // What the loader wraps around named functions doesn't exist in the page.
  await page.addInitScript('globalThis.__name = (work) => work');
  // The page starts in the quiet channel, so the busy one is first opened by a click.
  await page.addInitScript(
    ([token, place]) => {
      localStorage.setItem('korva.token', token!);
      localStorage.setItem('korva.last', place!);
    },
    [reader.token, JSON.stringify({ server: server.id, channels: { [server.id]: quiet.id } })],
  );
  await page.goto(serverUrl);
  await open(page, busy.name);
  // Without this the switches below would also measure the loading of older messages.
  await loadAll(page);

  const switches: number[] = [];
  // Only the way to the busy channel is timed. The third of the five sorted times is their median.
  for (let round = 0; round < 5; round += 1) {
    await open(page, quiet.name);
    switches.push(await open(page, busy.name));
  }

  // The 300 ms belong to the measurement: rows that are drawn only after the first paint count
  // too.
  const filling = await longestFrame(page, async () => {
    await open(page, quiet.name);
    await open(page, busy.name);
    await page.waitForTimeout(300);
  });
  const scrolling = await longestFrame(page, () => page.evaluate(scrollThrough));
  const talking = await longestFrame(page, async () => {
    for (let index = 0; index < BUSY_MESSAGES; index += 1) {
      // Not awaited, so that a slow answer doesn't stretch the gap between messages: 60 of them at
      // 50 ms make about three seconds.
      void write(busy, index);
      await page.waitForTimeout(BUSY_GAP_MS);
    }
  });

  await open(page, quiet.name);
  await page.evaluate(watchRows);
  await write(busy, 0);
  await page.waitForTimeout(300);
  const drawnElsewhere = await page.evaluate(() => (window as unknown as Watched).drawnRows.size);
  await write(quiet, 1);
  // The quiet channel had one message, so a second `data-mid` means that the new one is there; the
  // wait after it lets late redraws be counted.
  await page.waitForFunction(() => document.querySelectorAll('[data-mid]').length > 1);
  await page.waitForTimeout(300);
  const drawnHere = await page.evaluate(() => (window as unknown as Watched).drawnRows.size);

  return {
    [`ms to paint a loaded channel of ${ROWS} messages (at most 50)`]: switches.toSorted((a, b) => a - b)[2]!,
    'ms of the longest frame until all of it is there': filling,
    'ms of the longest frame while scrolling through it (at most 32)': scrolling,
    'ms of the longest frame at 20 messages a second': talking,
    'rows drawn for a message in another channel (aim: 0)': drawnElsewhere,
    'rows drawn for a message in the open channel (aim: 1)': drawnHere,
  };
}

/** Text, code, lists, answers, mentions and addresses, by turns. */
function mixedMessage(index: number): object {
  const texts = [
    'Bu akşam kim geliyor?',
    'Ben **geliyorum**, ama biraz geç kalabilirim. `21:30` gibi orada olurum, masayı siz açın.',
    '```ts\nconst gece = { gun: "cuma", saat: "21:30" };\nzil.duyur("oyun-gecesi", gece);\n```',
    '- çay\n- kurabiye\n- yedek deste',
    '@bench.okur sen de bak: https://ornek.example/oyun',
    '🎲🎲🎲',
    `Uzun bir mesaj: ${'okey taşları masaya dizildi, herkes yerini aldı. '.repeat(6)}`,
  ];
  // The number at the end makes each message different though the texts repeat: index 9 gives the
  // block of code, followed by 9.
  return { content: `${texts[index % texts.length]}\n${index}` };
}

/** Clicks a channel. Returns how long it took until the next frame was painted. */
const open = (page: Page, name: string): Promise<number> =>
  page
    .getByRole('button', { name: new RegExp(`^${name}`) })
    .first()
    .evaluate(
      (button) =>
        new Promise<number>((resolve) => {
          // Clock and click are both in the page, so the way from the test to the browser isn't
          // counted. A frame callback runs before the painting, and the timeout set in it comes
          // after, which is why both are needed.
          const start = performance.now();
          (button as HTMLElement).click();
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)));
        }),
    );

/** Scrolls up until the whole history is there. */
async function loadAll(page: Page): Promise<void> {
  await page.waitForSelector('[data-mid]');
  // Playwright calls this again and again until it is true, so each call scrolls to the top once
  // more and has older messages loaded, until all the rows are there.
  await page.waitForFunction((rows) => {
    const list = document.querySelector('[data-chat-log]')!;
    list.dispatchEvent(new WheelEvent('wheel'));
    list.scrollTop = 0;
    return list.querySelectorAll('[data-mid]').length >= rows;
  }, ROWS);
}

/** From top to bottom and back, as fast as a thrown wheel. */
async function scrollThrough(): Promise<void> {
  const list = document.querySelector('[data-chat-log]')!;
  const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));
  // Goes up first, from wherever the list stands, and then down.
  for (const step of [-150, 150]) {
    // NaN equals nothing, so the loop always takes a first step. It ends when a step no longer
    // moves the list, which is at its edge.
    let before = Number.NaN;
    while (list.scrollTop !== before) {
      before = list.scrollTop;
      list.dispatchEvent(new WheelEvent('wheel'));
      list.scrollTop += step;
      await nextFrame();
    }
  }
}

/**
 * The frames are watched inside the page while `work` runs out here, so work that only waits is
 * measured as well. The state lies on `window`, as the two calls of `evaluate` share nothing else.
 */
async function longestFrame(page: Page, work: () => Promise<unknown>): Promise<number> {
  await page.evaluate(() => {
    const watched = window as unknown as Watched;
    let last = performance.now();
    watched.longest = 0;
    watched.isWatching = true;
    const look = (now: number) => {
      watched.longest = Math.max(watched.longest, now - last);
      last = now;
      if (watched.isWatching) requestAnimationFrame(look);
    };
    // The first frame only sets the start, or the time until it came would count as a long frame.
    requestAnimationFrame((now) => {
      last = now;
      requestAnimationFrame(look);
    });
  });
  await work();
  return page.evaluate(() => {
    const watched = window as unknown as Watched;
    // Ends the loop; otherwise each measurement would leave one running beside the next.
    watched.isWatching = false;
    return watched.longest;
  });
}

function watchRows(): void {
  const drawnRows = new Set<Node>();
  (window as unknown as Watched).drawnRows = drawnRows;
  new MutationObserver((changes) => {
    for (const { target, addedNodes } of changes) {
      // A change inside a row counts as that row. Where no row is above the target, the nodes that
      // were added count, such as a new row in the list, and a removal counts nothing. Attributes
      // aren't observed, so a new class alone is no drawing here.
      const row = target.parentElement?.closest('[data-mid]');
      for (const node of row ? [row] : addedNodes) drawnRows.add(node);
    }
  }).observe(document.querySelector('[data-chat-log]')!, {
    subtree: true,
    childList: true,
    characterData: true,
  });
}

/**
 * `longestFrame` keeps the first two, `watchRows` the third.
 */
interface Watched {
  longest: number;
  isWatching: boolean;
  drawnRows: Set<Node>;
}

/**
 * `Answer` is only what the caller expects; nothing checks it against the real answer.
 */
type Ask = <Answer>(words: string, token?: string, body?: object) => Promise<Answer>;

/**
 * Unlike the rest of this file it needs no browser, so the measurement of the disk uses it too.
 * The answer is read as JSON, so an empty one would be an error.
 */
export const requestsTo =
  (serverUrl: string): Ask =>
  async (words, token, body) => {
    const [method, path] = words.split(' ');
    const response = await fetch(serverUrl + path, {
      method,
      headers: token ? { authorization: `Bearer ${token}` } : {},
      ...(body && { body: JSON.stringify(body) }),
    });
    if (!response.ok) throw new Error(`${words}: ${response.status} ${await response.text()}`);
    return response.json();
  };

export const signUp = (ask: Ask, username: string): Promise<Session> =>
  ask('POST /api/auth/register', undefined, { username, password: 'uzun bir şifre' });
