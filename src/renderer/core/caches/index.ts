/** What is kept beside the central store, so that neither network nor disk is asked twice for one thing. */
export * from './answer-cache.ts';
export * from './custom-emoji.ts';
export * from './emoji-images.ts';
export * from './profiles.ts';
export * from './reactors.ts';
