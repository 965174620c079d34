/*
 * Checks the game at two levels: the path choice as plain functions, then the whole view in a real
 * browser. The view tests render a sample state, act by pointer or keyboard, and read what was
 * sent. To play a move's arrival they render again with a new state whose plies went up by one,
 * because sounds and animations come from comparing two states. Layout is measured on real boxes,
 * so the styles take part too.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { DamaState } from '../../../../domain/games/dama.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { DamaView } from './DamaView.tsx';
import { damaSquareCenter } from './geometry.ts';
import { chooseSquare, firstPieceBetween, keepPrefix, markedPieces } from './path-choice.ts';
import { samples } from './samples.ts';

const { sent, sounds, view } = tableForTests('dama', DamaView);

/**
 * Two ways from 0 to 18, which part at the first landing square, so pressing 18 alone cannot tell
 * which is meant.
 */
const routes = [
  [0, 2, 18],
  [0, 16, 18],
];
/**
 * Square 16 is a stop on the first path and the end of the second. After [0] it therefore extends
 * the choice; after [0, 2] just the second path is left, and 16 sends it.
 */
const crossing = [
  [0, 16, 32, 34],
  [0, 2, 18, 16],
];

// Each row gives the offered paths, what is chosen so far, the pressed square and the expected
// choice: a path to send or a new prefix.
test.each([
  ['a piece that can move is chosen', routes, [], 0, { prefix: [0] }],
  ['nothing else is', routes, [], 5, { prefix: [] }],
  ['two ways to one square: the way has to be told', routes, [0], 18, { prefix: [0] }],
  ['square by square', routes, [0], 16, { prefix: [0, 16] }],
  ['until it is clear', routes, [0, 16], 18, { send: [0, 16, 18] }],
  ['the end of the only way is enough', [[0, 16, 18]], [0], 18, { send: [0, 16, 18] }],
  ['where one capture ends another goes on: it can still be played', crossing, [0], 16, { prefix: [0, 16] }],
  ['and so can the one that ends there', crossing, [0, 2], 16, { send: [0, 2, 18, 16] }],
  ['the chosen piece again puts it down', routes, [0], 0, { prefix: [] }],
  ['another one takes its place', [...routes, [5, 6]], [0], 5, { prefix: [5] }],
  ['an empty square ends the choice', routes, [0, 16], 40, { prefix: [] }],
])('choosing: %s', (_, legal, prefix, square, choice) =>
  expect(chooseSquare(legal, prefix, square)).toEqual(choice),
);

// The prefix [7] begins none of the offered paths, so it is dropped. One possible start then
// replaces it by itself, while two leave the choice empty.
test.each([
  ['a route in the middle stays', routes, [0, 16], [0, 16]],
  ['the only piece that can move is chosen', routes, [7], [0]],
  ['of several none is', [...routes, [5, 6]], [7], []],
])('other paths are offered: %s', (_, legal, prefix, kept) =>
  expect(keepPrefix(legal, prefix)).toEqual(kept),
);

test('pieces to be taken are marked, each once it is its turn', () => {
  const board = Array.from({ length: 64 }, () => 0);
  // A king of seat 0 on square 0, with three enemy men: 3 in its row, 12 and 20 in the column of
  // square 4.
  Object.assign(board, { 0: 2, 3: -1, 12: -1, 20: -1 });
  // The first hop passes 3. The second goes from 4 to 28 over both 12 and 20, but just the first
  // piece on the way counts, so 20 is not marked.
  const path = [0, 4, 28];
  expect(firstPieceBetween(board, 0, 4)).toBe(3);
  // Squares 0 and 12 share neither row nor column, so there is no line to walk.
  expect(firstPieceBetween(board, 0, 12)).toBeUndefined();
  expect([...markedPieces(board, [path], 1)]).toEqual([3, 12]);
  // With two squares chosen the first hop is already made, so 3 is no longer marked.
  expect([...markedPieces(board, [path], 2)]).toEqual([12]);
});

/** Presses, moves and lets go on squares of the drawing. */
function pointer(flip: boolean, ...squares: number[]): void {
  const board = screen.getByLabelText('Dama tahtası') as unknown as SVGSVGElement;
  // Dispatched events have no active pointer behind them, and the browser's own setPointerCapture
  // throws in that case.
  board.setPointerCapture = () => {};
  // Centres are in units of the drawing; the screen matrix turns them into the client pixels that
  // pointer events carry.
  const places = squares.map((square) => {
    const { x, y } = damaSquareCenter(flip, square);
    return new DOMPoint(x, y).matrixTransform(board.getScreenCTM()!);
  });
  const fire = (type: string, { x, y }: DOMPoint) =>
    board.dispatchEvent(
      new PointerEvent(type, { bubbles: true, isPrimary: true, button: 0, clientX: x, clientY: y }),
    );
  // One square gives a press and a release at the same point, which is a click. With more squares
  // the pointer moves through them and lets go on the last.
  fire('pointerdown', places[0]!);
  for (const place of places.slice(1)) fire('pointermove', place);
  fire('pointerup', places.at(-1)!);
}

// The start sample puts me in seat 1, hence flip is true throughout and my men move towards lower
// squares, such as 40 to 32.
test('pieces are moved by clicks and by dragging, from my side of the board', async () => {
  render(view(samples.start!));
  pointer(true, 40);
  await expect.poll(() => document.querySelectorAll('.marks > .end').length).toBe(1);
  pointer(true, 32);
  await expect.poll(sent).toEqual([{ op: 'move', path: [40, 32] }]);
  // Square 37 is just passed over on the way: the path sent holds the origin and the square of
  // release.
  pointer(true, 41, 37, 33);
  await expect.poll(sent).toHaveLength(2);
  expect(sent()[1]).toEqual({ op: 'move', path: [41, 33] });
  // Dropped where nothing can go, and on itself.
  pointer(true, 42, 20);
  // Coming back to the origin also sends nothing, so the count of sent moves stays at two.
  pointer(true, 43, 20, 43);
  expect(sent()).toHaveLength(2);
});

// For chooseSquare both the chosen piece pressed again and the unreachable 20 give an empty
// prefix. The last press on 32 still has to send the move.
test('the only piece that can move stays chosen, whatever is clicked', async () => {
  render(view({ ...samples.start!, me: { ...samples.start!.me, legal: [[40, 32]] } }));
  pointer(true, 40);
  pointer(true, 20);
  pointer(true, 32);
  expect(sent()).toEqual([{ op: 'move', path: [40, 32] }]);
});

test('a dropped piece stays there until its move comes back, and does not slide again', async () => {
  const { rerender } = render(view(samples.start!));
  pointer(true, 41, 37, 33);
  const piece = (square: number) => document.querySelector(`[data-square="${square}"]`);
  // The piece is hidden on its old square while its copy in the ghost layer stands where it was
  // dropped.
  await expect.poll(() => piece(41)!.getAttribute('opacity')).toBe('0');
  expect(document.querySelector('.ghost')!.childElementCount).toBe(1);
  const { board, plies } = samples.start!;
  const moved = board.with(33, board[41]!).with(41, 0);
  const last = { path: [41, 33], caps: [], promote: false };
  // Plies must go up by exactly one here. Otherwise the missing slide would prove nothing, since a
  // gap suppresses it anyway.
  rerender(view({ ...samples.start!, board: moved, plies: plies + 1, last, turn: 0 }, 2));
  expect([piece(41), piece(33)!.getAnimations()]).toEqual([null, []]);
  expect(document.querySelector('.ghost')!.childElementCount).toBe(0);
});

test('the keyboard goes from square to square, plays, and stays for my next turn', async () => {
  const { rerender } = render(view(samples.start!));
  await userEvent.keyboard('{Tab}');
  const board = screen.getByLabelText('Dama tahtası');
  board.focus();
  await userEvent.keyboard('{ArrowUp}{ArrowUp}{Enter}{ArrowUp}{Enter}');
  // On the flipped board up means eight squares less, so the last arrow leads from 43 to 35.
  expect(sent()).toEqual([{ op: 'move', path: [43, 35] }]);
  const { turn, me } = samples.start!;
  // Without legal paths Enter has nothing to play, but the board keeps the focus for the next
  // turn.
  rerender(view({ ...samples.start!, turn: 1 - turn!, me: { seat: me.seat } }, 2));
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(document.activeElement).toBe(board);
  expect(sent()).toHaveLength(1);
});

test('a capture sounds once it lands, and what it took fades away; after a gap nothing moves', async () => {
  const { rerender } = render(view(samples.playing!));
  const board = [...samples.playing!.board];
  // The position after 26, 42, 44: the man leaves 26, the pieces on 34 and 43 are gone, and it
  // stands on 44.
  Object.assign(board, { 26: 0, 34: 0, 43: 0, 44: 1 });
  const after: DamaState = {
    ...samples.playing!,
    board,
    turn: 1,
    me: { seat: 0 },
    plies: 41,
    last: { path: [26, 42, 44], caps: [34, 43], promote: false },
  };
  rerender(view(after, 2));
  expect(document.querySelectorAll('.captured')).toHaveLength(2);
  expect(document.querySelector('[data-square="44"]')!.getAnimations()).toHaveLength(1);
  // Two hops last 410 ms and the sound comes at 85% of that, so it has to be waited for.
  await expect.poll(() => sounds).toEqual(['hit']);
  await expect.poll(() => document.querySelectorAll('.captured').length).toBe(0);
  // From 41 to 43 a state was skipped, so the last move is not acted out.
  rerender(view({ ...after, plies: 43 }, 3));
  expect(document.querySelector('[data-square="44"]')!.getAnimations()).toHaveLength(0);
  rerender(view({ ...after, plies: 44, phase: 'game_end', turn: null, winner: null, end: 'kings' }, 4));
  screen.getByText('Berabere bitti');
  // Asks that chip is among the sounds, not the sole one: 44 follows 43 directly, so the last move
  // brings its own sound as well.
  expect(sounds).toContain('chip');
});

test.each([
  ['a low panel', { width: 900, height: 560 }],
  ['a slim one', { width: 500, height: 900 }],
])('in %s the board and its players fit', (_, size) => {
  render(view(samples.playing!, 1, { ...size, wide: true }));
  const table = document.querySelector('.board-table')!.getBoundingClientRect();
  const column = document.querySelector('.board-table .column')!.getBoundingClientRect();
  const board = screen.getByLabelText('Dama tahtası').getBoundingClientRect();
  expect(column.top).toBeGreaterThanOrEqual(table.top);
  expect(column.bottom).toBeLessThanOrEqual(table.bottom);
  expect(column.right).toBeLessThanOrEqual(table.right);
  // A lower bound on the width, so that the board cannot fit merely by becoming tiny.
  expect(board.width).toBeGreaterThan(Math.min(table.width, table.height - 104) - 30);
});
