import { MOMENT_HEADER, SERVER_MARK } from '../../../domain/frames.ts';
import type { TextKey } from '../../catalog/index.ts';
import { translate, translateText } from '../translate.ts';
import { inThisSession } from './account-session.ts';
import { apiConfig } from './config.ts';

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

/** Every failed request. Its message is the text to show, in the language of the page. */
export class ApiError extends Error {
  override readonly name = 'ApiError';
  /** The server's code, or "network", "aborted", "unavailable", "bad_response". */
  readonly code: string;
  /** The HTTP status; 0 when no answer of the server came. */
  readonly status: number;

  constructor(code: string, message: string, status: number) {
    super(message);
    this.code = code;
    this.status = status;
  }
}

/**
 * Sends one request and gives its parsed answer, null for an empty one. Fails with an `ApiError` only.
 *
 * The answer belongs to the session that asked. When that has ended meanwhile, the promise never settles, and nothing
 * after its `await` runs, not even `finally`. So nobody need look whether somebody else is signed in by now; but what
 * outlives the session, such as a mark in a module that a request is under way, is reset with `emptyOnSignOut`.
 */
export const apiRequest = <Answer = unknown>(
  method: Method,
  path: string,
  body?: unknown,
  timeoutMs = 8000,
): Promise<Answer> =>
  inThisSession(takeAskedAhead<Answer>(method, path) ?? request(method, path, body, timeoutMs));

let askedAhead: { token: string | null; answers: Map<string, Promise<unknown>> } | undefined;

/** Asks for what will be asked soon: whoever does that, in the name of the same account, takes over the answer. */
export function askAhead(paths: readonly string[]): void {
  const answers = new Map(paths.map((path) => [path, request('GET', path, undefined, 8000)]));
  // It may be that nobody asks after all.
  for (const answer of answers.values()) answer.catch(() => {});
  askedAhead = { token: apiConfig.token, answers };
}

/** From now on there is something newer. */
export const forgetAskedAhead = (): void => void (askedAhead = undefined);

function takeAskedAhead<Answer>(method: Method, path: string): Promise<Answer> | undefined {
  if (method !== 'GET' || askedAhead?.token !== apiConfig.token) return undefined;
  const answer = askedAhead.answers.get(path);
  askedAhead.answers.delete(path);
  return answer as Promise<Answer> | undefined;
}

/**
 * What somebody does right before the page goes is done all the same. Browsers refuse such requests when there are more
 * than ten at once, or 64 KB of them.
 */
const MOST_LASTING = 6;
const MOST_LASTING_BYTES = 10_000;
let lasting = 0;

async function request<Answer>(
  method: Method,
  path: string,
  body: unknown,
  timeoutMs: number,
): Promise<Answer> {
  const sent = body === undefined ? undefined : JSON.stringify(body);
  const keepalive =
    method !== 'GET' && lasting < MOST_LASTING && new Blob([sent ?? '']).size <= MOST_LASTING_BYTES;
  if (keepalive) lasting += 1;
  const response = await fetch(apiConfig.baseUrl + path, {
    method,
    headers: {
      'X-Korva-Caps': 'channel_types',
      ...(body !== undefined && { 'Content-Type': 'application/json' }),
      ...authorization(),
    },
    body: sent,
    keepalive,
    // A browser that may keep the answer lets the same question wait for one that hangs on a lost connection.
    cache: 'no-store',
    signal: AbortSignal.timeout(timeoutMs),
  })
    .catch(() => {
      throw failure('network', UNREACHABLE, 0);
    })
    .finally(() => {
      if (keepalive) lasting -= 1;
    });
  const text = await response.text().catch(() => {
    throw failure('network', 'Sunucunun yanıtı alınamadı. Bağlantını kontrol edip tekrar dene.', 0);
  });
  const mark = response.headers.get(SERVER_MARK);
  const answer = readAnswer(text, response.status, mark, 'Beklenmeyen bir hata oluştu.');
  if (answer instanceof Object) moments.set(answer, response.headers.get(MOMENT_HEADER));
  return answer as Answer;
}

const moments = new WeakMap<object, string | null>();

/** When the server gave this answer: what has the same moment is equally new. Null from a server that doesn't say. */
export const momentOf = (answer: object): string | null => moments.get(answer) ?? null;

export const authorization = (): Record<string, string> =>
  apiConfig.token ? { Authorization: `Bearer ${apiConfig.token}` } : {};

export const failure = (code: string, text: TextKey, status: number): ApiError =>
  new ApiError(code, translate(text), status);

/**
 * What the server answered, null for an empty answer; `fallback` is for refusals without words. Also fails when
 * something else answered in the server's place, such as a proxy or a hotel's sign-in page: its 401 ends no session,
 * and its 204 says of nothing that it is done.
 */
export function readAnswer(text: string, status: number, mark: string | null, fallback: TextKey): unknown {
  // The desktop program may have an older server, which marks nothing. Browsers hand it hardly any other's answers.
  const answer = mark || window.korva ? parsed(text) : undefined;
  if (answer === undefined) throw foreignAnswer(status);
  if (status < 200 || status > 299) throw refusal(answer, status, fallback);
  return answer;
}

/** Undefined for what no server of Korva says. */
function parsed(text: string): unknown {
  try {
    return text === '' ? null : JSON.parse(text);
  } catch {
    return undefined;
  }
}

function foreignAnswer(status: number): ApiError {
  if (status >= 500)
    return failure('unavailable', 'Sunucu şu an yanıt vermiyor. Birazdan tekrar dene.', status);
  return status === 413
    ? failure('bad_response', 'Sunucunun önündeki proxy bu kadar büyük dosyaları geçirmiyor.', 0)
    : failure('bad_response', 'Sunucudan beklenmeyen bir yanıt geldi.', 0);
}

/** The error that a server's answer describes; what is missing in it is filled in. */
function refusal(answer: unknown, status: number, fallback: TextKey): ApiError {
  const { error, message } = Object(answer) as { error?: unknown; message?: unknown };
  return new ApiError(
    typeof error === 'string' ? error : 'internal',
    typeof message === 'string' && message !== '' ? translateText(message) : translate(fallback),
    status,
  );
}

/** What to show for a caught failure: a refused request says why itself. */
export const apiErrorText = (error: unknown, fallback: string): string =>
  error instanceof ApiError ? translateText(error.message) : fallback;

/** Whether the server lacks the operation, rather than the object that was asked for. */
export const isMissingFeature = (error: unknown): boolean =>
  error instanceof ApiError && (error.status === 405 || (error.status === 404 && error.code !== 'not_found'));

/** Whether what was asked for may be done all the same: the server has refused nothing, but nobody knows its answer. */
export const isAnswerLost = (failure: unknown): boolean =>
  failure instanceof ApiError && ['network', 'unavailable', 'bad_response'].includes(failure.code);

const UNREACHABLE =
  'Sunucuya ulaşılamadı. İnternet bağlantını kontrol et; sunucu güncelleniyorsa birkaç saniye içinde yeniden bağlanılır.';
