/**
 * Measures speed and prints it as ratios and counts, one file of `bench/` a subject. Names behind the command
 * choose subjects: `npm run bench -- store`.
 */
import { readdirSync } from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { chromium } from 'playwright-core';
import { createServer } from '../src/server/server.ts';
import { browserPath } from './browser.mjs';
import { build } from './build.ts';

/** A subject measured in a page, or one measured in a process. */
interface Subject {
  default?: (page: import('playwright-core').Page, serverUrl: string) => Promise<Record<string, number>>;
  run?: () => Promise<Record<string, number>>;
}

const folder = path.join(import.meta.dirname, '..', 'bench');
const wanted = process.argv.slice(2);
const names = readdirSync(folder)
  .map((file) => path.parse(file).name)
  .filter((name) => !wanted.length || wanted.includes(name));

await build();
const server = await createServer({ pageFolder: path.join(folder, '../dist/page') });
const browser = await chromium.launch({ executablePath: browserPath() });
for (const name of names) {
  const subject = (await import(pathToFileURL(path.join(folder, `${name}.ts`)).href)) as Subject;
  const figures: Record<string, number> = { ...(await subject.run?.()) };
  if (subject.default) {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
    // Nobody here needs to be shown the first steps.
    await page.addInitScript(() => localStorage.setItem('korva.prefs', '{}'));
    Object.assign(figures, await subject.default(page, server.url));
    await page.close();
  }
  console.log(`\n${name}`);
  for (const [what, figure] of Object.entries(figures)) {
    console.log(`  ${what.padEnd(64)} ${Number(figure.toPrecision(3))}`);
  }
}
await browser.close();
await server.close();
