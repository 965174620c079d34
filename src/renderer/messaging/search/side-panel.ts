import { type SearchRequest, uiStore } from '../../core/stores/index.ts';

/** What can stand beside a chat: who is there, or the other person's profile. */
export interface SidePanel {
  isOpen: boolean;
  toggle(): void;
}

/** The results of a search take the panel's place; whoever asks for the panel then gets it back. */
export const besideSearch = (search: SearchRequest | null, { isOpen, toggle }: SidePanel): SidePanel =>
  search
    ? {
        isOpen: false,
        toggle() {
          uiStore.getState().closeSearch();
          if (!isOpen) toggle();
        },
      }
    : { isOpen, toggle };
