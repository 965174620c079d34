export * from '../../actions/index.ts';
