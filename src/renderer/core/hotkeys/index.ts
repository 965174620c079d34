/** Keyboard shortcuts: the actions, their keys, and what listens to them. */
export * from './binds.ts';
export * from './fixed-shortcuts.ts';
export * from './global-hotkeys.ts';
export * from './hotkey-actions.ts';
export * from './in-window-hotkeys.ts';
export * from './key-names.ts';
export * from './run-hotkey-action.ts';
