export * from '../../embeds/index.ts';
