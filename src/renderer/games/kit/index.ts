/** What every game's view is made of. */
export { prefersReducedMotion } from '../../shell/kit/index.ts';
export * from './clocks.ts';
export * from './FeltTable.tsx';
export * from './game.ts';
export * from './sounds.ts';
