export * from '../../reactions/index.ts';
