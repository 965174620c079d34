/** What happens between Enter and the queue: what can't be sent yet stays, and the user is told why. */
import { MESSAGE_MAX_LENGTH } from '../../../domain/limits.ts';
import type { Id } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { composerStore } from '../../core/stores/index.ts';
import { encodeChannelMentions, encodeRoleMentions } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import type { ChatChannel } from '../shared/chat-channel.ts';
import type { OutgoingMessage } from '../outbox/send-queue.ts';
import { unreadMarkStore } from '../list/unread-mark-store.ts';
import { queueMessage } from '../outbox/send-queue.ts';
import { draftStore } from '../shared/draft-store.ts';
import { clearUploads } from '../uploads/upload-store.ts';
import { setText } from './drafts.ts';
import { resolveEmojiShortcodes } from './resolve-emoji-shortcodes.ts';
import { formatCountdown, slowModeRemaining } from './slow-mode.ts';

/** Sends the draft with its files. False when there is nothing to send or it can't go now. */
export function sendComposerMessage(channel: ChatChannel, slowmode: number): boolean {
  // Reads the draft once, at the start. Each refusal below returns before anything is written, so
  // the text and its uploads stay in the draft as they were.
  const { id } = channel;
  const drafts = draftStore.getState();
  const text = (drafts.text[id] ?? '').trim();
  const uploads = drafts.uploads[id] ?? [];
  // An upload without an attachment adds nothing here: three uploads of which two are finished
  // give two attachments.
  const attachments = uploads.flatMap(({ attachment }) => attachment ?? []);
  if (!text && !attachments.length) return false;
  // Neither an attachment nor an error means that the upload is still running. Sending now would
  // leave that file out.
  if (uploads.some(({ attachment, error }) => !attachment && !error)) {
    toast(translate('Dosyalar yükleniyor, bitince gönderebilirsin.'));
    return false;
  }
  if (uploads.some(({ error }) => error)) {
    toast.error(translate('Yüklenemeyen dosyaları kaldır.'));
    return false;
  }
  // Counts code points, not UTF-16 units, so "😀" is 1 and not 2. The text is measured as typed,
  // before encodeText puts tokens in.
  if (Array.from(text).length > MESSAGE_MAX_LENGTH) {
    toast.error(translate('Mesaj en fazla {n} karakter olabilir.', { n: MESSAGE_MAX_LENGTH }));
    return false;
  }
  // Asked last because it shows a countdown itself: that appears only for a message that could
  // otherwise go.
  if (!mayWriteNow(channel, slowmode)) return false;
  // Queue first and empty the draft afterwards: if encoding or queueing throws, the lines below
  // don't run and the draft is still there.
  queue({ channelId: id, content: encodeText(text, channel.server_id), attachments });
  unreadMarkStore.getState().clear(id);
  setText(id, '');
  clearUploads(id);
  return true;
}

/** Sends a GIF by itself; what is being written stays. */
export function sendGif(channel: ChatChannel, slowmode: number, address: string): void {
  // The address goes out as it is, without encodeText. Through queue it still answers the message
  // chosen for a reply, and ends that reply.
  if (mayWriteNow(channel, slowmode)) queue({ channelId: channel.id, content: address });
}

/**
 * Not a mere question: it also tells the user how long to wait. Ask it once for each attempt, or
 * the toast comes twice.
 */
function mayWriteNow({ id }: ChatChannel, slowmode: number): boolean {
  const seconds = slowModeRemaining(id, slowmode);
  if (seconds) {
    toast(translate('Yavaş mod açık: {time} sonra yazabilirsin.', { time: formatCountdown(seconds) }));
  }
  return !seconds;
}

function queue(message: OutgoingMessage): void {
  const { channelId } = message;
  const { replyTo, setReply } = composerStore.getState();
  const { messages, jumpToPresent } = ClientStore.getState();
  // The reply comes from composerStore and overrides one that the message brings. It has to be
  // handed over before setReply clears it below.
  queueMessage({ ...message, replyTo: replyTo[channelId] });
  if (messages[channelId]?.hasNewer) void jumpToPresent(channelId);
  if (replyTo[channelId]) setReply(channelId, null);
}

/** Names of emoji, roles and channels become the tokens that everybody's page understands. */
export function encodeText(text: string, serverId: Id | null | undefined): string {
  // A conversation has no server: the role and channel lists are then empty, while emoji names are
  // still looked up.
  const server = serverId ? ClientStore.getState().details[serverId] : undefined;
  const withRoles = encodeRoleMentions(resolveEmojiShortcodes(text, serverId), server?.roles ?? []);
  return encodeChannelMentions(withRoles, server?.channels ?? []);
}
