/** The dialog about a message that is open: there is at most one. */
import { createStore } from '../../core/create-store.ts';
import type { ChatDialogRequest } from '../contract.ts';

export const chatDialogStore = createStore<{ dialog: ChatDialogRequest | null }>(() => ({ dialog: null }));

export const openChatDialog = (dialog: ChatDialogRequest): void => chatDialogStore.setState({ dialog });
export const closeChatDialog = (): void => chatDialogStore.setState({ dialog: null });
