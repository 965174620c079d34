/** Everything that the page sounds by itself: interface tones, message sounds, game sounds, the soundboard. */
export * from './game-sounds.ts';
export * from './notification-sounds.ts';
export * from './sfx-context.ts';
export * from './soundboard.ts';
export * from './synthesizer.ts';
export * from './ui-tones.ts';
