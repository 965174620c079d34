/*
 * Renders the stream viewer in a page with a stub in place of the voice engine and checks how it
 * answers keys, taps, clicks and idleness. What a viewer does shows up in three places: the mute
 * map of the audio store, the calls the stub records, and the resting mark on the frame. The
 * stores and the stub are shared by the tests, so they are filled before each one and put back
 * after it. Where timing matters, a test moves between real and fake timers, and the order of
 * those switches counts.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { userEvent } from 'vitest/browser';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ClientStore } from '../../core/store/index.ts';
import { atTheTable, user, voiceState } from '../../core/store/records-for-tests.ts';
import { audioStore, DEFAULT_AUDIO } from '../../core/stores/index.ts';
import {
  IDLE_VOICE_SESSION,
  loadVoiceEngine,
  registerVoiceEngine,
  type VoiceOperations,
  voiceSessionStore,
} from '../../core/voice/index.ts';
import { CONTROLS_HIDE_MS } from '../constants.ts';
import { StreamViewer } from './StreamViewer.tsx';

const { set } = voiceSessionStore.getState();
/**
 * Just the operations these tests reach, hence the cast below. A test that leads to another one
 * has to add it here.
 */
const engine = { watch: vi.fn(), focusWatch: vi.fn(), setWatchQuality: vi.fn() };
registerVoiceEngine(async () => engine as unknown as VoiceOperations);

const ayse = { user: user('ayse'), state: voiceState('ayse', { channel_id: 'oda', streaming: true }) };
/**
 * A stream has no entry until it is first muted, which counts as not muted.
 */
const isMuted = () => audioStore.getState().streamMutes.ayse ?? false;
const Ayse = ({ primary = true, multi = false }) => (
  <div style={{ width: 400, height: 225 }}>
    <StreamViewer identity="ayse" occupants={[ayse]} primary={primary} multi={multi} />
  </div>
);

beforeEach(async () => {
  // The engine must be there before a click asks it for anything.
  await loadVoiceEngine();
  ClientStore.setState(atTheTable());
  set({ status: 'connected', serverId: 'masa', channelId: 'oda', watching: 'ayse' });
});
afterEach(() => {
  cleanup();
  // A test that fails while the clock is faked would otherwise leave the next one waiting on it.
  vi.useRealTimers();
  // The stub outlives a single test, and "exactly once" would count calls from earlier ones.
  vi.clearAllMocks();
  set(IDLE_VOICE_SESSION);
  audioStore.setState(DEFAULT_AUDIO);
});

interface Circumstances {
  field?: boolean;
  popover?: boolean;
  pttKey?: string;
  primary?: boolean;
}

// Each row gives a name, the keys, the circumstances and whether the stream ends up muted.
test.each<[string, string, Circumstances, boolean]>([
  ['anywhere', 'm', {}, true],
  ['while writing', 'm', { field: true }, false],
  ['among what lies over it', 'm', { popover: true }, false],
  ['when it is the key to talk', 'm', { pttKey: 'KeyM' }, false],
  ['with another key', '{Control>}m{/Control}', {}, false],
  ['for another stream than the large one', 'm', { primary: false }, false],
])('M mutes the stream: %s', async (_, keys, { field, popover, pttKey, primary }, expected) => {
  // The key to talk is read from the store when a key is pressed; KeyM is the code of the M key,
  // so talking wins over muting.
  if (pttKey) audioStore.setState({ pttKey });
  render(
    <>
      <Ayse primary={primary ?? true} multi={primary === false} />
      <input aria-label="mesaj" />
      <div role="dialog">
        <button type="button">ses</button>
      </div>
    </>,
  );
  if (field) screen.getByLabelText('mesaj').focus();
  // The dialog is in the page in every row but isn't modal, so it takes the key just when the
  // focus lies inside it.
  if (popover) screen.getByRole('button', { name: 'ses' }).focus();
  await userEvent.keyboard(keys);
  expect(isMuted()).toBe(expected);
});

test('its controls go when nobody uses them, and stay while a menu is open', async () => {
  render(<Ayse />);
  const frame = screen.getByRole('region');
  await userEvent.click(screen.getByRole('button', { name: 'Kalite: Otomatik' }));
  // Whoever sends one quality leaves no choice.
  const high = await screen.findByRole('menuitemradio', { name: /En yüksek/ });
  expect(high.ariaDisabled).toBe('true');
  // Not earlier: finding the menu entry above waits on real time.
  vi.useFakeTimers();
  // Starts the wait anew on the fake clock, as one begun on the real clock would not move with it.
  act(() => void frame.dispatchEvent(new PointerEvent('pointermove', { bubbles: true })));
  // Long enough for the wait to run out at least once; with a menu open it begins again instead of
  // hiding the controls.
  act(() => void vi.advanceTimersByTime(CONTROLS_HIDE_MS * 2));
  expect(frame).not.toHaveProperty('dataset.resting');
  vi.useRealTimers();
  await userEvent.keyboard('{Escape}');
  // Leaving hides the controls at once, but not while a menu is open, so Escape has to come first.
  await userEvent.unhover(frame);
  await vi.waitFor(() => expect(frame).toHaveProperty('dataset.resting'));
});

test('the touch that brings the controls back presses none of them', async () => {
  render(<Ayse />);
  const close = screen.getByRole('button', { name: 'Izgaraya dön' });
  const tap = (target: Element) => {
    fireEvent.pointerDown(target, { pointerType: 'touch' });
    // The click goes to the button whatever was touched, and a detail of 1 marks it as made by
    // hand, unlike one from the keyboard.
    fireEvent.click(close, { detail: 1 });
  };
  // The browser gives the click to what lies there by then.
  tap(screen.getByText('Yayına bağlanılıyor…'));
  expect(engine.watch).not.toHaveBeenCalled();
  // This touch began on the button itself, so the click is let through and the stream closes.
  tap(close);
  expect(engine.watch).toHaveBeenCalledExactlyOnceWith(null);
});

test('the second half of a double click, meant for what lay there before, closes no stream', () => {
  render(<Ayse />);
  const close = screen.getByRole('button', { name: 'Izgaraya dön' });
  // The detail counts clicks in quick succession: 2 is the second of a pair, 1 stands alone.
  fireEvent.click(close, { detail: 2 });
  expect(engine.watch).not.toHaveBeenCalled();
  fireEvent.click(close, { detail: 1 });
  expect(engine.watch).toHaveBeenCalledExactlyOnceWith(null);
});

test('a stream beside another becomes the large one with the first press on it', async () => {
  render(<Ayse primary={false} multi />);
  // The text lies over the picture and not on a control, so the press is for the stream itself.
  await userEvent.click(screen.getByText('Yayına bağlanılıyor…'));
  expect(engine.focusWatch).toHaveBeenCalledExactlyOnceWith('ayse');
});
