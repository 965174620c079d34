import type { Channel, Id } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { emptyOnSignOut } from './sign-out.ts';

/** What somebody wants to make or pass on. */
export type CommunityDialog =
  | { kind: 'server' }
  | { kind: 'channel'; serverId: Id; categoryId: Id | null }
  | { kind: 'category'; serverId: Id }
  | { kind: 'invite'; serverId: Id }
  /** Has the announcements of a channel arrive elsewhere too. */
  | { kind: 'follow'; serverId: Id; channel: Channel };

export const dialogStore = createStore<{ dialog: CommunityDialog | null }>(() => ({ dialog: null }));

emptyOnSignOut(() => dialogStore.setState({ dialog: null }));

export const openDialog = (dialog: CommunityDialog): void => dialogStore.setState({ dialog });

/** Closes this one. Its late success must not close the next. */
export const closeDialog = (dialog: CommunityDialog): void =>
  dialogStore.setState((state) => (state.dialog === dialog ? { dialog: null } : state));
