export * from './game-tables.ts';
