/** What reaches a user who looks elsewhere: notices of the system, and the badge of the app. */
export * from './badge.ts';
export * from './desktop-notices.ts';
export { installNotices } from './install-notices.ts';
export { messagePreviewText } from './message-preview.ts';
