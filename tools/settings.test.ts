/*
 * Checks how the `KORVA_…` variables are cleaned and when they are refused. The settings are read
 * while their module loads, so each case sets the environment first and imports the module
 * afterwards. Forgetting the loaded modules after each case makes the next import read again.
 */
import path from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.restoreAllMocks();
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

test.each([
  ['wss://rooms.example/livekit', 'key', /^KORVA_ROOMS has to be .* without a path, not/],
  ['rooms.example', 'key', /^KORVA_ROOMS has to be an address such as wss:/],
  ['wss://rooms.example', '', /need each other/],
  ['', 'key', /need each other/],
])('a LiveKit server at "%s" with the key "%s" is refused in words', async (address, key, words) => {
  const complain = vi.spyOn(console, 'error').mockReturnValue();
  // The real call would end the test run, and a mock that returned would let the module carry on
  // past the refusal. Throwing stops it there and makes the import reject.
  vi.spyOn(process, 'exit').mockImplementation(() => {
    throw new Error('The end');
  });
  vi.stubEnv('KORVA_ROOMS', address);
  vi.stubEnv('KORVA_ROOMS_KEY', key);
  vi.stubEnv('KORVA_ROOMS_SECRET', 'secret');
  await expect(import('./settings.ts')).rejects.toThrow('The end');
  expect(complain).toHaveBeenCalledWith(expect.stringMatching(words));
});
