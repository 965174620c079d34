import type { Message } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import { emptyOnSignOut } from '../../core/stores/index.ts';
import type { ChatChannel } from './chat-channel.ts';

/** A dialog about a message or a channel. */
export type ChatDialogRequest =
  | { kind: 'remind' | 'forward'; message: Message }
  /** `slowmode` in seconds, 0 for who is exempt. */
  | { kind: 'poll'; channel: ChatChannel; slowmode: number };

/** The one that is open: there is at most one. */
export const chatDialogStore = createStore<{ dialog: ChatDialogRequest | null }>(() => ({ dialog: null }));

export const openChatDialog = (dialog: ChatDialogRequest): void => chatDialogStore.setState({ dialog });
/** Closes this one. Its late success must not close the next. */
export const closeChatDialog = (dialog: ChatDialogRequest): void =>
  chatDialogStore.setState((state) => (state.dialog === dialog ? { dialog: null } : state));

emptyOnSignOut(() => chatDialogStore.setState({ dialog: null }));
