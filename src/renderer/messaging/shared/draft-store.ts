import { createStore } from '../../core/create-store.ts';
import type { DraftState } from '../contract.ts';

/** What stands in the composers. */
export const draftStore = createStore<DraftState>(() => ({ text: {}, uploads: {} }));
