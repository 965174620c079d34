export * from '../../composer/index.ts';
