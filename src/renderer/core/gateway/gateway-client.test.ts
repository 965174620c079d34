/*
 * Runs the gateway client in two ways: the first two tests talk to a real server and poll for
 * results, the others use a scripted socket, a mocked ticket request and a fake clock. Each test
 * gets a fresh client, whose status changes collect in `statuses`. The API configuration and the
 * socket list are shared, so a test sets them before it connects. In the scripted tests time moves
 * only when the clock is advanced, and that also runs the promise steps between `connect` and the
 * socket.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { as, cutConnections, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { Message, Server } from '../../../domain/records.ts';
import { ApiError, apiConfig, restApi } from '../api/index.ts';
import { GatewayClient, type GatewayStatus } from './gateway-client.ts';

let client: GatewayClient;
let statuses: GatewayStatus[];

beforeEach(() => {
  client = new GatewayClient();
  statuses = [];
  // Recording starts after construction, so the initial `closed` is not in the list: the first
  // entry is `connecting`.
  client.onStatus((status) => statuses.push(status));
});
afterEach(() => {
  // Comes before the real clock returns, so that the client clears its timers on the clock that
  // set them.
  client.disconnect();
  apiConfig.token = null;
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test('against the server: what others write arrives, also after a lost connection, until the session ends', async () => {
  apiConfig.baseUrl = serverUrl;
  const me = await signUp('dinleyen');
  const other = await signUp('yazan');
  apiConfig.token = me.token;
  const [server] = (await restApi.me()).servers as [Server];
  const channelId = server.system_channel_id!;
  const write = (content: string) => as(other.token, `POST /api/channels/${channelId}/messages`, { content });

  const heard: string[] = [];
  let readyCount = 0;
  const expired = vi.fn();
  client.onFrame('message_create', (message: Message) => heard.push(message.content));
  client.onFrame('ready', () => readyCount++);
  client.onUnauthorized(expired);
  client.connect();
  await expect.poll(() => readyCount).toBe(1);
  await write('selam');
  await expect.poll(() => heard).toContain('selam');

  await cutConnections(me);
  // A message written before the second `ready` could be missed, since the server resumes nothing.
  await expect.poll(() => readyCount).toBe(2);
  await write('yine selam');
  await expect.poll(() => heard).toContain('yine selam');

  // No server takes this token: the next connection finds the session gone.
  apiConfig.token = 'geçersiz';
  // The open connection doesn't look at the changed token; only the next attempt reads it, so the
  // old one must be cut first.
  await cutConnections(me);
  await expect.poll(() => expired.mock.calls.length).toBe(1);
  expect(client.status).toBe('closed');
});

test('against the server: who is refused without a ticket stays signed in, until the session ends', async () => {
  apiConfig.baseUrl = serverUrl;
  const me = await signUp('kalan');
  apiConfig.token = me.token;
  const expired = vi.fn();
  const ready = vi.fn();
  client.onUnauthorized(expired);
  client.onFrame('ready', ready);
  // What stands before a server that is starting may know none of its paths.
  vi.spyOn(restApi, 'gatewayTicket').mockRejectedValueOnce(new ApiError('bad_response', '', 404));
  // The 404 makes the client fall back to the token. If that is refused as unauthorized, it
  // forgets that tickets were lacking and asks `me()`, which still succeeds, so the retry fetches
  // a real ticket.
  client.connect();
  await expect.poll(() => ready.mock.calls.length).toBe(1);
  expect(expired).not.toHaveBeenCalled();

  // Whoever has a recovery code signs out everybody else.
  const password = 'uzun bir şifre';
  const { codes } = (await as(me.token, 'POST /api/me/recovery-codes', { password })) as { codes: string[] };
  await as('', 'POST /api/auth/reset', { username: me.user.username, code: codes[0], password });
  await expect.poll(() => expired.mock.calls.length).toBe(1);
});

/** A socket that does what a test tells it. */
class StandInSocket {
  /**
   * The client compares `readyState` with `WebSocket.OPEN` on the stubbed global; without this
   * constant every frame would stay in the queue.
   */
  static readonly OPEN = 1;
  static all: StandInSocket[] = [];
  static get last(): StandInSocket {
    return this.all.at(-1)!;
  }
  readyState = 0;
  sent: string[] = [];
  url: string;
  onopen = () => {};
  onmessage: (event: { data: string }) => void = () => {};
  onclose: (event: { code: number }) => void = () => {};
  constructor(url: string) {
    this.url = url;
    StandInSocket.all.push(this);
  }
  send(text: string): void {
    this.sent.push((JSON.parse(text) as { t: string }).t);
  }
  /**
   * Reports no `onclose`: the client lets go of a socket before closing it and would ignore the
   * event.
   */
  close(): void {
    this.readyState = 3;
  }
  open(): void {
    // Set before the handler runs, because status listeners may send at once and `send` checks
    // this state.
    this.readyState = 1;
    this.onopen();
  }
  end(code: number): void {
    this.readyState = 3;
    this.onclose({ code });
  }
}

/**
 * Must run before `connect`, which does nothing without a token. The fake clock also drives
 * `Date.now`, on which the client's age and silence checks depend. The returned spy lets a test
 * count or replace ticket requests.
 */
function standIn() {
  StandInSocket.all = [];
  vi.stubGlobal('WebSocket', StandInSocket);
  vi.useFakeTimers();
  apiConfig.baseUrl = 'https://korva.test';
  apiConfig.token = 'gizli';
  return vi.spyOn(restApi, 'gatewayTicket').mockResolvedValue({ ticket: 'bir/iki' });
}
/**
 * Advancing by nothing still lets pending promises finish, so the ticket arrives and the socket is
 * created.
 */
const settled = () => vi.advanceTimersByTimeAsync(0);
async function connected(): Promise<void> {
  client.connect();
  await settled();
  StandInSocket.last.open();
}

test('what waits while the connection is down: the newest 100, no typing, and of a state only the last', async () => {
  standIn();
  const state = {
    muted: true,
    deafened: false,
    streaming: false,
    video: false,
    watching: null,
    watching_also: [],
  };
  client.onStatus((status) => status === 'open' && client.send('call_ring', { channel_id: 'c' }));
  client.connect();
  client.send('typing', { channel_id: 'c' });
  for (let n = 0; n < 101; n++) client.send('game_sync', { channel_id: 'c' });
  client.send('voice_state', state);
  client.send('idle', { idle: true });
  client.send('voice_state', state);
  await settled();
  StandInSocket.last.open();
  const { sent, url } = StandInSocket.last;
  // Of 101 `game_sync` frames 100 stay; the first `voice_state` and `idle` push out two more,
  // leaving 98. The second `voice_state` replaces the first and goes behind `idle`, which makes
  // 100. `call_ring`, sent by the listener once the queue is empty, is the 101st.
  expect(sent).toHaveLength(101);
  expect(sent.slice(-4)).toEqual(['game_sync', 'idle', 'voice_state', 'call_ring']);
  expect(url).toMatch(/^wss:\/\/korva\.test\/api\/gateway\?ticket=bir%2Fiki&session=[0-9a-f]{32}&caps=/);
});

// The columns after the name are lifetime, close code, and shortest and longest pause. 4008 lifts
// the back-off to step 3, and 2000 to 6000 is half to one and a half times 500 × 2³. The other
// case stays at step 0, around 500.
test.each([
  ['refused at once with 4008', 0, 4008, 2000, 6000],
  ['lost after 12 s', 12_000, 1006, 250, 750],
])('the pause after a connection was %s', async (_, lived, code, least, most) => {
  standIn();
  await connected();
  await vi.advanceTimersByTimeAsync(lived);
  StandInSocket.last.end(code);
  // One millisecond short of the shortest pause nothing may have started; the next advance ends
  // exactly at the longest.
  await vi.advanceTimersByTimeAsync(least - 1);
  expect(StandInSocket.all).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(most - least + 1);
  expect(StandInSocket.all).toHaveLength(2);
});

test('in voice, a silent connection is dropped after 45 s and replaced', async () => {
  standIn();
  client.setInVoice(true);
  await connected();
  await vi.advanceTimersByTimeAsync(25_000);
  expect(StandInSocket.last.sent).toEqual(['ping']);
  // Silence is checked only at each ping, every 25 s: at 25 s it is within the limit, at 50 s it
  // is past 45 s. Outside voice the limit of 90 s would bring a second ping here.
  await vi.advanceTimersByTimeAsync(25_000);
  expect(statuses.at(-1)).toBe('closed');
  await vi.advanceTimersByTimeAsync(750);
  expect(StandInSocket.all).toHaveLength(2);
});

test('all has come once the answer to a ping of its own is here, and nothing more when the connection is lost', async () => {
  standIn();
  await connected();
  const pong = () => StandInSocket.last.onmessage({ data: '{"t":"pong","d":{}}' });
  // Pongs answer pings in the order sent, so the single pong settles `first` only. Losing the
  // connection settles `second` with false, and the third call finds nothing open.
  const [first, second] = [client.caughtUp(), client.caughtUp()];
  pong();
  expect(await first).toBe(true);
  StandInSocket.last.end(1006);
  expect([await second, await client.caughtUp()]).toEqual([false, false]);
});

test('waking skips the pause, but leaves a young attempt and a living connection alone', async () => {
  const ticket = standIn();
  client.connect();
  await vi.advanceTimersByTimeAsync(3000);
  client.wake();
  StandInSocket.last.open();
  client.wake();
  expect(ticket).toHaveBeenCalledTimes(1);
  StandInSocket.last.end(1013);
  // The ticket is requested synchronously within `wake`, so the count rises without advancing the
  // clock.
  client.wake();
  expect(ticket).toHaveBeenCalledTimes(2);
});

test('an attempt that takes 10 s is given up, and its late ticket opens nothing', async () => {
  const ticket = standIn();
  let answer: (ticket: { ticket: string }) => void = () => {};
  ticket.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  client.connect();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(statuses).toEqual(['connecting', 'closed']);
  // The timeout has already raised the attempt number, so this answer belongs to an older attempt
  // and is dropped.
  answer({ ticket: 'geç' });
  await settled();
  expect(StandInSocket.all).toHaveLength(0);
  await vi.advanceTimersByTimeAsync(750);
  expect(StandInSocket.all).toHaveLength(1);
});

test('a server without tickets gets the token, and is not asked for a ticket again', async () => {
  const ticket = standIn().mockRejectedValue(new ApiError('unknown_route', '', 405));
  await connected();
  expect(StandInSocket.last.url).toContain('?token=gizli&');
  // An ordinary loss keeps the memory that this address has no tickets; a close as unauthorized
  // would erase it.
  StandInSocket.last.end(1006);
  await vi.advanceTimersByTimeAsync(750);
  expect(StandInSocket.all).toHaveLength(2);
  expect(ticket).toHaveBeenCalledTimes(1);
});

test('a listener that fails does not keep a frame from the others, and broken frames do no harm', async () => {
  standIn();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const heard = vi.fn();
  // Added first, because listeners hear a frame in the order they were added: the failure comes
  // before `heard` gets its turn.
  client.on(() => {
    throw new Error('bozuk');
  });
  const stop = client.on(heard);
  await connected();
  // The first doesn't parse and the second has no `t`, so only the pong reaches the listeners.
  for (const data of ['{', 'null', '{"t":"pong","d":{}}']) StandInSocket.last.onmessage({ data });
  expect(heard.mock.calls).toEqual([[{ t: 'pong', d: {} }]]);
  stop();
  StandInSocket.last.onmessage({ data: '{"t":"pong","d":{}}' });
  expect(heard).toHaveBeenCalledTimes(1);
});
