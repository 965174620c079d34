export * from './join-and-watch.ts';
export * from './stream-previews.ts';
