/**
 * Lines as people have them, between pages and the server's media port: they lose packets, or carry only so much. A
 * process of its own, which this file is too: what else is measured must not hold packets back.
 */
import { fork } from 'node:child_process';
import { createSocket, type Socket } from 'node:dgram';
import { once } from 'node:events';

interface Way {
  /** kbit/s; without it there's no limit. */
  carries?: number;
  /** Of the packets. */
  loses?: number;
}

export interface Line {
  up?: Way;
  down?: Way;
}

interface Relay {
  /** One end of each line; the other is the server's port. */
  ports: number[];
  set(port: number, line: Line): void;
  close(): void;
}

export async function startRelay(serverPort: number, count: number): Promise<Relay> {
  const child = fork(import.meta.filename, [String(serverPort), String(count)]);
  const [ports] = (await once(child, 'message')) as [number[]];
  return { ports, set: (port, line) => child.send({ port, line }), close: () => child.kill() };
}

/** What waits before a narrow place; what comes then is dropped. */
const QUEUE_MS = 250;

class Direction {
  way: Way = {};
  #freeAt = 0;

  pass(packet: Buffer, send: (packet: Buffer) => void): void {
    const { carries, loses = 0 } = this.way;
    if (Math.random() < loses) return;
    if (!carries) return send(packet);
    const now = performance.now();
    if (this.#freeAt - now > QUEUE_MS) return;
    this.#freeAt = Math.max(now, this.#freeAt) + (packet.length * 8) / carries;
    setTimeout(send, this.#freeAt - now, packet);
  }
}

async function open(
  serverPort: number,
  lines: Map<number, Record<'up' | 'down', Direction>>,
): Promise<number> {
  const front = createSocket({ type: 'udp4', recvBufferSize: 4 << 20 });
  const line = { up: new Direction(), down: new Direction() };
  /** A page looks for its way from several places at once. */
  const backs = new Map<string, Socket>();
  front.on('message', (packet, { address, port }) => {
    let back = backs.get(`${address} ${port}`);
    if (!back) {
      back = createSocket({ type: 'udp4', recvBufferSize: 4 << 20 });
      back.on('message', (answer) => line.down.pass(answer, (one) => front.send(one, port, address)));
      backs.set(`${address} ${port}`, back);
    }
    line.up.pass(packet, (one) => back.send(one, serverPort, '127.0.0.1'));
  });
  front.bind(0);
  await once(front, 'listening');
  const { port } = front.address();
  lines.set(port, line);
  return port;
}

if (process.send && process.argv[1] === import.meta.filename) {
  const [serverPort, count] = process.argv.slice(2).map(Number) as [number, number];
  const lines: Parameters<typeof open>[1] = new Map();
  process.on('message', ({ port, line }: { port: number; line: Line }) => {
    const { up, down } = lines.get(port)!;
    up.way = line.up ?? {};
    down.way = line.down ?? {};
  });
  // Whoever started it may have been killed.
  process.on('disconnect', () => process.exit());
  process.send(await Promise.all(Array.from({ length: count }, () => open(serverPort, lines))));
}
