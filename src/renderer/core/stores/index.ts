/**
 * The small stores beside the central one, and what is shared by everybody around them. None of them knows the
 * central store; what does has its own file and is imported from there (`track-recent-places.ts`).
 */
export * from './art.ts';
export * from './audio-devices.ts';
export * from './audio-profiles.ts';
export * from './audio-store.ts';
export * from './builtin-audio-profiles.ts';
export * from './composer-store.ts';
export * from './covers.ts';
export * from './dialog-store.ts';
export * from './event-dialog-store.ts';
export * from './last-location.ts';
export * from './prefs-store.ts';
export * from './profile-dialogs.ts';
export * from './recent-places.ts';
export * from './server-extras-store.ts';
export * from './sign-out.ts';
export * from './square-image.ts';
export * from './ui-store.ts';
