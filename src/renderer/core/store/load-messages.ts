/** Loads messages of a channel into its window, and keeps the windows of the few channels opened last. */
import type { GatewayFrame } from '../../../domain/frames.ts';
import type { Id, Message } from '../../../domain/records.ts';
import { MESSAGE_PAGE_SIZE, restApi } from '../api/index.ts';
import { underOwnChanges } from '../own-changes.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { change, ClientStore, peek, without } from './client-store.ts';
import { pollEvents } from './events/polls.ts';
import { reactionEvents } from './events/reactions.ts';
import { userEvents } from './events/users.ts';
import { recordFrames } from './frame-recorder.ts';
import { framesAfter, noteMoment } from './moments.ts';
import { addPage, EMPTY_MESSAGE_WINDOW, messageFrames, windowAround } from './message-windows.ts';
import type { LoadMode, MessageWindow } from './types.ts';

const MESSAGE_CACHE_CHANNELS = 5;
/** Nothing that shows a message is lower. */
const LEAST_ROW_PX = 20;

/** The channels whose windows are kept, the last opened first. */
let messageCacheOrder: Id[] = [];
/** One load a channel runs at a time. Its answer counts only while its window still waits for it. */
const pendingMessageLoads = new Map<Id, Promise<void>>();
/** The message that each channel is to be shown around; whoever asks for the present takes it back. */
const wanted = new Map<Id, Id>();

/** Joins the load that runs for the channel, whatever its mode. Never fails: the window tells. */
export function loadMessages(channelId: Id, mode: LoadMode = 'latest'): Promise<void> {
  const { hasMore, hasNewer } = windowOf(channelId);
  const joined = runningLoad(channelId);
  if (joined) return joined;
  if ((mode === 'older' && !hasMore) || (mode === 'newer' && !hasNewer)) return Promise.resolve();
  const load: Promise<void> = fetchPage(channelId, mode).then((take) => {
    if (runningLoad(channelId) === load) take();
    if (pendingMessageLoads.get(channelId) === load) pendingMessageLoads.delete(channelId);
  });
  pendingMessageLoads.set(channelId, load);
  updateWindow(channelId, (window) => ({ ...window, loading: mode, error: false }));
  return load;
}

export const runningLoad = (channelId: Id): Promise<void> | undefined =>
  windowOf(channelId).loading ? pendingMessageLoads.get(channelId) : undefined;

/** Asks for a page of messages. Returns what takes the answer into the window. */
async function fetchPage(channelId: Id, mode: LoadMode): Promise<() => void> {
  const { items } = windowOf(channelId);
  const place =
    mode === 'older' ? { before: items[0]?.id } : mode === 'newer' ? { after: items.at(-1)?.id } : {};
  const meanwhile = recordFrames();
  const page = await restApi.messages(channelId, place).catch(() => null);
  meanwhile.stop();
  const news = framesAfter(page, meanwhile.frames);
  return () => {
    noteMoment(channelId, mode === 'latest' && !news.length ? page : null);
    updateWindow(channelId, (window) =>
      page
        ? addPage(window, mode, page, messageFrames(news, channelId))
        : {
            ...window,
            loading: false,
            error: !window.loaded,
            // The newest ones are loaded again when some may have been missed: without them this isn't the present.
            hasNewer: window.hasNewer || (mode === 'latest' && window.loaded),
          },
    );
    repeatChanges(news);
  };
}

/**
 * Does once more what else changed messages while they were loaded: a name, votes, or reactions that tell their new
 * count. It makes no difference to messages that came with it.
 */
function repeatChanges(frames: readonly GatewayFrame[]): void {
  underOwnChanges(() => {
    for (const { t, d } of frames) {
      if (t === 'user_update') change((state) => userEvents[t]!(state, d));
      if (t === 'poll_update') change((state) => pollEvents[t]!(state, d));
      if ((t === 'reaction_add' || t === 'reaction_remove') && d.count !== undefined)
        change((state) => reactionEvents[t]!(state, d));
    }
  });
}

/** Shows the message and what stands around it, unless something else is wanted by then. False when it can't be had. */
export async function loadAround(channelId: Id, messageId: Id): Promise<boolean> {
  wanted.set(channelId, messageId);
  const meanwhile = recordFrames();
  // What is around it may be too little below it to fill the list, and the message couldn't stand where it should.
  const [page, after] = await Promise.all([
    restApi.messagesAround(channelId, messageId).catch(() => []),
    loadAfter(channelId, messageId),
  ]);
  meanwhile.stop();
  const isWanted = wanted.get(channelId) === messageId;
  // An answer from before the connection may lack what was written while there was none.
  if (isWanted && meanwhile.frames.some(({ t }) => t === 'ready')) return loadAround(channelId, messageId);
  const window = windowAround(page, messageId, messageFrames(meanwhile.frames, channelId), after);
  if (!window) return false;
  if (!isWanted) return true;
  noteMoment(channelId);
  updateWindow(channelId, ({ unseen }) => ({ ...window, unseen }));
  repeatChanges(meanwhile.frames);
  return true;
}

/** What comes after a message: at least as much as fills the window, if there is so much. */
async function loadAfter(channelId: Id, messageId: Id): Promise<Message[]> {
  const after: Message[] = [];
  let page: Message[];
  do {
    page = await restApi.messages(channelId, { after: after.at(-1)?.id ?? messageId }).catch(() => []);
    after.push(...page);
  } while (page.length >= MESSAGE_PAGE_SIZE && after.length * LEAST_ROW_PX < window.innerHeight);
  return after;
}

export async function jumpToPresent(channelId: Id): Promise<void> {
  wanted.delete(channelId);
  // A page that is being loaded would leave the window in the history.
  while (windowOf(channelId).hasNewer) {
    const joined = runningLoad(channelId);
    if (!joined) return loadMessages(channelId);
    await joined;
  }
  resetUnseen(channelId);
}

export function resetUnseen(channelId: Id): void {
  const window = peek().messages[channelId];
  if (window?.unseen && !window.hasNewer) updateWindow(channelId, (old) => ({ ...old, unseen: 0 }));
}

/** Keeps the channel's window, and drops that of the channel opened longest ago. */
export function touchMessageCache(channelId: Id): void {
  messageCacheOrder = [channelId, ...messageCacheOrder.filter((id) => id !== channelId)].slice(
    0,
    MESSAGE_CACHE_CHANNELS,
  );
  keepWindows((id, window) => messageCacheOrder.includes(id) || window.loading !== false);
}

export function keepWindows(isKept: (channelId: Id, window: MessageWindow) => boolean): void {
  const { messages } = ClientStore.getState();
  const dropped = Object.keys(messages).filter((id) => !isKept(id, messages[id]!));
  if (dropped.length) ClientStore.setState({ messages: without(messages, dropped) });
}

export const dropChannelMessages = (channelId: Id): void => keepWindows((id) => id !== channelId);

emptyOnSignOut(() => {
  messageCacheOrder = [];
  wanted.clear();
  pendingMessageLoads.clear();
});

const windowOf = (channelId: Id): MessageWindow => peek().messages[channelId] ?? EMPTY_MESSAGE_WINDOW;

const updateWindow = (channelId: Id, update: (window: MessageWindow) => MessageWindow): void =>
  ClientStore.setState(({ messages }) => ({
    messages: { ...messages, [channelId]: update(messages[channelId] ?? EMPTY_MESSAGE_WINDOW) },
  }));
