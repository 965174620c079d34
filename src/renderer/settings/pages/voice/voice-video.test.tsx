/*
 * Tests the voice settings page in a browser, with the app's own stores and voice engine but a
 * faked microphone and device list. The fake microphone notes the streams it hands out, so a test
 * can ask which tracks are still live; the device list is whatever the test last assigned. The
 * stores are shared by all tests, so each test starts from the state that afterEach restores. The
 * last cases check audioSummary alone, without a page.
 */
import { act, cleanup, render, screen, within } from '@testing-library/react';
import { afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import {
  activeAudioProfile,
  audioStore,
  setupDeviceWatch,
  uiStore,
  updateAudioProfile,
} from '../../../core/stores/index.ts';
import { IDLE_VOICE_SESSION, registerVoiceEngine, voiceSessionStore } from '../../../core/voice/index.ts';
import { ConfirmDialogHost, ToastHost } from '../../../shell/kit/index.ts';
import { HAS_DFN3 } from '../../../voice/constants.ts';
import { voice } from '../../../voice/engine/index.ts';
import { audioSummary } from './audio-summary.ts';
import { VoiceVideoPage } from './VoiceVideoPage.tsx';

const captured: { track: MediaStreamTrack; device: unknown }[] = [];
const media = navigator.mediaDevices;
/**
 * The stream of an audio graph has a genuine track without any hardware, so stopping it really
 * turns readyState to 'ended'. A request without audio would throw at the destructuring.
 */
const openDevice = vi.spyOn(media, 'getUserMedia').mockImplementation(async (wish) => {
  const { stream } = new MediaStreamAudioDestinationNode(new AudioContext());
  const { deviceId } = wish!.audio as MediaTrackConstraints;
  captured.push({ track: stream.getAudioTracks()[0]!, device: deviceId });
  return stream;
});
/**
 * Kind, id and label. The fake reads this variable on each call, so assigning a new list is
 * enough.
 */
let devices: [MediaDeviceKind, string, string][] = [];
vi.spyOn(media, 'enumerateDevices').mockImplementation(async () =>
  devices.map(([kind, deviceId, label]) => ({ kind, deviceId, label, groupId: label }) as MediaDeviceInfo),
);
/**
 * The device asked for may be a string or a constraint object; as JSON, either can be searched for
 * an id.
 */
const live = () =>
  captured.filter(({ track }) => track.readyState === 'live').map(({ device }) => JSON.stringify(device));

// The returned promise makes the first test wait until the click is done.
beforeAll(() => {
  registerVoiceEngine(async () => voice);
  // Sound needs a click first.
  return userEvent.click(document.body);
});
// The page is unmounted first, so it doesn't react while the stores go back.
afterEach(() => {
  cleanup();
  voiceSessionStore.setState(IDLE_VOICE_SESSION);
  audioStore.setState(audioStore.getInitialState());
  uiStore.setState(uiStore.getInitialState());
  captured.length = 0;
});

const show = () =>
  render(
    <>
      <VoiceVideoPage />
      <ConfirmDialogHost />
      <ToastHost />
    </>,
  );
/**
 * Waits for the button to appear, so it can directly follow an asynchronous step.
 */
const click = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));

test('the microphone test opens what is chosen, and leaves nothing open', async () => {
  audioStore.setState({ noise: 'off' });
  devices = [
    ['audioinput', 'default', 'Default - Masaüstü'],
    ['audioinput', 'usb', 'Kulaklık'],
  ];
  // Holds for one call only; the second click reaches the usual fake and succeeds.
  openDevice.mockRejectedValueOnce(new DOMException('İzin yok', 'NotAllowedError'));
  show();
  await click('Mikrofonu dene');
  await screen.findByText('Mikrofon açılamadı');
  // Granted meanwhile.
  await click('Mikrofonu dene');
  await screen.findByRole('button', { name: 'Testi durdur' });
  expect(live()).toHaveLength(1);

  // Switching devices during the test must also close the old one, so exactly one live entry may
  // remain, the one with usb.
  await click('Giriş cihazı: Varsayılan · Masaüstü');
  await userEvent.click(await screen.findByRole('menuitemradio', { name: 'Kulaklık' }));
  await vi.waitFor(() => expect(live()).toEqual([expect.stringContaining('usb')]));

  // A voice connection ends the test and locks its button until the session is idle again.
  voiceSessionStore.setState({ status: 'connecting' });
  await vi.waitFor(() => expect(live()).toEqual([]));
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Mikrofonu dene' }).disabled).toBe(true);
  voiceSessionStore.setState({ status: 'idle' });

  // The promise stays open until answer is called, after the page is gone. The stream then arrives
  // with nobody to use it, and its track must still be stopped or the microphone would stay on.
  let answer = () => {};
  const late = new MediaStreamAudioDestinationNode(new AudioContext()).stream;
  openDevice.mockImplementationOnce(() => new Promise((resolve) => (answer = () => resolve(late))));
  await click('Mikrofonu dene');
  cleanup();
  answer();
  await vi.waitFor(() => expect(late.getAudioTracks()[0]!.readyState).toBe('ended'));
});

test('a profile keeps the settings of now, and comes back with its device', async () => {
  devices = [
    ['audiooutput', 'default', 'Default - Hoparlör'],
    ['audiooutput', 'tv', 'Televizyon'],
  ];
  // setupDeviceWatch returns its own teardown, which runs even when an expectation fails.
  onTestFinished(setupDeviceWatch());
  audioStore.getState().set({ outputVolume: 60 });
  show();
  screen.getByText('Şu anki ayarlar hiçbir profille aynı değil (özel).');
  await click('Şu anki ayarları profil olarak kaydet');
  await userEvent.keyboard('  Film gecesi {Enter}');
  const row = () => screen.getByText('Film gecesi').closest<HTMLElement>('.setting-row')!;
  within(row()).getByText('Etkin');

  await click('Film gecesi: diğer');
  await userEvent.click(await screen.findByRole('menuitemradio', { name: /^Çıkış cihazı\s*Hoparlör/ }));
  within(row()).getByText('Hoparlör');
  updateAudioProfile('muzik', { device: { kind: 'output', id: 'tv', label: 'Televizyon' } });

  // Each output now has a profile: tv brings 'muzik', and going back to default must restore the
  // 60 that was saved with the other one.
  audioStore.getState().set({ outputDeviceId: 'tv' });
  await vi.waitFor(() => expect(activeAudioProfile()?.id).toBe('muzik'));
  audioStore.getState().set({ outputDeviceId: 'default' });
  await vi.waitFor(() => expect(audioStore.getState().outputVolume).toBe(60));

  // Deleting a profile takes away its row but not the settings in use, so the volume stays at 60.
  await click('Film gecesi: diğer');
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Sil' }));
  await userEvent.click(await screen.findByRole('button', { name: 'Sil' }));
  await vi.waitFor(() => expect(screen.queryByText('Film gecesi')).toBeNull());
  expect(audioStore.getState().outputVolume).toBe(60);
});

test('the first headset of a computer without sound brings its profile', async () => {
  // Waits for one timer turn inside act, so that the promises behind the faked list and the
  // renders they cause are done before the next check.
  const plug = async (...plugged: typeof devices) => {
    devices = plugged;
    media.dispatchEvent(new Event('devicechange'));
    await act(() => new Promise((resolve) => setTimeout(resolve)));
  };
  updateAudioProfile('muzik', { device: { kind: 'output', id: 'usb', label: 'Kulaklık' } });
  onTestFinished(setupDeviceWatch());
  // Names that were hidden tell of no new device.
  await plug(['audiooutput', 'default', '']);
  await plug(['audiooutput', 'default', 'Default - Kulaklık']);
  expect(activeAudioProfile()?.id).toBe('oyun');
  // A list without any output comes in between, so the headset counts as new afterwards. It
  // arrives as default although the profile names usb, so the match can't rest on the id.
  await plug(['audioinput', 'default', 'Default - Kamera']);
  await plug(['audiooutput', 'default', 'Default - Kulaklık']);
  expect(activeAudioProfile()?.id).toBe('muzik');
});

// With HAS_DFN3 the name stands in the section's hint from the start, so these checks would fail.
test.skipIf(HAS_DFN3)(
  'DeepFilterNet3 is promised to nobody without its files, and seen where it is chosen',
  () => {
    show();
    const choices = () => screen.queryAllByRole('radio', { name: /^DeepFilterNet3/ });
    expect(choices()).toHaveLength(0);
    expect(screen.queryByText(/DeepFilterNet3/)).toBeNull();
    act(() => audioStore.setState({ noise: 'dfn3' }));
    expect(choices()).toHaveLength(1);
  },
);

test('Hi-Fi leaves what I hear to me', async () => {
  show();
  await userEvent.click(screen.getByRole('switch', { name: 'Hi-Fi modu' }));
  // Lists what is still enabled in page order; another switch that Hi-Fi leaves usable must be
  // added here.
  const usable = screen.getAllByRole<HTMLButtonElement>('switch').filter(({ disabled }) => !disabled);
  expect(usable.map(({ ariaLabel }) => ariaLabel)).toEqual([
    'Kendi sesimi duy',
    'Hassasiyeti otomatik belirle',
    'Konuşmacı seviyelerini dengele',
    'Hi-Fi modu',
  ]);
  screen.getByText('Hi-Fi modu açıkken gürültü bastırma devre dışı.');
});

// In the first case Hi-Fi hides the noise mode although dfn3 is set, and 70 is named because it
// isn't 100. In the second, the missing output volume counts as 100 and leaves no part.
test.each([
  [{ hifi: true, noise: 'dfn3', outputVolume: 70 }, 'Hi-Fi: stereo, işlem yok · çıkış %70'],
  [
    { noise: 'dfn3', dfnLevel: 40, voiceEq: true, vadAuto: false, vadThreshold: -64, inputVolume: 140 },
    'DeepFilterNet3 %40 · doğal filtre · hassasiyet -64 dB · giriş %140',
  ],
  [
    { noise: 'off', vadAuto: true, normalize: true },
    'Gürültü bastırma kapalı · hassasiyet otomatik · seviye dengeleme',
  ],
] as const)('%o in words', (values, words) => expect(audioSummary(values)).toBe(words));
