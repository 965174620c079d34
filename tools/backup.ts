/** `npm run backup -- FOLDER` copies the server's data there, also while Korva runs and people write. */
import path from 'node:path';
import { backUp } from '../src/server/backup.ts';
import { dataFolder } from './settings.ts';

// Windows takes the last backslash of `"E:\My copies\"` for a part of the quotation mark.
const target = process.argv[2]?.replace(/"$/, '');
if (!target) {
  console.error('Say where to: npm run backup -- FOLDER');
  process.exit(1);
}
await backUp(dataFolder, target).catch((error: Error) => {
  console.error(error.message);
  process.exit(1);
});
console.log(
  `Copied ${dataFolder} to ${path.resolve(target)}. To use it, stop Korva and put its content in the place of the data folder's.`,
);
