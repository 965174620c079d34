/*
 * Renders the king view in a browser from the fixed sample states and checks texts, sent messages
 * and sounds. A test renders one state through `view`, and most then rerender a later one, because
 * the dialog, the status and the sounds depend on the change between two states. The shared `send`
 * mock records what the clicks sent, and `sounds` lists what was heard.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { KingState } from '../../../../domain/games/king.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { KingView } from './KingView.tsx';
import { samples } from './samples.ts';

const { send, sounds, view } = tableForTests('king', KingView);

/**
 * The record type allows a missing key, hence the `!` wherever a sample is used below.
 */
const { choosing, playing, hand, rifki, over } = samples as Record<string, KingState>;
const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name });

test('a penalty is chosen at once, a trump game with its suit', async () => {
  render(view(choosing!));
  const usedUp = button(/^El almaz/);
  // `el_almaz` was used 2 times with a limit of 2 per game, so its button shows 0 left and is
  // disabled.
  expect([usedUp.disabled, usedUp.textContent]).toEqual([true, 'ELEl almazHer el −50 · 0 kaldı']);
  await userEvent.click(button(/^Koz /));
  await userEvent.click(button('Geri'));
  // Opening the trump game and going back stays local: nothing is sent until a suit is picked.
  expect(send).not.toHaveBeenCalled();
  await userEvent.click(button(/^Kupa almaz/));
  await userEvent.click(button(/^Koz /));
  await userEvent.click(button('Karo'));
  expect(send.mock.calls.map(([, data]) => (data as { a: object }).a)).toEqual([
    { op: 'choose', game: 'kupa' },
    { op: 'choose', game: 'koz', trump: 'd' },
  ]);
});

test('the score table has the hands that were played, the present one and who chooses the next', async () => {
  const rows = () => [...document.querySelectorAll('.chart tbody tr')].map((row) => row.textContent);
  // Seats get bot users because those resolve to fixed display names, which the expected rows rely
  // on.
  const named = choosing!.seats.map((seat, place) => seat && { ...seat, user: `bot:${place}` });
  const { rerender } = render(view({ ...choosing!, seats: named }));
  await userEvent.click(button('Puan çizelgesi'));
  expect(rows()).toHaveLength(20);
  // Index 5 is hand 6 with its four scores. Hands 7 to 9 show who chooses: seat 2 now, then seats
  // 3 and 0 in turn.
  expect(rows().slice(5, 9)).toEqual(['6ELEl almaz-200-150-50-250', '7Çınar', '8Defne', '9Poyraz']);
  rerender(view({ ...playing!, seats: named }));
  expect(rows()[6]).toBe('7QKız almaz · oynanıyor');
  // It closes with its hand.
  rerender(view(hand!));
  rerender(view(choosing!));
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('penalties show what they have cost so far', () => {
  render(view(playing!));
  const badges = [...document.querySelectorAll('.plate .badges')].map((seat) => seat.textContent);
  // The texts run together: "-100" and "1 el" read as "-1001 el". The viewer's own seat 2, with
  // one trick, is not among these plates.
  expect(badges).toEqual(['2 el', '-1001 el', '-1002 el']);
});

/**
 * Cuts the history to one log in which only seat 2, the viewer, has a score, so the sound depends
 * on that number and on the game.
 */
const scored = (state: KingState, score: number, game = state.history.at(-1)!.game): KingState => ({
  ...state,
  history: [{ ...state.history.at(-1)!, game, scores: [0, 0, score, 0] }],
});

// Each row gives a state, the one after it and the sounds expected from the change. 150 points
// give chips, -100 in `kiz` is silent, and a negative score in `rifki` gives the losing sound. A
// shared win counts as a win, since seat 2 is in `winners`.
test.each<[string, KingState, KingState, string[]]>([
  ['a chosen game', { ...choosing!, turn: 0 }, { ...playing!, turn: 0, trick: [], tricks_done: 0 }, ['flip']],
  [
    'won tricks',
    { ...playing!, tricks_done: 7 },
    scored({ ...hand!, tricks_done: 7 }, 150, 'koz'),
    ['chips'],
  ],
  ['a queen', { ...playing!, tricks_done: 7 }, scored({ ...hand!, tricks_done: 7 }, -100), []],
  ['the king of hearts', playing!, rifki!, ['lose']],
  ['a draw that I am in', hand!, { ...over!, hand_no: 7, winners: [0, 2] }, ['win']],
])('sounds of %s', (_, before, now, heard) => {
  const { rerender } = render(view(before));
  rerender(view(now));
  expect(sounds).toEqual(heard);
});

test('tells who has the king of hearts, and who has won', () => {
  const { rerender } = render(view(rifki!));
  expect(screen.getByRole('status').textContent).toBe('Rıfkı sende!');
  // A spectator is shown a name instead of the "you have it" text, so seat 2 needs a user with a
  // known name.
  const seats = rifki!.seats.map((seat, place) => (place === 2 && seat ? { ...seat, user: 'bot:2' } : seat));
  rerender(view({ ...rifki!, seats, me: { seat: null } }));
  expect(screen.getByRole('status').textContent).toBe('Rıfkı: Çınar');
  // With no negative score in the last log there is nobody to name, and the status disappears.
  rerender(view(scored(rifki!, 0)));
  expect(screen.queryByRole('status')).toBeNull();
  rerender(view({ ...over!, winners: [0, 2] }));
  screen.getByRole('heading', { name: 'Berabere bitti' });
});
