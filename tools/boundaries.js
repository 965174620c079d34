// Keeps imports going one way: each area names what it may import besides itself.
import path from 'node:path';

/**
 * Spread into the list of `renderer/app` below, so an area added here can be imported by the app
 * at once. It still needs its own key in `mayImport` to be checked.
 */
const subjects = [
  'renderer/core',
  'renderer/shell',
  'renderer/messaging',
  'renderer/voice',
  'renderer/community',
  'renderer/settings',
  'renderer/games',
];
const shared = ['domain', 'bridge', 'renderer/core', 'renderer/shell', 'renderer/catalog'];

/**
 * The keys are also the list of areas that files are matched against. No list names `server`,
 * `main` or `renderer/app`, so nothing outside them may import them.
 */
const mayImport = {
  domain: [],
  bridge: ['domain'],
  server: ['domain'],
  main: ['domain', 'bridge'],
  'renderer/catalog': [],
  'renderer/core': ['domain', 'bridge', 'renderer/catalog'],
  'renderer/shell': ['domain', 'bridge', 'renderer/core', 'renderer/catalog'],
  'renderer/messaging': shared,
  'renderer/voice': [...shared, 'renderer/messaging'],
  'renderer/community': [...shared, 'renderer/messaging'],
  'renderer/settings': [...shared, 'renderer/messaging', 'renderer/voice', 'renderer/community'],
  'renderer/games': [...shared, 'renderer/messaging', 'renderer/voice'],
  'renderer/app': ['domain', 'bridge', 'renderer/catalog', ...subjects],
};

const source = path.join(import.meta.dirname, '..', 'src');
const areas = Object.keys(mayImport);
/**
 * The area of a file, by its path under `src`: `src/renderer/voice/call.ts` gives
 * `renderer/voice`. The slash after the name keeps `main` from matching a folder such as
 * `mainline`. A file outside every area gives undefined.
 */
const areaOf = (file) => {
  const place = path.relative(source, file).replaceAll('\\', '/');
  return areas.find((area) => place.startsWith(`${area}/`));
};

const boundaries = {
  create(context) {
    const from = areaOf(context.filename);
    const isTest = /\.test\.tsx?$/.test(context.filename);
    // Only relative paths are resolved, so packages pass. The optional chaining is for exports
    // without a source and for `import()` of something other than a plain string.
    const check = ({ source: target }) => {
      if (!from || isTest || !target?.value?.startsWith?.('.')) return;
      const to = areaOf(path.resolve(path.dirname(context.filename), target.value));
      if (to && to !== from && !mayImport[from].includes(to)) {
        context.report({ node: target, message: `${from} may not import ${to}` });
      }
    };
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: check,
    };
  },
};

export default { meta: { name: 'korva' }, rules: { boundaries } };
