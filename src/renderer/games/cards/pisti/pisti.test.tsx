/*
 * Checks the pure layout functions with worked numbers and the rendered pişti table with sample
 * states. The table tests rerender one state after another, since a sweep, a sound and the release
 * of a pending card come from a change, not from a single state. The second argument of `view`
 * goes up with each new state.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { PistiState } from '../../../../domain/games/pisti.ts';
import { seatsInOrder } from '../../kit/index.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { pileJitter, pileSpacing, pistiOpponentSpots } from './layout.ts';
import { PistiView } from './PistiView.tsx';
import { samples } from './samples.ts';

const { send, sounds, view } = tableForTests('pisti', PistiView);

const playing = samples.playing!;

test('cards lie on the pile as each always does', () => {
  // For "Jc" at place 0 the character codes give 74 * 7 + 99 * 3 + 0 = 815; 815 % 11 is 1, and (1
  // - 5) * 1.6 is -6.4. The results stay between -8 and 8 degrees.
  const tilts = [pileJitter('Jc', 0), pileJitter('7d', 1), pileJitter('7s', 2), pileJitter('2c', 0)];
  expect(tilts.map((tilt) => tilt.toFixed(1))).toEqual(['-6.4', '4.8', '-3.2', '6.4']);
  // Five cards share 0.9 * 54 over four gaps, which is 12.15 and less than the usual 0.32 * 54 =
  // 17.28.
  expect(pileSpacing(54, 5)).toBeCloseTo(12.15);
  // One card has no gap; the divisor is held at 1, so the usual spacing comes out instead of a
  // division by zero.
  expect(pileSpacing(54, 1)).toBeCloseTo(17.28);
});

// The columns are the taken seats, the viewer's seat, the expected order from the bottom on, and
// the spots of the others. The order wraps round: from seat 2 it goes to 3 and then 0.
test.each([
  ['three, from mine on', [1, 0, 1, 1], 2, [2, 3, 0], ['left', 'right']],
  [
    'a spectator sees the first one at the bottom',
    [1, 1, 1, 1],
    null,
    [0, 1, 2, 3],
    ['left', 'top', 'right'],
  ],
  ['one opponent is across', [1, 0, 0, 1], 3, [3, 0], ['top']],
])('who sits where: %s', (_, taken, seat, order, spots) => {
  const seats = taken.map((isTaken, place) => (isTaken ? playing.seats[place]! : null));
  expect(seatsInOrder({ seats, me: { seat } })).toEqual(order);
  // The first in the order sits at the bottom, so one fewer needs a spot.
  expect(pistiOpponentSpots(order.length - 1)).toEqual(spots);
});

test('what takes the pile glows, one card can be on its way, and a pause locks the hand', async () => {
  const { rerender } = render(view(playing));
  const cards = () =>
    screen.getAllByRole('button', { name: / oyna$/ }).map((card) => ({
      name: card.getAttribute('aria-label')!,
      glows: card.querySelector('.glow') !== null,
      isOpen: !(card as HTMLButtonElement).disabled,
    }));
  const glowing = () => cards().flatMap(({ name, glows }) => (glows ? name : []));
  // The top card is the 7 of diamonds, so the other 7 and the jack glow.
  expect(glowing()).toEqual(['maça 7 oyna', 'sinek Vale oyna']);
  await userEvent.click(screen.getByRole('button', { name: 'kupa Papaz oyna' }));
  expect(send.mock.calls).toEqual([['game_act', { channel_id: 'oda', a: { op: 'play', card: 'Kh' } }]]);
  // The click has locked the whole hand although the state hasn't changed yet.
  expect(cards().some(({ isOpen }) => isOpen)).toBe(false);

  // Refused: the hand is free again when the turn comes back.
  rerender(view({ ...playing, turn: 1 }, 2));
  // The turn went to seat 1 and back, which frees the pending card; the pause alone now keeps the
  // hand locked and dark.
  rerender(view({ ...playing, paused: true }, 3));
  expect([glowing(), cards().some(({ isOpen }) => isOpen)]).toEqual([[], false]);
  rerender(view({ ...playing, pile: { hidden: 0, open: [], count: 0 } }, 4));
  // On an empty pile nothing can be taken, yet any card may be played.
  expect([glowing(), cards().every(({ isOpen }) => isOpen)]).toEqual([[], true]);
});

test('a capture sweeps the last cards to whoever took them, and sounds once', async () => {
  // Seven open cards, more than a sweep carries, so that the cut to the last four shows.
  const open = ['2s', '3s', '4s', '5s', '6s', '8s', '7d'] as const;
  const before: PistiState = { ...playing, turn: 1, pile: { hidden: 0, open: [...open], count: 7 } };
  const { rerender } = render(view(before));
  const taken: PistiState = {
    ...before,
    turn: 2,
    pile: { hidden: 0, open: [], count: 0 },
    last: { seat: 1, card: '7h', captured: 8, pisti: 0 },
  };
  rerender(view(taken, 2));
  const sweep = document.querySelector('.sweep')!;
  const names = [...sweep.querySelectorAll('[role=img]')].map((card) => card.getAttribute('aria-label'));
  // The last four of the pile in their order, then the card that took them.
  expect(names).toEqual(['maça 5', 'maça 6', 'maça 8', 'karo 7', 'kupa 7']);
  // The last play is the same as before, so the pause adds no second sound.
  rerender(view({ ...taken, paused: true }, 3));
  expect(sounds).toEqual(['chips']);
  // The sweep leaves the page when its animation ends, so the test has to wait for it.
  await expect.poll(() => document.querySelector('.sweep')).toBeNull();

  rerender(view({ ...taken, turn: 0, last: { seat: 3, card: 'Jh', captured: 2, pisti: 20 } }, 4));
  await expect.element(screen.getByRole('status')).toHaveTextContent('PİŞTİ! +20');
  // A capture with pişti points sounds as `pisti` rather than as chips, and the turn that comes to
  // the viewer's seat 0 is heard after it.
  expect(sounds).toEqual(['chips', 'pisti', 'turn']);
});

test('the end of a round and of a game', () => {
  const { rerender } = render(view(samples.round!));
  const row = document.querySelector('.round-end tbody tr')!;
  // The name is cut off. The sum of 18 is 3 for the majority, 1 and 2 for aces and jacks, 2 for
  // the two of clubs and 10 for one pişti.
  expect([...row.children].slice(1).map((cell) => cell.textContent)).toEqual([
    '27 +3',
    '3',
    '2',
    '1',
    '+18',
    '104',
  ]);
  // Seat 1 wins while the viewer sits on 0, hence the losing sound.
  rerender(view({ ...samples.over!, winner: 1 }, 2));
  expect(sounds).toEqual(['lose']);
  screen.getByRole('button', { name: 'Yeniden oyna' });
  expect(screen.queryByRole('button', { name: 'Sonraki ele otur' })).toBeNull();
});
