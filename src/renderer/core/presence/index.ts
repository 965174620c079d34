/**
 * What I tell others about me, and when the page keeps quiet. The central store asks `quiet.ts` and `keywords.ts`
 * directly: some files here build on it.
 */
export * from './achievement-categories.ts';
export * from './activity.ts';
export * from './auto-dnd.ts';
export * from './focus-store.ts';
export * from './idle-time.ts';
export * from './keywords.ts';
export * from './my-status.ts';
export * from './quiet.ts';
