/** What a new message does: it joins the list, and is read at once, or marked unread and told of. */
import type { Id, Message } from '../../../domain/records.ts';
import { notifyChannelMessage, notifyDirectMessage } from '../notices/message-notices.ts';
import { isBlocked } from '../people/blocked-store.ts';
import { composerStore } from '../stores/composer-store.ts';
import { findMember } from './indexes.ts';
import { mentionsMyRoles, mentionsName } from '../tokens/index.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import { change, peek, put } from './client-store.ts';
import { updateWindow } from './events/messages.ts';
import { jumpToPresent } from './load-messages.ts';
import { channelById } from './lookups.ts';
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

export function takeNewMessage(message: Message): void {
  const { channel_id: channelId, author, kind } = message;
  const isOwn = author.id === peek().me?.id;
  // A copy of my announcement came without me.
  const mine = isOwn && kind !== 'crosspost';
  const { typing, typingStop } = composerStore.getState();
  if (typing[channelId]?.[author.id]) typingStop(channelId, author.id);
  if (mine && isHeldUnread(channelId)) setHeldUnread(null);
  if (mine && peek().messages[channelId]?.hasNewer) void jumpToPresent(channelId);
  const facts = { mine, scrolledUp: isScrolledUp(channelId) };
  change((state) => updateWindow(state, channelId, (window) => addNewMessage(window, message, facts)));

  // The server has done the same for its author.
  if (mine) moveReadPoint(message);
  if (peek().dms[channelId]) takeDirectMessage(message, mine);
  else if (mine) markRead(channelId);
  else if (!isOwn) onChannelMessage(message);
  // It is nothing new to me, but no sign of reading either.
  else if (!peek().unread[channelId]) moveReadPoint(message);
}

function takeDirectMessage(message: Message, mine: boolean): void {
  const { id, channel_id: channelId, created_at, author } = message;
  const isViewing = openChannelId() === channelId && isPlaceSeen();
  const isRead = mine || (isViewing && !isHeldUnread(channelId) && isAtPresent(channelId));
  const blocked = !mine && isBlocked(author.id);
  change(({ dms }) => {
    const dm = dms[channelId];
    // A conversation that was just opened for this message comes with it counted.
    if (!dm || dm.last_message_id === id) return undefined;
    const unread = isRead ? 0 : blocked ? dm.unread : capUnread(dm.unread + 1);
    return { dms: put(dms, channelId, { ...dm, last_message_id: id, last_message_at: created_at, unread }) };
  });
  const dm = peek().dms[channelId];
  if (isRead) markRead(channelId);
  else if (dm && !blocked && !isViewing) notifyDirectMessage(message, dm);
}

function onChannelMessage(message: Message): void {
  const { channel_id: channelId, author } = message;
  const { knownChannels, currentServerId, voiceChatOpen } = peek();
  const serverId = knownChannels[channelId]?.server_id ?? channelById(channelId)?.server_id;
  const isOpen =
    serverId !== undefined && currentServerId === serverId && shownIn(peek(), serverId) === channelId;
  const isVoice = isVoiceChannel(channelId, serverId);
  const isViewing = isOpen && (!isVoice || voiceChatOpen) && isPlaceSeen();
  if (isViewing && !isHeldUnread(channelId) && isAtPresent(channelId)) return markRead(channelId);

  logMark(channelId, message.id);
  const blocked = isBlocked(author.id);
  const mentionsMe = !blocked && isMentioned(message, serverId);
  // The chats of voice channels concern those who are in them.
  const isElsewhereInVoice = isVoice && !isMyVoiceChannel(channelId);
  const counts = !isElsewhereInVoice || isOpen;
  if (!counts && !mentionsMe) return;
  if (counts) change((state) => (blocked ? withUnread(state, channelId) : countUnread(state, channelId)));
  if (mentionsMe) {
    change((state) => withMentions(state, channelId, (state.mentions[channelId] ?? 0) + 1));
  }
  if (serverId && !blocked && !isViewing) {
    notifyChannelMessage(message, serverId, { mentionsMe, isElsewhereInVoice });
  }
}

function isMentioned({ content }: Message, serverId: Id | undefined): boolean {
  const { me, details } = peek();
  const loaded = serverId && content.includes('@') && details[serverId];
  const isMember = (username: string) =>
    Boolean(loaded && loaded.members.some(({ user }) => user.username === username));
  if (mentionsName(content, me?.username, isMember)) return true;
  return Boolean(
    loaded && mentionsMyRoles(content, findMember(loaded.members, me?.id)?.roles ?? [], loaded.roles),
  );
}

function isMyVoiceChannel(id: Id): boolean {
  const { status, channelId } = voiceSessionStore.getState();
  return status !== 'idle' && channelId === id;
}
