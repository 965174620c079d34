/** Whose reactions are looked at. The bar of that message shows the dialog. */
import type { Id, Message } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import { emptyOnSignOut } from '../../core/stores/index.ts';

export const reactionDialogStore = createStore<{ messageId: Id | null; emoji: string }>(() => ({
  messageId: null,
  emoji: '',
}));

/** Without an emoji it begins with the message's first. */
export function openReactionsDialog({ id, reactions }: Message, emoji = reactions?.[0]?.emoji): void {
  if (emoji) reactionDialogStore.setState({ messageId: id, emoji });
}

export const closeReactionsDialog = (): void => reactionDialogStore.setState({ messageId: null });

emptyOnSignOut(closeReactionsDialog);
