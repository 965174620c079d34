/** Builds the page to dist/page and the desktop host to dist/main, each only when its sources have changed. */
import { existsSync, mkdirSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { build as buildWithVite } from 'vite';
import { buildHost } from './host.ts';

const root = path.join(import.meta.dirname, '..');

const parts = [
  {
    output: 'dist/page',
    sources: ['src/renderer', 'src/domain', 'src/bridge', 'vite.config.ts', 'package-lock.json'],
    build: () => buildWithVite({ configFile: path.join(root, 'vite.config.ts'), logLevel: 'warn' }),
  },
  {
    output: 'dist/main',
    sources: ['src/main', 'src/domain', 'src/bridge', 'tools/host.ts', 'package-lock.json'],
    build: buildHost,
  },
];

export async function build(): Promise<void> {
  for (const part of parts) {
    const stamp = path.join(root, '.cache', `${part.output.replace('/', '-')}.stamp`);
    const state = stateOf(part.sources) + (process.env.KORVA_SERVER ?? '');
    const isFresh =
      existsSync(path.join(root, part.output)) && existsSync(stamp) && readFileSync(stamp, 'utf8') === state;
    if (isFresh) continue;
    await part.build();
    mkdirSync(path.dirname(stamp), { recursive: true });
    writeFileSync(stamp, state);
  }
}

/** Changes whenever a source file is changed, added or removed. */
function stateOf(sources: string[]): string {
  const files = sources.flatMap((source) => {
    const place = path.join(root, source);
    if (!statSync(place).isDirectory()) return [place];
    return readdirSync(place, { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile() && !/\.test\.tsx?$/.test(entry.name))
      .map((entry) => path.join(entry.parentPath, entry.name));
  });
  const newest = Math.max(...files.map((file) => statSync(file).mtimeMs));
  return `${files.length} ${newest} `;
}

if (process.argv[1] === import.meta.filename) await build();
