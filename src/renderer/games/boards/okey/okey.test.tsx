/*
 * Plays the 101 table in a browser with sample states and checks which buttons work, what is sent,
 * what sounds and where tiles lie. `lay` writes a hand's slots into the shared
 * `okey101RackLayouts` before rendering, so the view finds them there instead of arranging the
 * hand itself. That map outlives a rendered view and is cleared after each test. Nothing answers a
 * move by itself: a test hands in the next state with `view`.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { tiles } from '../../../../domain/games/okey-for-tests.ts';
import type { Okey101Me, Okey101State } from '../../../../domain/games/okey.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { Okey101View } from './Okey101View.tsx';
import { keepLayout, okey101RackLayouts, rackKey, sequentialLayout } from './rack-layout.ts';
import { samples } from './samples.ts';

const { sent, sounds, view } = tableForTests('okey', Okey101View, { width: 500 });

const playing = samples.playing!;
/**
 * Has to equal the key that the view looks under, or it would not find the slots that `lay` keeps.
 */
const KEY = rackKey('oda', playing);
const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name });

afterEach(() => okey101RackLayouts.clear());

/** My hand as it lies on the rack; "." is an empty slot. */
function lay(rack: string, me: Partial<Okey101Me> = {}): Okey101State {
  // In "r1 . k3" the tiles get the ids 0 and 1 but the slots 0 and 2: a dot takes a slot and no
  // id.
  const slots = rack.split(' ');
  const hand = tiles(slots.filter((name) => name !== '.').join(' '), 0, playing.okey);
  const taken = slots.flatMap((name, slot) => (name === '.' ? [] : slot));
  keepLayout(okey101RackLayouts, KEY, new Map(hand.map(({ i }, place) => [i, taken[place]!])));
  // `me` comes last, so a case can replace what is set before it.
  return { ...playing, me: { ...playing.me, hand, opened: false, taken: null, ...me } };
}

// 39 + 36 + 26
const OPENING = 'r13 y13 k13 . k11 k12 k13 . r5 r6 r7 r8';
// `OPENING` has ten tiles with the ids 0 to 9, so a `y1` after it is 10, outside the melds, and 9
// is the r8 in the last run. With three eights in place of that run the sum is 39 + 36 + 24 = 99.
// In the last case the okey makes a pair with k7, and k3 is left to throw.
test.each([
  ['exactly enough points', `${OPENING} . y1`, {}, 'Elini aç · 101/101', true],
  ['a point less', 'r13 y13 k13 . k11 k12 k13 . b8 y8 r8 . y1', {}, 'Elini aç · 99/101', false],
  ['nothing left to throw', OPENING, {}, 'Elini aç · 101/101', false],
  ['the taken tile elsewhere', `${OPENING} . y1`, { taken: 10 }, 'Elini aç · 101/101', false],
  ['the taken tile in a meld', `${OPENING} . y1`, { taken: 9 }, 'Elini aç · 101/101', true],
  ['two pairs', 'r1 r1 . y2 y2 . k3', {}, 'Çift aç · 2/5', false],
  ['five pairs', 'r1 r1 . y2 y2 . b3 b3 . k4 k4 . w k7 . k3', {}, 'Çift aç · 5/5', true],
] as [string, string, Partial<Okey101Me>, string, boolean][])(
  'opening with %s',
  (_, rack, me, name, isOpen) => {
    render(view(lay(rack, me)));
    expect(button(name).disabled).toBe(!isOpen);
  },
);

test('opening, laying down and throwing', async () => {
  render(view(lay(`${OPENING} . y1`)));
  await userEvent.click(button(/^Elini aç/));
  const melds = [
    [0, 1, 2],
    [3, 4, 5],
    [6, 7, 8, 9],
  ];
  // Without this the old view would stay, and a button's name could match twice.
  cleanup();
  render(view(lay(`r13 y13 k13 . k1 k2 k3 . y5 y5 . y1`, { opened: true }), 3));
  await userEvent.click(button('İndir (2)'));
  cleanup();
  // Who opened with pairs lays down pairs: the three thirteens don't count, and y5 y5 are the ids
  // 4 and 5.
  render(view(lay(`r13 y13 k13 . w . y5 y5 . y1`, { opened: 'pairs' }), 4));
  await userEvent.click(button('İndir (1)'));
  await userEvent.click(button('Okey (Mavi 13)'));
  // With other tiles in the hand a chosen okey can't be thrown.
  expect(button('At').disabled).toBe(true);
  await userEvent.click(button('Sarı 1'));
  await userEvent.click(button('At'));
  // Opening sends its melds in one move, laying down later sends one move for each.
  expect(sent()).toEqual([
    { op: 'open', melds },
    { op: 'meld', tiles: [0, 1, 2] },
    { op: 'meld', tiles: [3, 4, 5] },
    { op: 'meld', tiles: [4, 5] },
    { op: 'discard', tile: 6 },
  ]);
});

test('of two last okeys one may be thrown', async () => {
  render(view(lay('w w', { opened: true })));
  await userEvent.click(screen.getAllByRole('button', { name: /^Okey/ })[0]!);
  await userEvent.click(button('At'));
  expect(sent()).toEqual([{ op: 'discard', tile: 0 }]);
});

test('melds light up for the chosen tile, and take it with a click', async () => {
  const { rerender } = render(view(playing));
  // A meld's button is enabled just when the chosen tile fits it.
  const lit = () =>
    [...document.querySelectorAll('.melds button:enabled')].map((meld) => meld.getAttribute('aria-label'));
  expect(lit()).toEqual([]);
  await userEvent.click(button('Kırmızı 6'));
  expect(lit()).toEqual(['Okeyi al (22 puanlık dizi)', '12 puanlık dizi']);
  // The name tells only the points, which melds can share, so the description picks the run by its
  // tiles.
  await userEvent.click(
    screen.getByRole('button', { name: '12 puanlık dizi', description: 'Kırmızı 3, Kırmızı 4, Kırmızı 5' }),
  );
  // No new state has come, so the red 6 is still in the hand and still chosen.
  await userEvent.click(button('Okeyi al (22 puanlık dizi)'));
  expect(sent()).toEqual([
    { op: 'add', tile: 3, meld: 4 },
    { op: 'swap', tile: 3, meld: 1 },
  ]);
  rerender(view({ ...playing, me: { ...playing.me, opened: false } }, 2));
  expect(lit()).toEqual([]);
});

test('tiles keep their places when others leave the hand', () => {
  const hand = tiles('r1 r5 y9 k2 k7');
  // The fifth tile, id 4, is missing from the kept layout and gets slot 4, right of the others.
  // When id 3 leaves, it must not move up into slot 3.
  keepLayout(okey101RackLayouts, KEY, sequentialLayout(hand.slice(0, 4)));
  const { rerender } = render(view({ ...playing, me: { ...playing.me, hand } }));
  const slot = () => okey101RackLayouts.get(KEY)!.get(4);
  expect(slot()).toBe(4);
  rerender(view({ ...playing, me: { ...playing.me, hand: hand.filter(({ i }) => i !== 3) } }, 2));
  expect(slot()).toBe(4);
});

test('the next game begins with a rack of its own, though its hand has the same number', () => {
  const { rerender } = render(view(playing));
  rerender(view({ ...samples.gameEnd!, hand_no: 3 }, 2));
  const me = { ...playing.me, hand: tiles('r5 k9 r6 r7', 300) };
  rerender(view({ ...playing, indicator: { ...playing.indicator!, i: 399 }, me }, 3));
  // A single layout is left, and it is a fresh one: r5 r6 r7 in slots 0 to 2, a gap, then k9 with
  // the id 301 in slot 4.
  expect([...okey101RackLayouts.values()].map((layout) => layout.get(301))).toEqual([4]);
});

test('sounds, a penalty, and the end for a team', () => {
  // Begins in the turn of seat 3, so that the turn can come to me later.
  const others: Okey101State = { ...playing, turn: 3, last: { seat: 3, kind: 'draw' } };
  const { rerender } = render(view(others));
  rerender(view({ ...others, last: { seat: 3, kind: 'open' } }, 2));
  const tile = tiles('r6', 900)[0]!;
  rerender(view({ ...playing, last: { seat: 3, kind: 'discard', tile, penalty: true } }, 3));
  rerender(view({ ...playing, last: { seat: 0, kind: 'draw' }, pile: 13 }, 4));
  // The next move doesn't cut it short.
  screen.getByText('İşlek taş! +101');
  expect(sounds).toEqual(['chips', 'lose', 'turn', 'tile']);
  // My partner has won.
  rerender(view({ ...samples.gameEnd!, last: null, winner: 2 }, 5));
  screen.getByRole('heading', { name: 'Takımın kazandı!' });
  // Skips the four sounds checked above.
  expect(sounds.slice(4)).toEqual(['win']);
});

test('late in a hand all melds are in view, and on a small phone at least the one that my tile fits', async () => {
  const isInView = (meld: Element) => {
    const [box, around] = [meld, meld.parentElement!].map((element) => element.getBoundingClientRect());
    // A pixel of tolerance for fractions in the layout; the parent is what scrolls.
    return box!.top >= around!.top - 1 && box!.bottom <= around!.bottom + 1;
  };
  render(view(samples.late!, 1, { width: 600, height: 500 }));
  const melds = [...document.querySelectorAll('[data-meld]')];
  // Polls, as the tiles' width depends on the measured size of the table.
  await expect.poll(() => melds.filter(isInView).length).toBe(14);
  cleanup();

  render(view(samples.late!, 2, { width: 300, height: 440 }));
  const run = document.querySelector('[data-meld="9"]')!;
  // Proves that the run is out of view at first, so that choosing the tile is what brings it in.
  expect(isInView(run)).toBe(false);
  await userEvent.click(button('Siyah 2'));
  await expect.poll(() => isInView(run)).toBe(true);
  await userEvent.click(run);
  expect(sent()).toEqual([{ op: 'add', tile: 6, meld: 9 }]);
});
