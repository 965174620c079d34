/**
 * End-to-end tests with people in real browser pages. Each test has its own server, in memory on a free port: nothing
 * that another one has left there, not even a name, can come in its way.
 */
import { test as base, expect, type BrowserContext, type Page } from '@playwright/test';
import type { Session } from '../src/domain/records.ts';
import { createServer, type KorvaServer } from '../src/server/server.ts';

export interface Person extends Session {
  page: Page;
  context: BrowserContext;
  /** A request in this person's name, past the page. */
  ask: <Answer = unknown>(words: string, body?: object) => Promise<Answer>;
}

interface Fixtures {
  korva: KorvaServer;
  /** A new person, signed in, with an open page. */
  person: (name: string) => Promise<Person>;
}

export const PASSWORD = 'uzun bir şifre';

export const test = base.extend<Fixtures>({
  korva: async ({}, provide) => {
    const server = await createServer({ withTrouble: true, pageFolder: 'dist/page', log: console.error });
    await provide(server);
    await server.close();
  },
  person: async ({ browser, korva }, provide) => {
    const contexts: BrowserContext[] = [];
    await provide(async (name) => {
      const session = (await request(korva.url, 'POST /api/auth/register', undefined, {
        username: name,
        password: PASSWORD,
        display_name: name[0]!.toLocaleUpperCase('tr') + name.slice(1),
      })) as Session;
      const context = await browser.newContext({ viewport: { width: 1440, height: 900 } });
      contexts.push(context);
      await context.addInitScript((token) => {
        // Only the first page starts signed in: signing out must last over a reload.
        if (localStorage.getItem('test.signedIn')) return;
        localStorage.setItem('test.signedIn', '1');
        localStorage.setItem('korva.token', token);
        // Nobody here needs to be shown the first steps.
        localStorage.setItem('korva.prefs', '{}');
      }, session.token);
      const page = await context.newPage();
      await page.goto(korva.url);
      return {
        ...session,
        page,
        context,
        ask: async <Answer>(words: string, body?: object) =>
          (await request(korva.url, words, session.token, body)) as Answer,
      };
    });
    for (const context of contexts) await context.close();
  },
});

export { expect };

/** Past any page; with a token in somebody's name. */
export async function request(url: string, words: string, token?: string, body?: object): Promise<unknown> {
  const [method, path] = words.split(' ');
  const response = await fetch(url + path, {
    method,
    headers: token ? { authorization: `Bearer ${token}` } : {},
    ...(body && { body: JSON.stringify(body) }),
  });
  const text = await response.text();
  if (!response.ok) throw new Error(`${words}: ${response.status} ${text}`);
  return text ? JSON.parse(text) : null;
}
