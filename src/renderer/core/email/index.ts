export * from './email-store.ts';
