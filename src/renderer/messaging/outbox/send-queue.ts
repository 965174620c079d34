/**
 * Sends what people write: one message at a time in each channel, so that all arrive in the order in which they
 * were written. A request whose answer is lost may still have reached the server; then its copy turns up.
 */
import type { Attachment, Id, Message } from '../../../domain/records.ts';
import { apiErrorText, MESSAGE_PAGE_SIZE, randomHex, restApi } from '../../core/api/index.ts';
import { ClientStore, recordFrames } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import { recordSlowModeSend } from '../composer/slow-mode.ts';
import type { PendingMessage } from './outbox-store.ts';
import {
  PENDING_PREFIX,
  claimantOf,
  claimCopy,
  ECHO_WINDOW_MS,
  findCopies,
  forgetClaims,
} from './server-copies.ts';
import { findRow } from '../shared/find-row.ts';
import {
  dropPending,
  findPending,
  outboxStore,
  patchPending,
  pendingIn,
  setPending,
} from './outbox-store.ts';

export interface OutgoingMessage {
  channelId: Id;
  content: string;
  replyTo?: Message | null;
  attachments?: Attachment[];
}

/** By channel the last message whose turn is still to come or to end. */
const sendChains = new Map<Id, Promise<void>>();

/** Shows the message at once and sends it. What becomes of it shows in its row. */
export function queueMessage({
  channelId,
  content,
  replyTo = null,
  attachments = [],
}: OutgoingMessage): void {
  const window = ClientStore.getState().messages[channelId];
  const knowsNewest = window?.loaded && !window.hasNewer;
  const now = Date.now();
  const pending: PendingMessage = {
    nonce: randomHex(16),
    channelId,
    content,
    replyTo,
    attachments,
    at: now,
    since: now,
    ...(knowsNewest && { after: window.items.at(-1)?.id ?? null }),
    status: 'sending',
  };
  enqueue(pending);
}

function enqueue(pending: PendingMessage): void {
  setPending(pending.channelId, [...pendingIn(pending.channelId), pending]);
  sendQueued(pending);
}

/** Sends a failed message again, unless the server has it already. */
export async function retryQueued(channelId: Id, nonce: string): Promise<void> {
  const failed = findPending(channelId, nonce);
  if (failed?.status !== 'failed') return;
  patchPending(channelId, nonce, { status: 'sending', error: undefined, at: Date.now() });
  try {
    const copy = await findServerCopy(failed);
    if (!findPending(channelId, nonce)) return;
    if (copy) deliver(failed, copy);
    else sendQueued(failed);
  } catch (error) {
    markFailed(failed, error);
  }
}

function sendQueued({ channelId, nonce }: PendingMessage): void {
  recordSlowModeSend(channelId);
  const send = async () => {
    const pending = findPending(channelId, nonce);
    if (!pending) return;
    const meanwhile = recordFrames();
    const answer = await post(pending).catch((error: unknown) => ({ error }));
    meanwhile.stop();
    if ('error' in answer) settleOrFail(pending, answer.error);
    // A bot deletes what it doesn't like at once: the answer would bring it back.
    else if (meanwhile.frames.some(({ t, d }) => t === 'message_delete' && d.id === answer.id))
      settlePending(pending, answer);
    else deliver(pending, answer);
    settleCopied(channelId);
  };
  const before = sendChains.get(channelId);
  const turn = before ? before.then(send, send) : send();
  sendChains.set(channelId, turn);
  void turn.finally(() => {
    if (sendChains.get(channelId) === turn) sendChains.delete(channelId);
  });
}

const post = ({ channelId, nonce, content, replyTo, attachments }: PendingMessage): Promise<Message> =>
  restApi.sendMessage(channelId, content, {
    nonce,
    ...(replyTo && { reply_to_id: replyTo.id }),
    ...(attachments.length && { attachment_ids: attachments.map(({ id }) => id) }),
  });

/** The page goes, and the turn of those that wait would never come. The first of each channel is on its way. */
function sendWaiting(): void {
  for (const list of Object.values(outboxStore.getState().items)) {
    const waiting = list!.filter(({ status }) => status === 'sending').slice(1);
    for (const pending of waiting) post(pending).catch(() => {});
  }
}

/** The stored message stands for the pending one from here on. */
function settlePending(pending: PendingMessage, copy: Message): void {
  claimCopy(copy.id, pending);
  dropPending(pending.channelId, pending.nonce);
}

function deliver(pending: PendingMessage, copy: Message): void {
  const { channelId, nonce } = pending;
  const { messages, loadMessages } = ClientStore.getState();
  if (messages[channelId]?.error) {
    patchPending(channelId, nonce, { status: 'sent' });
    void loadMessages(channelId);
    return;
  }
  const mistaken = claimantOf(copy.id);
  // First, or the copy could pass for that of a failed message with the same text.
  settlePending(pending, copy);
  show(copy);
  // An earlier message with the same text was taken for this one: it has still to be sent.
  if (mistaken && mistaken.nonce !== pending.nonce) enqueue({ ...mistaken, status: 'sending' });
}

function show(copy: Message): void {
  const { messages, handle } = ClientStore.getState();
  const { items = [], hasMore } = messages[copy.channel_id] ?? {};
  // A retry can find one from before everything that is loaded: it comes with its page.
  const isBeyond = hasMore && items[0] && copy.created_at < items[0].created_at;
  if (!isBeyond) handle({ t: 'message_create', d: copy });
}

function settleOrFail(pending: PendingMessage, error: unknown): void {
  const { channelId, nonce } = pending;
  if (!findPending(channelId, nonce)) return;
  const copy = copiesIn(channelId).get(nonce);
  if (copy) settlePending(pending, copy);
  else markFailed(pending, error);
}

function markFailed({ channelId, nonce }: PendingMessage, reason: unknown): void {
  if (!findPending(channelId, nonce)) return;
  const error = apiErrorText(reason, translate('Bağlantı kurulamadı.'));
  patchPending(channelId, nonce, { status: 'failed', error });
  // It was never written: there is nothing to wait for.
  recordSlowModeSend(channelId, 0);
  if (!findRow(PENDING_PREFIX + nonce)) {
    toast.error(translate('Mesaj gönderilemedi'), { description: error });
  }
}

const copiesIn = (channelId: Id): Map<string, Message> => {
  const { me, messages } = ClientStore.getState();
  return findCopies(pendingIn(channelId), messages[channelId]?.items ?? [], me?.id ?? '');
};

/** Looks as far back as the last attempt: others may have written more than a page since. */
async function findServerCopy({ channelId, nonce, at, after }: PendingMessage): Promise<Message | undefined> {
  const attemptedAt = new Date(at - ECHO_WINDOW_MS).toISOString();
  let stored: Message[] = [];
  for (;;) {
    const page = await restApi.messages(channelId, { before: stored[0]?.id });
    stored = [...page, ...stored];
    const copy = findCopies(pendingIn(channelId), stored, ClientStore.getState().me?.id ?? '').get(nonce);
    const isFarEnough =
      page.length < MESSAGE_PAGE_SIZE ||
      page[0]!.created_at < attemptedAt ||
      page.some(({ id }) => id === after);
    if (copy || isFarEnough) return copy;
  }
}

/** Takes away the failed messages whose copies have turned up. */
function settleCopied(channelId: Id): void {
  const pending = pendingIn(channelId);
  // A copy could be that of the message that is just being sent: its answer will tell.
  if (!pending.length || pending.some(({ status }) => status === 'sending')) return;
  const copies = copiesIn(channelId);
  for (const outgoing of pending) {
    const copy = copies.get(outgoing.nonce);
    if (copy) settlePending(outgoing, copy);
  }
}

ClientStore.subscribe((now, before) => {
  if (before.me && now.me?.id !== before.me.id) {
    sendChains.clear();
    forgetClaims();
    outboxStore.setState({ items: {} });
  } else if (now.messages !== before.messages) {
    for (const channelId of Object.keys(outboxStore.getState().items)) {
      if (now.messages[channelId]?.items !== before.messages[channelId]?.items) settleCopied(channelId);
    }
  }
});

window.addEventListener('pagehide', sendWaiting);
