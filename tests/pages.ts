/** What tests of the page use of the real server: its address, people, and trouble on request. */
import { inject, onTestFinished } from 'vitest';
import type { Session } from '../src/domain/records.ts';
import type { TroubleRule } from '../src/server/trouble.ts';

declare module 'vitest' {
  export interface ProvidedContext {
    serverUrl: string;
  }
}

export const serverUrl: string = inject('serverUrl');

/** A new account with a name that no other test has. */
export async function signUp(name = 'kisi'): Promise<Session> {
  const username = `${name}.${crypto.randomUUID().slice(-12)}`;
  return (await send('POST', '/api/auth/register', { username, password: 'uzun bir şifre' })) as Session;
}

/** Any request in somebody's name, past the page's own code. */
export async function as(token: string, words: string, body?: object): Promise<unknown> {
  const [method, path] = words.split(' ');
  const response = await fetch(serverUrl + path, {
    method,
    headers: { authorization: `Bearer ${token}` },
    ...(body && { body: JSON.stringify(body) }),
  });
  const text = await response.text();
  if (!response.ok) throw new Error(`${words}: ${response.status} ${text}`);
  return text ? JSON.parse(text) : null;
}

/**
 * Makes the server misbehave towards one person until the end of the test (see the rule's fields): test files share
 * the server and run side by side.
 */
export async function makeTrouble(
  { user }: Pick<Session, 'user'>,
  rule: Omit<TroubleRule, 'of'>,
): Promise<{ met: () => Promise<unknown>; end: () => Promise<unknown> }> {
  const { id } = (await send('POST', '/trouble', { ...rule, of: user.id })) as { id: string };
  const end = () => send('DELETE', `/trouble/${id}`);
  onTestFinished(async () => void (await end()));
  return {
    /** Waits until a request has met it. The work of one whose answer is held back is done by then. */
    met: () => send('GET', `/trouble/${id}`),
    /** All is well again, and what was held back is answered. */
    end,
  };
}

/** Cuts the gateway connections of one person. */
export const cutConnections = ({ user }: Pick<Session, 'user'>): Promise<unknown> =>
  send('POST', '/trouble', { cut: user.id });

/** What the gateway tells this person comes so many milliseconds later, until the connection ends. */
export const slowDownGateway = ({ user }: Pick<Session, 'user'>, delay: number): Promise<unknown> =>
  send('POST', '/trouble', { slow: user.id, delay });

async function send(method: string, path: string, body?: object): Promise<unknown> {
  const response = await fetch(serverUrl + path, { method, body: body && JSON.stringify(body) });
  const text = await response.text();
  if (!response.ok) throw new Error(`${path}: ${response.status} ${text}`);
  return text ? JSON.parse(text) : null;
}
