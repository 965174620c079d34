/** What messages carry inside their text, and how times and names are written. */
export * from './channel-names.ts';
export * from './channel-tokens.ts';
export * from './clock.ts';
export * from './dates.ts';
export * from './emoji-tokens.ts';
export { mentionsName } from './names-in-text.ts';
export * from './outside-code.ts';
export * from './role-tokens.ts';
