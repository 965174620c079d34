/**
 * How often messages wait until a slow disk has flushed what was written, and everybody's voice with them. Linux only:
 * `strace` slows the disk.
 */
import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { Me } from '../src/domain/records.ts';
import { createServer } from '../src/server/server.ts';
import { requestsTo, signUp } from './messages.ts';

const MESSAGES = 2000;
const FLUSH_MS = 100;

/**
 * Starts this same file again as a child under `strace`. The child's only line on stdout is the
 * count, and what `strace` itself has to tell goes to /dev/null, so the two don't mix.
 */
export async function run(): Promise<Record<string, number>> {
  const flushes = 'fsync,fdatasync';
  // `-f` follows threads too, as Node flushes files on threads of its own.
  const slowly = `--seccomp-bpf -f -qq -o /dev/null -e trace=${flushes} -e inject=${flushes}:delay_enter=${FLUSH_MS}ms`;
  const { stdout } = spawnSync(
    'strace',
    [...slowly.split(' '), process.execPath, '--import', 'tsx', import.meta.filename],
    { encoding: 'utf8', stdio: ['ignore', 'pipe', 'inherit'] },
  );
  // Without a count the answer is NaN, for an empty string would otherwise turn into 0 and look
  // like a perfect result.
  return { [`flushes of the disk that ${MESSAGES} messages wait for`]: Number(stdout || NaN) };
}

if (process.argv[1] === import.meta.filename) {
  const folder = mkdtempSync(path.join(tmpdir(), 'korva-disk-'));
  const server = await createServer({ folder });
  const ask = requestsTo(server.url);
  const { token } = await signUp(ask, 'bench.yazar');
  const { servers } = await ask<Me>('GET /api/me', token);
  const write = `POST /api/channels/${servers[0]!.system_channel_id}/messages`;
  let waited = 0;
  for (let count = 0; count < MESSAGES; count++) {
    const start = performance.now();
    await ask(write, token, { content: `Merhaba ${count}` });
    // Only full delays count: an answer after 250 ms adds 2, one after 99 ms adds 0.
    waited += Math.floor((performance.now() - start) / FLUSH_MS);
  }
  console.log(waited);
  await server.close();
  rmSync(folder, { recursive: true });
}
