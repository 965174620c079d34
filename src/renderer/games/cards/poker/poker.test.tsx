/*
 * Checks the poker view from outside: states go in through `view`, and the tests read the page,
 * the moves from `sent()` and the names in `sounds`. The states are built from the `playing` and
 * `showdown` samples, with `change` replacing a few fields, so the expected numbers depend on
 * samples.ts. Flights, sounds and the reset of the raise come from the difference between two
 * states. Those tests therefore render one state and then another with a higher number, and the
 * order of these steps matters.
 */
import { render, screen, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { PokerSeat, PokerState } from '../../../../domain/games/poker.ts';
import { seatsInOrder } from '../../kit/index.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { FlightChips } from './ChipFlights.tsx';
import { betMarkerPoint, seatEllipsePoint } from './layout.ts';
import { PokerView } from './PokerView.tsx';
import { samples } from './samples.ts';
import { pokerCelebration } from './showdown.ts';

/**
 * `sounds` is one array that the tests read and empty in place, while `sent` is called to get the
 * moves so far.
 */
const { sent, sounds, view } = tableForTests('poker', PokerView, { width: 500 });

const playing = samples.playing!;
const showdown = samples.showdown!;

/** A state with something else in some seats. */
const change = (
  state: PokerState,
  seats: Record<number, Partial<PokerSeat>>,
  more: Partial<PokerState> = {},
) => ({
  ...state,
  ...more,
  seats: state.seats.map((seat, place) => seat && { ...seat, ...seats[place] }),
});
const flying = () => document.querySelectorAll('.flights > span').length;

test('who sits where, and where their bets lie', () => {
  const rounded = ({ x, y }: { x: number; y: number }) => [x.toFixed(1), y.toFixed(1)].map(Number);
  // Place 0 has the largest y, and the other two mirror each other about x = 50: 14.5 and 85.5 are
  // both 35.5 away from it.
  expect([0, 1, 2].map((k) => rounded(seatEllipsePoint(k, 3)))).toEqual([
    [50, 83],
    [14.5, 27.5],
    [85.5, 27.5],
  ]);
  const bets = [0, 1, 2, 3].map((k) => rounded(betMarkerPoint(seatEllipsePoint(k, 4), k === 0)));
  expect(bets).toEqual([
    [50, 69.7],
    [15.6, 58],
    [50, 24.5],
    [84.4, 58],
  ]);
  // The order starts at my seat 4, goes on from the last seat to seat 0, and leaves out the empty
  // seats 2 and 7.
  expect(seatsInOrder({ ...playing, me: { seat: 4 } })).toEqual([4, 5, 6, 0, 1, 3]);
});

// 1610 splits into 1000 + 500 + 100 + 10, shown from the smallest. An amount below the smallest
// chip still gets one chip, and 9999 stops at four chips, so these add up to 8000 and not to the
// whole amount.
test.each([
  [1610, ['10', '100', '500', '1K']],
  [7, ['10']],
  [9999, ['1K', '1K', '1K', '5K']],
])('%i flies as a few chips', (amount, chips) => {
  const { container } = render(<FlightChips amount={amount} size={20} />);
  expect([...container.querySelectorAll('text')].map((text) => text.textContent)).toEqual(chips);
});

// A share of the pot is counted after the call: 30 + 20 = 50, so half of it on top of the current
// bet is 20 + 25 = 45, and the whole is 20 + 50 = 70. All of it is the stack and the bet together,
// 975 + 20 = 995.
test('an amount: by shares of the pot, by the slider, and all of it', async () => {
  const state = change(
    playing,
    { 0: { stack: 975, bet: 20 } },
    {
      current_bet: 20,
      pot: 30,
      me: { seat: 0, to_call: 20, min_to: 40, max_to: 995, can_raise: true, can_check: false },
    },
  );
  const { rerender } = render(view(state));
  const raise = () => document.querySelector('.moves > .main')!.textContent;
  expect(raise()).toBe('Artır 40');
  for (const [preset, text] of [
    ['½ Pot', 'Artır 45'],
    ['Pot', 'Artır 70'],
    ['Hepsi', 'All-in 995'],
  ] as const) {
    await userEvent.click(screen.getByRole('button', { name: preset }));
    expect(raise()).toBe(text);
  }
  await userEvent.click(screen.getByRole('button', { name: 'All-in 995' }));
  // An amount equal to `max_to` is sent as a move of its own, without a number.
  expect(sent()).toEqual([{ op: 'all_in' }]);

  // A new street begins with the least amount, though it is the same.
  rerender(view({ ...state, street: 'river' }, 2));
  expect(raise()).toBe('Artır 40');
  const slider = await screen.findByRole('slider', { name: 'Artırma tutarı' });
  slider.focus();
  await userEvent.keyboard('{ArrowRight}');
  // One key press moves the amount by 10, from 40 to 50.
  expect(raise()).toBe('Artır 50');
  await userEvent.keyboard('{End}');
  expect(raise()).toBe('All-in 995');
  await userEvent.keyboard('{Home}');
  await userEvent.click(screen.getByRole('button', { name: 'Artır 40' }));
  expect(sent().at(-1)).toEqual({ op: 'raise', to: 40 });
  // All in sounds like many chips, and the raise to 40 like one. Both come from pressing the
  // buttons, as no other player has moved.
  expect(sounds).toEqual(['chips', 'chip']);
});

// Each case is laid over `me` of the playing sample, so what it leaves out, such as `can_raise:
// true`, still holds. With a current bet of 0 the raise is called a bet. When the call costs the
// whole stack of 500, one all-in button takes the place of the call. When `min_to` equals
// `max_to`, the raise itself is the all-in.
test.each<[string, Partial<PokerState['me']>, number, string[]]>([
  [
    'nothing to call',
    { to_call: 0, can_check: true, min_to: 20, max_to: 500 },
    0,
    ['Pas', 'Kontrol', 'Bahis 20'],
  ],
  ['a call takes everything', { to_call: 500, can_raise: false }, 600, ['Pas', 'All-in 500']],
  ['only all in is a raise', { to_call: 60, min_to: 500, max_to: 500 }, 300, ['Pas', 'Gör 60', 'All-in 500']],
])('what one can do: %s', (_, me, current_bet, buttons) => {
  const state = change(playing, { 0: { stack: 500, bet: 0 } }, { current_bet, me: { ...playing.me, ...me } });
  const { rerender } = render(view(state));
  const shown = () =>
    within(document.querySelector<HTMLElement>('.moves')!).getAllByRole<HTMLButtonElement>('button');
  expect(shown().map((button) => button.textContent)).toEqual(buttons);
  // A pause keeps the buttons in their places but disables them.
  rerender(view({ ...state, paused: true }, 2));
  expect(shown().every((button) => button.disabled)).toBe(true);
});

test('bets slide into the pot when a round is over, to the winners at the end, and never into a new hand', async () => {
  const { rerender } = render(view(playing));
  // Seats 0, 4 and 6 are those with a bet in the sample, hence three flights when their bets drop
  // to 0.
  const noBets = Object.fromEntries([0, 4, 6].map((place) => [place, { bet: 0 }]));
  rerender(view(change(playing, noBets, { street: 'river', turn: null }), 2));
  expect(flying()).toBe(3);
  await expect.poll(flying).toBe(0);
  // One pot for me, one for two, and what went back.
  rerender(view(showdown, 3));
  // A flight goes to each winner of each result: one for the first, two for the shared one and one
  // for the refund.
  expect(flying()).toBe(4);
  await expect.poll(flying).toBe(0);
  rerender(view({ ...playing, hand_no: 8 }, 4));
  // The bets vanish here just as they do after a round, but `hand_no` has changed from 8 to 9, so
  // nothing may fly.
  rerender(view(change(playing, noBets, { hand_no: 9 }), 5));
  expect(flying()).toBe(0);
});

test('the end of a hand: who has won which pot, with which cards', () => {
  render(view(showdown));
  const lines = [...document.querySelectorAll('.results > span')].map((line) => line.textContent);
  // The start of the line names the winner, which is left open here.
  expect(lines[0]).toMatch(/ · Ful · \+840$/);
  // The refund is the third result but gets no line, and the shared pot shows its whole 180, not
  // the half that each winner gets.
  expect(lines.slice(1)).toEqual(['Yan pot · 2 kişi bölüştü · Ful · +180']);
  // The query answers in page order, so the three board cards come before the two from my hand.
  // The 7 and the 2 on the board must not be marked.
  const best = [...document.querySelectorAll('.five > .best, [data-seat="0"] .hole .best')];
  expect(best.map((card) => card.querySelector('[role=img]')!.getAttribute('aria-label'))).toEqual([
    'kupa As',
    'karo 10',
    'karo As',
    'maça As',
    'sinek 10',
  ]);
  expect(document.querySelector('[data-seat="0"] .badge')).toHaveTextContent('+930');
});

// The limit is ten times the big blind of 20, so 200 counts and 199 doesn't. The first two cases
// empty `results`, or else the full house would be celebrated in place of the missing win.
test.each<[string, PokerState, string | undefined]>([
  ['ten big blinds of mine', change(showdown, { 0: { net: 200 } }, { results: [] }), '+200'],
  ['less of mine', change(showdown, { 0: { net: 199 } }, { results: [] }), undefined],
  ['a big hand of anybody', change(showdown, { 0: { net: -20 } }), 'Ful!'],
  ['a hand that goes on', playing, undefined],
])('celebrated: %s', (_, state, text) => expect(pokerCelebration(state)?.text).toBe(text));

test('others’ moves sound once, not again when their chips are collected', async () => {
  // The other players' moves are wiped first, so that each step adds exactly one thing to hear.
  const quiet = change(playing, { 4: { last: null, bet: 0 }, 6: { last: null, bet: 0 } }, { turn: 4 });
  const { rerender } = render(view(quiet));
  // In the last step both bets fall to 0 and the move of seat 4 is cleared. Neither is a new move,
  // so just the fifth board card sounds.
  const steps: PokerState[] = [
    change(quiet, { 4: { last: 'bet', bet: 100 } }, { turn: 6 }),
    change(quiet, { 4: { last: 'bet', bet: 100 }, 6: { last: 'all_in', bet: 300 } }, { turn: 0 }),
    change(quiet, { 6: { last: 'all_in' } }, { turn: null, board: [...playing.board, '3c'] }),
  ];
  steps.forEach((state, place) => rerender(view(state, place + 2)));
  expect(sounds).toEqual(['chip', 'chips', 'turn', 'flip']);
  // Emptied in place, because the table goes on writing to this same array.
  sounds.length = 0;
  rerender(view(showdown, 9));
  expect(sounds).toContain('win');
});

test('after the hand one may show closed cards, or buy new chips', async () => {
  const closed = change(showdown, { 0: { shown: false } });
  const { rerender } = render(view(closed));
  await userEvent.click(screen.getByRole('button', { name: 'Göster' }));
  // The sample has my cards shown already, so this state also takes the show button away.
  rerender(view({ ...showdown, me: { ...showdown.me, can_rebuy: true } }, 2));
  await userEvent.click(screen.getByRole('button', { name: 'Yeniden al (1.000)' }));
  expect(sent()).toEqual([{ op: 'show' }, { op: 'rebuy' }]);
  expect(screen.queryByRole('button', { name: 'Göster' })).toBeNull();
});
