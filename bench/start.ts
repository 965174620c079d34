/**
 * How soon who is signed in reads the messages of the place where they were, against an empty React page: the first
 * visit, and the second, which has the scripts already. Then what the page weighs, and what it does when nobody does.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { build } from 'esbuild';
import type { Browser, Page } from 'playwright-core';
import type { Me, ServerPayload, Session } from '../src/domain/records.ts';
import { createServer } from '../src/server/server.ts';
import { median } from '../tools/measuring.ts';

const ROUNDS = 7;
const MESSAGES = 60;
const IDLE_MS = 5000;

interface Visit {
  /** Until the messages stand. */
  ms: number;
  scriptKb: number;
  screens: number;
}

export default async function measure(page: Page, serverUrl: string): Promise<Record<string, number>> {
  const { token, place } = await settle(page, serverUrl);
  const browser = page.context().browser()!;
  const empty = await emptyPage();
  const visits: Record<'korva' | 'empty', [Visit, Visit][]> = { korva: [], empty: [] };
  // By turns: a busy computer is busy for both.
  for (let round = 0; round < ROUNDS; round += 1) {
    visits.empty.push(await visitTwice(browser, empty.url, {}));
    visits.korva.push(
      await visitTwice(browser, serverUrl, {
        'korva.prefs': '{}',
        'korva.token': token,
        'korva.last': place,
      }),
    );
  }
  await empty.close();

  const typical = (who: 'korva' | 'empty', visit: 0 | 1, figure: keyof Visit) =>
    median(visits[who].map((both) => both[visit][figure]));
  const ratio = (visit: 0 | 1) => typical('korva', visit, 'ms') / typical('empty', visit, 'ms');
  return {
    'first visit / the same of an empty React page (aim: 2.5)': ratio(0),
    'second visit / the same of an empty React page (aim: 4)': ratio(1),
    'kB of compressed script with the first screen (at most 300)': typical('korva', 0, 'scriptKb'),
    'screens drawn until the messages stand': typical('korva', 1, 'screens'),
    ...(await rest(browser, serverUrl, token, place)),
  };
}

/** Makes somebody with a channel full of messages: their token, and what the page remembers of the place. */
async function settle(page: Page, serverUrl: string): Promise<{ token: string; place: string }> {
  const ask = async <Answer>(method: string, address: string, token?: string, data?: object) => {
    const headers = token ? { authorization: `Bearer ${token}` } : undefined;
    const response = await page.request.fetch(serverUrl + address, { method, headers, data });
    return (await response.json()) as Answer;
  };
  const { token } = await ask<Session>('POST', '/api/auth/register', undefined, {
    username: 'bench.baslar',
    password: 'uzun bir şifre',
  });
  const { servers } = await ask<Me>('GET', '/api/me', token);
  const server = servers[0]!.id;
  const { channels } = await ask<ServerPayload>('GET', `/api/servers/${server}`, token);
  const channel = channels.find(({ kind }) => kind === 'text')!.id;
  for (let index = 0; index < MESSAGES; index += 1) {
    await ask('POST', `/api/channels/${channel}/messages`, token, { content: `Merhaba ${index}` });
  }
  return { token, place: JSON.stringify({ server, channels: { [server]: channel } }) };
}

/** A page that draws one line with React, from a server of the same kind. */
async function emptyPage(): Promise<{ url: string; close(): Promise<void> }> {
  const folder = mkdtempSync(path.join(tmpdir(), 'korva-bench-'));
  mkdirSync(path.join(folder, 'assets'));
  await build({
    stdin: {
      contents: `import { createRoot } from 'react-dom/client';
        createRoot(document.getElementById('root')).render('Merhaba');`,
      resolveDir: import.meta.dirname,
    },
    bundle: true,
    minify: true,
    format: 'esm',
    define: { 'process.env.NODE_ENV': '"production"' },
    outfile: path.join(folder, 'assets/page.js'),
  });
  writeFileSync(
    path.join(folder, 'index.html'),
    '<!doctype html><div id="root"></div><script type="module" src="./assets/page.js"></script>',
  );
  const server = await createServer({ pageFolder: folder });
  rmSync(folder, { recursive: true });
  return server;
}

async function visitTwice(
  browser: Browser,
  url: string,
  stored: Record<string, string>,
): Promise<[Visit, Visit]> {
  const page = await openPage(browser, stored);
  const visits: [Visit, Visit] = [await visit(page, url), await visit(page, url)];
  await page.context().close();
  return visits;
}

async function openPage(browser: Browser, stored: Record<string, string>): Promise<Page> {
  const context = await browser.newContext({ viewport: { width: 1440, height: 900 } });
  // What the loader wraps around named functions doesn't exist in the page.
  await context.addInitScript('globalThis.__name = (work) => work');
  await context.addInitScript((values) => Object.assign(localStorage, values), stored);
  await context.addInitScript(watchStart, stored['korva.token'] ? '[data-mid]' : '#root:not(:empty)');
  return context.newPage();
}

/**
 * The page counts by itself, and tells it: to ask it, the browser's tools would put a large script of their own into
 * it, in the middle of what is measured.
 */
async function visit(page: Page, url: string): Promise<Visit> {
  const told = page.waitForEvent('console', (message) => message.text().startsWith(TOLD));
  await page.goto(url);
  return JSON.parse((await told).text().slice(TOLD.length)) as Visit;
}

const TOLD = 'start: ';

/** Looks with every picture whether what is waited for is there, and whether another text is. */
function watchStart(goal: string): void {
  let screens = 0;
  let shown = '';
  const look = () => {
    const text = document.getElementById('root')?.textContent ?? '';
    if (text !== shown) screens += 1;
    shown = text;
    if (document.querySelector(goal)) {
      const ms = performance.now();
      const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
      const scripts = files.filter(({ name }) => name.endsWith('.js'));
      const scriptKb = scripts.reduce((sum, file) => sum + file.encodedBodySize, 0) / 1000;
      console.log(`start: ${JSON.stringify({ ms, screens, scriptKb })}`);
    } else requestAnimationFrame(look);
  };
  look();
}

/** What the page takes when everything has come and nothing happens. */
async function rest(
  browser: Browser,
  serverUrl: string,
  token: string,
  place: string,
): Promise<Record<string, number>> {
  const page = await openPage(browser, { 'korva.prefs': '{}', 'korva.token': token, 'korva.last': place });
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  const figure = async (name: string) =>
    (await devtools.send('Performance.getMetrics')).metrics.find((metric) => metric.name === name)!.value;
  await page.goto(serverUrl, { waitUntil: 'networkidle' });
  await page.waitForTimeout(IDLE_MS);
  const before = await figure('TaskDuration');
  await page.waitForTimeout(IDLE_MS);
  const busy = (await figure('TaskDuration')) - before;
  await devtools.send('HeapProfiler.collectGarbage');
  const heap = await figure('JSHeapUsedSize');
  await page.context().close();
  return {
    '% of a processor at rest': (busy / (IDLE_MS / 1000)) * 100,
    'MB of memory for scripts at rest': heap / 1e6,
  };
}
