/*
 * Checks what a click on the detected game's button does: share the game's window, open the share
 * picker, or nothing. The bridge and the voice engine are fakes, while the stores are the real
 * ones, so each test sets window.korva, the game and the session before it renders. The outcome is
 * read from the calls of startShare and from the picker's flag in uiStore.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { KorvaBridge } from '../../../bridge/korva.ts';
import { setDetectedGame } from '../../core/notices/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import {
  IDLE_VOICE_SESSION,
  registerVoiceEngine,
  type ShareInfo,
  type VoiceOperations,
  type VoiceSession,
  voiceSessionStore,
} from '../../core/voice/index.ts';
import { GameShareBar } from './GameShareBar.tsx';

const startShare = vi.fn(async () => {});
// The engine has only this one operation, so startShare is all that a click may reach.
registerVoiceEngine(async () => ({ startShare }) as unknown as VoiceOperations);
const gameShareSource = vi.fn(async (): Promise<string | null> => 'window:7');

// The stores and mocks outlive a test, so they are put back here. Clearing the mocks forgets their
// calls but keeps what they answer: gameShareSource goes on giving 'window:7'.
afterEach(() => {
  cleanup();
  vi.clearAllMocks();
  voiceSessionStore.setState(IDLE_VOICE_SESSION);
  uiStore.getState().closeSharePicker();
  delete window.korva;
});

const connected = { status: 'connected' } as const;

test.each([
  ['outside voice', {}, 'Yayınlamak için bir ses kanalına katıl', 'nothing'],
  ['in voice', connected, 'Kale oyununu yayınla', 'shares its window'],
  ['while I share', { ...connected, sharing: {} as ShareInfo }, 'Yayındasın · ayarlar', 'opens the picker'],
  ['without the right', { ...connected, canStream: false }, 'Bu kanalda yayın açma iznin yok', 'nothing'],
] satisfies [string, Partial<VoiceSession>, string, string][])(
  'a click on the game that I play %s',
  async (_, session, name, outcome) => {
    window.korva = { gameShareSource, screenAudioSupported: async () => false } as unknown as KorvaBridge;
    setDetectedGame('Kale');
    voiceSessionStore.setState(session);
    render(<GameShareBar />);
    screen.getByRole('button', { name }).click();
    // The share starts only after promises have settled, so this case has to wait before the calls
    // are compared.
    if (outcome === 'shares its window') await vi.waitFor(() => expect(startShare).toHaveBeenCalledOnce());
    expect(startShare.mock.calls).toEqual(
      outcome === 'shares its window'
        ? [[{ sourceId: 'window:7', preset: '1080p60', mode: 'motion', layers: false, audio: false }]]
        : [],
    );
    expect(uiStore.getState().sharePicker).toBe(outcome === 'opens the picker');
  },
);

test('a game whose window can’t be found is chosen by hand', async () => {
  // Fails just once; the picker is then the way out, and startShare must stay untouched.
  gameShareSource.mockRejectedValueOnce(new Error('gone'));
  window.korva = { gameShareSource } as unknown as KorvaBridge;
  setDetectedGame('Kale');
  voiceSessionStore.setState(connected);
  render(<GameShareBar />);
  screen.getByRole('button', { name: 'Kale oyununu yayınla' }).click();
  await vi.waitFor(() => expect(uiStore.getState().sharePicker).toBe(true));
  expect(startShare).not.toHaveBeenCalled();
});
