/** Calling people, and being called. */
export * from './calls.ts';
export * from './incoming-call.ts';
