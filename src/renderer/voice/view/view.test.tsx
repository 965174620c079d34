/*
 * Renders the voice channel view against the real client, session and preference stores, with just
 * the engine replaced by mocks. A test seats people, changes a store inside act, and reads the
 * result from the names on the tiles or from the calls that the engine got. The stores outlive a
 * test, so they are put back after each one. A pure table test of the rule that picks the large
 * speaker stands among them.
 */
import { act, cleanup, render, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { VoiceState } from '../../../domain/records.ts';
import { ClientStore, voiceStateKey } from '../../core/store/index.ts';
import { atTheTable, channel, member, voiceState } from '../../core/store/records-for-tests.ts';
import { prefsStore } from '../../core/stores/index.ts';
import {
  IDLE_VOICE_SESSION,
  registerVoiceEngine,
  type VoiceOperations,
  voiceSessionStore,
} from '../../core/voice/index.ts';
import { ChannelList } from '../../shell/channels/index.ts';
import { setPinnedTile } from '../stage-layout.ts';
import { followSpeaker } from './focused-speaker.ts';
import { VoiceChannelView } from './VoiceChannelView.tsx';

/**
 * Merges its fields into the session and leaves the others as they were, so later steps in a test
 * build on earlier ones.
 */
const { set } = voiceSessionStore.getState();
/**
 * Holds just the operations that these tests expect to be called, hence the cast below. Joining
 * succeeds at once.
 */
const engine = { join: vi.fn(async () => true), watch: vi.fn(), addWatch: vi.fn() };
registerVoiceEngine(async () => engine as unknown as VoiceOperations);
const room = channel('oda', { kind: 'voice' });

/** Puts these people into the channel, and me too unless I'm left out. */
function seat(people: Record<string, Partial<VoiceState>>, withMe = true): void {
  // Ali is a member in any case, even when withMe is false: then he has no voice state, which is
  // how the preview before joining is reached.
  const { details } = atTheTable();
  const ids = Object.keys(people);
  details!.masa!.members = ['ali', ...ids].map((id) => member(id));
  const states = [...(withMe ? [voiceState('ali')] : []), ...ids.map((id) => voiceState(id, people[id]))];
  // The voice states are replaced as a whole. Whoever isn't named in the next call has left the
  // channel.
  ClientStore.setState({
    details,
    voiceStates: Object.fromEntries(states.map((state) => [voiceStateKey(state), state])),
  });
  if (withMe) set({ status: 'connected', serverId: 'masa', channelId: 'oda' });
}

/** In a window of its own: where there is no height, the stage leaves things out. */
const renderRoom = () =>
  render(
    <div style={{ display: 'flex', height: '100dvh' }}>
      <VoiceChannelView channel={room} />
    </div>,
  );

/**
 * The names in document order, so a test checks who is on the stage and in which order at once.
 */
const tiles = () =>
  [...document.querySelectorAll('.voice-tile > .nameplate')].map((tile) => tile.textContent);

beforeEach(() => ClientStore.setState(atTheTable()));
// Unmounting comes first, so that the resets below don't draw a view that is still on the page.
afterEach(() => {
  cleanup();
  vi.clearAllMocks();
  set(IDLE_VOICE_SESSION);
  setPinnedTile(null, null);
  prefsStore.getState().set({ voiceLayout: 'grid' });
  ClientStore.setState({ voiceStates: {} });
});

// The columns after the title: who is large, since when, who speaks, the time now, and who should
// be large. The step from 1500 to 1501 pins the limit: a present speaker is replaced only after
// more than 1500 ms. With -Infinity any wait is long enough.
test.each([
  ['the first speaker at once', null, -Infinity, ['a'], 0, 'a'],
  ['stays while they speak', 'a', 0, ['b', 'a'], 9000, 'a'],
  ['stays in a pause', 'a', 0, [], 9000, 'a'],
  ['not sooner than a moment after the last switch', 'a', 0, ['b'], 1500, 'a'],
  ['then the next one', 'a', 0, ['b'], 1501, 'b'],
  ['at once when the speaker has left', 'gone', 0, ['b'], 10, 'b'],
  ['nobody when the speaker has left and all are silent', 'gone', 0, [], 10, null],
])('who is large: %s', (_, id, since, speaking, now, expected) => {
  // Only a and b are present, so 'gone' stands for somebody who has left, and the wait no longer
  // protects them.
  expect(followSpeaker({ id, since }, ['a', 'b'], speaking, now).id).toBe(expected);
});

// Up to three are named and the others counted: of five people a, b and c are named, and 2 remain.
test.each([
  [{}, 'Şu an kimse yok. Katıl, arkadaşların seni görsün.'],
  [{ can: {}, ece: {} }, 'can, ece burada.'],
  [{ a: {}, b: {}, c: {}, d: {}, e: {} }, 'a, b, c ve 2 kişi daha burada.'],
])('before joining: who is there (%#)', async (people, text) => {
  seat(people, false);
  renderRoom();
  expect(screen.getByText(text)).toBeTruthy();
});

test('joining from the preview: the button waits, and the stage takes its place', async () => {
  // Ali isn't seated, so the view begins as a preview that tells of can's stream.
  seat({ can: { streaming: true } }, false);
  // My rights come from here.
  ClientStore.setState(({ servers }) => ({ servers: servers.map((one) => ({ ...one, owner_id: 'ali' })) }));
  renderRoom();
  expect(screen.getByText('can yayında')).toBeTruthy();
  screen.getByRole('button', { name: 'Sese katıl' }).click();
  // The engine comes through a promise, so the call can't be expected right after the click.
  await vi.waitFor(() => expect(engine.join).toHaveBeenCalledExactlyOnceWith('masa', 'oda'));
  // Connecting to another channel is enough to block the button here.
  act(() => set({ status: 'connecting', channelId: 'başka' }));
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Bağlanıyor…' }).disabled).toBe(true);
  // The server hasn't heard of it yet.
  act(() => set({ serverId: 'masa', channelId: 'oda' }));
  // Ali has no voice state yet, so his tile comes from the session alone. Once the state arrives
  // below, he must still be there just once.
  expect(tiles()).toEqual(['ali', 'can']);
  act(() => seat({ can: {} }));
  expect(tiles()).toEqual(['ali', 'can']);
});

test('large is who I pinned, then who speaks, and nobody for one who is alone', () => {
  seat({ can: {}, ece: {} });
  renderRoom();
  expect(tiles()).toEqual(['ali', 'can', 'ece']);
  act(() => prefsStore.getState().set({ voiceLayout: 'speaker' }));
  expect(tiles()).toEqual(['can']);
  act(() => set({ speaking: { ece: true } }));
  expect(tiles()).toEqual(['ece']);
  // Ece still speaks here: the pin wins over her.
  act(() => screen.getByRole('button', { name: 'can: büyük göster' }).click());
  expect(tiles()).toEqual(['can']);
  act(() => prefsStore.getState().set({ voiceLayout: 'grid' }));
  // Can is pinned already, so the first press releases the pin and the second sets it again. That
  // moves the tile each time, and the focus has to survive it.
  for (let press = 0; press < 2; press++) {
    act(() => screen.getByRole('button', { name: 'can: sabitle' }).click());
    // The keys stay on it, wherever it stands.
    expect(document.activeElement?.getAttribute('aria-label')).toBe('can: sabitle');
  }
  expect(tiles()).toEqual(['can']);
  act(() => prefsStore.getState().set({ voiceLayout: 'speaker' }));
  // The pinned person leaves, and the stage must not wait for them.
  act(() => seat({ ece: {} }));
  expect(tiles()).toEqual(['ece']);
  act(() => seat({}));
  expect(tiles()).toEqual(['ali']);
});

test('side by side: at most four streams, the first as the large one; popped out ones leave the stage', async () => {
  const live = { streaming: true };
  seat({ a: live });
  renderRoom();
  // One stream has nothing to stand beside, so the button isn't offered.
  expect(screen.queryByRole('button', { name: 'Yan yana izle' })).toBeNull();
  act(() => seat({ a: live, b: live, c: live, d: live, e: live }));
  screen.getByRole('button', { name: 'Yan yana izle' }).click();
  // Five are live: a goes through watch, b, c and d through addWatch, and e is over the limit of
  // four.
  await vi.waitFor(() => expect(engine.addWatch.mock.calls).toEqual([['b'], ['c'], ['d']]));
  expect(engine.watch.mock.calls).toEqual([['a']]);

  // Both a and b are watched, but a has its own window, so one viewer remains on the stage.
  act(() => set({ streamers: ['a', 'b', 'c'], watching: 'a', watchingAlso: ['b'], popped: { a: 'window' } }));
  expect(document.querySelectorAll('.stream-viewer')).toHaveLength(1);
  const strip = within(document.querySelector<HTMLElement>('.participant-strip')!);
  expect(strip.getByRole('button', { name: 'c yayınını yan yana izle' })).toBeTruthy();
  expect(strip.queryByRole('button', { name: 'b yayınını yan yana izle' })).toBeNull();
  // With b popped out too, no stream is left there and the grid returns: ali and the five others
  // make 6 tiles.
  act(() => set({ popped: { a: 'window', b: 'pip' } }));
  expect(tiles()).toHaveLength(6);
});

test('among 25 people only those who begin or stop speaking are drawn again', () => {
  seat(Object.fromEntries(Array.from({ length: 24 }, (_, n) => [`kişi${n}`, {}])));
  // Every face asks for its colour when it is drawn.
  const drawn = new Set<string>();
  // Replaces the colour by a getter on the very records in the store, before the first render.
  // Set.add returns the set, which is truthy, so each read notes the id and still yields 'red'.
  for (const { user } of ClientStore.getState().details.masa!.members) {
    Object.defineProperty(user, 'avatar_color', { get: () => drawn.add(user.id) && 'red' });
  }
  render(
    <>
      <ChannelList server={ClientStore.getState().servers[0]!} />
      <VoiceChannelView channel={room} />
    </>,
  );
  expect(drawn.size).toBe(25);
  act(() => set({ speaking: { kişi1: true } }));
  // Cleared only after kişi1 has begun to speak. The next change then stops one and starts
  // another, and nobody else may be drawn, neither in the channel list nor on the stage.
  drawn.clear();
  act(() => set({ speaking: { kişi2: true } }));
  expect([...drawn]).toEqual(['kişi1', 'kişi2']);
});
