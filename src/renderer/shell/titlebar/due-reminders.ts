import { createStore } from '../../core/create-store.ts';

/** How many reminders have come due. Whoever keeps the saved messages tells. */
export const dueRemindersStore = createStore<{ count: number }>(() => ({ count: 0 }));
