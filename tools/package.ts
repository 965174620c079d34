/** Makes the installer. An installed program belongs to one server for good, so that has to be named. */
import { spawnSync } from 'node:child_process';
import { build } from './build.ts';
import './settings.ts';

for (const name of ['KORVA_SERVER', 'KORVA_UPDATES']) {
  if (process.env[name]) continue;
  console.error(`${name} has to be set: the README says what it is.`);
  process.exit(1);
}
await build();
const { status } = spawnSync('npx --yes electron-builder@26.18.1', { stdio: 'inherit', shell: true });
process.exitCode = status ?? 1;
