/*
 * Runs `Database` and `Reader` against real SQLite, in memory where one connection is enough and
 * on disk for the reader. The first two tests collect what watchers hear and compare the exact
 * list, so a missing call, a doubled one or another order fails.
 */
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { expect, test } from 'vitest';
import { Database } from './database.ts';
import { Reader } from './reader.ts';

test('only what undone work has changed must be read again', () => {
  const db = new Database(':memory:');
  db.migrate('test', ['CREATE TABLE fruit (name TEXT); CREATE TABLE trees (name TEXT);']);
  const told: string[] = [];
  for (const table of ['fruit', 'trees']) db.watch([table], () => told.push(table));
  const refuse = (work: () => void) => () =>
    db.transaction(() => {
      work();
      throw new Error('refused');
    });
  expect(refuse(() => db.all('SELECT * FROM fruit'))).toThrow('refused');
  // A read has no watchers to tell, so the rollback finds nobody to tell again.
  expect(told).toEqual([]);
  expect(refuse(() => db.insert('fruit', { name: 'elma' }))).toThrow('refused');
  // Once from `run`, and once after the rollback, since something may have read the undone row in
  // between. The watcher of `trees` hears nothing.
  expect(told).toEqual(['fruit', 'fruit']);
  db.close();
});

test('every changed row is told of, whatever changed it', () => {
  const db = new Database(':memory:');
  db.migrate('test', [
    `CREATE TABLE trees (name TEXT PRIMARY KEY, height INTEGER);
     CREATE TABLE fruit (name TEXT, tree TEXT REFERENCES trees ON DELETE CASCADE);`,
  ]);
  const told: unknown[] = [];
  db.watchRows('trees', ['name'], (name) => told.push(name), ['name']);
  db.watchRows('fruit', ['name', 'tree'], (...values) => told.push(values));
  db.insert('trees', { name: 'ağaç', height: 1 });
  db.run('UPDATE trees SET height = 2');
  db.insert('fruit', { name: 'elma', tree: 'ağaç' });
  db.run('DELETE FROM trees');
  // The new height is missing because only `name` is watched there. The cascade deletes the fruit
  // before the trigger for its tree runs, so the tree comes last.
  expect(told).toEqual(['ağaç', ['elma', 'ağaç'], ['elma', 'ağaç'], 'ağaç']);
  db.close();
});

test('who reads much at once keeps only themselves waiting', async () => {
  const db = new Database(':memory:');
  const answered: string[] = [];
  const askers = [...Array<string>(20).fill('ayse'), 'can'];
  await Promise.all(askers.map((who) => db.read(who, 'SELECT 1').then(() => answered.push(who))));
  // Reads queue by asker: the last of 21 has a queue of their own and doesn't wait for the 20
  // before.
  expect(answered.indexOf('can')).toBeLessThan(3);
});

test('a reader that could not start leaves the next one alone', async () => {
  const folder = path.join(mkdtempSync(path.join(tmpdir(), 'korva-')), 'data');
  const reader = new Reader(path.join(folder, 'korva.db'));
  // SQLite makes a missing file but not a missing folder, so opening fails until `mkdirSync`; the
  // same reader must then work.
  await expect(reader.all('SELECT 1')).rejects.toThrow();
  mkdirSync(folder);
  expect(await reader.all('SELECT 1 AS one')).toEqual([{ one: 1 }]);
  // One that is stopped in the middle would end this process.
  const long = reader.all(
    'WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 1e6) SELECT max(i) AS last FROM n',
  );
  // Closing comes while the long query is still unanswered, and its answer must arrive all the
  // same.
  await reader.close();
  expect(await long).toEqual([{ last: 1e6 }]);
  rmSync(path.dirname(folder), { recursive: true });
});
