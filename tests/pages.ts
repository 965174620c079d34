/** What tests of the page use of the real server: its address, people, and trouble on request. */
import { inject } from 'vitest';
import type { Session } from '../src/domain/records.ts';
import type { TroubleRule } from '../src/server/trouble.ts';

declare module 'vitest' {
  export interface ProvidedContext {
    serverUrl: string;
  }
}

export const serverUrl: string = inject('serverUrl');

/** Test files run side by side: each ends only its own trouble. */
const by = crypto.randomUUID();
let count = 0;

/** A new account with a name that no other test has. */
export async function signUp(name = 'kisi'): Promise<Session> {
  const username = `${name}.${Date.now().toString(36)}${count++}`;
  return (await post('/api/auth/register', { username, password: 'uzun bir şifre' })) as Session;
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

/** Makes the server misbehave (see the rule's fields); `endTrouble` makes all well again. */
export const makeTrouble = (rule: TroubleRule): Promise<unknown> => post('/trouble', { ...rule, by });
/** Cuts the gateway connections of one person, or of all. */
export const cutConnections = (userId?: string): Promise<unknown> =>
  post('/trouble', { cut: userId ?? true });
export const endTrouble = (): Promise<unknown> => post('/trouble', { by });

async function post(path: string, body: object): Promise<unknown> {
  const response = await fetch(serverUrl + path, { method: 'POST', body: JSON.stringify(body) });
  const text = await response.text();
  if (!response.ok) throw new Error(`${path}: ${response.status} ${text}`);
  return text ? JSON.parse(text) : null;
}
