/**
 * What a busy evening costs the central store: 10,000 mixed frames in five servers of 1,000 members, against
 * parsing their JSON.
 */
import path from 'node:path';
import { build } from 'esbuild';
import type { Page } from 'playwright-core';

const entry = path.join(import.meta.dirname, '../src/renderer/core/store/busy-evening.ts');

export default async function measure(page: Page, serverUrl: string): Promise<Record<string, number>> {
  const { outputFiles } = await build({
    entryPoints: [entry],
    bundle: true,
    write: false,
    format: 'iife',
    define: { __KORVA_SERVER__: JSON.stringify(serverUrl), 'process.env.NODE_ENV': '"production"' },
  });
  // An empty page of the server's own: the real one would be busy with its start. Isolated pages have exact clocks.
  const headers = {
    'cross-origin-opener-policy': 'same-origin',
    'cross-origin-embedder-policy': 'require-corp',
  };
  await page.route('**/bench', (route) =>
    route.fulfill({ contentType: 'text/html', headers, body: '<!doctype html>' }),
  );
  await page.goto(`${serverUrl}/bench`);
  await page.addScriptTag({ content: outputFiles[0]!.text });
  return page.evaluate(() => (window as unknown as { measure(): Record<string, number> }).measure());
}
