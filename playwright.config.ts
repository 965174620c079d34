import { defineConfig } from '@playwright/test';
import { browserPath } from './tools/browser.mjs';

// Playwright asks its workers for colours. With both, newer Nodes warn in the output that tests read.
if (process.env.NO_COLOR) delete process.env.FORCE_COLOR;

const executablePath = browserPath();

export default defineConfig({
  globalSetup: './tools/build.ts',
  testDir: 'tests',
  testMatch: '*.test.ts',
  outputDir: '.cache/end-to-end',
  // Starting browsers is what costs here: more workers would not be faster.
  workers: 2,
  // A busy computer makes tests slow, not wrong.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  forbidOnly: !!process.env.CI,
  retries: process.env.CI ? 1 : 0,
  reporter: 'list',
  use: {
    launchOptions: {
      ...(executablePath && { executablePath }),
      args: [
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
        '--autoplay-policy=no-user-gesture-required',
      ],
    },
  },
});
