import type { Id } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { composerStore } from '../../core/stores/index.ts';

/** Opens the newest message that I wrote in a channel for editing. False when none is loaded. */
export function editLastOwnMessage(channelId: Id): boolean {
  const { me, messages } = ClientStore.getState();
  const mine = messages[channelId]?.items.findLast(
    ({ author, kind }) => author.id === me?.id && kind !== 'join',
  );
  if (mine) composerStore.getState().setEditing(mine.id);
  return mine !== undefined;
}
