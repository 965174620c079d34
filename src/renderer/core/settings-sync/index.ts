/** Settings that follow the account. The screen for their export and import takes `files.ts` with it. */
export { registerSyncedGroup } from './groups.ts';
export * from './sync.ts';
