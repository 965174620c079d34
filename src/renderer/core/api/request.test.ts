import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { SERVER_MARK } from '../../../domain/frames.ts';
import { makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import { apiConfig, apiRequest, probeServerHealth, restApi, uploadAttachment } from './index.ts';

beforeEach(() => {
  apiConfig.baseUrl = serverUrl;
});
afterEach(() => {
  vi.restoreAllMocks();
  apiConfig.token = null;
});

const answering = (body: string | null, status: number, headers: HeadersInit = { [SERVER_MARK]: '1' }) =>
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response(body, { status, headers }));

const foreign = { code: 'bad_response', status: 0 };

test.each([
  ['nothing', null, 204, null],
  ['an error without words', '', 500, { code: 'internal', message: 'Beklenmeyen bir hata oluştu.' }],
  ['null with an error status', 'null', 500, { code: 'internal', status: 500 }],
  ['a refusal', '{"error":"forbidden","message":"Olmaz."}', 403, { code: 'forbidden', message: 'Olmaz.' }],
  ["a proxy's nothing", null, 204, foreign, {}],
  ["a proxy's refusal", '{"error":"unauthorized"}', 401, foreign, {}],
  ["a proxy's page, though the server is away", '<html>', 503, { code: 'unavailable', status: 503 }, {}],
  ["a hotel's sign-in page", '<html>', 200, foreign, {}],
])('%s', async (_, body, status, expected, headers?: HeadersInit) => {
  answering(body, status, headers);
  const outcome = await apiRequest('GET', '/api/me').catch((error: unknown) => error);
  if (expected) expect(outcome).toMatchObject({ name: 'ApiError', ...expected });
  else expect(outcome).toBeNull();
});

test('only a request with a body says what it is, and only a session is named', async () => {
  const fetch = answering(null, 204);
  const sent = () => fetch.mock.lastCall?.[1] as { headers: object; body?: string };
  await apiRequest('POST', '/api/x', {});
  expect(sent()).toMatchObject({
    headers: { 'Content-Type': 'application/json', 'X-Korva-Caps': 'channel_types' },
    body: '{}',
  });
  apiConfig.token = 'gizli';
  await apiRequest('POST', '/api/x');
  expect(sent().headers).toEqual({ 'X-Korva-Caps': 'channel_types', Authorization: 'Bearer gizli' });
});

test('against the server: signing in, a refusal in its own words, and an answer that comes too late', async () => {
  const { user } = await signUp('istek');
  await expect(restApi.login(user.username, 'yanlış şifre')).rejects.toMatchObject({
    status: 401,
    message: expect.stringContaining('şifre') as string,
  });
  const session = await restApi.login(user.username, 'uzun bir şifre');
  if (!('token' in session)) throw new Error('no session');
  apiConfig.token = session.token;
  await expect(restApi.me()).resolves.toMatchObject({ user: { id: user.id } });

  await makeTrouble(session, { on: 'GET /api/me', hold: true });
  await expect(apiRequest('GET', '/api/me', undefined, 100)).rejects.toMatchObject({
    code: 'network',
    status: 0,
  });
});

test('what is made again because the answer was lost is there once; what is wanted again, twice', async () => {
  const session = await signUp();
  apiConfig.token = session.token;
  const { id } = await restApi.createServer('Kulüp', 'friends');
  const make = () => restApi.createCategory(id, 'Oyunlar');
  const lose = () => makeTrouble(session, { on: `POST /api/servers/${id}/categories`, drop: true, times: 1 });
  const count = async () =>
    (await restApi.server(id)).categories!.filter(({ name }) => name === 'Oyunlar').length;
  await lose();
  await expect(make()).rejects.toMatchObject({ code: 'network' });
  const made = await make();
  expect(await count()).toBe(1);
  await make();
  expect(await count()).toBe(2);

  // Deleted since, it is to be made anew.
  await lose();
  await expect(make()).rejects.toMatchObject({ code: 'network' });
  await restApi.deleteCategory(made.id);
  await make();
  expect(await count()).toBe(3);
});

test('to delete again what is gone already is no failure', async () => {
  const session = await signUp();
  apiConfig.token = session.token;
  const { id } = await restApi.createServer('Kulüp', 'friends');
  const category = await restApi.createCategory(id, 'Oyunlar');
  await makeTrouble(session, { on: 'DELETE /api/categories', drop: true, times: 1 });
  await expect(restApi.deleteCategory(category.id)).rejects.toMatchObject({ code: 'network' });
  await expect(restApi.deleteCategory(category.id)).resolves.toBeUndefined();
});

test('an answer that hangs holds up nobody who asks the same again', async () => {
  const session = await signUp();
  apiConfig.token = session.token;
  const answer = await makeTrouble(session, { on: 'GET /api/me', hold: true, times: 1 });
  const first = restApi.me();
  await answer.met();
  await expect(restApi.me()).resolves.toBeDefined();
  await answer.end();
  await first;
});

test('a changed password goes on with the new token, but never signs somebody in again', async () => {
  const { token } = await signUp('parola');
  apiConfig.token = token;
  answering('{"token":"yeni"}', 200);
  await restApi.changePassword('eski', 'yeni');
  expect(apiConfig.token).toBe('yeni');

  answering('{"token":"geç kalan"}', 200);
  const late = restApi.changePassword('eski', 'yeni');
  apiConfig.token = null;
  await late;
  expect(apiConfig.token).toBeNull();
  expect(localStorage.getItem('korva.token')).toBeNull();
});

test('an upload whose way is lost ends after a while', async () => {
  const session = await signUp();
  apiConfig.token = session.token;
  const answer = await makeTrouble(session, { on: 'POST /api/attachments', hold: true });
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'performance'] });
  onTestFinished(() => void vi.useRealTimers());
  const { done } = uploadAttachment(new File(['merhaba'], 'not.txt'), {}, () => {});
  const outcome = expect(done).rejects.toMatchObject({ code: 'network' });
  await answer.met();
  vi.advanceTimersByTime(60_000);
  await outcome;
});

test('an upload without a server fails as such, and a cancelled one as cancelled', async () => {
  const file = new File(['merhaba'], 'çay & kahve.txt', { type: 'text/plain' });
  const cancelled = uploadAttachment(file, { width: 0 }, () => {});
  cancelled.abort();
  await expect(cancelled.done).rejects.toMatchObject({ code: 'aborted', status: 0 });

  apiConfig.baseUrl = 'http://localhost:9';
  await expect(uploadAttachment(file, {}, () => {}).done).rejects.toMatchObject({ code: 'network' });
  await expect(probeServerHealth('http://localhost:9/')).resolves.toEqual({ email: false });
});
