/** The top of the window: title bar, its buttons, and the banners under it. */
export { EmailPrompt } from './EmailPrompt.tsx';
export { RailInboxButton } from './InboxButton.tsx';
export { MicIssueBanner } from './MicIssueBanner.tsx';
export { TitleBar } from './TitleBar.tsx';
export { useUpdateStatus } from './UpdateButton.tsx';
