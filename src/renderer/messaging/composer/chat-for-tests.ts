/** What tests of writing share: somebody signed in to the real server, at a channel of their own. */
import { vi } from 'vitest';
import { as, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { Channel, Server, ServerPayload, Session } from '../../../domain/records.ts';
import { apiConfig } from '../../core/api/index.ts';
import { loadWhatIsNeededSoon } from '../../core/lazy.ts';
import { ClientStore } from '../../core/store/index.ts';
import '../late.ts';

await loadWhatIsNeededSoon();

export interface Chat {
  me: Session;
  channel: Channel;
}

export async function openChat(): Promise<Chat> {
  apiConfig.baseUrl = serverUrl;
  const me = await signUp('ali');
  const server = (await as(me.token, 'POST /api/servers', { name: 'Masa', template: 'blank' })) as Server;
  const { channels } = (await as(me.token, `GET /api/servers/${server.id}`)) as ServerPayload;
  const channel = channels.find(({ kind }) => kind === 'text')!;
  const { signIn, selectServer, selectChannel } = ClientStore.getState();
  await signIn(me.token, me.user);
  await selectServer(server.id);
  selectChannel(server.id, channel.id);
  const isReady = () => {
    const { gatewayStatus, messages } = ClientStore.getState();
    return gatewayStatus === 'open' && messages[channel.id]?.loaded;
  };
  await vi.waitUntil(isReady, { timeout: 10_000 });
  return { me, channel };
}

export function leaveChat(): void {
  window.fetch = fetch;
  fates = [];
  ClientStore.getState().signOut();
  localStorage.clear();
  vi.restoreAllMocks();
}

type Ask = () => Promise<Response>;
type Fate = (ask: Ask) => Promise<Response>;

const { fetch } = window;
let fates: { words: RegExp; next: Fate[] }[] = [];

/**
 * Decides how the next requests fare whose method and address fit. Here and not at the server, whose troubles
 * would meet the tests that run beside this one.
 */
export function interfere(words: RegExp, ...next: Fate[]): void {
  fates.push({ words, next });
  window.fetch = (address, options) => {
    const ask = () => fetch(address, options);
    const fate = fates.find((f) => f.next.length && f.words.test(`${options?.method} ${String(address)}`));
    return fate ? fate.next.shift()!(ask) : ask();
  };
}

export const refused = (): Promise<Response> => Promise.resolve(new Response('{}', { status: 503 }));

export async function answerLost(ask: Ask): Promise<Response> {
  await ask();
  throw new TypeError('Failed to fetch');
}

export const answeredAfter =
  (ms: number) =>
  async (ask: Ask): Promise<Response> => {
    const answer = await ask();
    await new Promise((resolve) => setTimeout(resolve, ms));
    return answer;
  };
