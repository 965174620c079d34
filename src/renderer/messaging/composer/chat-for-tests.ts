/** What tests of writing share: somebody signed in to the real server, at a channel of their own. */
import { vi } from 'vitest';
import { as, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { Channel, Server, ServerPayload, Session } from '../../../domain/records.ts';
import { apiConfig } from '../../core/api/index.ts';
import { loadWhatIsNeededSoon } from '../../core/load-soon.ts';
import { ClientStore } from '../../core/store/index.ts';
import '../late.ts';

// Awaited at the top level, so a test file that imports this doesn't run before the loading is
// done.
await loadWhatIsNeededSoon();

export interface Chat {
  me: Session;
  channel: Channel;
}

/**
 * The base address is set first, because signIn and the store calls after it go to that server.
 * Needs a text channel in what the 'blank' template makes.
 */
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
  // An open gateway alone isn't enough: tests read the channel's message list right away.
  const isReady = () => {
    const { gatewayStatus, messages } = ClientStore.getState();
    return gatewayStatus === 'open' && messages[channel.id]?.loaded;
  };
  await vi.waitUntil(isReady);
  return { me, channel };
}

/**
 * Signing out goes before the clearing, since drafts.ts writes unsaved drafts to localStorage when
 * the account changes.
 */
export function leaveChat(): void {
  ClientStore.getState().signOut();
  localStorage.clear();
  vi.restoreAllMocks();
}
