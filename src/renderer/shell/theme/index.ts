/** Colours, themes and the accent, as the reader chose them. */
export * from './accent.ts';
export * from './apply-theme.ts';
export * from './colors.ts';
export * from './redraw-vanished.ts';
export * from './themes.ts';
export * from './use-server-accent.ts';
