export * from './files.ts';
export { registerSyncedGroup, SYNCED_SETTING_GROUPS, type SyncedGroup, syncedValues } from './groups.ts';
export * from './sync.ts';
