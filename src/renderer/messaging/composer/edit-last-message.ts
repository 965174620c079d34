import type { Id } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { composerStore } from '../../core/stores/index.ts';
import { canEdit } from '../actions/message-rights.ts';
import { pendingIn } from '../outbox/outbox-store.ts';
import { findRow } from '../shared/find-row.ts';

/** Opens the newest message that I wrote in a channel for editing. False when there is none, or none yet. */
export function editLastOwnMessage(channelId: Id): boolean {
  // Whoever wants to mend what is still on its way would write over the one before.
  if (pendingIn(channelId).some(({ status }) => status === 'sending')) return false;
  const { me, messages } = ClientStore.getState();
  const mine = messages[channelId]?.items.findLast((message) =>
    canEdit(message, message.author.id === me?.id),
  );
  const { editing, setEditing } = composerStore.getState();
  if (mine && editing === mine.id) findRow(mine.id)?.querySelector('textarea')?.focus();
  else if (mine) setEditing(mine.id);
  return mine !== undefined;
}
