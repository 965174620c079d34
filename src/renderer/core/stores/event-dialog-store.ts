import type { Id, ScheduledEvent } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { emptyOnSignOut } from './sign-out.ts';

interface EventDialogs {
  /** The server whose events are listed. */
  list: Id | null;
  /** Stands above the list. Without an event it makes a new one. */
  editor: { serverId: Id; event?: ScheduledEvent } | null;
}

interface EventDialogState extends EventDialogs {
  openList(serverId: Id): void;
  openEditor(serverId: Id, event?: ScheduledEvent): void;
  /** Closes the list. */
  close(): void;
  /** Closes this one. Its late success must not close the next. */
  closeEditor(editor: EventDialogs['editor']): void;
}

const CLOSED: EventDialogs = { list: null, editor: null };

export const eventDialogStore = createStore<EventDialogState>((set) => ({
  ...CLOSED,
  openList: (serverId) => set({ list: serverId }),
  openEditor: (serverId, event) => set({ editor: { serverId, event } }),
  close: () => set({ list: null }),
  closeEditor: (closed) => set(({ editor }) => (editor === closed ? { editor: null } : {})),
}));

emptyOnSignOut(() => eventDialogStore.setState(CLOSED));
