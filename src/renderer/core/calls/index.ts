/** What can be done with messages and conversations, beside reading and writing. */
export * from './calls.ts';
export * from './conversations.ts';
export * from './message-actions.ts';
