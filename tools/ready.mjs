// Before Korva starts or is tested: says whether this Node will do, and installs what is missing.
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';

const { engines } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'));
const least = engines.node.replace('>=', '');
if (process.versions.node.localeCompare(least, 'en', { numeric: true }) < 0) {
  console.error(`Korva needs Node.js ${least} or later, from nodejs.org. This is ${process.version}.`);
  process.exit(1);
}
const options = ['--no-audit', '--no-fund', '--prefer-offline', '--loglevel=error'];
const { status } = spawnSync(process.execPath, [process.env.npm_execpath, 'install', ...options], {
  stdio: 'inherit',
});
process.exit(status ?? 1);
