import { expect, test } from 'vitest';
import { Database } from './database.ts';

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
  expect(told).toEqual([]);
  expect(refuse(() => db.insert('fruit', { name: 'elma' }))).toThrow('refused');
  expect(told).toEqual(['fruit', 'fruit']);
  db.close();
});
