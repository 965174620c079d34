/*
 * Plays the game through its rendered view: keys go in as DOM events, and the tests read back the
 * typed tiles, the status line, the recorded actions and the sounds. A new state from outside is
 * imitated by rendering again with a changed sample. Time stands still until a test moves it on,
 * so delays can be checked to the millisecond. A few tests call the helpers for letters, history
 * and time directly.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { KelimeRow, KelimeState } from '../../../../domain/games/kelime.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { formatMinSec, shareText, withRound } from './history.ts';
import { KelimeView } from './KelimeView.tsx';
import { keyToLetter, toTurkishUpper } from './keys.ts';
import { samples } from './samples.ts';

const { sent, sounds, view } = tableForTests('kelime', KelimeView);

const race = samples.race!;
const together = samples.together!;
const kitap: KelimeRow = { word: 'kitap', marks: [2, 2, 2, 2, 2] };
/**
 * The sample race one guess later, with the word found. The keyboard holds nothing but P, the key
 * that the test on turning tiles looks at.
 */
const solvedNow: KelimeState = {
  ...race,
  me: { ...race.me, guesses: [...race.me.guesses!, kitap], keyboard: { p: 2 }, solved: true, done: true },
};

const board = () => screen.getByRole('group', { name: 'Kelime Avı tahtası' });
const press = (...keys: string[]) => keys.forEach((key) => fireEvent.keyDown(board(), { key }));
const typed = () => [...document.querySelectorAll('.letter.typed')].map((tile) => tile.textContent).join('');
const status = () => document.querySelector('.status')!.textContent;

beforeEach(() => {
  // Fakes no more than these three; other clocks, such as Date, keep running.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
});
afterEach(() => vi.useRealTimers());
/**
 * Timers set React state, so they have to run inside `act` for the page to be up to date
 * afterwards.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));

test('letters as Turkish writes them', () => {
  // Q and W are no letters of the Turkish alphabet, and names such as Enter are longer than one
  // character.
  const keys = ['ı', 'I', 'İ', 'Ş', 'â', 'Û', 'q', 'w', '1', 'Enter', ''];
  expect(keys.map(keyToLetter)).toEqual(['ı', 'ı', 'i', 'ş', 'a', 'u', null, null, null, null, null]);
  expect(['kilim', 'ılık'].map(toTurkishUpper)).toEqual(['KİLİM', 'ILIK']);
});

test('a guess is typed, sent once, and stays for correction when it is no word', () => {
  const { rerender } = render(view(race));
  // Goes nowhere, as the board has neither the focus nor the pointer yet.
  press('k');
  expect(typed()).toBe('');
  board().focus();
  press('k', 'i', 't', 'a', 'Enter');
  expect([typed(), status(), sent()]).toEqual(['KİTA', 'Harf eksik', []]);
  // X is no letter of the board, B fills the row and C finds no room. The second Enter and the
  // Backspace fall into the wait for an answer, so one guess is sent and the word stays.
  press('x', 'b', 'c', 'Enter', 'Enter', 'Backspace');
  expect([typed(), sent()]).toEqual(['KİTAB', [{ op: 'guess', word: 'kitab' }]]);
  // Leaves just the sounds that the rejection makes.
  sounds.length = 0;
  // A higher `n` is what tells of a new rejection.
  rerender(view({ ...race, me: { ...race.me, reject: { n: 1 } } }, 2));
  expect([typed(), status(), sounds]).toEqual(['KİTAB', 'Sözlükte yok', ['invalid']]);
  press('Backspace', 'p', 'Enter');
  // Without an answer the keys open again.
  pass(2500);
  press('Backspace');
  expect([typed(), status()]).toEqual(['KİTA', '']);
  expect(sent()).toHaveLength(2);
});

test('keys belong to the page while somebody writes elsewhere, or holds Ctrl', () => {
  render(
    <>
      <input aria-label="Mesaj" />
      {view(race)}
    </>,
  );
  board().focus();
  fireEvent.keyDown(board(), { key: 'a', ctrlKey: true });
  // A held letter counts once; Backspace alone may repeat.
  fireEvent.keyDown(board(), { key: 'a', repeat: true });
  // The pointer over the board would be enough to catch keys, but a focused text field goes first.
  fireEvent.pointerEnter(board());
  screen.getByLabelText('Mesaj').focus();
  fireEvent.keyDown(screen.getByLabelText('Mesaj'), { key: 'a' });
  expect(typed()).toBe('');
});

test('together others see what I type, a moment later and as a whole', () => {
  const { rerender } = render(view(together));
  board().focus();
  press('k', 'a', 'l');
  // One millisecond short of the 120 after which a draft goes out.
  pass(119);
  expect(sent()).toEqual([]);
  pass(1);
  // Three quick changes end up in a single draft, the empty word.
  press('Backspace', 'Backspace', 'Backspace');
  pass(120);
  expect(sent()).toEqual([
    { op: 'draft', word: 'kal' },
    { op: 'draft', word: '' },
  ]);
  // Now seat 3 is on turn: the tiles show the draft from the state, and my own key does nothing.
  rerender(view({ ...together, turn: 3 }, 2));
  press('a');
  expect([typed(), status()]).toEqual(['KİT', 'Sıra Poyraz adlı oyuncuda']);
});

test('a found word turns over first: then come the keys, the praise and the sound', () => {
  const { rerender } = render(view(race));
  rerender(view(solvedNow, 2));
  const key = () => screen.getByRole('button', { name: /^P/ }).getAttribute('aria-label');
  // The fifth letter starts to turn after 4 × 240 ms and takes 460, so the row is done at 1420.
  // One millisecond earlier the key still has no mark.
  pass(1419);
  expect([key(), sounds]).toEqual(['P', Array(5).fill('reveal')]);
  pass(1);
  expect([key(), sounds.at(-1)]).toEqual(['P, doğru yerde', 'solve']);
  screen.getByText('Güzel!');
  pass(1400);
  expect(screen.queryByText('Güzel!')).toBeNull();
});

test('before a round nobody types, then one does without a click', () => {
  render(view(samples.countdown!));
  board().focus();
  press('k');
  expect(typed()).toBe('');
  screen.getByText('TUR 2/5');
  board().blur();
  // Just past the countdown of 3000 ms. The focus was taken away and the pointer never came, so
  // the next key arrives only if the board has focused itself.
  pass(3005);
  press('k');
  expect(typed()).toBe('K');
});

test('who watches a race sees marks and no keyboard', () => {
  render(view(samples.watching!));
  // Four of the six seats in the sample are taken.
  expect(document.querySelectorAll('.watched .mini-board')).toHaveLength(4);
  expect(screen.queryByRole('group', { name: 'Klavye' })).toBeNull();
  expect(status()).toBe('İzliyorsun: harfler tur bitince açılır.');
});

test('the match as squares, in the colours that I see', async () => {
  // This test waits for a real click, so it needs the real clock.
  vi.useRealTimers();
  // The second round keeps one guess of the three, which makes it an unsolved round with a single
  // row.
  const rounds = [
    { ...samples.round!, round: 1 },
    { ...samples.round!, round: 2, me: { ...race.me, guesses: race.me.guesses!.slice(0, 1) } },
  ].reduce(withRound, []);
  const text = (isContrast: boolean) => shareText(samples.over!, rounds, isContrast).split('\n');
  expect(text(false)).toEqual([
    'Kelime Avı · 14 puan',
    'Tur 1: 4/6 🟨⬛⬛⬛⬛ 🟩🟩⬛⬛⬛ 🟩🟩⬛🟩⬛ 🟩🟩🟩🟩🟩',
    'Tur 2: X/6 🟨⬛⬛⬛⬛',
  ]);
  expect(text(true)[2]).toBe('Tur 2: X/6 🟦⬛⬛⬛⬛');
  // Round 1 in play is a new match, so the old rounds are gone.
  expect(withRound(rounds, { ...race, round: 1 })).toEqual([]);
  expect([83_400, 29_500].map(formatMinSec)).toEqual(['1:23', '0:30']);

  const write = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  render(view(samples.over!));
  await userEvent.click(screen.getByRole('button', { name: 'Sonucu kopyala' }));
  expect(write.mock.calls[0]![0]).toContain('Tur 5: 4/6');
});
