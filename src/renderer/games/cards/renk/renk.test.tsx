/*
 * Checks the card names, the sort order and the fan layout as plain functions, then the rendered
 * view against sample states. The view tests follow one pattern: render a state, click or rerender
 * with the next state, and look at the ops sent, the sounds played and the DOM. A rerender passes
 * a higher number to view each time. Sounds gather in one shared array, which a test empties
 * itself between steps.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { RenkCard, RenkState } from '../../../../domain/games/renk.ts';
import { seatsInOrder } from '../../kit/index.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { handFanLayout, OPPONENT_LAYOUTS } from './layout.ts';
import { renkCardLabel, renkSortKey } from './names.ts';
import { RenkView } from './RenkView.tsx';
import { samples } from './samples.ts';

const { sent, sounds, view } = tableForTests('renk', RenkView);

const playing = samples.playing!;
/**
 * Marks each card of the hand as playable. The merged me comes after the other overrides, so that
 * a partial me in them doesn't wipe out the hand.
 */
const withHand = (hand: RenkCard[], more: Partial<RenkState> = {}): RenkState => ({
  ...playing,
  ...more,
  me: { ...playing.me, hand, playable: hand.map(() => true), ...more.me },
});

test('cards have names and an order', () => {
  const hand: RenkCard[] = ['W4', 'g5', 'W', 'r9', 'gS'];
  expect(hand.toSorted((a, b) => renkSortKey(a) - renkSortKey(b))).toEqual(['r9', 'g5', 'gS', 'W', 'W4']);
  expect((['r7', 'gS', 'bD', 'W', 'W4', '?'] as const).map(renkCardLabel)).toEqual([
    'Kırmızı 7',
    'Yeşil atla',
    'Mavi +2',
    'Renk seç',
    'Renk seç +4',
    'Kapalı kart',
  ]);
});

test.each([
  [1, { step: 0, total: 60, scroll: false }],
  [7, { step: 37.2, spread: 4, total: 327, offset: 21.8, scroll: false }],
  [12, { step: 24.15, spread: 1.5, total: 356, scroll: false }],
  [15, { step: 21.14, spread: 0, scroll: false }],
  [30, { step: 14, spread: 0, total: 466, scroll: true }],
])('a hand of %i cards lies straighter before it scrolls', (count, expected) => {
  const layout = handFanLayout(count, 60, 356);
  for (const [name, value] of Object.entries(expected)) {
    const found = layout[name as keyof typeof layout];
    // Half a unit of tolerance lets the table above hold rounded numbers.
    if (typeof value === 'number') expect(Math.abs(Number(found) - value)).toBeLessThan(0.5);
    else expect(found).toBe(value);
  }
});

test('who sits where: from mine on, spectators from the first taken seat', () => {
  // Taken seats are 1, 2, 3 and 5; the gaps at 0 and 4 must not show up in the order.
  const seats = [null, ...playing.seats.slice(0, 3), null, playing.seats[3]!];
  expect(seatsInOrder({ seats, me: { seat: 3 } })).toEqual([3, 5, 1, 2]);
  expect(seatsInOrder({ seats, me: { seat: null } })).toEqual([1, 2, 3, 5]);
  expect(OPPONENT_LAYOUTS[1]![0]).toMatchObject({ x: 50 });
});

test('one of two equal cards is played, and the hand is locked until something happens', async () => {
  const state = withHand(['r7', 'r7', 'W']);
  const { rerender } = render(view(state));
  const cards = () => screen.getAllByRole('button', { name: / oyna$/ });
  await userEvent.click(cards()[0]!);
  expect(sent()).toEqual([{ op: 'play', card: 'r7' }]);
  // Both cards have the same code, so the raised one has to be told by its place in the hand.
  expect(cards().map((card) => card.classList.contains('raised'))).toEqual([true, false, false]);
  expect(cards().every((card) => (card as HTMLButtonElement).disabled)).toBe(true);
  // The new state with one card fewer unlocks the hand; a paused one locks it again.
  rerender(view(withHand(['r7', 'W'], { plays: 15 }), 2));
  expect(cards().some((card) => (card as HTMLButtonElement).disabled)).toBe(false);
  rerender(view(withHand(['r7', 'W'], { plays: 15, paused: true }), 3));
  expect(cards().every((card) => (card as HTMLButtonElement).disabled)).toBe(true);
});

test('a wild card asks for its colour; Escape sends nothing', async () => {
  render(view(withHand(['r7', 'W4'])));
  const open = () => userEvent.click(screen.getByRole('button', { name: 'Renk seç +4 oyna' }));
  await open();
  screen.getByRole('dialog', { name: 'Renk seç' });
  // Closing the dialog drops the choice, and the card can be opened again afterwards.
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(sent()).toEqual([]);
  await open();
  await userEvent.click(screen.getByRole('button', { name: 'Yeşil' }));
  expect(sent()).toEqual([{ op: 'play', card: 'W4', color: 'g' }]);
});

test('only the others who play can catch somebody', async () => {
  const exposed = samples.last!;
  const { rerender } = render(view(exposed));
  await userEvent.click(screen.getByRole('button', { name: /^Yakala!/ }));
  expect(sent()).toEqual([{ op: 'catch', seat: 1 }]);
  rerender(view({ ...exposed, exposed: { seat: 0, ms: 4000 } }, 2));
  expect(screen.queryByRole('button', { name: /^Yakala!/ })).toBeNull();
  // A spectator has no seat to catch from.
  rerender(view({ ...exposed, me: { seat: null } }, 3));
  expect(screen.queryByRole('button', { name: /^Yakala!/ })).toBeNull();
});

test('what others do is heard and seen', async () => {
  const before: RenkState = { ...playing, turn: 1, last: null };
  const { rerender } = render(view(before));
  // Seat 1 gains six cards while seat 3 plays, so flights and sounds come from one change of
  // state.
  const seats = playing.seats.map(
    (seat, place) => seat && { ...seat, count: seat.count + (place === 1 ? 6 : 0) },
  );
  const reversed: RenkState = {
    ...before,
    seats,
    plays: 15,
    reverses: 1,
    last: { kind: 'play', seat: 3, card: 'bR', victim: null, n: 0 },
  };
  rerender(view(reversed, 2));
  expect(sounds).toEqual(['card', 'swish']);
  // At most four of the six drawn cards fly.
  await expect.poll(() => document.querySelectorAll('.flights > span').length).toBe(4);
  // The last flight starts after 210 ms and takes 380, so the list is empty after about 590 ms.
  await expect.poll(() => document.querySelectorAll('.flights > span').length).toBe(0);

  // Emptied in place, because the table goes on writing to this same array.
  sounds.length = 0;
  const attacked: RenkState = {
    ...reversed,
    turn: 0,
    plays: 16,
    last: { kind: 'play', seat: 3, card: 'bD', victim: 0, n: 2 },
  };
  rerender(view(attacked, 3));
  await expect.element(document.querySelector<HTMLElement>('.burst')).toHaveTextContent('+2');
  // Polled, since the sounds needn't all be there right after the render.
  await expect.poll(() => sounds).toEqual(['card', 'turn', 'flip']);
  sounds.length = 0;
  rerender(view({ ...attacked, last: { kind: 'caught', seat: 1, victim: 2, n: 2 }, deck: 59 }, 4));
  expect(sounds).toEqual(['caught']);
  rerender(view({ ...samples.round!, round_winner: 1 }, 5));
  // The array wasn't emptied after the catch, so the sound of the lost round is added to it.
  expect(sounds).toEqual(['caught', 'lose']);
});

test('the end of a round shows what everybody had left', () => {
  render(view(samples.round!));
  const rows = [...document.querySelectorAll('.round-end li')];
  // The winner shows no cards, and the hand of ten stops at 7 faces.
  expect(rows.map((row) => row.querySelectorAll('.renk-card').length)).toEqual([0, 7, 2, 1]);
  expect(rows[0]).toHaveTextContent('Elini bitirdi+212505');
  // Reads as +3 for the hidden faces, 141 points in hand and a total of 120.
  expect(rows[1]).toHaveTextContent('+3141120');
});
