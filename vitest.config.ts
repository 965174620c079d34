import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { browserPath } from './tools/browser.mjs';
import page from './vite.config.ts';

const executablePath = browserPath();

// A busy computer makes tests slow, not wrong: hence the long time limits (and `tests/patience.ts`). Before a change is
// turned away, what was red is tried once more.
const patience = {
  testTimeout: 180_000,
  hookTimeout: 180_000,
  expect: { poll: { timeout: 40_000 } },
  retry: process.env.CI ? 1 : 0,
};

export default defineConfig({
  test: {
    // The media library alone says thousands of lines.
    silent: 'passed-only',
    browser: { connectTimeout: 180_000 },
    projects: [
      {
        test: {
          name: 'node',
          include: [
            'src/{domain,server,main,bridge}/**/*.test.ts',
            'tools/**/*.test.ts',
            'stage/**/*.test.ts',
          ],
          setupFiles: ['tests/patience.ts'],
          pool: 'threads',
          ...patience,
        },
      },
      {
        ...page,
        root: import.meta.dirname,
        publicDir: 'src/renderer/app/public',
        // Two runs at once need two folders.
        cacheDir: process.env.VITEST_CACHE ?? '.cache/vitest',
        // Without this the first test that reaches a dependency fails while it is being bundled.
        optimizeDeps: { entries: ['src/renderer/**/*.{ts,tsx}'], force: true },
        test: {
          name: 'page',
          include: ['src/renderer/**/*.test.{ts,tsx}'],
          globalSetup: ['tests/server-for-pages.ts'],
          setupFiles: ['tests/patience.ts', 'tests/page-at-rest.ts'],
          ...patience,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: executablePath ? { executablePath } : {} }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
    ],
  },
});
