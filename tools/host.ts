/** Bundles the desktop host to dist/main, and the stage that runs it where Electron's binary is missing. */
import { existsSync } from 'node:fs';
import { chmod, cp, mkdir, readdir, rename, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { build, type BuildOptions } from 'esbuild';
import { serverAddress } from './settings.ts';

const root = path.join(import.meta.dirname, '..');
const hostFolder = path.join(root, 'dist/main');
const stageFolder = path.join(root, 'dist/stage');

const common: BuildOptions = {
  absWorkingDir: root,
  bundle: true,
  format: 'cjs',
  platform: 'node',
  target: 'node20',
  external: ['electron'],
  logLevel: 'warning',
};

export async function buildHost(): Promise<void> {
  const draft = draftOf(hostFolder);
  await build({
    ...common,
    entryPoints: {
      main: 'src/main/main.ts',
      preload: 'src/bridge/preload.ts',
      'overlay-preload': 'src/bridge/overlay-preload.ts',
      'app-audio-host': 'src/main/sharing/app-audio-host.ts',
    },
    outdir: draft,
    outExtension: { '.js': '.cjs' },
    define: { __KORVA_SERVER__: JSON.stringify(serverAddress) },
  });
  await cp(path.join(root, 'src/main/icons'), path.join(draft, 'icons'), { recursive: true });
  await cp(path.join(root, 'src/main/overlay/overlay.html'), path.join(draft, 'overlay.html'));
  await publish(draft, hostFolder);
}

/**
 * Makes `electron .` work in this process and those it starts: with Electron's own binary where that is
 * installed, else with the stage.
 */
export async function prepareElectron(): Promise<void> {
  if (process.env.ELECTRON_OVERRIDE_DIST_PATH) return;
  if (existsSync(path.join(root, 'node_modules/electron/path.txt'))) return;
  const draft = draftOf(stageFolder);
  await build({
    ...common,
    entryPoints: ['stage/main.ts'],
    outfile: path.join(draft, 'electron'),
    // Only the tools that import it by itself need it.
    define: { 'import.meta.filename': '""' },
  });
  // The bundle has no extension, so this says how Node reads it.
  await writeFile(path.join(draft, 'package.json'), '{ "type": "commonjs" }\n');
  await chmod(path.join(draft, 'electron'), 0o755);
  await publish(draft, stageFolder);
  process.env.ELECTRON_OVERRIDE_DIST_PATH = stageFolder;
}

const draftOf = (folder: string): string => `${folder}-${process.pid}`;

/**
 * Moves finished files over the old ones. Tests that run side by side all build the program, and none may find half
 * of it.
 */
async function publish(draft: string, folder: string): Promise<void> {
  for (const entry of await readdir(draft, { recursive: true, withFileTypes: true })) {
    if (!entry.isFile()) continue;
    const place = path.join(folder, path.relative(draft, entry.parentPath));
    await mkdir(place, { recursive: true });
    await rename(path.join(entry.parentPath, entry.name), path.join(place, entry.name));
  }
  await rm(draft, { recursive: true });
}
