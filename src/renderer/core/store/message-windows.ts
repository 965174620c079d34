/** The stretch of messages that is loaded of a channel, and how it changes. Pure functions. */
import type { GatewayFrame } from '../../../domain/frames.ts';
import { QUOTE_LENGTH } from '../../../domain/limits.ts';
import type { Id, Message, ReplyRef } from '../../../domain/records.ts';
import { MESSAGE_PAGE_SIZE } from '../api/index.ts';
import { keepSame } from './keep-same.ts';
import type { LoadMode, MessageWindow } from './types.ts';

const MAX_WINDOW_MESSAGES = 200;
/** While the user reads further up, new messages may lengthen the list so far. */
const MAX_SCROLLED_UP = MAX_WINDOW_MESSAGES * 1.5;

export const EMPTY_MESSAGE_WINDOW: MessageWindow = {
  items: [],
  loading: false,
  hasMore: true,
  hasNewer: false,
  unseen: 0,
  loaded: false,
  error: false,
};

/** Takes a loaded page into the window as it is by now. */
export function addPage(
  window: MessageWindow,
  mode: LoadMode,
  page: readonly Message[],
  meanwhile: readonly MessageFrame[] = [],
): MessageWindow {
  const { items } = window;
  const isFull = page.length >= MESSAGE_PAGE_SIZE;
  const done = { ...window, loading: false, loaded: true, error: false } as const;
  if (mode === 'older') {
    const all = [...lacking(catchUp(page, meanwhile, false), items), ...items];
    return {
      ...done,
      items: all.slice(0, MAX_WINDOW_MESSAGES),
      hasMore: isFull,
      hasNewer: window.hasNewer || all.length > MAX_WINDOW_MESSAGES,
    };
  }
  if (mode === 'newer') {
    const all = [...items, ...lacking(catchUp(page, meanwhile, !isFull), items)];
    return {
      ...done,
      items: all.slice(-MAX_WINDOW_MESSAGES),
      hasMore: window.hasMore || all.length > MAX_WINDOW_MESSAGES,
      hasNewer: isFull,
    };
  }
  const all = catchUp(page, meanwhile, true);
  return {
    ...done,
    items: keepSame(items, all.slice(-MAX_WINDOW_MESSAGES)),
    hasMore: isFull || all.length > MAX_WINDOW_MESSAGES,
    hasNewer: false,
    // Loaded again while somebody reads further up, it still has below what they haven't seen.
    unseen: window.hasNewer ? 0 : window.unseen,
  };
}

/**
 * The window that shows a page from somewhere in the history, and more of what comes after the message where that is
 * known; nothing when the message isn't in the page.
 */
export function windowAround(
  page: readonly Message[],
  messageId: Id,
  meanwhile: readonly MessageFrame[] = [],
  after: readonly Message[] = [],
): MessageWindow | undefined {
  const place = page.findIndex(({ id }) => id === messageId);
  if (place < 0) return undefined;
  const half = MESSAGE_PAGE_SIZE / 2;
  const below = page.length - place - 1;
  // Whole pages come as long as there are more.
  const isMore = after.length > below;
  const hasNewer = isMore ? after.length % MESSAGE_PAGE_SIZE === 0 : below >= half;
  return {
    ...EMPTY_MESSAGE_WINDOW,
    items: catchUp(isMore ? [...page.slice(0, place + 1), ...after] : page, meanwhile, !hasNewer),
    loaded: true,
    hasMore: place + 1 >= half,
    hasNewer,
  };
}

/** Takes a message that was just written. */
export function addNewMessage(
  window: MessageWindow,
  message: Message,
  { mine, scrolledUp }: { mine: boolean; scrolledUp: boolean },
): MessageWindow {
  if (!window.loaded || window.items.some(({ id }) => id === message.id)) return window;
  const unseen = window.unseen + 1;
  if (window.hasNewer) return { ...window, unseen };
  const items = window.items.toSpliced(
    window.items.findLastIndex((i) => i.created_at + i.id <= message.created_at + message.id) + 1,
    0,
    message,
  );
  if (mine || !scrolledUp) {
    return {
      ...window,
      items: items.slice(-MAX_WINDOW_MESSAGES),
      hasMore: window.hasMore || items.length > MAX_WINDOW_MESSAGES,
      unseen: mine ? 0 : window.unseen,
    };
  }
  return items.length > MAX_SCROLLED_UP
    ? { ...window, hasNewer: true, unseen }
    : { ...window, items, unseen };
}

/** Changes what is loaded; the same window when nothing changes. */
export function changeItems(window: MessageWindow, change: (items: Message[]) => Message[]): MessageWindow {
  const items = change(window.items);
  return items === window.items ? window : { ...window, items };
}

/** The messages with one of them in its new version, which shows in the answers to it too. */
export function withNewVersion(items: Message[], message: Message): Message[] {
  const place = items.findLastIndex(({ id }) => id === message.id);
  const before = items[place];
  const changed = before ? items.with(place, mergeMessage(before, message)) : items;
  if (before?.content === message.content) return changed;
  const content = message.content.slice(0, QUOTE_LENGTH);
  return changeQuotes(changed, [message.id], (reply) => ({ ...reply, content }));
}

export function withoutMessages(items: Message[], ids: readonly Id[]): Message[] {
  const left = items.filter(({ id }) => !ids.includes(id));
  return changeQuotes(left.length === items.length ? items : left, ids, () => null);
}

function changeQuotes(
  items: Message[],
  ids: readonly Id[],
  change: (reply: ReplyRef) => ReplyRef | null,
): Message[] {
  const quotes = ({ reply_to }: Message) => reply_to && ids.includes(reply_to.id);
  if (!items.some(quotes)) return items;
  return items.map((message) =>
    quotes(message) ? { ...message, reply_to: change(message.reply_to!) } : message,
  );
}

/** What can have happened to a channel's messages while a page of them was on its way. */
type MessageFrame = Extract<
  GatewayFrame,
  { t: 'message_create' | 'message_update' | 'message_delete' | 'message_delete_bulk' }
>;

export const messageFrames = (frames: readonly GatewayFrame[], channelId: Id): MessageFrame[] =>
  frames.filter(
    (frame): frame is MessageFrame =>
      (frame.t === 'message_create' ||
        frame.t === 'message_update' ||
        frame.t === 'message_delete' ||
        frame.t === 'message_delete_bulk') &&
      frame.d.channel_id === channelId,
  );

/** The page as it is by now. New messages belong to it only when it reaches the present. */
function catchUp(
  page: readonly Message[],
  meanwhile: readonly MessageFrame[],
  reachesPresent: boolean,
): Message[] {
  let items = [...page];
  for (const { t, d } of meanwhile) {
    if (t === 'message_create') {
      if (reachesPresent) items.push(...lacking([d], items));
    } else if (t === 'message_update') {
      items = withNewVersion(items, d);
    } else {
      items = withoutMessages(items, t === 'message_delete' ? [d.id] : d.ids);
    }
  }
  return items;
}

/** The new version of a message. What I reacted with is known here, not in a version made for everybody. */
function mergeMessage(before: Message, after: Message): Message {
  const mine = new Set(before.reactions?.filter(({ me }) => me).map(({ emoji }) => emoji));
  const reactions = after.reactions?.map((reaction) => ({
    ...reaction,
    me: reaction.me || mine.has(reaction.emoji),
  }));
  return { ...after, reactions: reactions ?? before.reactions };
}

export function changeMessage(items: Message[], id: Id, update: (message: Message) => Message): Message[] {
  // What changes is mostly recent.
  const place = items.findLastIndex((message) => message.id === id);
  if (place < 0) return items;
  const changed = update(items[place]!);
  return changed === items[place] ? items : items.with(place, changed);
}

function lacking(messages: readonly Message[], present: readonly Message[]): Message[] {
  const ids = new Set(present.map(({ id }) => id));
  return messages.filter(({ id }) => !ids.has(id));
}
