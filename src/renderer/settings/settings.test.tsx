/*
 * Tests the settings through what a user sees: roles and Turkish names find the controls, and real
 * key presses and clicks drive most of them. The stores are shared by the whole module, so they
 * are reset after each test, and a test sets the state it needs before it renders. A recorded
 * bridge plays the desktop program, and its list of calls shows what the page asked of it. Tables
 * of cases cover the accent picker and the quick reactions.
 */
import { cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { PrefsView } from '../../bridge/korva.ts';
import { recordKorva } from '../../bridge/recording.ts';
import { DEFAULT_PREFS, prefsStore, uiStore } from '../core/stores/index.ts';
import { voiceSessionStore } from '../core/voice/index.ts';
import { AccentPicker } from '../shell/theme/AccentPicker.tsx';
import { installAppearance } from '../shell/theme/index.ts';
import '../shell/theme/theme.css';
import { AppearanceSettings } from './pages/appearance/AppearanceSettings.tsx';
import { ChatSettings } from './pages/chat/ChatSettings.tsx';
import { withEmojiAt } from './pages/chat/QuickReactionSlots.tsx';
import { PerformanceSection } from './pages/desktop/PerformanceSection.tsx';
import { SettingsScreen } from './SettingsScreen.tsx';

// Unmounting comes first, so no component of the finished test is left to react when the stores go
// back to their defaults.
afterEach(() => {
  cleanup();
  prefsStore.getState().set(DEFAULT_PREFS);
  uiStore.setState(uiStore.getInitialState());
  voiceSessionStore.setState(voiceSessionStore.getInitialState());
});

/**
 * Call it inside a test and before rendering, so that the components find the bridge. The removal
 * is registered at once and so runs even when the test fails.
 */
const startDesktop = (platform?: string) => {
  const desktop = recordKorva(platform);
  onTestFinished(desktop.remove);
  return desktop;
};
const toggle = (name: string) => screen.getByRole<HTMLButtonElement>('switch', { name });
const isOn = (name: string) => toggle(name).getAttribute('aria-checked') === 'true';

test('the list finds pages by what they hold, and says which program this is', async () => {
  uiStore.getState().openSettings('chat');
  render(<SettingsScreen />);
  const list = screen.getByRole('navigation');
  // Each call replaces the whole search text and returns the labels that remain, in list order.
  // Buttons without text are dropped.
  const found = (words: string) => {
    fireEvent.change(screen.getByRole('searchbox'), { target: { value: words } });
    return within(list)
      .queryAllByRole('button')
      .map(({ textContent }) => textContent)
      .filter(Boolean);
  };
  // "disleksi" is among the page's keywords, while "giriş" and "yeni" further down can match only
  // through the titles. "oturum" finds an action, not a page.
  expect(found('disleksi')).toEqual(['Görünüm']);
  expect(found('hızlı tepki')).toEqual(['Sohbet']);
  expect(found('giriş hassasiyeti')).toEqual(['Ses ve görüntü']);
  expect(found('özel sesler')).toEqual(['Bildirimler']);
  expect(found('yeni bot')).toEqual(['Botlarım']);
  expect(found('oturum')).toEqual(['Çıkış yap']);
  expect(list.textContent).toContain('KORVA webTarayıcı');
  // A second render beside the first would leave two navigations, and getByRole fails on more than
  // one match.
  cleanup();

  startDesktop('linux');
  render(<SettingsScreen />);
  await vi.waitFor(() => expect(screen.getByRole('navigation').textContent).toContain('KORVA 0.1.0Linux'));
});

test('the desktop program takes its size and its spelling from here', async () => {
  const desktop = startDesktop();
  installAppearance();
  render(<AppearanceSettings />);
  (await screen.findByRole('slider', { name: 'Uygulama ölçeği' })).focus();
  await userEvent.keyboard('{ArrowRight}');
  // The first call carries the size before the key press, the second the step of 0.05 that the key
  // adds.
  expect(desktop.calls('setZoom')).toEqual([[1], [1.05]]);
  cleanup();

  render(<ChatSettings />);
  await userEvent.click(toggle('Yazım denetimi'));
  // The recording covers the whole test: false is from before the click, true from the click.
  expect(desktop.calls('setSpellcheck')).toEqual([[false], [true]]);
});

test('what another choice rules out is off and comes back as it was', async () => {
  prefsStore.getState().set({ hideAvatars: true });
  render(<AppearanceSettings />);
  // The rulers are functions, so each control is looked up at the moment of its click. Each pair
  // starts on and usable, then shows off and disabled.
  for (const [ruler, name] of [
    [() => screen.getByRole('radio', { name: /^Kompakt/ }), 'Avatarları gizle'],
    [() => toggle('Bağlantı önizlemeleri'), 'Web sitesi ve YouTube önizlemeleri'],
  ] as const) {
    expect([isOn(name), toggle(name).disabled]).toEqual([true, false]);
    await userEvent.click(ruler());
    expect([isOn(name), toggle(name).disabled]).toEqual([false, true]);
  }
  await userEvent.click(screen.getByRole('radio', { name: /^Rahat/ }));
  await userEvent.click(toggle('Bağlantı önizlemeleri'));
  // Both are on again without being touched, which proves that ruling them out changed only what
  // was shown, not the stored choice.
  expect([isOn('Avatarları gizle'), isOn('Web sitesi ve YouTube önizlemeleri')]).toEqual([true, true]);
});

test('a language is only asked about while in a voice channel', async () => {
  voiceSessionStore.setState({ status: 'connected' });
  render(<AppearanceSettings />);
  // Turkish is already in use, so choosing it changes nothing and asks nothing, even in a voice
  // channel.
  await userEvent.click(screen.getByRole('radio', { name: 'Türkçe' }));
  expect(screen.queryByRole('dialog')).toBeNull();
  await userEvent.click(screen.getByRole('radio', { name: 'English' }));
  await screen.findByRole('dialog', { name: 'Dil değiştirilsin mi?' });
  await userEvent.click(screen.getByRole('button', { name: 'Vazgeç' }));
  expect(localStorage.getItem('korva.language')).toBeNull();
});

/**
 * A colour that is no preset leaves no radio checked, so the expected label is undefined. Small
 * letters in the first case show that the comparison ignores case.
 */
const accents: [what: string, value: string, chosen: string | undefined, canGoBack: boolean][] = [
  ['the first one in small letters', '#ff7a4d', 'Kor', false],
  ['another preset', '#4da3ff', 'Gök', true],
  ['a colour of one’s own', '#123456', undefined, true],
];

test.each(accents)('the accent is %s', async (_, value, chosen, canGoBack) => {
  const change = vi.fn();
  render(<AccentPicker value={value} onChange={change} />);
  expect(screen.queryByRole('radio', { checked: true })?.getAttribute('aria-label')).toBe(chosen);
  expect(screen.queryByRole('button', { name: "Kor'a dön" }) !== null).toBe(canGoBack);
  const own = screen.getByLabelText<HTMLInputElement>('Özel vurgu rengi seç');
  expect(own.value).toBe(value);
  fireEvent.change(own, { target: { value: '#abcdef' } });
  expect(change).toHaveBeenCalledWith('#ABCDEF');
});

/**
 * Each case starts from 👍 😂 ✌️ with places counted from 0. Picking 👍🏽 for place 1 finds 👍 at place
 * 0, so the two swap to 😂 👍 ✌️ and the tone is dropped.
 */
const picks: [what: string, place: number, picked: string, expected: string][] = [
  ['a new one takes the place', 1, '🎉', '👍 🎉 ✌️'],
  ['one that stands elsewhere changes places, whatever its tone', 1, '👍🏽', '😂 👍 ✌️'],
  ['one that is a picture only with its selector keeps it', 0, '✌🏿', '✌️ 😂 👍'],
  ['the same again changes nothing', 0, '👍', '👍 😂 ✌️'],
];

test.each(picks)('a quick reaction: %s', (_, place, picked, expected) => {
  expect(withEmojiAt(['👍', '😂', '✌️'], place, picked).join(' ')).toBe(expected);
});

test('a restart is offered as long as the program runs otherwise than wished', async () => {
  const desktop = startDesktop();
  const update = vi.fn();
  // The program runs with acceleration in both cases, only the wish differs. A wish of false
  // differs from that and offers the restart; true agrees and removes it.
  const prefs = (wish: boolean) =>
    ({ hardwareAcceleration: wish, hardwareAccelerationActive: true }) as PrefsView;
  const { rerender } = render(<PerformanceSection prefs={null} update={update} />);
  expect(isOn('Donanım hızlandırma')).toBe(true);
  await userEvent.click(toggle('Donanım hızlandırma'));
  // The mock changes nothing by itself, so the new preferences have to come in by the rerender.
  expect(update).toHaveBeenCalledWith({ hardwareAcceleration: false });
  rerender(<PerformanceSection prefs={prefs(false)} update={update} />);
  await userEvent.click(screen.getByRole('button', { name: 'Yeniden başlat' }));
  expect(desktop.calls('relaunch')).toHaveLength(1);
  rerender(<PerformanceSection prefs={prefs(true)} update={update} />);
  expect(screen.queryByRole('button', { name: 'Yeniden başlat' })).toBeNull();
});
