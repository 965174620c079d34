import { createStore } from '../../core/create-store.ts';

interface NavDrawerState {
  open: boolean;
  setOpen(open: boolean): void;
}

/** Whether the drawer with servers and channels shows; a wide window has no drawer. */
export const navDrawerStore = createStore<NavDrawerState>((set) => ({
  open: false,
  setOpen: (open) => set({ open }),
}));
