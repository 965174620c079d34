/*
 * Tests the voice panel's pieces against the real stores: the connection's colour and text, the
 * own controls, the level meter, the watchers' names and the device menus. Each test starts with
 * the same client data and puts its own session over it, then reads the result from the roles and
 * labels on the screen. The level meter is driven by voiceEvents instead of a store. What a test
 * changes in the session, the audio settings and the voice states is reset after it.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ClientStore, voiceStateKey } from '../../core/store/index.ts';
import { atTheTable, member, user, voiceState } from '../../core/store/records-for-tests.ts';
import { audioStore, DEFAULT_AUDIO } from '../../core/stores/index.ts';
import {
  IDLE_VOICE_SESSION,
  type ShareInfo,
  voiceEvents,
  type VoiceSession,
  voiceSessionStore,
} from '../../core/voice/index.ts';
import { watcherNamesText } from '../../shell/channels/index.ts';
import { CameraMenu } from '../menus/CameraMenu.tsx';
import { MicLevelMeter } from '../MicLevelMeter.tsx';
import { connectionColor } from './connection-state.ts';
import { VoiceButtons } from './VoiceButtons.tsx';
import { VoiceConnectionPanel } from './VoiceConnectionPanel.tsx';

/**
 * Merges into the session: what an earlier call in a test has set stays until it is overwritten.
 */
const { set } = voiceSessionStore.getState();
/**
 * The ids belong to the client data from atTheTable, which is why the panel can show them as 'oda
 * / masa'.
 */
const connected = { status: 'connected', serverId: 'masa', channelId: 'oda' } as const;

beforeEach(() => ClientStore.setState(atTheTable()));
afterEach(() => {
  cleanup();
  set(IDLE_VOICE_SESSION);
  audioStore.setState(DEFAULT_AUDIO);
  ClientStore.setState({ voiceStates: {} });
});

// The limits themselves still belong to the better colour: 120 ms is 'speak' and 121 'warn', 250
// is 'warn' and 251 'danger'. The last row shows that the status comes first: while reconnecting,
// neither 300 ms nor a lost connection makes it 'danger'.
test.each([
  ['connected', null, false, 'speak'],
  ['connected', 120, false, 'speak'],
  ['connected', 121, false, 'warn'],
  ['connected', 250, false, 'warn'],
  ['connected', 251, false, 'danger'],
  ['connected', 20, true, 'danger'],
  ['reconnecting', 300, true, 'warn'],
] as const)('%s with a round trip of %s ms, lost: %s', (status, rtt, lost, color) => {
  expect(connectionColor(status, { rtt }, lost)).toBe(color);
});

test.each([
  ['open', { muted: false }, 'Sustur', 'false', false],
  ['muted', { muted: true }, 'Sustur', 'true', false],
  ['muted by the server', { serverMuted: true }, 'Sunucuda susturuldun', 'true', true],
  ['without the right', { canSpeak: false }, 'Bu kanalda konuşma iznin yok', 'true', true],
  ['where nobody speaks', { afk: true }, 'AFK kanalında konuşamazsın', 'true', true],
  ['muted by a server that I left', { status: 'idle', serverMuted: true }, 'Sustur', 'false', false],
] satisfies [string, Partial<VoiceSession>, string, string, boolean][])(
  'the microphone’s button: %s',
  (_, session, name, pressed, disabled) => {
    set({ ...connected, ...session });
    render(<VoiceButtons />);
    const button = screen.getByRole('button', { name });
    // The ARIA properties are strings, hence the conversion of the boolean.
    expect([button.ariaPressed, button.ariaDisabled]).toEqual([pressed, String(disabled)]);
  },
);

test('the meter rises at once, sinks slowly, and tells what it shows', () => {
  render(<MicLevelMeter showThreshold />);
  const meter = screen.getByRole('meter');
  const [bar, mark] = ['i', 'b'].map((part) => meter.querySelector<HTMLElement>(part)!) as [
    HTMLElement,
    HTMLElement,
  ];
  // A level of -20 dB against a threshold of -40. The expected values fit a scale from -80 to 0
  // dB: -20 lies at 75 of 100, so the bar is moved left by 25%, and the mark stands at 50%.
  voiceEvents.emit(-20, true, -40);
  expect([bar.style.translate, mark.style.left]).toEqual(['-25%', '50%']);
  expect([meter.ariaValueNow, meter.ariaValueText]).toEqual(['75', '-20 dB · Ses algılandı']);
  voiceEvents.emit(-100, false, -40);
  // The bar has sunk only from 75 to 61.5, while the value told to assistive technology is already
  // 0: the slow fall is for the eye alone.
  expect(Number.parseFloat(bar.style.translate)).toBeCloseTo(-38.5);
  expect([meter.ariaValueNow, meter.ariaValueText]).toEqual(['0', '-100 dB · Eşiğin altında']);
});

test('the hum of a quiet room doesn’t move the meter', () => {
  render(<MicLevelMeter />);
  voiceEvents.emit(-52, false, -40);
  // Attached after the first report, so that the rise to -52 dB isn't counted. The callback can
  // stay empty because takeRecords hands over what is still queued.
  const changes = new MutationObserver(() => {});
  changes.observe(screen.getByRole('meter'), { subtree: true, attributes: true });
  // Swings by 0.1 dB around -52; not one attribute may change in twenty reports.
  for (let report = 0; report < 20; report++) voiceEvents.emit(report % 2 ? -52.1 : -51.9, false, -40);
  expect(changes.takeRecords()).toEqual([]);
});

test('viewers are named, me as "Sen", and the fourth counted', () => {
  // The second argument is my own id, so 'ali' becomes "Sen" and not 'ALI'. Upper case shows that
  // the other names came through the given function.
  const names = (...ids: string[]) =>
    watcherNamesText(
      ids.map((id) => user(id)),
      'ali',
      ({ id }) => id.toUpperCase(),
    );
  expect(names('veli', 'ali', 'can')).toBe('VELI, Sen, CAN');
  expect(names('veli', 'ali', 'can', 'ece')).toBe('VELI, Sen, CAN ve 1 kişi daha');
});

test('the panel follows the connection, and who watches my stream', () => {
  const details = atTheTable().details!;
  // The second watcher at the end of this test, beside 'veli'.
  details.masa!.members.push(member('ece'));
  ClientStore.setState({ details });
  // Replaces all voice states instead of adding to them, so each call has to list everybody who
  // watches.
  const put = (...states: ReturnType<typeof voiceState>[]) =>
    ClientStore.setState({
      voiceStates: Object.fromEntries(states.map((state) => [voiceStateKey(state), state])),
    });
  set({ ...connected, status: 'connecting' });
  render(<VoiceConnectionPanel />);
  const status = screen.getByRole('status');
  expect(status.textContent).toBe('Bağlanıyor…');
  expect(screen.getByRole('button', { name: 'oda / masa' })).toBeTruthy();

  // The store changes outside of React's own events; act makes sure that the panel is drawn again
  // before the text is read.
  act(() => set({ status: 'connected', netWarn: 'up' }));
  expect(status.textContent).toBe('Bağlantı dalgalı');
  // netWarn is still set from the step before, so this also shows that a lost connection outranks
  // the warning.
  act(() => set({ quality: { ali: 'lost' } }));
  expect(status.textContent).toBe('Bağlantı koptu');

  // Both reasons against a stream hold at once, and the label has to name the AFK channel.
  act(() => set({ afk: true, canStream: false }));
  const share = screen.getByRole('button', { name: 'AFK kanalında yayın açılamaz' });
  expect(share.ariaDisabled).toBe('true');
  act(() => set({ afk: false, canStream: true }));
  act(() => set({ sharing: { preset: '1080p60' } as ShareInfo }));
  expect(screen.getByText('Henüz izleyen yok')).toBeTruthy();
  act(() => put(voiceState('veli', { watching: 'ali' })));
  expect(screen.getByText('Kaptan izliyor')).toBeTruthy();
  // One watches it as the main stream and the other beside another one; both count.
  act(() => put(voiceState('veli', { watching: 'ali' }), voiceState('ece', { watching_also: ['ali'] })));
  expect(screen.getByText('2 kişi izliyor')).toBeTruthy();
});

const device = (kind: MediaDeviceKind, deviceId: string, label: string) =>
  ({ kind, deviceId, label }) as MediaDeviceInfo;
const plugIn = (...devices: MediaDeviceInfo[]) =>
  vi.spyOn(navigator.mediaDevices, 'enumerateDevices').mockResolvedValue(devices);
/**
 * An empty list while no menu is open, so waitFor can ask again until the devices have arrived.
 */
const chosen = () => screen.queryAllByRole('menuitemradio', { checked: true }).map((row) => row.textContent);

test('a right click on the microphone chooses another one, also while the server mutes me', async () => {
  plugIn(
    device('audioinput', 'default', 'Default - Masa'),
    device('audioinput', 'masa', 'Masa'),
    device('audiooutput', 'kulak', 'Kulaklık'),
  );
  // A remembered device that isn't among those plugged in: the menu marks the default one, but the
  // setting stays, and only a click replaces it.
  audioStore.getState().set({ inputDeviceId: 'unplugged' });
  set({ ...connected, serverMuted: true });
  render(<VoiceButtons />);
  fireEvent.contextMenu(screen.getByRole('button', { name: 'Sunucuda susturuldun' }));
  await vi.waitFor(() => expect(chosen()).toEqual(['Varsayılan · Masa']));
  expect(audioStore.getState().inputDeviceId).toBe('unplugged');
  fireEvent.click(screen.getByRole('menuitemradio', { name: 'Masa' }));
  expect(audioStore.getState().inputDeviceId).toBe('masa');
  expect(chosen()).toEqual(['Masa']);
});

test('without a camera the menu says so, and the blur can be chosen all the same', async () => {
  // No devices at all, so the menu has no camera to list.
  plugIn();
  render(<CameraMenu anchor={{ x: 0, y: 0 }} onClose={() => {}} />);
  expect(await screen.findByText('Kamera bulunamadı.')).toBeTruthy();
  fireEvent.click(screen.getByRole('menuitemradio', { name: /Güçlü/ }));
  expect(audioStore.getState().cameraBlur).toBe('strong');
});
