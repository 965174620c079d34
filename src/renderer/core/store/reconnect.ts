/** After every connection: what was shown is brought up to date, everything else when it's next looked at. */
import type { Ready } from '../../../domain/frames.ts';
import type { Id } from '../../../domain/records.ts';
import { resetReactorsCache } from '../caches/index.ts';
import { setBlockedList } from '../people/blocked-store.ts';
import { loadNotes } from '../people/notes-store.ts';
import { setServerTime } from '../server-time.ts';
import { composerStore } from '../stores/composer-store.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import { staleServers } from './stale-servers.ts';
import { pause } from '../api/account-session.ts';
import { change, peek } from './client-store.ts';
import { HOME_KEY } from './constants.ts';
import { updateWindow } from './events/messages.ts';
import { jumpToPresent, keepWindows, loadAround, loadMessages, runningLoad } from './load-messages.ts';
import { isAsNewAs } from './moments.ts';
import { openChannelId } from './open-channel.ts';
import {
  isAtPresent,
  isHeldUnread,
  isReadingChannel,
  isScrolledUp,
  markRead,
  markReadWhenActive,
  openChannel,
} from './reading.ts';
import { loadQuietly } from './reload-server.ts';
import { selectDm, selectServer } from './selection.ts';
import { selectFirstServer } from './servers.ts';
import type { ClientState } from './types.ts';

const RETRY_MS = 2000;

export function afterReady(
  ready: Partial<Ready>,
  { readStatesLoaded, details: loaded }: ClientState,
): () => void {
  if (ready.now) setServerTime(ready.now);
  // Taken now: the map may change with the state.
  const wasLoaded = new Set(Object.keys(loaded));
  return () => {
    resetReactorsCache();
    if (ready.blocked) setBlockedList(ready.blocked);
    // The first time they come with the session.
    if (readStatesLoaded) void loadNotes();
    if (!readStatesLoaded) reopenConversation(ready);
    updateServers(ready, wasLoaded);
    const channelId = openChannelId();
    keepWindows((id) => id === channelId);
    if (!channelId) return;
    if (readStatesLoaded) countMissed(channelId);
    void reloadOpenChannel(channelId, ready).then(() => {
      // At the start it was opened before anybody knew what was read. Who is further up by now reads the rest later.
      const hasUnseen = peek().messages[channelId]?.unseen;
      if (!readStatesLoaded && openChannelId() === channelId && !hasUnseen) markReadWhenActive(channelId);
    });
  };
}

/** For who reads further up: what was written without a connection is as new as what comes with one. */
function countMissed(channelId: Id): void {
  const { unreadCount, dms } = peek();
  const count = dms[channelId]?.unread ?? unreadCount[channelId] ?? 0;
  if (!isScrolledUp(channelId) || isHeldUnread(channelId)) return;
  change((state) =>
    updateWindow(state, channelId, (old) => (old.unseen < count ? { ...old, unseen: count } : old)),
  );
}

function reopenConversation({ dms }: Partial<Ready>): void {
  const { currentServerId, homeView, lastChannel } = peek();
  const last = lastChannel[HOME_KEY];
  if (!currentServerId && !homeView && dms?.some(({ id }) => id === last)) selectDm(last!);
}

function updateServers(ready: Partial<Ready>, wasLoaded: ReadonlySet<Id>): void {
  const { servers, details, currentServerId } = peek();
  for (const id of Object.keys(details)) if (!isAsNewAs(ready, id)) staleServers.add(id);
  const update = (id: Id) => staleServers.has(id) && loadQuietly(id);
  if (currentServerId) {
    if (!servers.some(({ id }) => id === currentServerId)) selectFirstServer();
    else if (wasLoaded.has(currentServerId)) update(currentServerId);
    else void selectServer(currentServerId);
  }
  // Where I talk, rights and names matter at once too.
  const { serverId } = voiceSessionStore.getState();
  if (!serverId || serverId === currentServerId || !servers.some(({ id }) => id === serverId)) return;
  if (details[serverId]) update(serverId);
  else loadQuietly(serverId);
}

/** Brings the messages that are shown up to date, and keeps the place where the user reads. */
async function reloadOpenChannel(channelId: Id, ready: Partial<Ready> = {}): Promise<void> {
  const running = runningLoad(channelId);
  if (running) {
    // What it brings may have been read from the server before the connection was there to tell of the rest.
    await running;
    if (openChannelId() === channelId) await reloadOpenChannel(channelId, ready);
    return;
  }
  const window = peek().messages[channelId];
  // The first load may have failed for the same reason as the connection.
  if (!window?.loaded) return window?.error ? openChannel(channelId) : undefined;
  if (!isAsNewAs(ready, channelId)) await loadAgain(channelId);
  if (isReadingChannel(channelId)) markRead(channelId);
}

async function loadAgain(channelId: Id): Promise<void> {
  const place = editedIn(channelId) ?? (isAtPresent(channelId) ? null : firstVisibleMessageId());
  // Whoever goes to the end before that place is loaded would miss what was written meanwhile.
  if (place) change((state) => updateWindow(state, channelId, (old) => ({ ...old, hasNewer: true })));
  if (!place || !(await loadAround(channelId, place))) await loadMessages(channelId);
  // Who was at the present gets back there, even if that request was lost.
  const isLeftBehind = () =>
    openChannelId() === channelId &&
    !isScrolledUp(channelId) &&
    !isAtPresent(channelId) &&
    !editedIn(channelId);
  while (isLeftBehind()) {
    await pause(RETRY_MS);
    if (isLeftBehind()) await jumpToPresent(channelId);
  }
}

/** The message that the user is changing there. It stays, however much was written since. */
function editedIn(channelId: Id): Id | undefined {
  const { editing } = composerStore.getState();
  return peek().messages[channelId]?.items.find(({ id }) => id === editing)?.id;
}

/** The uppermost message that the user sees, in the list that shows the chat. */
function firstVisibleMessageId(): Id | undefined {
  const log = document.querySelector('[role="log"][data-chat-log]');
  const top = log?.getBoundingClientRect().top ?? 0;
  const rows = Array.from(log?.querySelectorAll<HTMLElement>('[data-mid]') ?? []);
  return rows.find(
    (row) => !row.dataset.mid?.startsWith('pending:') && row.getBoundingClientRect().bottom > top,
  )?.dataset.mid;
}
