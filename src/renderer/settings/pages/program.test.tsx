/*
 * Shows the advanced, Windows app and feedback settings pages in a browser and checks what a user
 * would read and press. Tests that need the desktop put a recorder in its place, set its answers
 * and raise its events; the feedback test signs up at a test server and makes it refuse a request.
 * Some helpers behind the pages are also called directly. Preferences are in one store shared by
 * the tests, so they are put back after each.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { OverlayDisplay, PrefsView } from '../../../bridge/korva.ts';
import { recordKorva } from '../../../bridge/recording.ts';
import { apiConfig } from '../../core/api/index.ts';
import { DEFAULT_PREFS, prefsStore } from '../../core/stores/index.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import { AdvancedPage } from './advanced/AdvancedPage.tsx';
import { overlayDisplayLabels, watchOverlayDisplays } from './desktop/overlay-displays.ts';
import { WindowsAppPage } from './desktop/WindowsAppPage.tsx';
import { buildFeedback, FeedbackPage } from './FeedbackPage.tsx';

afterEach(() => {
  cleanup();
  prefsStore.getState().set(DEFAULT_PREFS);
});

/**
 * Has to be called inside a running test, since onTestFinished ties the removal to it. Otherwise a
 * later test would find this desktop still there.
 */
const startDesktop = () => {
  const desktop = recordKorva();
  onTestFinished(desktop.remove);
  return desktop;
};
const show = (page: React.ReactNode) =>
  render(
    <>
      {page}
      <ToastHost />
    </>,
  );
const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });
const toggle = (name: string) => screen.getByRole<HTMLButtonElement>('switch', { name });
const isOn = (name: string) => toggle(name).getAttribute('aria-checked') === 'true';

test('the look goes back to the defaults; what isn’t look stays', async () => {
  // Stored beside a changed theme and developer mode: the reset must put those two back and leave
  // these three as they are.
  const kept = {
    soundFavorites: ['kapı'],
    lastVoice: { serverId: 'm', channelId: 'o' },
    onboardingDone: true,
  };
  prefsStore.getState().set({ ...kept, developer: true, theme: 'oled' });
  show(<AdvancedPage />);
  expect(screen.queryByText('Sürüm ve tanı')).toBeNull();
  await userEvent.click(button('Sıfırla'));
  expect(prefsStore.getState()).toMatchObject({ ...DEFAULT_PREFS, ...kept });
  expect(isOn('Geliştirici modu')).toBe(false);
});

test('the version follows its update; a check says what it found', async () => {
  const desktop = startDesktop();
  show(<AdvancedPage />);
  await screen.findByText('Sürüm 0.1.0');
  await userEvent.click(button('Güncellemeleri denetle'));
  await screen.findByText('KORVA güncel');
  desktop.answers.checkForUpdate = () => {
    throw new Error('no connection');
  };
  await userEvent.click(button('Güncellemeleri denetle'));
  await screen.findByText(/^Güncellemeler denetlenemedi/);
  // Progress comes as events from the desktop, not as the answer to the button, which is locked
  // while a download runs.
  desktop.raise('onUpdateStatus', { state: 'downloading', version: '0.2.0', percent: 40 });
  await screen.findByText('KORVA 0.2.0 indiriliyor (%40)');
  expect(button('Güncellemeleri denetle').disabled).toBe(true);
  desktop.raise('onUpdateStatus', { state: 'ready', version: '0.2.0' });
  await userEvent.click(await screen.findByRole('button', { name: 'Yeniden başlat' }));
  expect(desktop.calls('installUpdate')).toHaveLength(1);
  desktop.raise('onUpdateStatus', { state: 'never' });
  await screen.findByText(/^Bu kurulum kendini güncellemez/);
  expect(screen.queryByRole('button', { name: 'Güncellemeleri denetle' })).toBeNull();
});

test('what the system refuses the program goes back; a lost change is told', async () => {
  expect(show(<WindowsAppPage />).container.querySelector('h2')).toBeNull();
  cleanup();
  const desktop = startDesktop();
  const view = { ...(await desktop.korva.appPrefs()), openAtLogin: false };
  desktop.answers.appPrefs = () => view;
  // Holds the reply back, so that the switch can be looked at between the click and the answer.
  let answer!: (prefs: PrefsView) => void;
  desktop.answers.setAppPrefs = () => new Promise<PrefsView>((resolve) => (answer = resolve));
  show(<WindowsAppPage />);
  const atLogin = 'Bilgisayar açılınca KORVA’yı aç';
  await vi.waitFor(() => expect(toggle(atLogin).disabled).toBe(false));
  expect(toggle('Simge durumunda başlat').disabled).toBe(true);
  await userEvent.click(toggle(atLogin));
  expect(isOn(atLogin)).toBe(true);
  // A refusal is no error: the reply still has openAtLogin false, and the switch, already shown as
  // on, follows it back.
  answer(view);
  await vi.waitFor(() => expect(isOn(atLogin)).toBe(false));

  desktop.answers.setAppPrefs = () => {
    throw new Error('disk full');
  };
  await userEvent.click(toggle('Sistem tepsisine küçült'));
  await screen.findByText('Ayar kaydedilemedi');
});

const screens: OverlayDisplay[] = [
  { id: '1', label: '', width: 2560, height: 1440, primary: true },
  { id: '2', label: '', width: 1920, height: 1080, primary: false },
];

test('a late answer about the screens doesn’t count, and an unplugged one stays chosen', async () => {
  const desktop = startDesktop();
  // One resolver for each request, in the order of asking, so that the replies can come the other
  // way round.
  const answers: ((displays: OverlayDisplay[]) => void)[] = [];
  desktop.answers.overlayDisplays = () => new Promise<OverlayDisplay[]>((resolve) => answers.push(resolve));
  const told = vi.fn();
  const end = watchOverlayDisplays(desktop.korva, told);
  desktop.raise('onOverlayDisplaysChanged');
  await vi.waitFor(() => expect(answers).toHaveLength(2));
  // The second request is answered first. The empty list for the first one then comes too late and
  // must not reach told, which would otherwise have a second call.
  answers[1]!(screens);
  answers[0]!([]);
  await vi.waitFor(() => expect(told.mock.calls).toEqual([[screens]]));
  end();
  expect(desktop.subscribers('onOverlayDisplaysChanged')).toBe(0);

  // No screen has the id 7, so a fourth entry is added for it after the primary choice and the two
  // screens.
  expect(overlayDisplayLabels(screens, '7').map(({ label }) => label)).toEqual([
    'Birincil ekran',
    'Ekran 1 · 2560×1440 (birincil)',
    'Ekran 2 · 1920×1080',
    'Takılı olmayan ekran (birincil kullanılıyor)',
  ]);
});

test('feedback has ten characters as people count them, and is only cleared once it has arrived', async () => {
  const me = await signUp('geri');
  Object.assign(apiConfig, { baseUrl: serverUrl, token: me.token });
  show(<FeedbackPage />);
  const field = screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'Mesaj' });
  // Fourteen characters with the spaces but nine without them, so one too few.
  await userEvent.fill(field, '  dokuzharf   ');
  expect([button('Gönder').disabled, screen.queryByText('En az 10 karakter.') !== null]).toEqual([
    true,
    true,
  ]);
  // Each of these emoji takes two UTF-16 units: the text has a length of 20, yet counts as ten
  // characters, just enough.
  const text = '🙂'.repeat(10);
  await userEvent.fill(field, text);
  const refused = await makeTrouble(me, { on: 'POST /api/feedback', status: 500 });
  await userEvent.click(button('Gönder'));
  await screen.findByText('Beklenmeyen bir hata oluştu.');
  expect(field.value).toBe(text);
  await refused.end();
  await userEvent.click(button('Gönder'));
  await screen.findByText('Gönderildi. Teşekkürler!');
  expect(field.value).toBe('');

  // toStrictEqual also fails on extra keys that are undefined, so details that weren't given may
  // not leave any behind.
  expect(buildFeedback('bug', ' metin ', {})).toStrictEqual({
    kind: 'bug',
    message: 'metin',
    platform: 'web',
  });
});
