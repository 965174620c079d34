/** What every game's view is made of. */
export { prefersReducedMotion, type Size, useSize } from '../../shell/kit/index.ts';
export * from './bar.tsx';
export * from './boards.ts';
export * from './BurstText.tsx';
export * from './chips.tsx';
export * from './clocks.ts';
export * from './FeltTable.tsx';
export * from './game.ts';
export * from './hooks.ts';
export * from './lobby.tsx';
export * from './LobbyOrTable.tsx';
export * from './motion.ts';
export * from './numbers.ts';
export * from './players.ts';
export * from './seats.tsx';
export * from './sounds.ts';
export * from './TimeBar.tsx';
