/** A thousand friends in the built page: opening the list of them, and what is drawn of it when one of them changes. */
import type { Page, WebSocketRoute } from 'playwright-core';
import type { ServerFrames } from '../src/domain/frames.ts';
import type { FriendEntry, Session } from '../src/domain/records.ts';
import { clickAndPaint, median } from '../tools/measuring.ts';

const FRIENDS = 1000;

export default async function measure(page: Page, serverUrl: string): Promise<Record<string, number>> {
  const answer = await page.request.post(`${serverUrl}/api/auth/register`, {
    data: { username: 'bench.arkadas', password: 'uzun bir şifre' },
  });
  const { token, user } = (await answer.json()) as Session;
  // 7919 shares no factor with 1000, so each number from 0 to 999 comes up once, but out of order:
  // n = 1 gives 919, n = 2 gives 838. Every third friend, from n = 0 on, has an activity.
  const friends = Array.from({ length: FRIENDS }, (_, n): FriendEntry => {
    const id = `kisi-${n}`;
    return {
      user: { ...user, id, username: id, display_name: `Kişi ${(n * 7919) % FRIENDS}` },
      status: 'friend',
      online: true,
      activity: n % 3 ? null : { name: 'Tavla', started_at: new Date().toISOString(), icon: null },
      listening: null,
      voice: null,
    };
  });

  // Nobody signs up so many: they are added to what the server tells.
  let toPage: WebSocketRoute | undefined;
  await page.route('**/api/friends', async (route) =>
    route.fulfill({ response: await route.fetch(), json: friends }),
  );
  // Once `onMessage` is set, frames from the server reach the page only through this handler, so
  // those other than `ready` must be passed on as they are. What the page sends still goes to the
  // server by itself.
  await page.routeWebSocket('**/api/gateway?*', (socket) => {
    toPage = socket;
    socket.connectToServer().onMessage((text) => {
      const frame = JSON.parse(String(text)) as { t: string; d: object };
      socket.send(frame.t === 'ready' ? JSON.stringify({ ...frame, d: { ...frame.d, friends } }) : text);
    });
  });
  // Works only after the page has opened its gateway, which sets `toPage`.
  const tell = <T extends keyof ServerFrames>(t: T, d: ServerFrames[T]) =>
    toPage!.send(JSON.stringify({ t, d }));

  await page.addInitScript((session) => localStorage.setItem('korva.token', session), token);
  await page.goto(serverUrl);
  const home = page.getByRole('navigation', { name: 'Sunucular' }).getByRole('button').first();
  const openings: number[] = [];
  // Each round ends in a server again, so the next click on home has to build the list anew.
  for (let round = 0; round < 5; round += 1) {
    await page.locator('.channel-row').first().waitFor();
    openings.push(await home.evaluate(clickAndPaint));
    await page.locator('.friend').first().waitFor();
    await page.locator('.rail [data-id] button').first().click();
  }
  await home.click();
  const first = page.locator('.friend').first();
  await first.waitFor();
  // From here on changes are counted, so the list must already stand.
  await page.evaluate(watchRows);
  const shown = friends.find(({ user: { display_name } }) => display_name === 'Kişi 0')!.user.id;
  tell('presence_update', { user_id: shown, online: true, status: 'dnd', custom_status: null });
  await page.waitForTimeout(500);

  return {
    [`ms to open a list of ${FRIENDS} friends (at most 100)`]: median(openings),
    'friends drawn for a change of presence (at most 1)': await page.evaluate(
      () => (window as unknown as Watched).rows.size,
    ),
  };
}

function watchRows(): void {
  const rows = new Set<Element>();
  (window as unknown as Watched).rows = rows;
  new MutationObserver((changes) => {
    for (const { target } of changes) {
      // A change of text has a text node as its target, which has no `closest`. A change outside
      // the rows counts as the element itself, so a redrawn list shows in the figure too, and
      // several changes in one row count once.
      const element = target instanceof Element ? target : target.parentElement!;
      rows.add(element.closest('.friend') ?? element);
    }
  }).observe(document.querySelector('.friends-page')!, {
    subtree: true,
    childList: true,
    attributes: true,
    characterData: true,
  });
}

interface Watched {
  rows: Set<Element>;
}
