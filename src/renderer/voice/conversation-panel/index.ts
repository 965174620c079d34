/** Pieces of the profile beside a conversation. They need nothing of voice. */
export * from './panel-layout.ts';
export { RoundActionButton, type RoundActionButtonProps } from './RoundActionButton.tsx';
export { useIsOnline } from './use-is-online.ts';
