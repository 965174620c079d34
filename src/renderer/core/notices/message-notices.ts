/** What the user hears and sees of new messages: which of them sound, and which show outside the window. */
import type { DmChannel, Id, Message } from '../../../domain/records.ts';
import { displayNameWithNote } from '../people/notes-store.ts';
import { peek } from '../store/client-store.ts';
import { DM_SCOPE } from '../store/constants.ts';
import { channelNameById, dmDisplayName, isDnd, serverMemberCount } from '../store/lookups.ts';
import { isWindowActive } from '../store/open-channel.ts';
import { storeHooks } from '../store/store-hooks.ts';
import { findMember } from '../store/indexes.ts';
import { steadyNow } from '../server-time.ts';
import { requestAttention } from './attention.ts';
import type { CustomSoundKind } from './custom-sounds.ts';
import { type DesktopNotice, showDesktopNotice } from './desktop-notices.ts';
import { matchesKeyword } from './keywords.ts';
import { playNotificationSound } from './notification-sounds.ts';
import { isMuteActive, isPlaceMuted, notifyStore, placeNotifyLevel } from './notify-store.ts';
import { quietState } from './quiet.ts';
import { noticeText, sayMessage } from './spoken-messages.ts';
import { isTellingWindow } from './telling-window.ts';

const NOTICE_SOUND_GAP_MS = 900;

/** When something sounded last: anything, and what is meant for me. */
let lastSound = -Infinity;
let lastStrongSound = -Infinity;

/** A mention is heard after a message that just sounded, a message after a mention is not. */
export function playNoticeSound(kind: CustomSoundKind): void {
  if (!isTellingWindow()) return;
  const now = steadyNow();
  const isStrong = kind !== 'message';
  if (now - (isStrong ? lastStrongSound : lastSound) < NOTICE_SOUND_GAP_MS) return;
  lastSound = now;
  if (isStrong) lastStrongSound = now;
  playNotificationSound(kind);
}

/** A message from somebody else in a server, in a channel that the user isn't looking at. */
export function notifyChannelMessage(
  message: Message,
  serverId: Id,
  { mentionsMe, isElsewhereInVoice }: { mentionsMe: boolean; isElsewhereInVoice: boolean },
): void {
  const { channel_id: channelId, content } = message;
  const settings = notifyStore.getState();
  const place = { server_id: serverId, forum: peek().knownChannels[channelId]?.forum };
  if (isPlaceMuted(channelId, place, settings) || isDnd()) return;
  const level = placeNotifyLevel(channelId, place, serverMemberCount(serverId), settings);
  const isStrong = mentionsMe || matchesKeyword(content);
  if (level === 'none' || (!isStrong && (level === 'mentions' || isElsewhereInVoice))) return;
  announce(isStrong ? 'mention' : 'message', message, () => {
    const { author } = message;
    const member = findMember(peek().details[serverId]?.members, author.id);
    return {
      title: channelPath(serverId, channelId),
      authorName: member?.nick ?? undefined,
      showAuthor: true,
      serverId,
    };
  });
}

/** A message from somebody else in a conversation that the user isn't looking at. */
export function notifyDirectMessage(message: Message, dm: DmChannel): void {
  if (dm.request || isMuteActive(notifyStore.getState().channels[dm.id]) || isDnd()) return;
  const isGroup = dm.kind === 'group';
  announce('dm', message, () => ({
    title: isGroup ? dmDisplayName(dm) : displayNameWithNote(message.author),
    showAuthor: isGroup,
    serverId: DM_SCOPE,
  }));
}

type Heading = Pick<DesktopNotice, 'title' | 'authorName' | 'showAuthor'> & { serverId: Id };

/** The sound, with words for what is meant for me; for somebody who isn't at the window the taskbar and a notice. */
function announce(kind: CustomSoundKind, message: Message, headingOf: () => Heading): void {
  const { messageSound, desktop } = notifyStore.getState();
  const quiet = quietState();
  if (messageSound && !quiet.sound) playNoticeSound(kind);
  if (isWindowActive() && kind !== 'message' && !quiet.sound) {
    const { title, showAuthor, authorName } = headingOf();
    sayMessage(message, showAuthor ? `${title}, ${authorName ?? message.author.display_name}` : title);
  }
  if (isWindowActive() || quiet.desktop) return;
  requestAttention();
  if (!desktop) return;
  const { id: messageId, channel_id: channelId, author, kind: messageKind } = message;
  const { serverId, ...heading } = headingOf();
  showDesktopNotice({
    ...heading,
    key: channelId,
    author,
    ...(messageKind === 'join' && { showAuthor: false }),
    text: noticeText(message),
    onClick: () => storeHooks.openMessageLinkLater?.({ serverId, channelId, messageId }),
    stillWanted: noticeStillWanted,
  });
}

const noticeStillWanted = (): boolean => !isDnd() && !quietState().desktop;

/** "Server › #forum › post" */
function channelPath(serverId: Id, channelId: Id): string {
  const { servers, knownChannels } = peek();
  const known = knownChannels[channelId];
  const forum = known?.forum && channelNameById(known.forum);
  const name = channelNameById(channelId);
  return [
    servers.find(({ id }) => id === serverId)?.name,
    forum && `#${forum}`,
    name && (known?.post ? name : `#${name}`),
  ]
    .filter(Boolean)
    .join(' › ');
}
