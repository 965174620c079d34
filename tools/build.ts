/**
 * Builds the page to dist/page and the desktop host to dist/main, each only when the content of its sources has
 * changed.
 */
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, readdirSync, rmSync, statSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { serverAddress } from './settings.ts';

const root = path.join(import.meta.dirname, '..');

interface Part {
  output: string;
  sources: string[];
  /** Loads its bundler only now: most starts need none. */
  build: () => Promise<unknown>;
}

const parts: Part[] = [
  {
    output: 'dist/page',
    sources: ['src/renderer', 'src/domain', 'src/bridge', 'vite.config.ts', 'package-lock.json'],
    async build() {
      const vite = await import('vite');
      await vite.build({ configFile: path.join(root, 'vite.config.ts'), logLevel: 'warn' });
    },
  },
  {
    output: 'dist/main',
    sources: ['src/main', 'src/domain', 'src/bridge', 'tools/host.ts', 'package-lock.json'],
    async build() {
      const { buildHost } = await import('./host.ts');
      await buildHost();
    },
  },
];

/** In a process of its own: a bundler keeps hundreds of megabytes that a server would carry from then on. */
export async function build(): Promise<void> {
  if (parts.every(isFresh)) return;
  console.log('Building Korva…');
  const builder = spawn(process.execPath, ['--import', 'tsx', import.meta.filename], {
    cwd: root,
    stdio: 'inherit',
  });
  const [code] = (await once(builder, 'exit')) as [number | null];
  if (code !== 0) throw new Error('Korva could not be built.');
}

/** For the end-to-end tests. */
export default build;

if (process.argv[1] === import.meta.filename) {
  for (const part of parts.filter((candidate) => !isFresh(candidate))) {
    const state = stateOf(part);
    // Whoever ends the command meanwhile leaves half of it.
    rmSync(stampOf(part), { force: true });
    await part.build();
    mkdirSync(path.dirname(stampOf(part)), { recursive: true });
    writeFileSync(stampOf(part), state);
  }
}

function isFresh(part: Part): boolean {
  const stamp = stampOf(part);
  return (
    existsSync(path.join(root, part.output)) &&
    existsSync(stamp) &&
    readFileSync(stamp, 'utf8') === stateOf(part)
  );
}

function stampOf({ output }: Part): string {
  return path.join(root, '.cache', `${output.replace('/', '-')}.stamp`);
}

/** Changes whenever a source file says something else, is added or removed, and with the server to talk to. */
function stateOf({ sources }: Part): string {
  const hash = createHash('sha256').update(serverAddress);
  for (const file of sources.flatMap(filesIn).toSorted()) {
    hash.update(`\0${path.relative(root, file)}\0`).update(readFileSync(file));
  }
  return hash.digest('hex');
}

function filesIn(source: string): string[] {
  const place = path.join(root, source);
  if (!statSync(place).isDirectory()) return [place];
  return readdirSync(place, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && !/\.test\.tsx?$/.test(entry.name))
    .map((entry) => path.join(entry.parentPath, entry.name));
}
