/*
 * Renders the e-mail prompt and the title bar in a real browser page and checks what can be read
 * and pressed there. State goes in through the stores, through spies on the REST client, and
 * through a stubbed `korva` global that plays the desktop host. Elements are found by role and
 * Turkish label, so a changed wording breaks a test. Timers, mocks, globals, the voice session and
 * the signed-in user are put back after each test.
 */
import { act, cleanup, fireEvent, render, waitFor } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { UpdateStatus } from '../../../bridge/korva.ts';
import type { EmailStatus } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { emailStore } from '../../core/email/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { message } from '../../core/store/records-for-tests.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore } from '../../core/voice/index.ts';
import { putSaved } from '../inbox/saved-store.ts';
import { EmailPrompt } from './EmailPrompt.tsx';
import { TitleBar } from './index.ts';

// Whether a page without a host has a bar depends on its width, so the tests start from a wide
// one.
beforeAll(() => page.viewport(1024, 700));

// The tree is unmounted first, so that effects clean up while the fake timers and the stubbed host
// they used are still there.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  voiceSessionStore.setState(IDLE_VOICE_SESSION);
  ClientStore.setState({ me: null });
});

describe('the question for an e-mail address', () => {
  // Neither a confirmed nor a waiting address, and the server wants the question asked.
  const status = { prompt: true, verified: false, pending: null, email: null } as EmailStatus;
  beforeEach(() => {
    vi.useFakeTimers();
    prefsStore.setState({ onboardingDone: true });
    // Without a `voiceSince` no call holds the question back, so it shows at once.
    emailStore.setState({ enabled: true, status, voiceSince: null });
  });

  test('leaves the first minute of a call alone', () => {
    const { queryByRole } = render(<EmailPrompt />);
    const isAsking = () => queryByRole('region', { name: 'E-posta önerisi' }) !== null;
    expect(isAsking()).toBe(true);
    // The second render has to mount afresh, with the call already under way.
    cleanup();

    emailStore.setState({ voiceSince: Date.now() });
    voiceSessionStore.setState({ status: 'connected' });
    const again = render(<EmailPrompt />);
    const isAskingAgain = () => again.queryByRole('region', { name: 'E-posta önerisi' }) !== null;
    expect(isAskingAgain()).toBe(false);
    act(() => vi.advanceTimersByTime(59_000));
    expect(isAskingAgain()).toBe(false);
    // Together 60,100 ms: just past the minute, with room for a timer that fires a little late.
    act(() => vi.advanceTimersByTime(1100));
    expect(isAskingAgain()).toBe(true);
  });

  test('sends a link, and another one only a minute later', async () => {
    // With two-factor login on, the form needs a code as well.
    vi.spyOn(restApi, 'security').mockResolvedValue({ mfa_enabled: true } as never);
    const setEmail = vi.spyOn(restApi, 'setEmail').mockResolvedValue({ ...status, pending: 'a@b.com' });
    const { getByRole, getByPlaceholderText } = render(<EmailPrompt />);
    fireEvent.click(getByRole('button', { name: 'E-posta ekle' }));
    const type = (name: string, value: string) =>
      fireEvent.change(getByPlaceholderText(name), { target: { value } });
    const submit = () => getByRole('button', { name: 'Bağlantı gönder' });
    // No time passes, but the mocked answer about two-factor login arrives, and the code field
    // must be there before something is typed into it.
    await act(() => vi.advanceTimersByTimeAsync(0));
    type('E-posta adresi', ' a@b.com ');
    type('Şifren', 'gizli');
    // Address and password alone don't suffice here; the button waits for the code.
    expect(submit()).toHaveProperty('disabled', true);
    type('2FA kodu', 'abc-123');
    await act(async () => fireEvent.click(submit()));
    // The address has lost its outer spaces and the code is in capitals; the password goes out as
    // typed.
    expect(setEmail).toHaveBeenCalledWith('a@b.com', 'gizli', 'ABC-123');

    const resend = () => getByRole('button', { name: 'Yeniden gönder' });
    expect(resend()).toHaveProperty('disabled', true);
    act(() => vi.advanceTimersByTime(60_100));
    expect(resend()).toHaveProperty('disabled', false);
  });
});

// The stub keeps both ends open: `tell` sends news from the host and `answer` settles its first
// reply, so the test picks their order.
test('the update button follows the host, whose news are newer than its answer', async () => {
  let tell!: (status: UpdateStatus) => void;
  let answer!: (status: UpdateStatus) => void;
  const installUpdate = vi.fn();
  vi.stubGlobal('korva', {
    installUpdate,
    updateStatus: () => new Promise((resolve) => (answer = resolve)),
    onUpdateStatus: (listener: typeof tell) => ((tell = listener), () => {}),
    isMaximized: async () => true,
    onMaximized: () => () => {},
  });
  const { getByRole, findByRole, getByText } = render(<TitleBar />);
  // Waiting for the restore button lets the mount effects run, so `tell` and `answer` are set from
  // here on.
  expect(await findByRole('button', { name: 'Önceki boyut' })).toBeTruthy();
  act(() => tell({ state: 'ready', version: '2.0.0' }));
  // The late answer says idle. If it won over the news, the restart button pressed next would be
  // gone.
  await act(async () => answer({ state: 'idle' }));
  fireEvent.click(getByRole('button', { name: 'KORVA 2.0.0 hazır · Şimdi yeniden başlat' }));
  expect(installUpdate).toHaveBeenCalledOnce();
  act(() => tell({ state: 'installing', version: '2.0.0' }));
  expect(getByText('KORVA 2.0.0 kuruluyor…')).toBeTruthy();
});

test('the desktop window can always be closed, and a narrow page has no bar', async () => {
  await page.viewport(640, 700);
  const close = vi.fn();
  const { queryByRole, rerender } = render(<TitleBar />);
  await waitFor(() => expect(queryByRole('banner')).toBeNull());
  // The page is still narrow: only the host's presence makes the bar appear. Stubbing a global
  // redraws nothing, hence the rerender below.
  vi.stubGlobal('korva', {
    close,
    updateStatus: async () => ({ state: 'idle' }),
    onUpdateStatus: () => () => {},
    isMaximized: async () => false,
    onMaximized: () => () => {},
  });
  rerender(<TitleBar />);
  fireEvent.click(queryByRole('button', { name: 'Kapat' })!);
  expect(close).toHaveBeenCalledOnce();
  // The hook after each test doesn't touch the viewport, so the width is put back here.
  await page.viewport(1024, 700);
});

test('somebody signed in sees a lost connection and due reminders', () => {
  ClientStore.setState({ me: { id: 'me' } as never, gatewayStatus: 'connecting' });
  const past = '2025-01-31T09:05:00.000Z';
  // Twelve, to go past one digit: the label gives the exact number while the badge stops at 9+.
  // The count comes from the saved messages and isn't set by the test.
  for (let id = 1; id <= 12; id += 1) {
    putSaved({
      message: message(id),
      server_id: 'masa',
      saved: false,
      saved_at: null,
      remind_at: past,
      reminded_at: past,
    });
  }
  const { getByRole } = render(<TitleBar />);
  expect(getByRole('status').textContent).toBe('Sunucuya bağlanılıyor…');
  const inbox = getByRole('button', { name: 'Gelen kutusu, 12 hatırlatıcının zamanı geldi' });
  expect(inbox.textContent).toBe('9+');
  fireEvent.click(inbox);
  expect(getByRole('dialog', { name: 'Gelen kutusu' })).toBeTruthy();
});
