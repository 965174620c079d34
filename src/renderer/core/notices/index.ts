/**
 * What tells the user that something is new: which messages call, when the page keeps quiet, sounds, notices of the
 * system, and the badge of the app. The central store asks the files directly: some of them build on it.
 */
export * from './attention.ts';
export * from './badge.ts';
export * from './counts.ts';
export * from './custom-sounds.ts';
export * from './desktop-notices.ts';
export * from './focus-store.ts';
export * from './keywords.ts';
export { playNoticeSound } from './message-notices.ts';
export { messagePreviewText } from './message-preview.ts';
export * from './notification-sounds.ts';
export * from './notify-store.ts';
export * from './quiet.ts';
export { setupNotices } from './setup.ts';
export { isTellingWindow } from './telling-window.ts';
