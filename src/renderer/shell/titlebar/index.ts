/** The top of the window: title bar, its buttons, and the banners under it. */
import { registerSlots } from '../slots.tsx';
import { RailInboxButton } from './InboxButton.tsx';

registerSlots({ railInbox: RailInboxButton });

export { dueRemindersStore } from './due-reminders.ts';
export { EmailPrompt } from './EmailPrompt.tsx';
export { MicIssueBanner } from './MicIssueBanner.tsx';
export { TitleBar } from './TitleBar.tsx';
export { useUpdateStatus } from './UpdateButton.tsx';
