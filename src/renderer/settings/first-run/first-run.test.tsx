/*
 * Tests the onboarding from its host down, with the real voice engine and a replaced getUserMedia.
 * The made-up streams are collected, so a test can count the tracks still live and see whether the
 * microphone was let go. The stores are reset before each test, but the list of steps is shared
 * and isn't, so the test that adds steps comes last.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ClientStore } from '../../core/store/index.ts';
import { user } from '../../core/store/records-for-tests.ts';
import { audioStore, loadAppPrefs, prefsStore, uiStore } from '../../core/stores/index.ts';
import { registerVoiceEngine } from '../../core/voice/index.ts';
import { voice } from '../../voice/engine/index.ts';
import { OnboardingHost } from './OnboardingHost.tsx';
import { ONBOARDING_STEPS, type OnboardingStep, registerOnboardingStep } from './steps.tsx';

const media = navigator.mediaDevices;
/**
 * Grows over all the tests and is never emptied. Counting by readyState keeps stopped tracks of an
 * earlier test out.
 */
const captured: MediaStreamTrack[] = [];
const openDevice = vi.spyOn(media, 'getUserMedia');
const live = () => captured.filter(({ readyState }) => readyState === 'live').length;

beforeAll(() => {
  registerVoiceEngine(async () => voice);
  // Sound needs a click first.
  return userEvent.click(document.body);
});
beforeEach(() => {
  // Noise suppression starts off, which the summary in the first test relies on when it expects
  // "Kapalı".
  audioStore.setState({ ...audioStore.getInitialState(), noise: 'off' });
  prefsStore.setState({ onboardingDone: false });
  // Signed out and still booting, so OnboardingHost opens nothing until a test puts a user in.
  ClientStore.setState({ me: null, booting: true });
});
afterEach(cleanup);

const click = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));
const allowMicrophone = () =>
  openDevice.mockImplementation(async () => {
    // A destination node gives a stream with a real audio track and no device behind it. Stopping
    // that track changes its readyState as usual.
    const { stream } = new MediaStreamAudioDestinationNode(new AudioContext());
    captured.push(...stream.getTracks());
    return stream;
  });

test('somebody new is led through, also past a microphone that is refused at first', async () => {
  // Refuses every call until allowMicrophone replaces the implementation, so a retry in between
  // would fail too.
  openDevice.mockRejectedValue(new DOMException('', 'NotAllowedError'));
  render(<OnboardingHost />);
  expect(screen.queryByRole('dialog')).toBeNull();
  act(() => ClientStore.setState({ me: user('ali'), booting: false }));
  await screen.findByRole('dialog', { name: 'KORVA’ya hoş geldin' });
  await click('Başlayalım');
  await screen.findByText('Mikrofon izni verilmedi.');
  allowMicrophone();
  // This event sets off the retry. Permission alone changes nothing, because the hook tries again
  // only when the devices change.
  media.dispatchEvent(new Event('devicechange'));
  await screen.findByText(/^Konuş: çubuk yeşilse/);
  await vi.waitFor(() => expect(live()).toBe(1));

  await click('İleri');
  await userEvent.click(screen.getByRole('radio', { name: /^Bas-konuş/ }));
  await click('Bas-konuş kısayolunu değiştir');
  // Escape may only end the recording of the key. If it closed the wizard, the next click would
  // find no button.
  await userEvent.keyboard('{Escape}');
  await click('İleri');
  await click('İleri');
  // Two steps on from input is appearance, which has no micTest, so the track must have been
  // stopped.
  await vi.waitFor(() => expect(live()).toBe(0));
  await click('İleri');
  screen.getByText('Hazırsın: bas-konuş, Kapalı gürültü bastırma.');
  await click('Bitir');
  await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(loadAppPrefs().onboardingDone).toBe(true);
});

test('closing it counts as done, and lets the microphone go; the settings can bring it back', async () => {
  allowMicrophone();
  ClientStore.setState({ me: user('ali'), booting: false });
  render(<OnboardingHost />);
  await click('Başlayalım');
  await vi.waitFor(() => expect(live()).toBe(1));
  // With no key being recorded, Escape closes the wizard itself.
  await userEvent.keyboard('{Escape}');
  await vi.waitFor(() => expect(live()).toBe(0));
  expect(prefsStore.getState().onboardingDone).toBe(true);
  act(() => uiStore.getState().openOnboarding(true));
  await screen.findByRole('dialog', { name: 'KORVA’ya hoş geldin' });
  await click('Kurulumu atla');
  expect(uiStore.getState().onboarding).toBe(false);
});

// The steps added here stay in the shared array. Run earlier, they would lengthen the way that the
// first test clicks through.
test('steps of others find their place, once', () => {
  const step = (id: string): OnboardingStep => ({ id, title: id, render: () => null });
  registerOnboardingStep(step('games'), { after: 'devices' });
  // The anchor doesn't exist, so the step goes in before the last one, done.
  registerOnboardingStep(step('friends'), { before: 'nowhere' });
  // The id is already there, so this call changes nothing, although its default place would be
  // another.
  registerOnboardingStep(step('games'));
  expect(ONBOARDING_STEPS.map(({ id }) => id).join(' ')).toBe(
    'welcome devices games input noise appearance friends done',
  );
});
