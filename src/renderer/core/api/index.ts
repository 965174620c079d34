/** Server access: every request of the page to the server goes through here. */
export * from './achievements.ts';
export * from './backoff.ts';
export * from './community-api.ts';
export * from './config.ts';
export * from './helpers.ts';
export { MESSAGE_PAGE_SIZE } from './ask.ts';
export type * from '../../../domain/operations.ts';
export * from './request.ts';
export * from './rest-api.ts';
export * from './upload.ts';
