/*
 * Runs backUp against a live server and then starts a second server on the copy to see what it
 * holds. The tests share one running server and its data folder, and each puts its copies under
 * names of its own in a second folder. They cover copying during writes, refused targets, the key,
 * and a copy laid over data that was in use.
 */
import { cpSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { expect, test } from 'vitest';
import type { Message, Server } from '../domain/records.ts';
import { backUp } from './backup.ts';
import { createServer } from './server.ts';
import { PASSWORD, startServer, temporaryFolder } from './testing.ts';

const folder = temporaryFolder();
const copies = temporaryFolder();
const korva = await startServer({ folder });

test('a copy made while people write is whole', async () => {
  const ayse = await korva.person('ayse');
  const { servers } = await ayse.ask<{ servers: Server[] }>('GET /api/me');
  const words = `/api/channels/${servers[0]!.system_channel_id}/messages`;
  let isOver = false;
  let written = 0;
  // Writes without pause beside the loop below, until isOver is set.
  const writing = (async () => {
    while (!isOver) await ayse.ask(`POST ${words}`, { content: `${written++}` });
  })();
  // The second round goes over a copy that a server has already opened, the third into a new
  // folder.
  for (const copy of ['1', '1', '2']) {
    const before = written;
    await backUp(folder, path.join(copies, copy));
    const restored = await createServer({ folder: path.join(copies, copy) });
    const headers = { authorization: `Bearer ${ayse.token}` };
    const answer = await fetch(`${restored.url}${words}?limit=50`, { headers });
    const last = ((await answer.json()) as Message[]).at(-1)!;
    // The counter rises before a message is sent. At 5, message 4 may still be under way, but 3
    // has been answered, so the copy must reach at least 3.
    expect(Number(last.content)).toBeGreaterThanOrEqual(before - 2);
    await restored.close();
  }
  isOver = true;
  await writing;
});

test('a copy never takes the place of the data', async () => {
  await expect(backUp(folder, folder)).rejects.toThrow('data folder itself');
  await expect(backUp(folder, path.join(folder, 'copy'))).rejects.toThrow('data folder itself');
});

test('a copy has its own key, also where the copy of other data lay', async () => {
  const copy = path.join(copies, 'other');
  const keyIn = (place: string) => path.join(place, 'korva.key');
  mkdirSync(copy, { recursive: true });
  writeFileSync(keyIn(copy), Buffer.alloc(32));
  await backUp(folder, copy);
  // Keys can't be told apart by size, so an existing one has to be overwritten rather than
  // skipped.
  expect(readFileSync(keyIn(copy))).toEqual(readFileSync(keyIn(folder)));
});

test('a copy laid over the data of a server that was killed takes its place', async () => {
  const can = await korva.person('can');
  const copy = path.join(copies, 'laid-over');
  await backUp(folder, copy);
  // Ece exists in the live data but not in the copy. That she can register again below shows that
  // the copy's database won.
  await korva.person('ece');
  const killed = path.join(copies, 'killed');
  cpSync(folder, killed, { recursive: true });
  cpSync(copy, killed, { recursive: true });
  const restored = await createServer({ folder: killed });
  const headers = { authorization: `Bearer ${can.token}` };
  expect((await fetch(`${restored.url}/api/me`, { headers })).status).toBe(200);
  const again = await fetch(`${restored.url}/api/auth/register`, {
    method: 'POST',
    body: JSON.stringify({ username: 'ece', password: PASSWORD }),
  });
  expect(again.status).toBe(200);
  await restored.close();
});
