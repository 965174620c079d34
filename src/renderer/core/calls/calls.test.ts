/*
 * Runs the calling code against the test server with two accounts: the page signs in as one, and a
 * bare WebSocket plays the other person. Voice is a stub that sets the session store and sends
 * `voice_join`, so the server hears of joins without any sound being carried. The tests drive
 * either side and compare the frame names that the socket heard with `incomingCall` and
 * `outgoingCall` in the store.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { as, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { GatewayFrame } from '../../../domain/frames.ts';
import type { DmChannel, Session } from '../../../domain/records.ts';
import { apiConfig } from '../api/index.ts';
import { gateway } from '../gateway/index.ts';
import { openDmWithUser } from '../people/index.ts';
import { uiTones } from '../sounds/index.ts';
import { ClientStore } from '../store/index.ts';
import type { VoiceOperations } from '../voice/voice-operations.ts';
import { registerVoiceEngine } from '../voice/voice-facade.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore } from '../voice/voice-session-store.ts';
import { acceptCall, setupCalls, startCall } from './index.ts';

apiConfig.baseUrl = serverUrl;

/**
 * `startCall` rings only when the session store names the conversation after joining, so a stub
 * that merely returned true would never get as far as `call_ring`.
 */
const join = vi.fn(async (serverId: string | null, channelId: string) => {
  voiceSessionStore.setState({ status: 'connected', serverId, channelId });
  gateway.send('voice_join', { channel_id: channelId });
  return true;
});
registerVoiceEngine(async () => ({ join }) as unknown as VoiceOperations);

const state = () => ClientStore.getState();
const until = (check: () => void) => vi.waitFor(check);
const ring = vi.spyOn(uiTones, 'ring');

let ali: Session;
let veli: Session;
let dm: DmChannel;
let phone: { heard: string[]; send(frame: object): void; hangUp(): void };
let end: () => void;

// `void` keeps the hook from returning the function: Vitest would take it for a teardown of its
// own, besides the `afterAll` below.
beforeAll(() => void (end = setupCalls()));
afterAll(() => end());

beforeEach(async () => {
  [ali, veli] = [await signUp('ali'), await signUp('veli')];
  await as(ali.token, 'POST /api/friends', { username: veli.user.username });
  await as(veli.token, `POST /api/friends/${ali.user.id}/accept`);
  await state().signIn(ali.token, ali.user);
  await until(() => expect(state().readStatesLoaded).toBe(true));
  await openDmWithUser(veli.user.id);
  dm = state().dms[state().homeView!]!;
  await as(veli.token, 'POST /api/dms', { user_ids: [ali.user.id] });
  phone = await phoneOf(veli);
});

afterEach(() => {
  phone.hangUp();
  // While `setupCalls` still listens, going idle ends a call that is still ringing out and clears
  // its timer, so neither reaches the next test.
  voiceSessionStore.setState(IDLE_VOICE_SESSION);
  state().signOut();
});

/** The other person's connection. */
async function phoneOf({ token }: Session): Promise<typeof phone> {
  const { ticket } = (await as(token, 'POST /api/gateway/ticket')) as { ticket: string };
  // Only the first `http` is replaced, which turns `https` into `wss` too.
  const socket = new WebSocket(
    `${serverUrl.replace('http', 'ws')}/api/gateway?ticket=${ticket}&session=${'a'.repeat(32)}`,
  );
  const heard: string[] = [];
  socket.onmessage = ({ data }) => void heard.push((JSON.parse(data as string) as GatewayFrame).t);
  // A socket that is still connecting throws on `send`; after `ready` the tests can send at once.
  await until(() => expect(heard).toContain('ready'));
  return { heard, send: (frame) => socket.send(JSON.stringify(frame)), hangUp: () => socket.close() };
}

test('a call rings there until it is answered', async () => {
  await startCall(dm.id);
  await until(() => expect(phone.heard).toContain('call_ring'));
  expect(state().outgoingCall).toBe(dm.id);
  phone.send({ t: 'voice_join', d: { channel_id: dm.id } });
  // The other person's voice state in the conversation counts as the answer. That ends the call
  // without `cancel`, hence no `call_cancel` below.
  await until(() => expect(state().outgoingCall).toBeNull());
  expect(phone.heard).not.toContain('call_cancel');

  // Veli stayed there: calling again is only joining again.
  voiceSessionStore.setState(IDLE_VOICE_SESSION);
  await startCall(dm.id);
  expect(state().outgoingCall).toBeNull();
});

test('leaving before the answer stops the ringing there', async () => {
  await startCall(dm.id);
  // Stands for hanging up: the channel goes from `dm.id` to none, and the subscription in
  // `setupCalls` ends the call within this very `setState`. Only the frame to the other side has
  // to be waited for.
  voiceSessionStore.setState(IDLE_VOICE_SESSION);
  expect(state().outgoingCall).toBeNull();
  await until(() => expect(phone.heard).toContain('call_cancel'));
});

test('who could not join rings nobody', async () => {
  // Both ways to fail, a false answer and a rejection, make `startCall` return before it sends or
  // stores anything. Each `Once` covers one call; after that the stub joins again.
  join.mockResolvedValueOnce(false);
  await startCall(dm.id);
  join.mockRejectedValueOnce(new Error('no microphone'));
  await startCall(dm.id);
  expect(state().outgoingCall).toBeNull();
});

test('being called sounds, except in do-not-disturb, and can be answered', async () => {
  ClientStore.setState({ myPresence: { status: 'dnd', custom_status: null } });
  // The caller has to be in voice before ringing: `setupCalls` drops an incoming call whose
  // conversation has nobody in voice.
  phone.send({ t: 'voice_join', d: { channel_id: dm.id } });
  phone.send({ t: 'call_ring', d: { channel_id: dm.id } });
  await until(() => expect(state().incomingCall?.from.id).toBe(veli.user.id));
  expect(ring).not.toHaveBeenCalled();
  // The tone timer keeps running in do-not-disturb and reads the status at each turn, so a waiting
  // call becomes audible without being rung again.
  ClientStore.setState({ myPresence: { status: 'online', custom_status: null } });
  await until(() => expect(ring).toHaveBeenCalled());
  await acceptCall();
  expect(state().incomingCall).toBeNull();
  expect(voiceSessionStore.getState().channelId).toBe(dm.id);
});

test('a call that was answered on another device stops ringing here', async () => {
  phone.send({ t: 'voice_join', d: { channel_id: dm.id } });
  phone.send({ t: 'call_ring', d: { channel_id: dm.id } });
  await until(() => expect(state().incomingCall).not.toBeNull());
  const other = await phoneOf(ali);
  // A voice state of my own account in that conversation means answered, whichever connection it
  // came from.
  other.send({ t: 'voice_join', d: { channel_id: dm.id } });
  await until(() => expect(state().incomingCall).toBeNull());
  other.hangUp();
});

test('a caller whose page goes stops ringing here', async () => {
  phone.send({ t: 'voice_join', d: { channel_id: dm.id } });
  phone.send({ t: 'call_ring', d: { channel_id: dm.id } });
  await until(() => expect(state().incomingCall).not.toBeNull());
  // No `call_cancel` is sent here: the empty voice channel alone ends the call.
  phone.send({ t: 'voice_leave', d: {} });
  await until(() => expect(state().incomingCall).toBeNull());
});

test('a call that I decline on another device takes its notice along', async () => {
  const close = vi.fn();
  // A `function`, since an arrow function can't be called with `new`; the object it returns
  // becomes the notice, so its `close` can be watched.
  const shown = vi.fn(function Notice() {
    return { close };
  });
  vi.stubGlobal('Notification', Object.assign(shown, { permission: 'granted' }));
  vi.spyOn(document, 'hasFocus').mockReturnValue(false);
  phone.send({ t: 'voice_join', d: { channel_id: dm.id } });
  phone.send({ t: 'call_ring', d: { channel_id: dm.id } });
  await until(() => expect(shown).toHaveBeenCalledOnce());
  const other = await phoneOf(ali);
  other.send({ t: 'call_decline', d: { channel_id: dm.id } });
  // Once `incomingCall` is gone, `setupCalls` closes the notice by the key that it was shown
  // under.
  await until(() => expect(close).toHaveBeenCalledOnce());
  expect(state().incomingCall).toBeNull();
  other.hangUp();
  vi.unstubAllGlobals();
});
