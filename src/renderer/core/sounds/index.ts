/**
 * Everything that the page sounds by itself: interface tones, the soundboard. The games are loaded late, and take
 * `game-sounds.ts` with them.
 */
export * from './sfx-context.ts';
export * from './soundboard.ts';
export * from './speaker.ts';
export * from './synthesizer.ts';
export * from './ui-tones.ts';
