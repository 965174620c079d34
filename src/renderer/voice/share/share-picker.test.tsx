/*
 * Runs the whole picker in a browser, from the store's request to the calls that reach a fake
 * engine. Each test sets the voice session, opens the picker through uiStore and then acts as a
 * user would. With `withHost` the dialog behaves as in the desktop program; without it, as in a
 * browser tab. The stores, `window.korva` and localStorage are shared by the tests, so they are
 * reset after each one.
 */
import { act, cleanup, render, screen, waitFor } from '@testing-library/react';
import { userEvent } from 'vitest/browser';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ScreenSource } from '../../../bridge/korva.ts';
import { uiStore } from '../../core/stores/index.ts';
import {
  IDLE_VOICE_SESSION,
  loadVoiceEngine,
  registerVoiceEngine,
  type ShareInfo,
  type VoiceOperations,
  voiceSessionStore,
} from '../../core/voice/index.ts';
import { loadSharePrefs } from '../share-settings.ts';
import { SharePicker } from './SharePicker.tsx';

const { set } = voiceSessionStore.getState();
const { openSharePicker } = uiStore.getState();
/**
 * Differs from SHARE_DEFAULTS in preset, mode, layers and audio, so a test can tell whether a
 * value came from the running share or from the stored preferences.
 */
const SHARE: ShareInfo = {
  preset: '720p30',
  mode: 'detail',
  layers: true,
  audio: false,
  hasAudio: false,
  inVp8: false,
  source: 'window:1:0',
};
const source = (id: string, name: string): ScreenSource => ({
  id,
  name,
  kind: id.startsWith('screen') ? 'screen' : 'window',
  thumbnail: null,
  icon: null,
});

/**
 * Starting puts a share into the store, because the dialog looks there to see whether it worked.
 * The other two leave the store alone, so tests check their arguments.
 */
const engine = {
  startShare: vi.fn(async () => set({ sharing: SHARE })),
  switchShare: vi.fn(async () => true),
  updateShare: vi.fn(async () => {}),
};
registerVoiceEngine(async () => engine as unknown as VoiceOperations);

/** The desktop program, with these windows and screens. */
function withHost(sources: ScreenSource[], screenAudioSupported = async () => false) {
  // Can be called again within a test: the next request for sources then gets the new list.
  Object.assign(window, { korva: { screenSources: async () => sources, screenAudioSupported } });
}

beforeEach(async () => {
  await loadVoiceEngine();
  set({ status: 'connected', channelId: 'oda', serverId: 'masa' });
});
// Unmounts first, so that the resets below don't reach a picker that is still rendered. Clearing
// the mocks forgets their calls but keeps the implementations given above.
afterEach(() => {
  cleanup();
  set(IDLE_VOICE_SESSION);
  uiStore.getState().closeSharePicker();
  vi.clearAllMocks();
  delete window.korva;
  localStorage.clear();
});

const button = (name: string) => screen.findByRole<HTMLButtonElement>('button', { name });
const dialog = () => screen.queryByRole('dialog');

test('a double click shares at once, but not before the host has said whether there is sound', async () => {
  let answer: (isSupported: boolean) => void;
  // The promise stays open until the test calls `answer`, which holds the submit at its wait for
  // sound support.
  withHost([source('screen:1:0', '1. ekran')], () => new Promise((resolve) => (answer = resolve)));
  openSharePicker();
  render(<SharePicker />);
  // There are no windows.
  const tile = await screen.findByRole('radio', { name: '1. ekran' });
  // Nothing is selected yet.
  expect((await button('Yayına başla')).disabled).toBe(true);
  await userEvent.dblClick(tile);
  expect(engine.startShare).not.toHaveBeenCalled();
  answer!(true);
  await waitFor(() => expect(dialog()).toBeNull());
  // Sound is on because the default asks for it and the late answer allows it.
  expect(engine.startShare).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ sourceId: 'screen:1:0', audio: true }),
  );
});

test('a window that has closed since the dialog opened is no longer offered', async () => {
  const sources = [source('window:1:0', 'Başlatıcı'), source('window:2:0', 'Oyun')];
  withHost(sources);
  // Fails the first attempt only; the second uses the normal implementation and begins a share.
  engine.startShare.mockRejectedValueOnce(new DOMException('Permission denied', 'NotAllowedError'));
  openSharePicker();
  render(<SharePicker />);
  await userEvent.click(await screen.findByRole('radio', { name: 'Başlatıcı' }));
  // The window disappears after the dialog has listed it. The failed start makes the dialog ask
  // again and drop the tile.
  withHost(sources.slice(1));
  await userEvent.click(await button('Yayına başla'));
  await waitFor(() => expect(screen.queryByRole('radio', { name: 'Başlatıcı' })).toBeNull());
  // The old id is still selected, but no listed source matches it.
  expect((await button('Yayına başla')).disabled).toBe(true);
  await userEvent.click(await screen.findByRole('radio', { name: 'Oyun' }));
  await userEvent.click(await button('Yayına başla'));
  await waitFor(() => expect(dialog()).toBeNull());
});

test('what is chosen for a new share is kept; without a share the dialog stays', async () => {
  // Resolves without putting a share into the store, as when the browser's picker is closed.
  engine.startShare.mockResolvedValueOnce();
  openSharePicker();
  render(<SharePicker />);
  await userEvent.click(await screen.findByRole('radio', { name: /4K\s*30/ }));
  // Stored as soon as it is picked: for a new share the picker doesn't wait for the submit.
  expect(loadSharePrefs().preset).toBe('2160p30');
  await userEvent.click(await button('Yayına başla'));
  await waitFor(() => expect(engine.startShare).toHaveBeenCalledOnce());
  await button('Yayına başla');
  expect(dialog()).not.toBeNull();
});

test('a share begins only once there is somebody to send it to', async () => {
  // Any status but 'idle' keeps the dialog open, while the button needs 'connected'.
  set({ status: 'reconnecting' });
  openSharePicker();
  render(<SharePicker />);
  expect((await button('Yayına başla')).disabled).toBe(true);
  act(() => set({ status: 'connected' }));
  expect((await button('Yayına başla')).disabled).toBe(false);
});

test('another source takes new settings with it, and so does the next share', async () => {
  withHost([source('window:1:0', 'Oyun'), source('window:2:0', 'Harita')]);
  set({ sharing: SHARE });
  openSharePicker('switch');
  render(<SharePicker />);
  await userEvent.click(await screen.findByRole('radio', { name: /Oyun/ }));
  // The live source with the live settings would change nothing.
  expect((await button('Kaynağı değiştir')).disabled).toBe(true);
  await userEvent.click(await button('Kalite ve ses ayarları'));
  await userEvent.click(await screen.findByRole('radio', { name: /1440p\s*60/ }));
  await userEvent.click(await button('Kaynağı değiştir'));
  await waitFor(() => expect(dialog()).toBeNull());
  // The stored wish for sound is true, but the host reports no support, so the request says false.
  expect(engine.switchShare).toHaveBeenCalledExactlyOnceWith({ sourceId: 'window:1:0', audio: false });
  expect(engine.updateShare).toHaveBeenCalledExactlyOnceWith({
    preset: '1440p60',
    mode: 'detail',
    layers: true,
    audio: false,
  });
  // Just the preset was chosen here, so just that is stored. The share's 'detail' mode and missing
  // sound don't replace the defaults.
  expect(loadSharePrefs()).toMatchObject({ preset: '1440p60', mode: 'motion', audio: true });
});

test('a share without sound can’t get any, and its dialog goes with it; the next one has sound again', async () => {
  const sound = () => screen.findByRole<HTMLButtonElement>('switch', { name: 'Sistem sesini de paylaş' });
  set({ sharing: SHARE });
  openSharePicker();
  render(<SharePicker />);
  // The wish is on, but a share without captured sound shows the switch off and locked.
  const { disabled, ariaChecked } = await sound();
  expect([disabled, ariaChecked]).toEqual([true, 'false']);
  // The dialog was opened for a running share, so it closes itself once that is gone and also
  // withdraws the request in uiStore.
  set({ sharing: null });
  await waitFor(() => expect(dialog()).toBeNull());
  expect(uiStore.getState().sharePicker).toBe(false);
  openSharePicker();
  expect((await sound()).ariaChecked).toBe('true');
});

test('whether games are followed is kept beyond the share that it was changed for', async () => {
  withHost([]);
  // The switch for following games is shown on this platform only.
  Object.assign(window.korva!, { platform: 'win32' });
  set({ sharing: SHARE });
  openSharePicker();
  render(<SharePicker />);
  await userEvent.click(await screen.findByRole('switch', { name: 'Oyun başlayınca yayın oyuna geçsin' }));
  // For a running share a change is stored on submit, not on the click.
  expect(loadSharePrefs().follow).toBe(true);
  await userEvent.click(await button('Uygula'));
  await waitFor(() => expect(dialog()).toBeNull());
  // The preset is still the default and not the share's '720p30', because only changed fields are
  // saved.
  expect(loadSharePrefs()).toMatchObject({ follow: false, preset: '1080p60' });
});
