/*
 * Checks the chess helpers with small boards written as text, then plays through the whole view in
 * a real browser. The view is fed sample states, and a server's answer is imitated by rendering
 * again with a changed state. What the player did is read from sent(), what was heard from sounds.
 * A state that is never confirmed stands for a refused move.
 */
import { cleanup, render, screen, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { SatrancState } from '../../../../domain/games/satranc.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { applyChessMove, castleByRookDrop } from './board.ts';
import { materialLead } from './ChessPlayerStrip.tsx';
import { formatChessClock } from './clock.tsx';
import { samples } from './samples.ts';
import { SatrancView } from './SatrancView.tsx';

const { sent, sounds, view } = tableForTests('satranc', SatrancView);

const playing = samples.playing!;

/** Pieces on a board, told by their squares. */
function boardOf(pieces: string): string {
  const board = Array.from({ length: 64 }, () => '.');
  for (const [piece, file, rank] of pieces.split(' ')) {
    // "Ke1" splits into K, e and 1 and lands at (1 - 1) * 8 + 4 = 4, so a1 is 0 and h8 is 63.
    board[(Number(rank) - 1) * 8 + 'abcdefgh'.indexOf(file!)] = piece!;
  }
  return board.join('');
}

// The two pawn captures differ only in whether d6 is occupied: when it is empty the pawn on d5
// disappears, otherwise it must stay.
test.each([
  ['white castles short', 'Ke1 Rh1', 'e1', 'g1', undefined, 'Kg1 Rf1'],
  ['black castles long', 'ke8 ra8', 'e8', 'c8', undefined, 'kc8 rd8'],
  ['in passing', 'Pe5 pd5', 'e5', 'd6', undefined, 'Pd6'],
  ['an ordinary capture', 'Pe5 pd6 pd5', 'e5', 'd6', undefined, 'Pd6 pd5'],
  ['a queen unless told otherwise', 'Pa7', 'a7', 'a8', undefined, 'Qa8'],
  ['a black rook', 'pa2', 'a2', 'a1', 'r', 'ra1'],
])('a move on the board: %s', (_, before, from, to, promo, after) =>
  expect(applyChessMove(boardOf(before), from, to, promo)).toBe(boardOf(after)),
);

// Dropping on h1 counts as castling only if g1 is among the legal targets and the rook has the
// king's colour.
test.each([
  ['on its own rook', 'Ke1 Rh1', ['g1'], 'h1', 'g1'],
  ['when it may not castle', 'Ke1 Rh1', ['f1'], 'h1', null],
  ['on another piece', 'Ke1 rh1', ['g1'], 'h1', null],
  ['a legal square', 'Ke1 Rh1', ['g1'], 'g1', 'g1'],
])('the king is dropped %s', (_, pieces, targets, to, target) =>
  expect(castleByRookDrop(boardOf(pieces), { e1: targets }, 'e1', to)).toBe(target),
);

test('clocks and material', () => {
  const texts = [9999, 10_000, 61_200, 0, -5].map(formatChessClock);
  expect(texts).toEqual(['9.9', '0:10', '1:02', '0.0', '0.0']);
  // One of the queens was a pawn.
  const board = boardOf('Ke1 Qd1 Qd8 Pa2 kh8 qh7 rh6');
  // With the usual values white has 9 + 9 + 1 = 19 and black 9 + 5 = 14, so the lead is 5. A
  // promoted queen counts as a queen, and the other side sees the same number negated.
  expect([materialLead(board, 'w'), materialLead(board, 'b')]).toEqual([5, -5]);
});

/**
 * A cell's name begins with its square and may go on with the piece, so only the start is matched.
 */
const square = (name: string) => screen.getByRole('gridcell', { name: new RegExp(`^${name}`) });
const hasPiece = (name: string) => square(name).querySelector('.chess-piece') !== null;

test('my move is there at once, sounds and slides once, and goes back when nobody confirms it', async () => {
  const { rerender } = render(view(playing));
  await userEvent.click(square('c3'));
  expect(document.querySelectorAll('.target, .prey')).toHaveLength(6);
  await userEvent.click(square('d5'));
  expect(sent()).toEqual([{ op: 'move', from: 'c3', to: 'd5' }]);
  expect([hasPiece('c3'), sounds]).toEqual([false, ['capture']]);
  expect(square('d5').querySelector('.chess-piece')!.getAnimations()).toHaveLength(1);
  // While the move waits nothing is legal, so clicking another piece must mark no targets.
  await userEvent.click(square('g2'));
  expect(document.querySelector('.target')).toBeNull();

  // The server's answer: one more move, the same squares in last, and the turn passed to black.
  const confirmed: SatrancState = {
    ...playing,
    board: applyChessMove(playing.board, 'c3', 'd5'),
    moves: [...playing.moves, 'Nxd5+'],
    last: { from: 'c3', to: 'd5' },
    turn: 'b',
    turn_seat: 1,
  };
  // The first slide must be over, or it would be counted below as a second one. A cancelled
  // animation rejects its promise, hence the catch.
  await Promise.all(document.getAnimations().map((running) => running.finished.catch(() => {})));
  rerender(view(confirmed, 2));
  expect(square('d5').querySelector('.chess-piece')!.getAnimations()).toHaveLength(0);
  // The check sound comes a little after the state, so it is polled for. A second 'capture' here
  // would mean my own move sounded twice.
  await expect.poll(() => sounds).toEqual(['capture', 'check']);

  // Starts from a fresh mount, so the waiting capture cannot block the castling move.
  cleanup();
  render(view(playing));
  await userEvent.click(square('e1'));
  await userEvent.click(square('g1'));
  expect(hasPiece('e1')).toBe(false);
});

test('a refused move is taken back, and nothing else moves', async () => {
  render(view({ ...playing, me: { ...playing.me, legal: { g2: ['g4'] } } }));
  await userEvent.click(square('g2'));
  await userEvent.click(square('g4'));
  expect(hasPiece('g4')).toBe(true);
  // No new state arrives; the move has to lapse by itself, which takes longer than the default
  // poll allows.
  await expect.poll(() => hasPiece('g2'), { timeout: 5000 }).toBe(true);
  expect(square('g8').querySelector('.chess-piece')!.getAnimations()).toHaveLength(0);
});

test('a pawn asks what to become; Escape sends nothing', async () => {
  render(view(samples.promotion!));
  await userEvent.dragAndDrop(square('b7'), square('b8'));
  const menu = screen.getByRole('menu', { name: 'Terfi taşı seç' });
  const names = within(menu)
    .getAllByRole('menuitem')
    .map((item) => item.getAttribute('aria-label'));
  expect(names).toEqual(['Vezir', 'Kale', 'Fil', 'At']);
  await userEvent.keyboard('{Escape}');
  expect([screen.queryByRole('menu'), sent()]).toEqual([null, []]);
  await userEvent.click(square('b7'));
  // After the cancel b7 may still have been selected, and then the first click unselects it. This
  // makes it selected in both cases.
  if (!document.querySelector('.selected')) await userEvent.click(square('b7'));
  await userEvent.click(square('b8'));
  await userEvent.click(screen.getByRole('menuitem', { name: 'At' }));
  // The piece goes out in lower case even for white.
  expect(sent()).toEqual([{ op: 'move', from: 'b7', to: 'b8', promo: 'n' }]);
});

test('in a broad and low panel the board is no broader than it can be high', async () => {
  const { container } = render(view(playing));
  const width = () => document.querySelector('.chess-board')!.clientWidth;
  expect(width()).toBeGreaterThan(380);
  // At 346 px high the height is the limit: a board sized by the 700 px of width would fail this.
  Object.assign((container.firstChild as HTMLElement).style, { width: '700px', height: '346px' });
  await expect.poll(width).toBeLessThan(300);
});

test('when the time is up nobody is asked any more', async () => {
  const { rerender } = render(view(samples.promotion!));
  await userEvent.dragAndDrop(square('b7'), square('b8'));
  screen.getByRole('menu');
  const over = { phase: 'game_end', result: { reason: 'timeout', winner: 'b' } } as const;
  // The new me has no legal moves, and the open menu must go with them.
  rerender(view({ ...samples.promotion!, ...over, me: { seat: 0, color: 'w' } }, 2));
  expect(screen.queryByRole('menu')).toBeNull();
});

test('draws and resigning', async () => {
  const { rerender } = render(view(samples.offered!));
  expect(screen.queryByRole('button', { name: 'Beraberlik teklif et' })).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: 'Reddet' }));
  await userEvent.click(screen.getByRole('button', { name: 'Terk et' }));
  // The first click only turns the button into a question; the second one sends, so a single
  // resign is expected.
  await userEvent.click(screen.getByRole('button', { name: 'Terk edilsin mi?' }));
  expect(sent()).toEqual([{ op: 'decline_draw' }, { op: 'resign' }]);
  rerender(view({ ...samples.over!, result: { reason: 'resign', winner: 'b' } }, 2));
  screen.getByText('TERK');
  expect(sounds).toEqual(['lose']);
  // Hides the result card and fetches it back; the last query throws if the card did not return.
  await userEvent.click(screen.getByRole('button', { name: 'Tahtaya bak' }));
  await userEvent.click(screen.getByRole('button', { name: 'Sonuç' }));
  screen.getByRole('button', { name: 'Yeniden oyna' });
});
