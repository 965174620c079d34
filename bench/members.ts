/**
 * A server of 10,000 people in the built page: opening the list of its members, scrolling through it, and what is
 * drawn of it when one of them writes or changes the voice channel. Then the page of the server's settings that looks
 * after them.
 */
import type { Page } from 'playwright-core';
import { WebSocket } from 'ws';
import type { Channel, Invite, Member, Server, ServerPayload, Session } from '../src/domain/records.ts';
import { clickAndPaint, median } from '../tools/measuring.ts';

const MEMBERS = 10_000;
/**
 * Index 0, 5, 10 and so on are online: about 2,000 of the 10,000.
 */
const ONLINE_EVERY = 5;
const TOGGLE = /^Üye listesini/;

export default async function measure(page: Page, serverUrl: string): Promise<Record<string, number>> {
  // `words` is a method and a path with one space between them, as in "GET /api/me". An answer
  // that isn't ok throws with its status and text, so a failed preparation ends the measurement
  // instead of spoiling its figures.
  const ask = async <Answer>(words: string, token?: string, data?: object): Promise<Answer> => {
    const [method, path] = words.split(' ');
    const headers = token ? { authorization: `Bearer ${token}` } : undefined;
    const response = await page.request.fetch(serverUrl + path, { method, headers, data });
    if (!response.ok()) throw new Error(`${words}: ${response.status()} ${await response.text()}`);
    return (await response.json()) as Answer;
  };
  const signUp = (username: string, display_name: string) =>
    ask<Session>('POST /api/auth/register', undefined, {
      username,
      display_name,
      password: 'uzun bir şifre',
    });

  const me = await signUp('bench.uye', 'Üye');
  // First in the list, where the change is seen.
  const other = await signUp('bench.konuk', 'Abidin');
  const server = await ask<Server>('POST /api/servers', me.token, { name: 'Kalabalık', template: 'friends' });
  const { code } = await ask<Invite>(`POST /api/servers/${server.id}/invites`, me.token, {});
  await ask('POST /api/servers/join', other.token, { invite_code: code });
  const { channels } = await ask<ServerPayload>(`GET /api/servers/${server.id}`, me.token);

  // Here from the start, for whoever comes or goes changes the list.
  const { send, leave } = await connect(other, serverUrl, ask);
  // Has to come before `goto`, or the page would get the server with its two real members.
  await fillServer(page, server.id);
  // What the loader wraps around named functions doesn't exist in the page.
  await page.addInitScript('globalThis.__name = (work) => work');
  // Runs before the page's own scripts, so that it starts signed in and in this server, and the
  // member list appears without a click.
  await page.addInitScript(
    ([token, place]) => {
      localStorage.setItem('korva.token', token!);
      localStorage.setItem('korva.last', place!);
    },
    [me.token, JSON.stringify({ server: server.id, channels: {} })],
  );
  await page.goto(serverUrl);
  await page.locator('.member-row').first().waitFor();

  const openings: number[] = [];
  // The list is open at first: the first click closes it, and only the second, which opens it
  // again, is timed. The pattern holds just the start of the button's name, so what follows may
  // differ.
  for (let round = 0; round < 5; round += 1) {
    await page.getByRole('button', { name: TOGGLE }).click();
    openings.push(await page.getByRole('button', { name: TOGGLE }).evaluate(clickAndPaint));
  }
  const longestFrames: number[] = [];
  for (let round = 0; round < 3; round += 1) longestFrames.push(await page.evaluate(scrollThrough));
  // Watched only now, as scrolling draws rows of its own.
  await page.evaluate(watchRows);
  const idOf = (kind: Channel['kind']) => channels.find((channel) => channel.kind === kind)!.id;
  send('typing', { channel_id: idOf('text') });
  send('voice_join', { channel_id: idOf('voice') });
  await page.waitForTimeout(500);
  // Read before `leave`, for going offline would change the list once more.
  const drawnRows = await page.evaluate(() => (window as unknown as Watched).rows.size);
  leave();

  await page.getByRole('complementary').getByRole('button', { name: 'Kalabalık' }).click();
  await page.getByRole('menuitem', { name: 'Sunucu ayarları' }).click();
  const settings = page.getByRole('dialog', { name: 'Kalabalık ayarları' });
  const managing: number[] = [];
  // Going back to "Genel" makes the next round open the page of members anew. The heading with the
  // full number shows that the added people are in it.
  for (let round = 0; round < 5; round += 1) {
    managing.push(await settings.getByRole('button', { name: 'Üyeler' }).evaluate(clickAndPaint));
    await settings.getByRole('heading', { name: `Üyeler (${MEMBERS})` }).waitFor();
    await settings.getByRole('button', { name: 'Genel' }).click();
  }

  return {
    [`ms to open a list of ${MEMBERS} members (at most 100)`]: median(openings),
    'ms to open the page that manages them (at most 100)': median(managing),
    'ms of the longest frame while scrolling through it (at most 32)': median(longestFrames),
    'member rows drawn for typing and joining voice (at most 1)': drawnRows,
  };
}

/** Nobody signs up 10,000 people: they are added to what the server tells. */
async function fillServer(page: Page, serverId: string): Promise<void> {
  // The pattern ends with the id, so requests below it, such as those for invites, go through
  // untouched.
  await page.route(`**/api/servers/${serverId}`, async (route) => {
    const response = await route.fetch();
    const payload = (await response.json()) as ServerPayload;
    const [pattern] = payload.members as [Member];
    const names = ['Ayşe', 'Çağla', 'Işıl', 'İpek', 'Ömer', 'Şule', 'Zeynep', 'Barış'];
    // Counts on from the real members, so the total is exactly `MEMBERS`. With two of them the
    // first one added has index 2 and is called "Işıl 5838", since 2 * 7919 = 15838.
    for (let index = payload.members.length; index < MEMBERS; index += 1) {
      const display_name = `${names[index % names.length]} ${(index * 7919) % MEMBERS}`;
      payload.members.push({
        ...pattern,
        user: { ...pattern.user, id: `kisi-${index}`, username: `kisi.${index}`, display_name },
        presence: undefined,
        online: index % ONLINE_EVERY === 0,
      });
    }
    await route.fulfill({ response, json: payload });
  });
}

/** As fast as a thrown wheel, and then by jumps as with the bar. */
async function scrollThrough(): Promise<number> {
  // The function is sent to the page as text, so it can use nothing from this module. The first
  // 160 frames move 150 px each, 24,000 px together; the other 80 jump by 5000 px, and the browser
  // stops them at the end of the list.
  const list = document.querySelector('.member-list .virtual-rows')!;
  const nextFrame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve));
  let longest = 0;
  let last = await nextFrame();
  for (let round = 0; round < 240; round += 1) {
    list.scrollTop += round < 160 ? 150 : 5000;
    const now = await nextFrame();
    // The time between two frames includes all the work that held up the second, so one slow
    // drawing is enough to set the result.
    longest = Math.max(longest, now - last);
    last = now;
  }
  // Back to the top, where the row that is watched afterwards stands.
  list.scrollTop = 0;
  await nextFrame();
  return longest;
}

function watchRows(): void {
  const rows = new Set<Element>();
  (window as unknown as Watched).rows = rows;
  new MutationObserver((changes) => {
    for (const { target } of changes) {
      // For text the parent is taken, since only elements have `closest`. The set keeps each row
      // once, however many changes it sees, and what changes outside the rows is counted by
      // itself.
      const element = target instanceof Element ? target : target.parentElement;
      rows.add(element?.closest('.member-row') ?? element!);
    }
  }).observe(document.querySelector('.member-list')!, {
    subtree: true,
    childList: true,
    attributes: true,
    characterData: true,
  });
}

type Ask = <Answer>(words: string, token?: string, data?: object) => Promise<Answer>;

/** Somebody's own page. */
async function connect({ token }: Session, serverUrl: string, ask: Ask) {
  // The token is traded for a ticket, and only the ticket stands in the address of the socket.
  const { ticket } = await ask<{ ticket: string }>('POST /api/gateway/ticket', token);
  // Only the first "http" is replaced, so "https" becomes "wss".
  const address = `${serverUrl.replace('http', 'ws')}/api/gateway?ticket=${ticket}&session=${'a'.repeat(32)}`;
  const socket = new WebSocket(address);
  // With the first frame from the server the socket is surely open; `send` on one that is still
  // connecting would throw.
  await new Promise((resolve) => socket.once('message', resolve));
  return {
    send: (t: string, d: object) => socket.send(JSON.stringify({ t, d })),
    leave: () => socket.close(),
  };
}

interface Watched {
  rows: Set<Element>;
}
