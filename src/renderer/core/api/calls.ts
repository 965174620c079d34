/** The request function by method, as the operation tables use it. */
import { apiRequest } from './request.ts';

export const get = <Answer>(path: string, timeoutMs?: number): Promise<Answer> =>
  apiRequest('GET', path, undefined, timeoutMs);

export const post = <Answer = void>(path: string, body?: unknown, timeoutMs?: number): Promise<Answer> =>
  apiRequest('POST', path, body, timeoutMs);

export const put = <Answer = void>(path: string, body?: unknown, timeoutMs?: number): Promise<Answer> =>
  apiRequest('PUT', path, body, timeoutMs);

export const patch = <Answer = void>(path: string, body: unknown, timeoutMs?: number): Promise<Answer> =>
  apiRequest('PATCH', path, body, timeoutMs);

export const remove = <Answer = void>(path: string): Promise<Answer> => apiRequest('DELETE', path);

/** For what does more than a look-up on the server: sending, mailing, working with keys or pictures. */
export const SLOW = 20_000;
