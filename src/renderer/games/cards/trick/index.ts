/** What the tables of batak and king are made of. */
export * from './results.tsx';
export * from './seats.tsx';
export * from './suits.tsx';
export * from './TrickTable.tsx';
export * from './use-trick-sounds.ts';
