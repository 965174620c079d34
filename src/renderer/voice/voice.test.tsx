/*
 * Covers small parts of voice one by one: who watches my stream, tiles, connection marks, video
 * tracks, the stored camera layout, audio profiles and the entry sound dialog. The tests write to
 * the real stores and then read a function's result or what is drawn. In the records they start
 * from, "ali" is me and "oda" is the channel. Stores and localStorage are shared, so the hook
 * after each test puts back what the next one relies on.
 */
import { act, cleanup, render, renderHook, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ClientStore, voiceStateKey } from '../core/store/index.ts';
import { atTheTable, server, voiceState } from '../core/store/records-for-tests.ts';
import { soundboardStore } from '../core/sounds/index.ts';
import { audioStore, DEFAULT_AUDIO, openEntrySound } from '../core/stores/index.ts';
import {
  type ConnectionQuality,
  IDLE_VOICE_SESSION,
  type ShareInfo,
  type VideoTrack,
  voiceSessionStore,
} from '../core/voice/index.ts';
import { VoiceMounts } from './index.ts';
import { audioProfileMenuItems } from './audio-profile-menu-items.ts';
import { VideoTrackView } from './VideoTrackView.tsx';
import { useTileState } from './use-tile-state.ts';
import { currentViewers } from './viewers.ts';
import { WeakConnectionBadge } from './WeakConnectionBadge.tsx';
import { loadStreamCam, streamCamStore } from './stage-layout.ts';

/**
 * Kept for its "set"; the other fields are those of this moment and don't follow later changes.
 */
const session = voiceSessionStore.getState();

beforeEach(() => ClientStore.setState(atTheTable()));
// What is drawn goes first, so that resetting the stores doesn't draw it again.
afterEach(() => {
  cleanup();
  session.set(IDLE_VOICE_SESSION);
  audioStore.setState(DEFAULT_AUDIO);
  ClientStore.setState({ voiceStates: {} });
  localStorage.clear();
});

test('a stream that nobody watches has no viewers, without a stream there are none to ask about', () => {
  // "ali" is me and isn't counted; "can" watches me but from another channel, so he isn't counted
  // either. That leaves "veli", who watches nobody.
  const states = [
    voiceState('ali', { watching: 'veli' }),
    voiceState('veli'),
    voiceState('can', { channel_id: 'başka', watching: 'ali' }),
  ];
  // Replaces all voice states with the three above and those given, so one call leaves nothing
  // behind for the next.
  const put = (...more: typeof states) =>
    ClientStore.setState({
      voiceStates: Object.fromEntries([...states, ...more].map((state) => [voiceStateKey(state), state])),
    });
  put();
  session.set({ status: 'connected', channelId: 'oda' });
  expect(currentViewers()).toBeNull();

  // An empty share is enough: currentViewers asks whether there is one, not what is in it.
  session.set({ sharing: {} as ShareInfo });
  expect(currentViewers()).toEqual({ inChannel: new Set(['veli']), ids: new Set() });
  put(
    voiceState('ece', { watching: 'ali' }),
    voiceState('tuna', { watching: 'veli', watching_also: ['ali'] }),
  );
  // "tuna" has another stream as the large one and mine beside it, which counts as watching too.
  expect(currentViewers()?.ids).toEqual(new Set(['ece', 'tuna']));
});

test('a tile is drawn again only for what its own person does', () => {
  let draws = 0;
  const { result } = renderHook(() => {
    // Counted in the hook's own body, which runs once for each drawing.
    draws++;
    return useTileState('veli');
  });
  // Everything here is about "ece" or myself, so the tile of "veli" stays at one drawing.
  act(() => session.set({ speaking: { ece: true }, quality: { ece: 'lost' }, selfSpeaking: true }));
  expect([draws, result.current.speaking]).toEqual([1, false]);
  act(() => session.set({ speaking: { ece: true, veli: true } }));
  expect([draws, result.current.speaking]).toEqual([2, true]);
  // Whether I speak is for my own microphone to say, not for the room.
  act(() => session.set({ speaking: { ali: true }, selfSpeaking: false }));
  // The room says that "ali" speaks and my microphone says no; for my own tile the microphone
  // decides.
  expect(renderHook(() => useTileState('ali')).result.current).toMatchObject({ isMe: true, speaking: false });
});

test('only a weak or lost connection has a mark', () => {
  // The type check makes sure that each word is a real quality, so a renamed one fails to compile
  // here.
  const marks = (['excellent', 'good', 'unknown', 'poor', 'lost'] satisfies ConnectionQuality[]).map(
    (quality) => {
      render(<WeakConnectionBadge quality={quality} />);
      const label = screen.queryByRole('img')?.getAttribute('aria-label') ?? null;
      // Without it the marks would pile up in the page, and the query for a single image would
      // fail on the second.
      cleanup();
      return label;
    },
  );
  expect(marks).toEqual([null, null, null, 'Bağlantısı zayıf', 'Bağlantısı koptu']);
});

test('a video lets go of a track when another one comes, and when it goes itself', () => {
  const log: string[] = [];
  // Writes down what is done to it: "+a" for attached, "-a" for let go.
  const track = (name: string) =>
    ({ attach: () => log.push(`+${name}`), detach: () => log.push(`-${name}`) }) as unknown as VideoTrack;
  const [a, b] = [track('a'), track('b')];
  const { rerender, unmount } = render(<VideoTrackView track={undefined} />);
  // The second "a" must leave no trace in the log. Then "b" gives "-a" before "+b", and unmounting
  // gives "-b".
  for (const shown of [a, a, b]) rerender(<VideoTrackView track={shown} />);
  unmount();
  expect(log).toEqual(['+a', '-a', '+b', '-b']);
});

// Each field falls back by itself: an unknown "ceiling" becomes "corner", while the valid
// "swapped" beside it is kept.
test.each([
  ['nothing', null, { layout: 'corner', swapped: false }],
  ['an unknown place', { layout: 'ceiling', swapped: true }, { layout: 'corner', swapped: true }],
  ['what is no record', ['side'], { layout: 'corner', swapped: false }],
])('the streamer’s camera after %s was stored', (_, stored, expected) => {
  localStorage.setItem('korva.streamCam', JSON.stringify(stored));
  expect(loadStreamCam()).toEqual(expected);
});

test('a change of the streamer’s camera keeps the rest of what is stored', () => {
  streamCamStore.getState().set({ layout: 'side' });
  streamCamStore.getState().set({ swapped: true });
  // Read back from storage and not from the store, so this shows that the second change was
  // written together with the first.
  expect(loadStreamCam()).toEqual({ layout: 'side', swapped: true });
});

test('the menu marks the profile in use, and has no heading without profiles', () => {
  // Entries such as the heading have no "selected", hence the check before it is read.
  const chosen = () =>
    audioProfileMenuItems().flatMap((item) => ('selected' in item && item.selected ? [item.label] : []));
  const music = audioProfileMenuItems().find((item) => 'label' in item && item.label === 'Müzik');
  if (music && 'onSelect' in music) music.onSelect();
  expect(chosen()).toEqual(['Müzik']);
  // The profile is marked as long as the settings match it; a single value changed by hand leaves
  // none in use.
  audioStore.getState().set({ inputVolume: 42 });
  expect(chosen()).toEqual([]);
  audioStore.getState().set({ profiles: [] });
  expect(audioProfileMenuItems()).toEqual([]);
});

test('the choice of an entry sound goes on when the server changes meanwhile', async () => {
  soundboardStore.setState({ byServer: { masa: [] } });
  render(<VoiceMounts />);
  act(() => openEntrySound('masa'));
  const dialog = await screen.findByRole('dialog', { name: 'Giriş sesim' });
  // The same server id with a new record, as when somebody renames the server while the dialog is
  // open.
  act(() => ClientStore.setState({ servers: [server('masa', { name: 'Yeni ad' })] }));
  await screen.findByText(/^Yeni ad sunucusunda/);
  // The new name is already drawn by now. Had the dialog been made anew, this first element would
  // no longer be in the page.
  expect(dialog.isConnected).toBe(true);
  act(() => openEntrySound(null));
});
