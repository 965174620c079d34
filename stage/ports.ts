/** Message ports and utility processes: a port that is sent to another process is relayed by this one. */
import { fork, type ChildProcess } from 'node:child_process';
import { EventEmitter } from 'node:events';

export class MessagePortMain extends EventEmitter {
  peer: MessagePortMain | undefined;
  /**
   * Messages that came before `start`; null once the port has started and delivers directly.
   */
  #waiting: unknown[] | null = [];

  postMessage(data: unknown): void {
    this.peer?.receive(data);
  }
  receive(data: unknown): void {
    // Delivered after the sender's current code has finished, and in the order of sending.
    if (this.#waiting) this.#waiting.push(data);
    else queueMicrotask(() => this.emit('message', { data, ports: [] }));
  }
  start(): void {
    const waiting = this.#waiting ?? [];
    // Must come before the loop: otherwise `receive` would push each message back onto the list
    // being walked, and the loop would not end.
    this.#waiting = null;
    for (const data of waiting) this.receive(data);
  }
  close(): void {
    const { peer } = this;
    // Both ends are parted before anything is emitted, so a second `close`, on either end, returns
    // early and `close` is heard once on each.
    this.peer = undefined;
    if (!peer) return;
    peer.peer = undefined;
    queueMicrotask(() => (this.emit('close'), peer.emit('close')));
  }
}

export class MessageChannelMain {
  readonly port1 = new MessagePortMain();
  readonly port2 = new MessagePortMain();
  constructor() {
    this.port1.peer = this.port2;
    this.port2.peer = this.port1;
  }
}

/**
 * From the child: a message for the host, data for a port, or the closing of one. The receiver
 * tells them apart by which key is present.
 */
type Relayed = { message: unknown } | { port: number; data: unknown } | { port: number; isClosed: true };

class UtilityProcess extends EventEmitter {
  readonly #child: ChildProcess;
  readonly #ports: MessagePortMain[] = [];

  constructor(file: string, args: string[]) {
    super();
    // The function's text becomes a module in a data address, which `--import` runs before the
    // script itself.
    const setUp = `data:text/javascript,${encodeURIComponent(`(${setUpUtility})(process)`)}`;
    this.#child = fork(file, args, {
      execArgv: ['--import', setUp],
      serialization: 'advanced',
      stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
    });
    this.#child.on('spawn', () => this.emit('spawn'));
    // The code is null when a signal ended the process; that is reported as 1.
    this.#child.on('exit', (code) => this.emit('exit', code ?? 1));
    // Data for a port is posted into the end kept here, and so reaches whoever holds its peer.
    this.#child.on('message', (relayed: Relayed) => {
      if ('message' in relayed) this.emit('message', relayed.message);
      else if ('data' in relayed) this.#ports[relayed.port]?.postMessage(relayed.data);
      else this.#ports[relayed.port]?.close();
    });
  }

  postMessage(message: unknown, ports: MessagePortMain[] = []): void {
    // A port's number is its place in `#ports`: the first two sent get 0 and 1. Entries stay, so
    // later ports don't take over a number.
    const numbers = ports.map((port) => this.#ports.push(port) - 1);
    // Once the child's channel is closed, messages are dropped, since sending would raise an
    // error.
    if (this.#child.connected) this.#child.send({ message, ports: numbers });
  }
  kill = (): boolean => this.#child.kill();
}

export const utilityProcess = {
  fork: (file: string, args: string[] = []): UtilityProcess => new UtilityProcess(file, args),
};

/** Runs in the new process before its script; sent there as text. */
function setUpUtility(own: NodeJS.Process): void {
  let listeners: ((event: object) => void)[] = [];
  // Messages that arrive before the script listens; the first listener gets them.
  const early: object[] = [];
  const portOf = (port: number) => ({
    postMessage: (data: unknown) => own.send!({ port, data }),
    close: () => own.send!({ port, isClosed: true }),
    start() {},
    on() {},
  });
  own.on('message', ({ message, ports }: { message: unknown; ports: number[] }) => {
    const event = { data: message, ports: ports.map(portOf) };
    if (listeners.length) for (const listener of listeners) listener(event);
    else early.push(event);
  });
  const parentPort = {
    postMessage: (message: unknown) => own.send!({ message }),
    on(_: 'message', listener: (event: object) => void) {
      listeners = [...listeners, listener];
      // `splice(0)` empties the list as it hands it over, so a second listener does not get the
      // same messages again.
      for (const event of early.splice(0)) listener(event);
    },
    once(_: 'message', listener: (event: object) => void) {
      const own = (event: object) => {
        // Makes a new list, so a loop that is running over the old one is not disturbed.
        listeners = listeners.filter((other) => other !== own);
        listener(event);
      };
      parentPort.on('message', own);
    },
  };
  Object.assign(own, { parentPort });
  // Ends the process when the host goes away, so that none is left behind.
  own.on('disconnect', () => own.exit());
}
