/** Voice, as everybody outside the voice engine sees it: the live session, and what can be asked of it. */
export * from './browser-limits.ts';
export * from './no-share-reason.ts';
export * from './popouts.ts';
export * from './voice-operations.ts';
export * from './voice-events.ts';
export * from './voice-facade.ts';
export * from './voice-session-store.ts';
