/*
 * Checks what the API client sends, with `window.fetch` replaced by a spy that answers an empty
 * list unless a test says otherwise. `requests` turns the recorded calls into short words, so a
 * whole table of operations can be compared with what went out. Later tests give answers of their
 * own to follow paging and a changed token, and the last ones check pure functions. Token and
 * device id live outside the tests, so whoever changes them must have them put back.
 */
import { afterEach, beforeEach, expect, test, vi, type MockInstance } from 'vitest';
import { SERVER_MARK } from '../../../domain/frames.ts';
import { apiConfig, backoffDelay, boundedBackoff, communityApi, parseResetLink, restApi } from './index.ts';

let fetch: MockInstance<typeof window.fetch>;

const answer = (body: string) => new Response(body, { headers: { [SERVER_MARK]: '1' } });

beforeEach(() => {
  apiConfig.baseUrl = 'http://korva.test';
  // Builds a new `Response` for each call, since a body can be read only once and some tests send
  // several requests.
  fetch = vi.spyOn(window, 'fetch').mockImplementation(async () => answer('[]'));
});
afterEach(() => {
  vi.restoreAllMocks();
  // The login test leaves an unusable id here, which the next test would otherwise find.
  localStorage.removeItem('korva.deviceId');
});

/** "GET /path", and the body if there is one. */
const requests = () =>
  fetch.mock.calls.map(([url, options]) => {
    const words = `${options?.method} ${String(url).replace(apiConfig.baseUrl, '')}`;
    // Parsed from the text that was sent: a null is still there, as in `nick`, while a key without
    // a value is missing.
    return options?.body ? [words, JSON.parse(String(options.body))] : [words];
  });

const ANY = expect.any(String) as string;

test.each<[string, () => Promise<unknown>, unknown[]]>([
  [
    'a channel without a category names none',
    () => restApi.createChannel('s', 'genel', 'text', null),
    ['POST /api/servers/s/channels', { name: 'genel', kind: 'text', nonce: ANY }],
  ],
  [
    'an empty note is not sent',
    () => restApi.forward('m', ['c'], ''),
    ['POST /api/messages/m/forward', { channel_ids: ['c'], nonce: ANY }],
  ],
  [
    'a search leaves out what is off',
    () => restApi.search({ q: '', server_id: 's', voice: true, pinned: false, offset: 0 }),
    ['GET /api/search?server_id=s&voice=1&offset=0'],
  ],
  [
    'an emoji token is encoded',
    () => restApi.react('m', '<:a_b:0f>'),
    ['PUT /api/messages/m/reactions/%3C%3Aa_b%3A0f%3E'],
  ],
  [
    'a code can not become another path',
    () => restApi.revokeInvite('../servers/s'),
    ['DELETE /api/invites/..%2Fservers%2Fs'],
  ],
  ['oneself', () => restApi.setNick('s', '@me', null), ['PATCH /api/servers/s/members/@me', { nick: null }]],
  ['no reason', () => restApi.kick('s', 'u'), ['POST /api/servers/s/members/u/kick']],
  [
    'a forum without a chosen tag',
    () => communityApi.posts('f', { sort: 'activity', tag: null }),
    ['GET /api/channels/f/posts?sort=activity&limit=25&offset=0'],
  ],
  ['lost interest', () => communityApi.interest('e', false), ['DELETE /api/events/e/interested']],
])('%s', async (_, call, expected) => {
  await call();
  // The outer list also demands that the call made exactly one request.
  expect(requests()).toEqual([expected]);
});

test('an installation has one id, and an unusable one is not sent', async () => {
  await restApi.login('ali', 'şifre');
  await restApi.login('ali', 'şifre');
  const [first, second] = requests().map(([, body]) => (body as { device: string }).device);
  expect(first).toMatch(/^[0-9a-f-]{32,36}$/);
  expect(second).toBe(first);
  localStorage.setItem('korva.deviceId', 'yedi777');
  await restApi.login('ali', 'şifre');
  expect(requests()[2]?.[1]).not.toHaveProperty('device');
});

test('bans are gathered page by page, until a page brings nobody new', async () => {
  const page = Array.from({ length: 1000 }, (_, n) => ({
    user: { id: `u${n}` },
    created_at: '2025-01-31T09:05:00.000+03:00',
  }));
  // The second page repeats u0 to u999, so it brings nobody new: the count stays at 1000 and no
  // third request follows.
  fetch.mockImplementation(async () => answer(JSON.stringify(page)));
  await expect(restApi.bans('s')).resolves.toHaveLength(1000);
  expect(requests()).toEqual([
    ['GET /api/servers/s/bans'],
    ['GET /api/servers/s/bans?before=2025-01-31T09%3A05%3A00.000%2B03%3A00'],
  ]);
});

test('a new token reaches all tabs of the session, and no other account', async () => {
  // A `BroadcastChannel` doesn't hear its own messages, so this second one can stand for another
  // tab.
  const otherTab = new BroadcastChannel('korva.token');
  const heard = new Promise((resolve) => (otherTab.onmessage = ({ data }) => resolve(data)));
  apiConfig.token = 'eski';
  fetch.mockImplementation(async () => answer('{"token":"yeni"}'));
  await restApi.changePassword('şifre', 'yeni şifre');
  expect([apiConfig.token, await heard]).toEqual(['yeni', { before: 'eski', token: 'yeni' }]);
  // The foreign message goes first on purpose. Were it taken, the token would be "onun", the next
  // message's `before` would no longer match, and the wait below would fail.
  otherTab.postMessage({ before: 'başkası', token: 'onun' });
  otherTab.postMessage({ before: 'yeni', token: 'daha yeni' });
  await vi.waitFor(() => expect(apiConfig.token).toBe('daha yeni'));
  otherTab.close();
  apiConfig.token = null;
});

test('waiting grows up to a limit, and ends with its budget', () => {
  const [least, most] = [() => 0, () => 1];
  expect([0, 10].map((n) => backoffDelay(n, 500, 15_000, least))).toEqual([250, 7500]);
  // The limit holds before the random spread: 15,000 becomes 7500 at least and 22,500 at most.
  expect([0, 10].map((n) => backoffDelay(n, 500, 15_000, most))).toEqual([750, 22_500]);
  // Of 180,000 only 10,000 are left, which cuts the longer wait short.
  expect(boundedBackoff(9, 170_000, 180_000, 1000, 30_000, most)).toBe(10_000);
  expect(boundedBackoff(9, 180_000, 180_000, 1000, 30_000)).toBeNull();
});

// A token has 43 characters, as in 21 pairs and an x; with 44 the link is refused, not shortened.
test.each([
  [`korva://sifre/${'a'.repeat(43)}`, 'a'.repeat(43)],
  [`https://korva.test/sifre/${'-_'.repeat(21)}x?y`, `${'-_'.repeat(21)}x`],
  [`https://korva.test/sifre/${'a'.repeat(44)}`, null],
])('the token of the reset link %s', (link, token) => expect(parseResetLink(link)).toBe(token));
