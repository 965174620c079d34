/**
 * When a channel counts as read, and telling the server. A channel is being read while it is open at its newest
 * message before the user's eyes.
 */
import type { Id, Message } from '../../../domain/records.ts';
import { isAnswerLost, restApi } from '../api/index.ts';
import { readLocalText, writeLocalText } from '../stores/local-data.ts';
import { readLastLocation } from '../stores/last-location.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { change, changeInPlace, peek, put } from './client-store.ts';
import { HOME_KEY, HOME_LOCATION } from './constants.ts';
import { dropChannelMessages, loadMessages, resetUnseen, touchMessageCache } from './load-messages.ts';
import { withoutMarks } from './marks.ts';
import { isPlaceSeen, openChannelId } from './open-channel.ts';

const HELD_UNREAD_KEY = 'korva.heldUnread';
const ACK_DELAY_MS = 700;
const ACK_AGAIN_MS = 5000;

/** Channels whose message list isn't at its bottom. */
const scrolledUpChannels = new Set<Id>();
/** By channel: the acknowledgement that waits. */
const waitingAcks = new Map<Id, { timer: ReturnType<typeof setTimeout>; send(): void }>();
/** Opened while nobody looked: it is read when the window becomes active. */
let pendingReadChannel: Id | null = null;
/** Marked unread while it was open: being open doesn't read it. */
let heldUnreadChannel = readHeldUnread();

export const isHeldUnread = (channelId: Id): boolean => heldUnreadChannel === channelId;

export function setHeldUnread(channelId: Id | null): void {
  if (heldUnreadChannel === channelId) return;
  heldUnreadChannel = channelId;
  writeLocalText(HELD_UNREAD_KEY, channelId);
}

export const isScrolledUp = (channelId: Id): boolean => scrolledUpChannels.has(channelId);

/** Its newest messages are here to be seen. */
function hasPresent(channelId: Id): boolean {
  const window = peek().messages[channelId];
  return Boolean(window?.loaded && !window.hasNewer && window.loading !== 'latest');
}

/** Its list is at the bottom, and that is the newest message. */
export const isAtPresent = (channelId: Id): boolean =>
  !scrolledUpChannels.has(channelId) && hasPresent(channelId);

export const isReadingChannel = (channelId: Id): boolean =>
  openChannelId() === channelId && isPlaceSeen() && isAtPresent(channelId) && !isHeldUnread(channelId);

export function markRead(channelId: Id): void {
  if (isHeldUnread(channelId)) return;
  clearMarks(channelId);
  const { messages, readStates, readAt, readStatesLoaded } = peek();
  const window = messages[channelId];
  const newest = window?.hasNewer ? undefined : window?.items.at(-1);
  if (!newest || !readStatesLoaded || readStates[channelId] === newest.id) return;
  // After a deletion the newest message may be older than the read point, which only moves forward.
  if (newest.created_at <= (readAt[channelId] ?? '')) return;
  moveReadPoint(newest);
  scheduleAck(channelId, newest.id);
}

export const moveReadPoint = ({ id, channel_id, created_at }: Message): void =>
  change(({ readStates, readAt }) => ({
    readStates: changeInPlace(readStates, channel_id, id),
    readAt: changeInPlace(readAt, channel_id, created_at),
  }));

export function clearMarks(channelId: Id): void {
  const { unread, mentions, dms } = peek();
  if (unread[channelId] || mentions[channelId]) {
    change((state) => withoutMarks(state, [channelId]));
  }
  const dm = dms[channelId];
  if (dm?.unread) change((state) => ({ dms: put(state.dms, channelId, { ...dm, unread: 0 }) }));
}

/** Quick reads of one channel send one acknowledgement, of the latest message. */
function scheduleAck(channelId: Id, messageId: Id, delay = ACK_DELAY_MS): void {
  cancelAck(channelId);
  const send = () => {
    cancelAck(channelId);
    sendAck(channelId, messageId);
  };
  waitingAcks.set(channelId, { timer: setTimeout(send, delay), send });
}

/** Before a connection begins: it tells what is unread. */
export function sendWaitingAcks(): void {
  for (const { send } of waitingAcks.values()) send();
}

/** A lost one goes out again, unless there is a newer one: what was read would be unread elsewhere, and here later. */
export const sendAck = (channelId: Id, messageId: Id): void =>
  void restApi.ack(channelId, messageId).catch((error: unknown) => {
    const isLatest = peek().readStates[channelId] === messageId && !waitingAcks.has(channelId);
    if (isLatest && isAnswerLost(error)) scheduleAck(channelId, messageId, ACK_AGAIN_MS);
  });

export function cancelAck(channelId: Id): void {
  clearTimeout(waitingAcks.get(channelId)?.timer);
  waitingAcks.delete(channelId);
}

/** Nothing counts as read before it is here: whoever leaves before that would never hear of it. */
export function markReadWhenActive(channelId: Id): void {
  if (!hasPresent(channelId)) return;
  if (!isPlaceSeen()) {
    pendingReadChannel = channelId;
    return;
  }
  if (pendingReadChannel === channelId) pendingReadChannel = null;
  markRead(channelId);
}

/** Shows a channel: loads what is missing and counts it as read. */
export function openChannel(channelId: Id): void {
  touchMessageCache(channelId);
  const window = peek().messages[channelId];
  if (window?.loaded && window.loading !== 'latest') return markReadWhenActive(channelId);
  void loadMessages(channelId).then(() => {
    if (openChannelId() === channelId) markReadWhenActive(channelId);
  });
}

/** The user came back to the window, or what lay over the channel is gone. */
export function readWhatIsOpen(): void {
  const channelId = openChannelId();
  const wasPending = channelId !== null && channelId === pendingReadChannel;
  pendingReadChannel = null;
  if (!channelId) return;
  if (wasPending) markReadWhenActive(channelId);
  else if (isReadingChannel(channelId)) markRead(channelId);
}

/** The message list says when it leaves its bottom and when it's back there. */
export function setChannelAtBottom(channelId: Id, atBottom: boolean): void {
  if (!atBottom) {
    scrolledUpChannels.add(channelId);
    return;
  }
  scrolledUpChannels.delete(channelId);
  resetUnseen(channelId);
  const { unread, mentions, dms } = peek();
  const hasMarks = unread[channelId] || mentions[channelId] || dms[channelId]?.unread;
  if (hasMarks && isReadingChannel(channelId)) markRead(channelId);
}

export function releaseUnread(channelId: Id): void {
  if (isHeldUnread(channelId)) setHeldUnread(null);
  markRead(channelId);
}

/** Ends the hold of a channel that the user has left. Who comes back finds the present, not the history. */
export function followOpenChannel(now: Id | null, before: Id | null): void {
  if (before && now !== before && peek().messages[before]?.hasNewer) dropChannelMessages(before);
  if (heldUnreadChannel && now !== heldUnreadChannel && (now || before === heldUnreadChannel))
    setHeldUnread(null);
}

emptyOnSignOut(() => {
  for (const { timer } of waitingAcks.values()) clearTimeout(timer);
  waitingAcks.clear();
  scrolledUpChannels.clear();
  pendingReadChannel = null;
  setHeldUnread(null);
});

/** After a reload the hold stays only on the channel that opens again. */
function readHeldUnread(): Id | null {
  const held = readLocalText(HELD_UNREAD_KEY);
  const { server, channels } = readLastLocation();
  const opens = server && channels[server === HOME_LOCATION ? HOME_KEY : server];
  if (held && held === opens) return held;
  writeLocalText(HELD_UNREAD_KEY, null);
  return null;
}
