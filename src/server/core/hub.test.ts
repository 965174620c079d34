/*
 * Follows frames from `Hub.send` through its queues into a stream that fills quickly. One page
 * starts reading late and must miss nothing; the other never reads, so its frames pile up in the
 * hub until it ends the connection.
 */
import { PassThrough } from 'node:stream';
import { expect, test, vi } from 'vitest';
import type { WebSocket } from 'ws';
import type { ForumTag } from '../../domain/records.ts';
import { Database } from './database.ts';
import { Hub, type Connection } from './hub.ts';

/**
 * Outside a transaction `afterCommit` runs at once, so `send` queues its frames before it returns.
 */
const hub = new Hub(new Database(':memory:'));

/** A page that reads only what is taken from its stream. */
function connect(userId: string) {
  const stream = new PassThrough({ highWaterMark: 1000 });
  const terminate = vi.fn<() => void>();
  const socket = { send: (frame: Buffer) => stream.write(frame), terminate } as unknown as WebSocket;
  hub.add({ socket, stream, userId } as Partial<Connection> as Connection);
  const send = (from: number, to: number, tags: ForumTag[] = []) => {
    for (let id = from; id < to; id++) hub.send([userId], 'forum_tags_update', { forum_id: `${id}`, tags });
  };
  return { stream, terminate, send };
}

test('who reads late gets everything, in its order', async () => {
  const { stream, send } = connect('ayse');
  send(0, 500);
  // Once the stream is full, the rest waits as unread, and the next 500 must line up behind it.
  await vi.waitFor(() => expect(stream.writableNeedDrain).toBe(true));
  send(500, 1000);
  let read = '';
  stream.on('data', (some: Buffer) => (read += some));
  const ids = () => Array.from(read.matchAll(/"forum_id":"(\d+)"/g), ([, id]) => Number(id));
  await vi.waitFor(() => expect(ids()).toHaveLength(1000));
  send(1000, 1001);
  await vi.waitFor(() => expect(ids()).toEqual(Array.from({ length: 1001 }, (_, id) => id)));
});

test('the connection of who never reads holds little, and ends', async () => {
  const { stream, terminate, send } = connect('can');
  send(0, 5000);
  await vi.waitFor(() => expect(stream.writableNeedDrain).toBe(true));
  // The hub stops writing when the stream wants a drain, so what waits stays out of the
  // connection.
  expect(stream.writableLength).toBeLessThan(2000);
  expect(terminate).not.toHaveBeenCalled();
  // The 5000 short frames stay far below 16 MiB; with a million bytes more in each of these, the
  // 17th passes it.
  send(5000, 5020, [{ id: '1', name: 'x'.repeat(1e6), emoji: null }]);
  expect(terminate).toHaveBeenCalled();
});
