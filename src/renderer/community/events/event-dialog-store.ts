import type { Id, ScheduledEvent } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import { emptyOnSignOut } from '../../core/stores/index.ts';

export interface EventDialogs {
  /** The server whose events are listed. */
  list: Id | null;
  /** Stands above the list. Without an event it makes a new one. */
  editor: { serverId: Id; event?: ScheduledEvent } | null;
}

const CLOSED: EventDialogs = { list: null, editor: null };

export const eventDialogStore = createStore<EventDialogs>(() => CLOSED);

emptyOnSignOut(() => eventDialogStore.setState(CLOSED));

export const openList = (serverId: Id): void => eventDialogStore.setState({ list: serverId });

export const openEditor = (serverId: Id, event?: ScheduledEvent): void =>
  eventDialogStore.setState({ editor: { serverId, event } });
