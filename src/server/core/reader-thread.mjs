/** Reads the database beside the server. Plain JavaScript: threads start without what translates all other files. */
import { parentPort, workerData } from 'node:worker_threads';
import { DatabaseSync } from '@photostructure/sqlite';

const sqlite = new DatabaseSync(workerData);
// Unlike a connection that is read-only, it may still store the log.
sqlite.exec('PRAGMA query_only = ON');

parentPort.on('message', (question) => {
  if (!question) return parentPort.close();
  const { number, sql, values } = question;
  try {
    parentPort.postMessage({ number, rows: sqlite.prepare(sql).all(...values) });
  } catch (error) {
    parentPort.postMessage({ number, error });
  }
});
