/*
 * Checks the Tavla board from its plain functions up to the rendered view. The first tests call
 * the geometry, step and dice functions with fixed numbers. The later ones render the view with a
 * sample state, press at board coordinates and compare the operations sent, or look at running
 * animations and recorded sounds. A press does not change the state by itself here: each new state
 * is handed in by a rerender.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { TavlaState } from '../../../../domain/games/tavla.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { barCheckerPosition, checkerPosition, pointAt, pointLabel } from './geometry.ts';
import { samples } from './samples.ts';
import { chainsOf, changeBetween } from './steps.ts';
import { diceOf } from './TavlaDice.tsx';
import { TavlaView } from './TavlaView.tsx';

const { sent, sounds, view } = tableForTests('tavla', TavlaView);

/**
 * The numbers below lean on this sample: its played list holds the step 12 to 9, and point 23
 * holds two checkers of seat 0.
 */
const playing = samples.playing!;

const ivory = { bottom: 0, flip: false };
const ebony = { bottom: 1, flip: true };

// Points count from 0 to 23, with 24 for the bar, 25 for the tray and null for places that take no
// checker. The flipped view turns the same spot from 23 into 0. In a column the upper point ends
// at y 301 and the lower one begins at 302.
test.each([
  ['the top right corner', ivory, 764, 49, 23],
  ['which is the other one’s first point', ebony, 764, 49, 0],
  ['the whole column down to the middle', ivory, 764, 301, 23],
  ['and the lower one from there', ivory, 764, 302, 0],
  ['the bar at any height', ivory, 400, 30, 24],
  ['the upper half of the tray', ivory, 837, 100, 25],
  ['the gap beside it', ivory, 797, 100, null],
  ['the gap close to it', ivory, 802, 100, 25],
  ['the frame', ivory, 10, 100, null],
])('under the pointer: %s', (_, from, x, y, point) => expect(pointAt(from, { x, y })).toBe(point));

test('tall stacks keep their height; everybody reads 1 at the bottom right', () => {
  // The fifth of five lies at y 339, but the sixth of six at 347, which is lower: a taller stack
  // is squeezed together instead of growing towards the middle.
  expect(checkerPosition(ivory, 0, 4, 5)).toEqual({ x: 764, y: 339 });
  expect(checkerPosition(ivory, 0, 5, 6)).toEqual({ x: 764, y: 347 });
  expect(barCheckerPosition(ebony, 1, 4, 5)).toEqual({ x: 408, y: 539 });
  expect([pointLabel(0, 0), pointLabel(1, 23)]).toEqual([1, 1]);
});

const step = (from: number, to: number, hit = false) => ({ from, to, hit });

test('what has moved between two states', () => {
  // The sample has the first of these steps already, so the other two are the difference, forward
  // or undone depending on which state is the newer.
  const twice = { ...playing, played: [step(12, 9), step(9, 6), step(5, 2, true)] };
  const none = { owner: 0, forward: [], undone: [] };
  expect(changeBetween(twice, playing)).toEqual({ ...none, forward: [step(9, 6), step(5, 2, true)] });
  expect(changeBetween(playing, twice)).toEqual({ ...none, undone: [step(9, 6), step(5, 2, true)] });
  // The end of the turn has come together with the next throw.
  const next = { ...playing, turn: 1, rolls: 13, played: [], last: { seat: 0, steps: twice.played } };
  // The new turn has an empty played list, so the two steps must be found through last, and still
  // for owner 0.
  expect(changeBetween(next, playing)).toEqual({ ...none, forward: [step(9, 6), step(5, 2, true)] });
  expect(changeBetween({ ...twice, game_no: 5 }, playing)).toBeNull();
  // A step joins the chain when it starts where the one before ended: 12 to 9 and 9 to 6 become
  // one way, while 5 starts another.
  expect(chainsOf(twice.played)).toEqual([
    { places: [12, 9, 6], hits: [] },
    { places: [5, 2], hits: [2] },
  ]);
});

test.each([
  ['a double has four', { dice: [4, 4], left: [4, 4] }, [true, true, false, false]],
  ['a played die is dim', { dice: [6, 3], left: [3] }, [true, false]],
  ['all are when nothing can be played', { dice: [6, 3], left: [6, 3], no_move: true }, [true, true]],
])('dice: %s', (_, more, used) =>
  expect(diceOf({ ...playing, ...more } as TavlaState).map((die) => die.used)).toEqual(used),
);

/**
 * Takes board coordinates and turns them into client ones through the SVG's screen matrix, so the
 * tests hold at whatever size the board is drawn. Pointer capture is replaced by an empty function
 * because a browser throws when asked to capture a pointer that is not really active.
 */
function press(x: number, y: number, type = 'pointerdown'): void {
  const board = screen.getByLabelText('Tavla tahtası') as unknown as SVGSVGElement;
  board.setPointerCapture = () => {};
  const at = new DOMPoint(x, y).matrixTransform(board.getScreenCTM()!);
  const place = { bubbles: true, isPrimary: true, button: 0, clientX: at.x, clientY: at.y };
  board.dispatchEvent(new PointerEvent(type, place));
}

test('a checker is selected, then its target; buttons are there when the state says so', async () => {
  const { rerender } = render(view(playing));
  press(764, 103);
  press(764, 103, 'pointerup');
  await expect.poll(() => document.querySelectorAll('.target.far').length).toBe(2);
  press(172, 200);
  expect(sent()).toEqual([{ op: 'move', from: 23, to: 14 }]);
  press(764, 103, 'dblclick');
  expect(sent()[1]).toEqual({ op: 'move', from: 23, to: 20 });
  await userEvent.click(screen.getByRole('button', { name: 'Geri al' }));
  expect(screen.queryByRole('button', { name: 'Tamam' })).toBeNull();
  rerender(view(samples.roll!, 2));
  await userEvent.click(screen.getByRole('button', { name: 'Zar at' }));
  expect(sent().slice(2)).toEqual([{ op: 'undo' }, { op: 'roll' }]);
  rerender(view({ ...samples.roll!, me: { seat: null } }, 3));
  expect(screen.queryByRole('button', { name: 'Zar at' })).toBeNull();
});

test('the only checker that can move is chosen by itself, and the next one on the bar after it', async () => {
  // One checker fewer waits on the bar than there are dice left: three dice give two checkers, two
  // dice give one. The sole legal move is from 24 to 21.
  const onBar = (left: number[]): TavlaState => ({
    ...playing,
    bar: [left.length - 1, 0],
    left,
    me: { seat: 0, legal: { 24: [21] }, reach: { 24: [21] } },
  });
  const { rerender } = render(view(onBar([3, 3, 3])));
  // Neither a click on it nor one beside it puts it down.
  press(408, 256);
  press(408, 256, 'pointerup');
  press(52, 138);
  press(644, 100);
  rerender(view(onBar([3, 3]), 2));
  press(644, 100);
  expect(sent()).toEqual([1, 2].map(() => ({ op: 'move', from: 24, to: 21 })));
});

test('a hit flies to the bar while the checker slides, and both sound once', async () => {
  const { rerender } = render(view(playing));
  const board = [...playing.board];
  // Seat 0 leaves one of its two checkers on 23 and puts the other on 20, which sends the checker
  // of seat 1 there to the bar.
  Object.assign(board, { 23: 1, 20: 1 });
  const played = [...playing.played, step(23, 20, true)];
  rerender(view({ ...playing, board, bar: [0, 1], played, left: [3, 3] }, 2));
  // Tags are point and slot, or place, seat and slot for the bar: 24:1:0 is the first checker of
  // seat 1 there.
  const moving = (tag: string) => document.querySelector(`[data-checker="${tag}"]`)!.getAnimations().length;
  expect([moving('20:0'), moving('24:1:0'), moving('7:0')]).toEqual([1, 1, 0]);
  await expect.poll(() => sounds).toEqual(['hit']);
  rerender(view(playing, 3));
  // Taking the step back moves both again, to slot 1 on point 23 and slot 0 on point 20, and adds
  // no sound.
  expect([moving('23:1'), moving('20:0')]).toEqual([1, 1]);
  rerender(view(samples.hand!, 4));
  screen.getByText('Mars · +2');
  expect(sounds).toEqual(['hit', 'chips']);
});
