/*
 * Tests the drawing game in a real browser, mostly through CizView: strokes, choosing a word,
 * undo, guesses, sounds and the end. Tests render a sample state, act by pointer or key, and read
 * what was sent with sent() or what was painted with colorsAt(). No server answers here, so a test
 * plays its part by rendering the next state itself. The tool store is shared by the whole module
 * and is therefore set anew before each test.
 */
import { act as settle, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { CizState, Stroke } from '../../../../domain/games/ciz.ts';
import { tableForTests } from '../../table-for-tests.tsx';
import { cizToolStore, readCizTool, updateCizTool } from './ciz-tool.ts';
import { CizView } from './CizView.tsx';
import { samples } from './samples.ts';
import { strokeConfirmed, strokeWidth } from './strokes.ts';

const { send, sent, sounds, view } = tableForTests('ciz', CizView, { width: 424, height: 900 });

/** The board is 400 by 300 pixels. */
const empty: CizState = { ...samples.drawing!, strokes: [], ink: 0 };

const board = () => screen.getByRole('img', { name: 'Çizim alanı' });
/** At these thousandths of the board. */
function point(type: 'Down' | 'Move' | 'Up', x: number, y: number, pointerId = 1): void {
  // Measured at each event, so thousandths become page pixels wherever the board lies: x 300 on a
  // board 400 wide is 120 pixels from its left edge.
  const { left, top, width, height } = board().getBoundingClientRect();
  const place = { clientX: left + (x * width) / 1000, clientY: top + (y * height) / 1000 };
  fireEvent[`pointer${type}`](board(), { pointerId, button: 0, ...place });
}
/** What is painted there, below and above. */
const colorsAt = (x: number, y: number) =>
  [...board().querySelectorAll('canvas')].map((canvas) => {
    const pixel = canvas
      .getContext('2d')!
      .getImageData((x * canvas.width) / 1000, (y * canvas.height) / 1000, 1, 1).data;
    // A pixel without alpha gives an empty text, so an untouched spot of the upper canvas differs
    // from one painted in the paper's colour.
    return pixel[3]
      ? Array.from(pixel.slice(0, 3), (part) => part.toString(16).padStart(2, '0')).join('')
      : '';
  });

beforeEach(() => {
  // Made-up pointers can't be captured.
  vi.spyOn(Element.prototype, 'setPointerCapture').mockImplementation(() => {});
  // Colour 3 is the e53935 looked for below, and size 2 sets the least distance between points to
  // 5 pixels.
  cizToolStore.setState({ color: 3, size: 2, eraser: false });
});
// Otherwise the stopped clock of one test would hold up the next.
afterEach(() => vi.useRealTimers());

test('strokes are as thick as the board is wide, the eraser more so', () => {
  // On a board 600 wide the smallest size is 5 * 600 / 1000 = 3 pixels. Colour 12 is the eraser,
  // 1.8 times as wide: 5.4.
  const widths = [0, 12].map((color) => [0, 1, 2].map((size) => strokeWidth(color, size, 600)));
  expect(widths.flat().map((width) => Number(width.toFixed(2)))).toEqual([3, 7.2, 16.8, 5.4, 12.96, 30.24]);
});

// A stroke counts as confirmed when one of the last four has the same colour, size and first point
// and at least as many numbers. In the last case the match is the first of five, so it isn't
// looked at.
test.each([
  ['as it is', [[0, 1, 5, 5, 9, 9]], true],
  ['with points missing', [[0, 1, 5, 5]], false],
  ['in another colour', [[2, 1, 5, 5, 9, 9]], false],
  ['five strokes ago', [[0, 1, 5, 5, 9, 9], [1], [1], [1], [1]], false],
])('the server has a stroke %s', (_, strokes: Stroke[], expected) =>
  expect(strokeConfirmed(strokes, [0, 1, 5, 5, 9, 9])).toBe(expected),
);

// Colour 14 wraps round the 12 colours to 2, and size 5 falls back to 1. A bad colour doesn't
// spoil a good size: 'red' becomes 0 while size 0 is kept.
test.each([
  ['{"color":14,"size":5}', { color: 2, size: 1 }],
  ['{"color":"red","size":0}', { color: 0, size: 0 }],
  ['broken', { color: 0, size: 1 }],
])('the tool is kept: %s', (kept, tool) => {
  localStorage.setItem('korva.games.ciz.tool', kept);
  expect(readCizTool()).toEqual({ ...tool, eraser: false });
  updateCizTool({ color: 7, eraser: true });
  // The size 2 comes from the store as it was set before the test, not from what was kept. The
  // eraser isn't written, so it is off again at the next reading.
  expect(localStorage.getItem('korva.games.ciz.tool')).toBe('{"color":7,"size":2}');
});

test('a line goes out in pieces, and stays on the board until the server shows it', () => {
  vi.useFakeTimers();
  const { rerender } = render(view(empty));
  point('Down', 100, 500);
  // A second finger doesn't draw into it, nor end it.
  point('Down', 900, 900, 2);
  point('Move', 900, 100, 2);
  point('Up', 900, 100, 2);
  // One thousandth is 0.4 pixels here, less than the 5 needed, so this point is dropped; the next
  // one is 80 pixels away and is taken.
  point('Move', 101, 500);
  point('Move', 300, 500);
  // One tick of the pen's interval: the first piece goes out with colour and size while the
  // pointer is still down.
  settle(() => vi.advanceTimersByTime(120));
  point('Move', 1300, 500);
  expect(sent()).toEqual([{ op: 'stroke', c: 3, w: 2, p: [100, 500, 300, 500] }]);
  // Lifting sends the rest without waiting for a tick, as bare points. The 1300 outside the board
  // has become 1000.
  point('Up', 1300, 500);
  expect(sent()[1]).toEqual({ op: 'pts', p: [1000, 500] });

  expect(colorsAt(600, 500)).toEqual(['fffdf7', 'e53935']);
  // This state has two of the three points. It is shorter than my stroke, so mine stays on the
  // upper canvas.
  const half = { ...empty, strokes: [[3, 2, 100, 500, 300, 500]], ink: 2 };
  rerender(view(half));
  expect(colorsAt(600, 500)).toEqual(['fffdf7', 'e53935']);
  const whole = { ...empty, strokes: [[3, 2, 100, 500, 300, 500, 1000, 500]], ink: 3 };
  rerender(view(whole));
  // With all its points in the state the stroke has moved from the upper canvas to the lower one.
  expect(colorsAt(600, 500)).toEqual(['e53935', '']);
  rerender(view({ ...empty, rev: 1 }));
  expect(colorsAt(600, 500)).toEqual(['fffdf7', '']);

  // Refused: nobody else has it, and soon neither have I.
  point('Down', 500, 500);
  point('Up', 500, 500);
  expect(colorsAt(500, 500)[1]).toBe('e53935');
  // No state has brought the dot, so after this time it is taken off the upper canvas.
  settle(() => vi.advanceTimersByTime(3000));
  expect(colorsAt(500, 500)[1]).toBe('');
});

test('a long line is cut into whole points, and ends with the ink', () => {
  const { rerender } = render(view(empty));
  const zigzag = (count: number) => {
    point('Down', 0, 0);
    // The x jumps across the whole board at each step, so no point is too near to the last one.
    for (let step = 1; step < count; step++) point('Move', step % 2 ? 1000 : 0, step % 1000);
    point('Up', 0, 0);
  };
  zigzag(700);
  // 700 points are 1400 numbers: two full pieces of 600 and a rest of 200. They go out at the end,
  // since no tick can come between these events.
  expect(sent().map(({ op, p }) => [op, (p as number[]).length])).toEqual([
    ['stroke', 600],
    ['pts', 600],
    ['pts', 200],
  ]);
  send.mockClear();
  // Of 4000 points 3960 are used, so 40 of the 60 are taken, which makes 80 numbers.
  rerender(view({ ...empty, rev: 1, ink: 3960 }));
  zigzag(60);
  expect(sent().map(({ p }) => (p as number[]).length)).toEqual([80]);
  screen.getByText('Çizim sınırı doldu: geri al ya da temizle');
  point('Down', 500, 500);
  point('Up', 500, 500);
  // Still the one message from before: without ink a new press sends nothing.
  expect(sent()).toHaveLength(1);
});

test('with the turn goes what was not sent', () => {
  vi.useFakeTimers();
  const { rerender } = render(view(empty));
  point('Down', 100, 500);
  point('Move', 300, 500);
  // No time has passed since the press, so nothing has gone out yet. The end of the phase must
  // drop the stroke, and neither the clock nor the lifted finger may send it later.
  rerender(view({ ...empty, phase: 'reveal' }));
  settle(() => vi.advanceTimersByTime(500));
  point('Up', 300, 500);
  expect(send).not.toHaveBeenCalled();
  expect(colorsAt(200, 500)[1]).toBe('');
});

test('a word is chosen by key', async () => {
  const { rerender } = render(view(samples.waiting!));
  await userEvent.keyboard('{Shift}');
  rerender(view(samples.choosing!));
  // One Tab and Enter choose index 1, the second of the three words.
  await userEvent.keyboard('{Tab}{Enter}');
  expect(sent()).toEqual([{ op: 'choose', index: 1 }]);
});

test('undo by key, but not while writing', async () => {
  render(
    <>
      <input aria-label="mesaj" />
      {view(samples.drawing!)}
    </>,
  );
  await userEvent.keyboard('{Control>}z{/Control}');
  await userEvent.click(screen.getByRole('textbox', { name: 'mesaj' }));
  await userEvent.keyboard('{Control>}z{/Control}');
  // Two key presses but one undo: the second belongs to the text field that has the focus.
  expect(sent()).toEqual([{ op: 'undo' }]);
});

test('a guess is sent without blanks at its ends, and never longer than it may be', async () => {
  render(view(samples.guessing!));
  const input = screen.getByRole('textbox', { name: 'Tahminini yaz…' });
  const button = screen.getByRole('button', { name: 'Gönder' });
  // Blanks alone are no guess: nothing is sent, as the single message below shows.
  await userEvent.type(input, '   {Enter}');
  expect(button).toBeDisabled();
  await userEvent.type(input, 'deniz feneri ');
  await userEvent.click(button);
  expect(sent()).toEqual([{ op: 'guess', text: 'deniz feneri' }]);
  expect(input).toHaveValue('');
  expect(input).toHaveFocus();
  await userEvent.type(input, 'a'.repeat(70));
  expect(input).toHaveValue('a'.repeat(60));
});

// The drawer may write while choosing but not while drawing; whoever has guessed may still write,
// and without a seat the field is closed.
test.each([
  ['drawing', 'Sen çiziyorsun', false],
  ['choosing', 'Mesaj yaz…', true],
  ['guessed', 'Bilenlerle konuş…', true],
  ['crowd', 'Tahmin etmek için masaya otur', false],
])('who may write: %s', (state, name, isOpen) => {
  render(view(samples[state]!));
  expect((screen.getByRole('textbox', { name }) as HTMLInputElement).disabled).toBe(!isOpen);
});

test('each event has its sound, what was there before has none', () => {
  const { rerender } = render(view(samples.guessing!));
  const { feed } = samples.guessing!;
  const hear = (state: CizState) => {
    // Emptied in place, since the array is shared with the table made for the tests. The copy
    // returned keeps this step's sounds from being cleared by the next.
    sounds.length = 0;
    rerender(view(state));
    return [...sounds];
  };
  const said: CizState = {
    ...samples.guessing!,
    feed: [
      ...feed,
      { id: 8, kind: 'correct', user: 'selin' },
      { id: 9, kind: 'correct', user: 'uzun' },
      { id: 10, kind: 'close', user: 'selin', text: 'denizfeneri' },
    ],
  };
  // The sample's feed ends with id 7, so 8 to 10 are new. The viewer sits on seat 3 as selin: her
  // own hit is a win, that of another is chips, a near miss is a flip.
  expect(hear(said)).toEqual(['win', 'chips', 'flip']);
  expect(hear({ ...said, phase: 'reveal' })).toEqual(['card']);
  const mine = { ...said.me, drawing: true };
  expect(hear({ ...said, phase: 'choosing', turn_id: 2, me: mine })).toEqual(['turn']);
  expect(hear({ ...said, phase: 'game_end', winners: [0, 3] })).toEqual(['win']);
  // The turn is new but somebody else draws, so nothing is heard.
  expect(hear({ ...said, phase: 'choosing', turn_id: 3 })).toEqual([]);
  expect(hear({ ...said, phase: 'game_end', winners: [0] })).toEqual(['lose']);
});

test('the end: two have won, each of them is told so', () => {
  const over = { ...samples.over!, winners: [0, 1] };
  const { rerender } = render(view(over));
  screen.getByText('Kazandın!');
  // Without a seat the viewer can't be a winner, so two winners read as a draw, and there is no
  // button to play again.
  rerender(view({ ...over, me: { seat: null } }));
  screen.getByText('Berabere bitti');
  expect(screen.queryByRole('button', { name: 'Yeniden oyna' })).toBeNull();
  rerender(view({ ...over, me: { seat: 4 }, winners: [1] }));
  screen.getByText('Kazanan belli oldu');
});
