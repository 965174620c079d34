/** Settings that follow the account. The screen for their export and import takes `files.ts` with it. */
export { registerSyncedGroup, SYNCED_SETTING_GROUPS, type SyncedGroup, syncedValues } from './groups.ts';
export * from './sync.ts';
