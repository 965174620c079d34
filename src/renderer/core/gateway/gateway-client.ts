/**
 * The realtime connection: one WebSocket with JSON frames both ways. The server resumes nothing: after every
 * reconnect it sends `ready`, and whoever has something to announce does so again.
 */
import {
  CLOSE_TOO_MANY_CONNECTIONS,
  CLOSE_TOO_MANY_FRAMES,
  CLOSE_TRY_LATER,
  CLOSE_UNAUTHORIZED,
  type ClientFrames,
  type GatewayFrame,
  type ServerFrames,
} from '../../../domain/frames.ts';
import { ApiError, apiConfig, backoffDelay, randomHex, restApi } from '../api/index.ts';
import { diagEvent } from '../diagnostics.ts';
import { SendQueue } from './send-queue.ts';

export type GatewayStatus = 'closed' | 'connecting' | 'open';

/** The arguments after the type: nothing for a frame without data. */
type DataOf<T extends keyof ClientFrames> =
  ClientFrames[T] extends Record<string, never> ? [] : [data: ClientFrames[T]];

const GATEWAY_PING_MS = 25_000;
const STALE_MS = 90_000;
/** In a call a dead connection must show sooner. */
const STALE_IN_VOICE_MS = 45_000;
const CONNECT_TIMEOUT_MS = 10_000;
const RETRY_BASE_MS = 500;
const RETRY_CAP_MS = 15_000;
/** A socket that lived this long was a working one: the next wait starts from the beginning. */
const LONG_LIVED_MS = 10_000;
/** An attempt younger than this is left alone when the page wakes. */
const WAKE_GRACE_MS = 5_000;
const NO_TICKET_MEMORY_MS = 600_000;
/** A server may answer a ping with something else than a pong. */
const NO_PONG_MS = 5_000;
/** One that has sent a pong before is only slow: what it has told until now may still be on its way. */
const LATE_PONG_MS = 20_000;
/** The server asks for a pause. */
const BACKOFF_FLOOR_CODES = [CLOSE_TOO_MANY_FRAMES, CLOSE_TOO_MANY_CONNECTIONS, CLOSE_TRY_LATER];
const PAUSE_ATTEMPT = 3;

/** By it the server knows this page: a new connection of it replaces the older one. */
export const GATEWAY_SESSION_ID = randomHex(16);

export class GatewayClient {
  #status: GatewayStatus = 'closed';
  #wanted = false;
  #inVoice = false;
  #ws: WebSocket | undefined;
  /** Numbers the attempts; a late callback of an older one finds another number and does nothing. */
  #openSeq = 0;
  #connectStartedAt = 0;
  #openedAt = 0;
  #lastRecv = 0;
  /** How often in a row connecting failed: the step of the back-off. */
  #retry = 0;
  /** A server without tickets, and when that was learned. */
  #noTicket: { address: string; at: number } | undefined;
  readonly #queue = new SendQueue();
  /** For each ping that isn't answered yet, who waits for that. */
  #pings: ((isAnswered: boolean) => void)[] = [];
  #hasPonged = false;

  #retryTimer: ReturnType<typeof setTimeout> | undefined;
  #connectTimer: ReturnType<typeof setTimeout> | undefined;
  #pingTimer: ReturnType<typeof setInterval> | undefined;

  readonly #listeners = new Set<(frame: GatewayFrame) => void>();
  readonly #statusListeners = new Set<(status: GatewayStatus) => void>();
  readonly #unauthorized = new Set<() => void>();

  get status(): GatewayStatus {
    return this.#status;
  }

  /** How long the server may be silent before the connection counts as dead. */
  get staleMs(): number {
    return this.#inVoice ? STALE_IN_VOICE_MS : STALE_MS;
  }

  connect(): void {
    this.#wanted = true;
    this.#open();
  }

  disconnect(): void {
    this.#wanted = false;
    this.#retry = 0;
    this.#queue.clear();
    this.#abandonAttempt();
    this.#setStatus('closed');
  }

  /** Sends a frame, or keeps it until the connection is open again, if it is still of use then. */
  send<T extends keyof ClientFrames>(type: T, ...[data]: DataOf<T>): void {
    const text = JSON.stringify({ t: type, d: data === undefined ? {} : data });
    if (this.#ws?.readyState === WebSocket.OPEN) this.#ws.send(text);
    else this.#queue.add(type, text);
  }

  /**
   * True when everything has come that the server had sent until now; false when the connection is lost before that,
   * and the next one will begin with all there is.
   */
  caughtUp(): Promise<boolean> {
    if (this.#status !== 'open') return Promise.resolve(false);
    return new Promise((resolve) => {
      this.#sendPing(resolve);
      setTimeout(resolve, this.#hasPonged ? LATE_PONG_MS : NO_PONG_MS, true);
    });
  }

  /** Every frame, in the order in which the listeners were added. */
  on(listener: (frame: GatewayFrame) => void): () => void {
    return subscribe(this.#listeners, listener);
  }

  /** The frames of one type. */
  onFrame<T extends keyof ServerFrames>(type: T, listener: (data: ServerFrames[T]) => void): () => void {
    return this.on((frame) => {
      if (frame.t === type) listener(frame.d as ServerFrames[T]);
    });
  }

  onStatus(listener: (status: GatewayStatus) => void): () => void {
    return subscribe(this.#statusListeners, listener);
  }

  /** The server no longer accepts the session; nothing reconnects until the next `connect`. */
  onUnauthorized(listener: () => void): () => void {
    return subscribe(this.#unauthorized, listener);
  }

  setInVoice(inVoice: boolean): void {
    this.#inVoice = inVoice;
  }

  /** Connects at once, unless an attempt just began or the connection is alive. */
  wake(): void {
    if (!this.#wanted) return;
    const now = Date.now();
    if (this.#status === 'connecting' && now - this.#connectStartedAt < WAKE_GRACE_MS) return;
    if (this.#status === 'open' && now - this.#lastRecv <= this.staleMs) return;
    this.#retry = 0;
    this.#open();
  }

  #open(): void {
    const token = apiConfig.token;
    if (!token) return;
    this.#abandonAttempt();
    const attempt = this.#openSeq;
    const isCurrent = () => attempt === this.#openSeq && this.#wanted;
    this.#connectStartedAt = Date.now();
    this.#connectTimer = setTimeout(() => {
      diagEvent('gateway.connect-timeout', { socket: this.#ws !== undefined });
      this.#fail();
    }, CONNECT_TIMEOUT_MS);
    this.#setStatus('connecting');
    this.#authentication(token).then(
      (parameter) => {
        if (isCurrent() && apiConfig.token === token) this.#openSocket(parameter);
      },
      (error: unknown) => {
        if (!isCurrent()) return;
        const status = error instanceof ApiError ? error.status : undefined;
        diagEvent('gateway.ticket-failed', { status, error });
        if (status === 401 && apiConfig.token === token) this.#expire();
        else this.#fail();
      },
    );
  }

  /** A ticket for one use; the token itself only for a server that has no tickets. */
  async #authentication(token: string): Promise<string> {
    const address = apiConfig.baseUrl;
    const lacksTickets =
      this.#noTicket?.address === address && Date.now() - this.#noTicket.at < NO_TICKET_MEMORY_MS;
    if (!lacksTickets) {
      try {
        const ticket = (await restApi.gatewayTicket())?.ticket;
        if (ticket) return `ticket=${encodeURIComponent(ticket)}`;
      } catch (error) {
        if (!(error instanceof ApiError && (error.status === 404 || error.status === 405))) throw error;
        this.#noTicket = { address, at: Date.now() };
        diagEvent('gateway.no-ticket', { status: error.status });
      }
    }
    return `token=${encodeURIComponent(token)}`;
  }

  #openSocket(authentication: string): void {
    const address = apiConfig.baseUrl.replace(/^http/, 'ws');
    const socket = new WebSocket(
      `${address}/api/gateway?${authentication}&session=${GATEWAY_SESSION_ID}&caps=voice_chat,channel_types,game_types`,
    );
    this.#ws = socket;
    const whileCurrent =
      <E>(handle: (event: E) => void) =>
      (event: E) => {
        if (this.#ws === socket) handle(event);
      };
    socket.onopen = whileCurrent(() => this.#opened(socket));
    socket.onmessage = whileCurrent<MessageEvent>((event) => this.#received(event.data));
    socket.onclose = whileCurrent<CloseEvent>((event) => this.#closed(event.code));
  }

  #opened(socket: WebSocket): void {
    clearTimeout(this.#connectTimer);
    this.#openedAt = this.#lastRecv = Date.now();
    for (const text of this.#queue.take()) socket.send(text);
    this.#pingTimer = setInterval(() => this.#ping(), GATEWAY_PING_MS);
    // Last: what the listeners send comes after what was waiting.
    this.#setStatus('open');
  }

  #ping(): void {
    if (Date.now() - this.#lastRecv <= this.staleMs) return this.#sendPing();
    this.#retry = 0;
    this.#fail();
  }

  #sendPing(answered: (isAnswered: boolean) => void = () => {}): void {
    this.#pings.push(answered);
    this.send('ping');
  }

  #received(text: unknown): void {
    this.#lastRecv = Date.now();
    const frame = parseFrame(text);
    if (!frame) return;
    if (frame.t === 'ready') this.#retry = 0;
    if (frame.t === 'pong') {
      this.#hasPonged = true;
      this.#pings.shift()?.(true);
    }
    tell(this.#listeners, frame, frame.t);
  }

  #closed(code: number): void {
    const lived = Date.now() - this.#openedAt;
    if (BACKOFF_FLOOR_CODES.includes(code)) {
      diagEvent('gateway.backoff-floor', { code });
      this.#retry = Math.max(this.#retry + 1, PAUSE_ATTEMPT);
    } else if (this.#openedAt > 0 && lived >= LONG_LIVED_MS) {
      this.#retry = 0;
    }
    if (code === CLOSE_UNAUTHORIZED) void this.#checkSession();
    this.#fail();
  }

  /**
   * Who is refused may still be signed in: a server that has started again doesn't know the ticket, and a proxy may
   * have answered in its place that there are no tickets.
   */
  async #checkSession(): Promise<void> {
    const { token } = apiConfig;
    this.#noTicket = undefined;
    const answer = await restApi.me().catch((error: unknown) => error);
    const hasEnded = answer instanceof ApiError && answer.status === 401;
    if (hasEnded && this.#wanted && apiConfig.token === token) this.#expire();
  }

  /** The attempt or connection is over; another follows after a pause. */
  #fail(): void {
    this.#abandonAttempt();
    const delay = backoffDelay(this.#retry, RETRY_BASE_MS, RETRY_CAP_MS);
    this.#retry += 1;
    this.#retryTimer = setTimeout(() => this.#open(), delay);
    // Last: a listener may connect or disconnect, and either ends the pause.
    this.#setStatus('closed');
  }

  #expire(): void {
    this.#wanted = false;
    this.#abandonAttempt();
    this.#setStatus('closed');
    tell(this.#unauthorized, undefined, 'unauthorized');
  }

  /** Ends every timer and the socket, and makes what they still report meaningless. */
  #abandonAttempt(): void {
    this.#openSeq += 1;
    this.#openedAt = 0;
    clearTimeout(this.#retryTimer);
    clearTimeout(this.#connectTimer);
    clearInterval(this.#pingTimer);
    const socket = this.#ws;
    this.#ws = undefined;
    socket?.close(1000);
    for (const answered of this.#pings.splice(0)) answered(false);
  }

  #setStatus(status: GatewayStatus): void {
    this.#status = status;
    tell(this.#statusListeners, status, 'status');
  }
}

function subscribe<Listener>(listeners: Set<Listener>, listener: Listener): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** A listener that fails must not keep the others from hearing. `t` names the occasion in the log. */
function tell<Value>(listeners: Set<(value: Value) => void>, value: Value, t: string): void {
  for (const listener of listeners) {
    try {
      listener(value);
    } catch (error) {
      console.error(error);
      diagEvent('gateway.listener', { t, error });
    }
  }
}

function parseFrame(text: unknown): GatewayFrame | undefined {
  try {
    const frame = JSON.parse(String(text)) as GatewayFrame | null;
    return typeof frame?.t === 'string' ? frame : undefined;
  } catch {
    return undefined;
  }
}
