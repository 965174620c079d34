/** Friends, the people I blocked, my notes on people, and the conversations with them. */
export * from './author-name.ts';
export * from './blocked-store.ts';
export * from './blocking.ts';
export * from './conversations.ts';
export * from './find-people.ts';
export * from './friends.ts';
export * from './notes-store.ts';
