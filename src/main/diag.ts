/**
 * The diagnostics log: one file a day, written by the host and the page, without secrets. The user can open its
 * folder from the settings.
 */
import { appendFile, mkdir, readdir, rm, stat } from 'node:fs/promises';
import path from 'node:path';
import { app, shell } from 'electron';
import { handleIpc, onIpc } from './guard.ts';
import { userFile } from './machine.ts';
import { redact } from './redact.ts';

const KEEP_DAYS = 7;
/** A day's file takes no further batch once it holds this many bytes. */
const DAY_CAP = 40 * 1024 * 1024;
const METRICS_MS = 30_000;
const LINES_PER_BATCH = 500;
const LONGEST_LINE = 20_000;

let folder: string | undefined;
let queue: string[] = [];
let isWriting = false;
let day = '';
let written = 0;

/** Notes one event. Never waits for the disk and never fails. */
export function diag(event: string, data?: unknown): void {
  const json = data === undefined ? '' : ` ${JSON.stringify(data)}`;
  add(`${new Date().toISOString()} main ${event}${json}`);
  void flush();
}

/** Shortened last, or the cut could leave half a secret that no longer looks like one. */
const add = (line: string): void => void queue.push(redact(line).slice(0, LONGEST_LINE));

export async function setupDiag(): Promise<void> {
  const place = logsFolder();
  await mkdir(place, { recursive: true }).catch(() => {});
  await prune(place);
  folder = place;

  onIpc('diag:log', (lines) => {
    if (!Array.isArray(lines)) return;
    const texts = lines.slice(0, LINES_PER_BATCH).filter((line) => typeof line === 'string');
    texts.forEach(add);
    void flush();
  });
  handleIpc('diag:open', () => shell.openPath(place));

  diag('app.start', {
    version: app.getVersion(),
    platform: process.platform,
    arch: process.arch,
    electron: process.versions.electron,
    chromium: process.versions.chrome,
    exec: process.execPath,
  });
  setInterval(logMetrics, METRICS_MS).unref();
}

/** The system's place for logs can be closed to the user; the program has to start all the same. */
function logsFolder(): string {
  try {
    return app.getPath('logs');
  } catch {
    return userFile('logs');
  }
}

async function flush(): Promise<void> {
  if (isWriting || !queue.length || !folder) return;
  isWriting = true;
  const lines = queue;
  queue = [];
  try {
    await append(folder, `${lines.join('\n')}\n`);
  } catch {
    // Without a log the program goes on all the same.
  }
  isWriting = false;
  void flush();
}

async function append(place: string, text: string): Promise<void> {
  const today = new Date().toISOString().slice(0, 10);
  const file = path.join(place, `korva-${today}.log`);
  if (today !== day) {
    day = today;
    written = await stat(file).then(
      ({ size }) => size,
      () => 0,
    );
  }
  if (written >= DAY_CAP) return;
  written += Buffer.byteLength(text);
  await appendFile(file, text);
}

async function prune(place: string): Promise<void> {
  const names = await readdir(place).catch(() => []);
  const logs = names.filter((name) => /^korva-\d{4}-\d\d-\d\d\.log$/.test(name)).toSorted();
  for (const name of logs.slice(0, -KEEP_DAYS)) await rm(path.join(place, name)).catch(() => {});
}

function logMetrics(): void {
  const processes = app.getAppMetrics().map(({ type, cpu, memory }) => ({
    t: type,
    cpu: Math.round(cpu.percentCPUUsage * 10) / 10,
    mb: Math.round(memory.workingSetSize / 1024),
  }));
  diag('metrics', processes);
}
