import { inCodes } from '../../../domain/address.ts';
import type { Answer, Operation, Places, Query, Taken } from '../../../domain/operations.ts';
import { randomHex } from './helpers.ts';
import { ApiError, apiRequest, isAnswerLost, type Method } from './request.ts';

/** What a path and its query are filled with. */
type Given<O> = Record<Places<O>, string | number> & Query<O>;

type Rest<O> = [Taken<O>] extends [undefined]
  ? object extends Given<O>
    ? [fields?: Given<O>, body?: undefined, timeoutMs?: number]
    : [fields: Given<O>, body?: undefined, timeoutMs?: number]
  : [fields: Given<O>, body: Taken<O>, timeoutMs?: number];

/** The operations that make something: what is sent again mustn't make it twice. */
type Making = { [O in Operation]: 'nonce' extends keyof Taken<O> ? O : never }[Operation];

/** Asks the server for one of its operations. */
export function ask<O extends Exclude<Operation, Making>>(
  words: O,
  ...[fields, body, timeoutMs]: Rest<O>
): Promise<Answer<O>> {
  const method = words.slice(0, words.indexOf(' ')) as Method;
  // Whoever changes or deletes something has seen what there is: from here on, the same again is another one.
  if (method === 'PATCH' || method === 'DELETE') lostNonces.clear();
  return apiRequest(method, path(words, fields), body, timeoutMs);
}

/** The operations that take something away, and answer nothing. */
type Removing = {
  [O in Operation]: O extends `DELETE ${string}` | `${string}/leave`
    ? [Answer<O>] extends [void]
      ? O
      : never
    : never;
}[Operation];

/** As `ask`, for what is to be gone: if it is already, somebody else did it, or the first try, whose answer was lost. */
export async function remove<O extends Removing>(words: O, ...rest: Rest<O>): Promise<void> {
  try {
    await ask(words, ...rest);
  } catch (failure) {
    if (!(failure instanceof ApiError) || failure.code !== 'not_found') throw failure;
  }
}

/** By request, those of what may have been made: the answer was lost. */
const lostNonces = new Map<string, string>();
/** So long servers remember them. */
const NONCE_MS = 600_000;

/** As `ask`, for what makes something. Asked for again because the answer was lost, it is made once. */
export async function make<O extends Making>(
  words: O,
  ...[fields, body, timeoutMs]: Rest<O>
): Promise<Answer<O>> {
  const request = JSON.stringify([words, fields, body]);
  const nonce = lostNonces.get(request) ?? randomHex(16);
  lostNonces.delete(request);
  try {
    return await apiRequest('POST', path(words, fields), { nonce, ...body }, timeoutMs);
  } catch (failure) {
    if (isAnswerLost(failure)) {
      lostNonces.set(request, nonce);
      setTimeout(() => lostNonces.delete(request), NONCE_MS);
    }
    throw failure;
  }
}

/**
 * The path of an operation, its places filled, with the other fields as its query. Those without a value (missing, empty
 * or false) are left out, true is written "1".
 */
export function path<O extends Operation>(words: O, fields?: Given<O>): string {
  const left: Record<string, unknown> = { ...fields };
  const filled = words.slice(words.indexOf(' ') + 1).replace(/:(\w+)/g, (_, name: string) => {
    const value = String(left[name]);
    delete left[name];
    // "@me" stands for oneself in many paths, and an encoded "@" would be another text to some servers.
    return encodeURIComponent(value).replaceAll('%40', '@');
  });
  const query = Object.entries(left)
    .filter(([, value]) => value != null && value !== '' && value !== false)
    .map(([name, value]) => {
      const text = value === true ? '1' : String(value);
      return `${name}=${WRITTEN.has(name) ? inCodes(text) : encodeURIComponent(text)}`;
    })
    .join('&');
  return query ? `${filled}?${query}` : filled;
}

/** The fields of a query that hold what people wrote. */
const WRITTEN = new Set(['filename', 'q', 'url']);

/** For what does more than a look-up on the server: sending, mailing, working with keys or pictures. */
export const SLOW = 20_000;

/** Messages in one page of a channel. */
export const MESSAGE_PAGE_SIZE = 50;
