/**
 * What waits for the user, gathered under one button: unread channels, mentions, and the messages kept for later.
 * The button itself stands in the title bar and at the foot of the rail.
 */
import { latePopup } from '../kit/index.ts';

export const InboxPopover = latePopup(async () => (await import('./InboxPopover.tsx')).InboxPopover, {
  soon: true,
});

export { dueReminders, savedStore } from './saved-store.ts';
