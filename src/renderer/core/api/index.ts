/** Server access: every request of the page to the server goes through here. */
export * from './achievements.ts';
export * from './backoff.ts';
export * from './community-api.ts';
export * from './config.ts';
export * from './helpers.ts';
export type * from './operations/account.ts';
export type * from './operations/members.ts';
export { MESSAGE_PAGE_SIZE } from './paths.ts';
export type * from './operations/messages.ts';
export type * from './operations/bots.ts';
export type * from './operations/servers.ts';
export type * from './operations/voice.ts';
export * from './request.ts';
export * from './rest-api.ts';
export * from './upload.ts';
