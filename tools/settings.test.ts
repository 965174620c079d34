import path from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.unstubAllEnvs();
  vi.resetModules();
});

test.each([
  ['empty ones are not set', '', undefined, path.resolve('.data')],
  ['blanks around them don’t count', ' /srv/my korva ', '/srv/my korva', path.resolve('/srv/my korva')],
  ['nor do quotation marks', '"/srv/my korva"', '/srv/my korva', path.resolve('/srv/my korva')],
])('settings: %s', async (_, written, host, dataFolder) => {
  vi.stubEnv('KORVA_DATA', written);
  vi.stubEnv('KORVA_HOST', written);
  expect(await import('./settings.ts')).toMatchObject({ host, dataFolder });
});
