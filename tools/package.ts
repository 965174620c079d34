/** Before the installers are made: an installed program belongs to one server for good, so that has to be named. */
import { build } from './build.ts';

for (const name of ['KORVA_SERVER', 'KORVA_UPDATES']) {
  if (/^https?:\/\/./.test(process.env[name] ?? '') && URL.canParse(process.env[name]!)) continue;
  console.error(`${name} has to be set, to an address that begins with http: the README says what it is.`);
  process.exit(1);
}
await build();
