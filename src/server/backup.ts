/** Copies a server's data, also while it runs: SQLite gives its database whole, and the rest never changes. */
import { existsSync, realpathSync, statSync } from 'node:fs';
import { copyFile, readdir, rename, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { copyDatabase } from './core/database.ts';
import { keepPrivate, makeFolder } from './core/secrets.ts';

export async function backUp(folder: string, target: string): Promise<void> {
  if (!existsSync(path.join(folder, 'korva.db'))) throw new Error(`There is no data of Korva in ${folder}.`);
  makeFolder(target);
  // It would take the database's place, and what a running server writes from then on would be lost.
  if (isWithin(target, folder)) {
    throw new Error(`The copy can't lie in the data folder itself, ${folder}. Choose another place.`);
  }
  // An earlier copy stays good until the new one is whole.
  const unfinished = path.join(target, 'korva.db.part');
  keepPrivate(unfinished);
  await copyDatabase(path.join(folder, 'korva.db'), unfinished);
  // What a server left beside an earlier copy belongs to that one. The empty file does the same for whoever lays this
  // copy over a data folder: changes of another database would ruin it.
  await rm(path.join(target, 'korva.db-shm'), { force: true });
  await writeFile(path.join(target, 'korva.db-wal'), '');
  await rename(unfinished, path.join(target, 'korva.db'));
  // After the database: whatever it names was there before.
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  for (const entry of entries) {
    if (!entry.isFile() || entry.name.startsWith('korva.db')) continue;
    const file = path.relative(folder, path.join(entry.parentPath, entry.name));
    // An upload's name is given only once, so the size tells whether it is there. All keys have the same size.
    const isUpload = file.includes(path.sep);
    await copy(path.join(folder, file), path.join(target, file), isUpload);
  }
}

/** Both as the disk writes them: Windows takes their letters large or small. */
function isWithin(inner: string, outer: string): boolean {
  const way = path.relative(realpathSync.native(outer), realpathSync.native(inner));
  return way.split(path.sep)[0] !== '..' && !path.isAbsolute(way);
}

async function copy(from: string, to: string, isKnownBySize: boolean): Promise<void> {
  const size = (file: string) => statSync(file, { throwIfNoEntry: false })?.size;
  // Nobody shows a file any more that has gone meanwhile.
  if (size(from) === undefined || (isKnownBySize && size(from) === size(to))) return;
  makeFolder(path.dirname(to));
  await copyFile(from, to);
}
