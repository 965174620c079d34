/** What I tell others about me: my status and what I am doing. */
export * from './achievement-categories.ts';
export * from './activity.ts';
export * from './auto-dnd.ts';
export * from './idle-time.ts';
export * from './my-status.ts';
