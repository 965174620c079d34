/** What a new message does: it joins the list, and is read at once, or marked unread and told of. */
import type { NewMessage } from '../../../domain/frames.ts';
import type { Id } from '../../../domain/records.ts';
import { notifyChannelMessage, notifyDirectMessage } from '../notices/message-notices.ts';
import { sayMessage } from '../notices/spoken-messages.ts';
import { isBlocked } from '../people/blocked-store.ts';
import { displayNameWithNote } from '../people/notes-store.ts';
import { composerStore } from '../stores/composer-store.ts';
import { mentionsName } from '../tokens/index.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import { change, peek, put } from './client-store.ts';
import { updateWindow } from './events/messages.ts';
import { jumpToPresent } from './load-messages.ts';
import { channelById, displayNameIn } from './lookups.ts';
import { logMark } from './mark-log.ts';
import { capUnread, countUnread, withMentions, withUnread } from './marks.ts';
import { addNewMessage } from './message-windows.ts';
import { isPlaceSeen, isVoiceChannel, openChannelId, shownIn } from './open-channel.ts';
import {
  isAtPresent,
  isHeldUnread,
  isScrolledUp,
  markRead,
  moveReadPoint,
  setHeldUnread,
} from './reading.ts';

/**
 * Puts the message into the loaded window first, then moves the read point, and only then lets the
 * conversation or the channel decide between reading and marking. My own message that was sent on
 * takes neither way in a server channel, and in a conversation it leaves the count alone.
 */
export function takeNewMessage(message: NewMessage): void {
  const { channel_id: channelId, author, sent_on: isSentOn } = message;
  const isOwn = author.id === peek().me?.id;
  const mine = isOwn && !isSentOn;
  const { typing, typingStop } = composerStore.getState();
  if (typing[channelId]?.[author.id]) typingStop(channelId, author.id);
  if (mine && isHeldUnread(channelId)) setHeldUnread(null);
  // The window shows older history, where my message couldn't join the list. The jump isn't
  // awaited, so the steps below run before it is done.
  if (mine && peek().messages[channelId]?.hasNewer) void jumpToPresent(channelId);
  const facts = { mine, scrolledUp: isScrolledUp(channelId) };
  change((state) => updateWindow(state, channelId, (window) => addNewMessage(window, message, facts)));

  const dm = peek().dms[channelId];
  // Taken before this message is counted, so it tells of earlier ones only.
  const hasUnread = dm ? dm.unread > 0 : peek().unread[channelId];
  // The server has done the same for its author. What I sent on is nothing new to me, but no sign of reading either.
  if (mine || (isOwn && !hasUnread)) moveReadPoint(message);
  if (dm) takeDirectMessage(message, isOwn, mine);
  else if (mine) markRead(channelId);
  else if (!isOwn) onChannelMessage(message);
}

function takeDirectMessage(message: NewMessage, isOwn: boolean, mine: boolean): void {
  const { id, channel_id: channelId, created_at, author } = message;
  const isViewing = openChannelId() === channelId && isPlaceSeen();
  // Seeing the place isn't enough: a channel held unread, or one that isn't at its newest
  // messages, stays unread.
  const isRead = mine || (isViewing && !isHeldUnread(channelId) && isAtPresent(channelId));
  const blocked = isBlocked(author.id);
  if (isViewing && !isOwn && !blocked) sayMessage(message, displayNameWithNote(author));
  change(({ dms }) => {
    const dm = dms[channelId];
    // A conversation that was just opened for this message comes with it counted.
    if (!dm || dm.last_message_id === id) return undefined;
    // With two unread, a message from somebody else gives three, one from a blocked person or sent
    // on by me leaves two, and a read one gives zero.
    const unread = isRead ? 0 : isOwn || blocked ? dm.unread : capUnread(dm.unread + 1);
    return { dms: put(dms, channelId, { ...dm, last_message_id: id, last_message_at: created_at, unread }) };
  });
  // Looked up again, as the change above has put a new object in its place.
  const dm = peek().dms[channelId];
  if (isRead) markRead(channelId);
  else if (dm && !isOwn && !blocked && !isViewing) notifyDirectMessage(message, dm);
}

function onChannelMessage(message: NewMessage): void {
  const { channel_id: channelId, author } = message;
  const { knownChannels, currentServerId, voiceChatOpen } = peek();
  const serverId = knownChannels[channelId]?.server_id ?? channelById(channelId)?.server_id;
  const isOpen =
    serverId !== undefined && currentServerId === serverId && shownIn(peek(), serverId) === channelId;
  const isVoice = isVoiceChannel(channelId, serverId);
  const isViewing = isOpen && (!isVoice || voiceChatOpen) && isPlaceSeen();
  const blocked = isBlocked(author.id);
  if (isViewing && !blocked) sayMessage(message, displayNameIn(serverId, author));
  // Returns before the mark is logged: a message read on arrival must not look like a newer mark
  // to marksFromNow().
  if (isViewing && !isHeldUnread(channelId) && isAtPresent(channelId)) return markRead(channelId);

  // Logged ahead of the early return below, so newestMessageId() also knows of messages that mark
  // nothing.
  logMark(channelId, message.id);
  const mentionsMe = !blocked && isMentioned(message, serverId);
  // The chats of voice channels concern those who are in them.
  const isElsewhereInVoice = isVoice && !isMyVoiceChannel(channelId);
  const counts = !isElsewhereInVoice || isOpen;
  if (!counts && !mentionsMe) return;
  // Without a count withUnread() sets the mark and leaves the number as it was, so blocked people
  // make a channel unread but never add to it.
  if (counts) change((state) => (blocked ? withUnread(state, channelId) : countUnread(state, channelId)));
  if (mentionsMe) {
    change((state) => withMentions(state, channelId, (state.mentions[channelId] ?? 0) + 1));
  }
  if (serverId && !blocked && !isViewing) {
    notifyChannelMessage(message, serverId, { mentionsMe, isElsewhereInVoice });
  }
}

function isMentioned({ content, calls_role }: NewMessage, serverId: Id | undefined): boolean {
  const { me, details } = peek();
  // The members are unknown while the server isn't loaded. The call of a role still counts then,
  // since it comes with the message.
  const members = (serverId && details[serverId]?.members) || [];
  const isMember = (username: string) => members.some(({ user }) => user.username === username);
  return calls_role || mentionsName(content, me?.username, isMember);
}

function isMyVoiceChannel(id: Id): boolean {
  // Any status but idle counts as being in the channel.
  const { status, channelId } = voiceSessionStore.getState();
  return status !== 'idle' && channelId === id;
}
