/** The one place that knows which SQLite library is underneath. */
import { DatabaseSync, backup, type StatementSyncInstance } from '@photostructure/sqlite';
import { existsSync, statSync } from 'node:fs';
import { oneAtATime } from './one-at-a-time.ts';
import { Reader } from './reader.ts';
import { keepPrivate } from './secrets.ts';

export type Value = string | number | null | Uint8Array;

const SQLITE_BUSY = 5;

/** What is written goes into a log first. So many bytes are some hundred messages. */
const MOST_LOGGED = 16 * 1024 * 1024;

/** Thrown when another server has the database open. */
export class DataInUse extends Error {}

/**
 * What a query selects for rows of this type: `true` for the column of that name, else the expression that gives it.
 * Rows are only taken to be what their type says; here a forgotten field doesn't compile.
 */
export const columnsOf = <Row>(columns: Record<keyof Row & string, true | string>): string =>
  Object.entries<true | string>(columns)
    .map(([name, from]) => (from === true ? name : `${from} AS ${name}`))
    .join(', ');

export class Database {
  #sqlite: InstanceType<typeof DatabaseSync>;
  /**
   * Held while the database is open: two servers on one file would never hear of each other's changes. SQLite's own
   * lock on the file itself would outlast `close` by as long as prepared statements are remembered.
   */
  #lock: InstanceType<typeof DatabaseSync>;
  /** What lives in memory only has no second connection. */
  #reader?: Reader;
  #statements = new Map<string, Prepared>();
  #watchers: { tables: RegExp; changed: () => void }[] = [];
  #rowWatchers = 0;
  #logKeeper?: NodeJS.Timeout;
  #afterCommit: (() => void)[] = [];
  #inTransaction = false;
  isOpen = true;
  /** Rises with all that is stored. */
  changes = 0;
  /** Those who watch what the running transaction has changed. */
  #told = new Set<() => void>();

  /** Opens or makes the file; ":memory:" lives as long as the process. */
  constructor(file: string) {
    this.#lock = lock(file);
    if (file !== ':memory:') {
      // SQLite gives the files beside it the same rights. One that a killed server left may have others.
      [file, `${file}-wal`].filter((one) => one === file || existsSync(one)).forEach(keepPrivate);
      this.#reader = new Reader(file);
      this.#logKeeper = setInterval(() => this.#storeLog(`${file}-wal`), 5000).unref();
    }
    this.#sqlite = new DatabaseSync(file);
    this.#sqlite.exec(`
      PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA foreign_keys = ON;
      PRAGMA wal_autocheckpoint = 0; PRAGMA journal_size_limit = 0;`);
  }

  /** Runs the statements of an area that this file hasn't seen yet, in their order, each once. */
  migrate(area: string, migrations: readonly string[]): void {
    this.#sqlite.exec(
      'CREATE TABLE IF NOT EXISTS migrations (area TEXT, number INTEGER, PRIMARY KEY (area, number))',
    );
    migrations.forEach((sql, number) => {
      if (this.get('SELECT 1 FROM migrations WHERE area = ? AND number = ?', area, number)) return;
      this.transaction(() => {
        this.#sqlite.exec(sql);
        this.run('INSERT INTO migrations VALUES (?, ?)', area, number);
      });
    });
  }

  all<Row>(sql: string, ...values: Value[]): Row[] {
    return this.#prepared(sql).statement.all(...values) as Row[];
  }

  /**
   * As `all`, but beside everything else: for what may take long. It sees what is stored when it begins. Who asks for
   * much at once keeps only themselves waiting.
   */
  read<Row>(who: string, sql: string, ...values: Value[]): Promise<Row[]> {
    return oneAtATime(`reading ${who}`, async () =>
      this.#reader ? this.#reader.all(sql, ...values) : this.all(sql, ...values),
    );
  }

  get<Row>(sql: string, ...values: Value[]): Row | undefined {
    return this.#prepared(sql).statement.get(...values) as Row | undefined;
  }

  /** Runs a change and gives the number of rows that it touched. */
  run(sql: string, ...values: Value[]): number {
    const { statement, changed } = this.#prepared(sql);
    const rows = Number(statement.run(...values).changes);
    this.changes += rows;
    for (const tell of changed) {
      tell();
      this.#told.add(tell);
    }
    return rows;
  }

  /** Inserts a row given as an object whose keys are columns. */
  insert(table: string, row: Record<string, Value>): void {
    const columns = Object.keys(row);
    const places = columns.map(() => '?').join(', ');
    this.run(`INSERT INTO ${table} (${columns.join(', ')}) VALUES (${places})`, ...Object.values(row));
  }

  /** Updates the given columns of the row with this id. Column names come from the program, never from outside. */
  update(table: string, id: string, patch: Record<string, Value>): void {
    const columns = Object.keys(patch);
    if (!columns.length) return;
    const assignments = columns.map((column) => `${column} = ?`).join(', ');
    this.run(`UPDATE ${table} SET ${assignments} WHERE id = ?`, ...Object.values(patch), id);
  }

  /** All of the work is kept or none of it. Inside a transaction the work joins it. */
  transaction<Result>(work: () => Result): Result {
    if (this.#inTransaction) return work();
    this.#sqlite.exec('BEGIN IMMEDIATE');
    this.#inTransaction = true;
    let result: Result;
    try {
      result = work();
      this.#sqlite.exec('COMMIT');
    } catch (error) {
      this.#afterCommit = [];
      // On a full disk SQLite has undone it by itself.
      if (this.#sqlite.isTransaction) this.#sqlite.exec('ROLLBACK');
      // What was remembered of the undone rows must be read again.
      for (const tell of this.#told) tell();
      throw error;
    } finally {
      this.#inTransaction = false;
      this.#told.clear();
    }
    const tasks = this.#afterCommit;
    this.#afterCommit = [];
    for (const task of tasks) task();
    return result;
  }

  /** Does the task once the running transaction is stored, never when it fails; at once outside of one. */
  afterCommit(task: () => void): void {
    if (this.#inTransaction) this.#afterCommit.push(task);
    else task();
  }

  /**
   * Calls back for every row of the table that is made, changed or deleted, whatever did it, with its values of the
   * `keys`. Where `columns` are named, a change of others is none. Not to be called within a change, which might be undone.
   */
  watchRows(
    table: string,
    keys: readonly string[],
    changed: (...values: Value[]) => void,
    columns: readonly string[] = [],
  ): void {
    const name = `row_changed_${this.#rowWatchers++}`;
    this.#sqlite.function(name, { varargs: true }, (...values: Value[]) => {
      changed(...values);
      if (this.#inTransaction) this.#told.add(() => changed(...values));
      return null;
    });
    const events = {
      INSERT: 'new',
      DELETE: 'old',
      [`UPDATE ${columns.length ? `OF ${columns}` : ''}`]: 'new',
    };
    for (const [event, row] of Object.entries(events)) {
      const values = keys.map((key) => `${row}.${key}`);
      this.#sqlite.exec(
        `CREATE TEMP TRIGGER ${name}_${event.slice(0, 6)} AFTER ${event} ON main.${table}
         BEGIN SELECT ${name}(${values}); END`,
      );
    }
  }

  /**
   * Calls back after every change of one of these tables, so that what is remembered of them can be dropped. It knows a
   * change by its first word: one that begins with `WITH` would be missed.
   */
  watch(tables: readonly string[], changed: () => void): void {
    const pattern = new RegExp(
      `^\\s*(?:INSERT|UPDATE|DELETE|REPLACE)\\b[^(]*?\\b(?:${tables.join('|')})\\b`,
      'i',
    );
    this.#watchers.push({ tables: pattern, changed });
    this.#statements.clear();
  }

  async close(): Promise<void> {
    this.isOpen = false;
    clearInterval(this.#logKeeper);
    // It may be at the log.
    await this.#reader?.close();
    try {
      // Remembered statements keep SQLite from doing it: whoever copies the file alone would have nearly nothing.
      this.#sqlite.exec('PRAGMA wal_checkpoint(TRUNCATE)');
    } catch {
      // On a full disk the changes stay in the file beside it, where the next start finds them.
    }
    this.#sqlite.close();
    this.#lock.close();
  }

  /** Moving the log into the database waits for the disk again and again: here nobody else does. */
  #storeLog(log: string): void {
    const { size } = statSync(log, { throwIfNoEntry: false }) ?? { size: 0 };
    // On a full disk it stays where it is.
    if (size > MOST_LOGGED) this.#reader!.all('PRAGMA wal_checkpoint').catch(() => {});
  }

  #prepared(sql: string): Prepared {
    let prepared = this.#statements.get(sql);
    if (!prepared) {
      const changed = this.#watchers.filter((w) => w.tables.test(sql)).map((w) => w.changed);
      prepared = { statement: this.#sqlite.prepare(sql), changed };
      this.#statements.set(sql, prepared);
    }
    return prepared;
  }
}

/** Copies a database whole, whoever writes into it meanwhile: all pages in one step, as they are at that moment. */
export async function copyDatabase(file: string, target: string): Promise<void> {
  const source = new DatabaseSync(file, { readOnly: true });
  try {
    await backup(source, target, { rate: 2 ** 30 });
  } finally {
    source.close();
  }
}

/** Throws `DataInUse` when another server holds it. */
function lock(file: string): InstanceType<typeof DatabaseSync> {
  const held = new DatabaseSync(file === ':memory:' ? file : `${file}-lock`);
  try {
    held.exec('PRAGMA journal_mode = MEMORY; BEGIN EXCLUSIVE;');
    return held;
  } catch (error) {
    held.close();
    if ((error as { errcode?: number }).errcode !== SQLITE_BUSY) throw error;
    throw new DataInUse(`Another Korva runs on ${file}.`, { cause: error });
  }
}

/** Whether a server has the database open. */
export function isInUse(file: string): boolean {
  try {
    if (existsSync(file)) lock(file).close();
    return false;
  } catch (error) {
    return error instanceof DataInUse;
  }
}

interface Prepared {
  statement: StatementSyncInstance;
  changed: (() => void)[];
}
